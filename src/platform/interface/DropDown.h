// A drop-down list.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

namespace platform {

struct Option {
  std::string text;
  Asset<Texture> texture;
  DESCRIBED_RECORD
};

class DropDown : public Control, public ClickHandler {
 public:
  Event<int> changed;
  // Updated whenever the selection changes; code may overwrite them.
  Ref<Label> caption;
  Ref<Image> captionImage;

  const List<Option>& options() const { return options_; }
  void setOptions(List<Option> options);  // selects the first option without raising `changed`

  int value() const { return value_; }
  void setValue(int value);          // raises `changed` if the value differs
  void setValueSilently(int value);  // below 0: none is chosen, so that picking any is a change

  void open();
  void close();
  bool isOpen() const { return list_ && list_->object().isActive(); }

  DESCRIBED(DropDown)
  void onClick(const Press&) override;

 protected:
  void onCreated() override;
  void onFrame() override;

 private:
  void showCaption();
  void placeList();

  List<Option> options_;
  int value_ = 0;
  List<Call> onChange_;
  // Hidden while closed. Opens downwards, or upwards near the screen's edge, and scrolls if higher than maxHeight.
  Ref<Rectangle> list_;
  float maxHeight_ = 480;
  Ref<SceneObject> row_;  // the row template in the list's content: a button with a label and an optional image
  List<Ref<SceneObject>> rows_;
};

}  // namespace platform
