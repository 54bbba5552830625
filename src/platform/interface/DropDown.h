// One choice of several, which are listed while it is open.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

namespace platform {

struct Option {
  std::string text;
  Asset<Texture> picture;
  DESCRIBED_RECORD
};

class DropDown : public Control, public TakesClicks {
 public:
  Event<int> changed;
  // They show the choice until code writes something else there.
  Ref<Label> caption;
  Ref<Image> captionPicture;

  const List<Option>& options() const { return options_; }
  void setOptions(List<Option> options);  // the first is chosen, silently
  void addOption(Option option) { options_.add(std::move(option)); }

  int value() const { return value_; }
  void setValue(int value);  // tells the listeners if it changes
  void setValueSilently(int value);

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
  // Hidden while it is closed. It hangs below, or above where the screen ends, and scrolls when it would be too high.
  Ref<Rectangle> list_;
  float mostHeight_ = 480;
  Ref<SceneObject> row_;  // in the list's content: a button with a label and, if wanted, an image below it
  List<Ref<SceneObject>> rows_;
};

}  // namespace platform
