#include "platform/interface/DropDown.h"

#include "platform/interface/Layout.h"
#include "platform/interface/ScrollView.h"

namespace platform {

RECORD_DESCRIPTION(Option, text, texture)
DESCRIPTION(DropDown, Control, caption, captionImage, options_, value_, onChange_, list_, maxHeight_, row_, setValue,
            open, close)

void DropDown::onCreated() {
  if (list_) list_->object().setActive(false);
  if (row_) row_->setActive(false);
  setValueSilently(value_);
}

void DropDown::setOptions(List<Option> options) {
  close();
  options_ = std::move(options);
  setValueSilently(0);
}

void DropDown::setValue(int value) {
  int before = value_;
  setValueSilently(value);
  if (value_ == before) return;
  auto listeners = changed;
  runAll(onChange_);
  listeners.raise(value_);
}

void DropDown::setValueSilently(int value) {
  value_ = value < 0 ? -1 : std::min(value, std::max(options_.count() - 1, 0));
  showCaption();
}

void DropDown::showCaption() {
  Option option = options_.empty() || value_ < 0 ? Option{} : options_[value_];
  if (caption) caption->text = option.text;
  if (!captionImage) return;
  captionImage->texture = option.texture;
  captionImage->setEnabled(static_cast<bool>(option.texture));
}

void DropDown::open() {
  if (!list_ || !row_ || isOpen()) return;
  for (int i = 0; i < options_.count(); ++i) {
    Ref<SceneObject> row = row_->copy(row_->parent());
    rows_.add(row);
    if (Ref<Label> label = row->findBelow<Label>(Among::all)) {
      label->text = options_[i].text;
      label->bold = i == value_;
    }
    for (const Ref<SceneObject>& part : row->children())
      if (Ref<Image> image = part->find<Image>(); image && options_[i].texture) image->texture = options_[i].texture;
    if (Ref<Button> button = row->find<Button>())
      button->clicked.add(this, std::function<void()>([this, i] {
                            close();
                            setValue(i);
                          }));
    row->setActive(true);
  }
  list_->object().setActive(true);
  placeList();
}

void DropDown::placeList() {
  layOutNow();
  Rectangle& content = *row_->parent()->find<Rectangle>();
  // The list's margins keep their size.
  float edges = &content == list_.get() ? 0 : list_->height() - content.object().parent()->find<Rectangle>()->height();
  list_->setHeight(std::min(content.height() + edges, maxHeight_));
  constexpr float gap = 10;
  auto hang = [&](float edge, float direction) {
    list_->setAnchors({{0, edge}, {1, edge}});
    list_->setPivot({0.5f, 1 - edge});
    list_->setAnchoredY(direction * gap);
  };
  hang(0, -1);
  if (list_->worldRect().y < 0) hang(1, 1);
  if (Ref<ScrollView> view = list_->object().find<ScrollView>(); view && options_.count() > 1)
    view->setPosition({0, 1 - static_cast<float>(std::max(value_, 0)) / static_cast<float>(options_.count() - 1)});
}

void DropDown::close() {
  if (list_) list_->object().setActive(false);
  for (const Ref<SceneObject>& row : std::exchange(rows_, {}))
    if (row) row->destroy();
}

void DropDown::onClick(const Press&) {
  if (!isUsable()) return;
  isOpen() ? close() : open();
}

void DropDown::onFrame() {
  const auto isElsewhere = [this](const Touch& touch) {
    if (touch.phase != TouchPhase::began) return false;
    const Ref<SceneObject> widget = widgetAt(touch.position);
    return !widget || widget->findAbove<DropDown>() != this;
  };
  if (isOpen() && std::ranges::any_of(touches(), isElsewhere)) close();
}

}  // namespace platform
