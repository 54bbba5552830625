// A line that the player writes.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Label.h"

namespace platform {

class TextInput : public Control, public TakesClicks {
 public:
  Event<std::string> changed;
  Event<std::string> ended;  // the player is done: enter, or a touch elsewhere

  const std::string& text() const { return text_; }
  void setText(std::string text);  // tells the listeners if it changes
  void setTextSilently(std::string text);

  void begin();  // writing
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
  int mostLetters_ = 0;  // 0: no limit
  List<Call> onChange_, onEnd_;
  Ref<Label> label_;          // shows the text
  Ref<Graphic> hint_;         // seen while there is none
  Ref<Rectangle> caretLine_;  // below the label
  std::size_t caret_ = 0;     // the byte before which it stands
  bool writing_ = false;
  double writtenAt_ = 0;
};

}  // namespace platform
