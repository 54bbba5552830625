// A single-line text field.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Label.h"

namespace platform {

class TextInput : public Control, public ClickHandler {
 public:
  Event<std::string> changed;
  Event<std::string> ended;  // editing ended, by enter or a touch elsewhere

  const std::string& text() const { return text_; }
  void setText(std::string text);  // raises `changed` if the text differs
  void setTextSilently(std::string text);

  void begin();  // starts editing
  void end();
  bool isWriting() const { return writing_; }

  DESCRIBED(TextInput)
  void onClick(const Press& press) override;

 protected:
  void onCreated() override { show(); }
  void onFrame() override;
  void onDisabled() override;

 private:
  void take(Key key);
  void insert(std::string_view text);
  void moveCaret(int letters);
  void show();

  std::string text_;
  int maxLength_ = 0;  // 0: no limit
  List<Call> onChange_, onEnd_;
  Ref<Label> label_;          // shows the text
  Ref<Graphic> hint_;         // the placeholder, shown while the text is empty
  Ref<Rectangle> caretLine_;  // a child of the label
  std::size_t caret_ = 0;     // byte offset in text_
  bool writing_ = false;
  double writtenAt_ = 0;
};

}  // namespace platform
