/*
 * Edits a string with a caret kept as a byte offset, which the arrow keys move by whole code
 * points. While writing, each frame feeds typed text and keys into insert() and take(); these
 * change the text through setText(), which redraws and then notifies. begin() and end() bracket
 * the writing and the keyboard, and a touch outside the field ends it.
 */
#include "platform/interface/TextInput.h"

#include "platform/text/Unicode.h"

namespace platform {

DESCRIPTION(TextInput, Control, text_, maxLength_, onChange_, onEnd_, label_, hint_, caretLine_, setText, begin, end)

namespace {

int lettersIn(std::string_view text) {
  int letters = 0;
  for (std::size_t at = 0; at < text.size(); ++letters) readCodePoint(text, at);
  return letters;
}

}  // namespace

void TextInput::setText(std::string text) {
  if (text == text_) return;
  setTextSilently(std::move(text));
  auto listeners = changed;
  runAll(onChange_);
  listeners.raise(text_);
}

void TextInput::setTextSilently(std::string text) {
  text_ = std::move(text);
  caret_ = std::min(caret_, text_.size());
  show();
}

void TextInput::begin() {
  if (writing_ || !isUsable()) return;
  writing_ = true;
  caret_ = text_.size();
  writtenAt_ = realTime();
  showKeyboard(true);
  show();
}

void TextInput::end() {
  if (!writing_) return;
  // Cleared before the callbacks run, so that an end() called from them returns at once.
  writing_ = false;
  showKeyboard(false);
  show();
  auto listeners = ended;
  runAll(onEnd_);
  listeners.raise(text_);
}

void TextInput::onDisabled() {
  Control::onDisabled();
  end();
}

void TextInput::onClick(const Press& press) {
  begin();
  if (!writing_ || !label_) return;
  Vector3 local = label_->object().toLocal({press.position.x, press.position.y, label_->object().position().z});
  // begin() has put the caret at the end; the press overrides that, also when writing was already
  // under way.
  caret_ = label_->byteAt({local.x, local.y});
  show();
}

void TextInput::onFrame() {
  if (!writing_) return;
  if (!typedText().empty()) insert(typedText());
  for (Key key : List<Key>(typedKeys())) take(key);
  for (const Touch& touch : touches()) {
    if (touch.phase != TouchPhase::began) continue;
    const Ref<SceneObject> widget = widgetAt(touch.position);
    if (!widget || widget->findAbove<TextInput>() != this) end();
  }
  show();  // the caret blinks
}

void TextInput::take(Key key) {
  switch (key) {
    case Key::enter:
      return end();
    case Key::left:
      return moveCaret(-1);
    case Key::right:
      return moveCaret(1);
    case Key::home:
      caret_ = 0;
      return;
    case Key::end:
      caret_ = text_.size();
      return;
    case Key::backspace:
      if (caret_ == 0) return;
      // Stepping back first turns backspace into erasing the next character: after "aé" the caret
      // goes from byte 3 to 1, and two bytes are cut.
      moveCaret(-1);
      [[fallthrough]];
    case Key::erase: {
      std::size_t next = caret_;
      if (next < text_.size()) readCodePoint(text_, next);
      setText(text_.substr(0, caret_) + text_.substr(next));
      return;
    }
    default:
      return;
  }
}

void TextInput::insert(std::string_view typed) {
  std::size_t end = 0;
  // The limit counts code points, not bytes; typed text beyond the room left is dropped. Zero
  // means no limit.
  for (int room = maxLength_ > 0 ? maxLength_ - lettersIn(text_) : INT32_MAX; room > 0 && end < typed.size(); --room)
    readCodePoint(typed, end);
  std::size_t after = caret_ + end;
  std::string text = text_.substr(0, caret_) + std::string(typed.substr(0, end)) + text_.substr(caret_);
  // Set before setText(), whose redraw scrolls to the caret.
  caret_ = after;
  setText(std::move(text));
}

void TextInput::moveCaret(int letters) {
  if (letters > 0 && caret_ < text_.size()) readCodePoint(text_, caret_);
  // Bytes of the form 10xxxxxx continue a UTF-8 character, so this steps back to its first byte.
  if (letters < 0 && caret_ > 0) do
      --caret_;
    while (caret_ > 0 && (text_[caret_] & 0xC0) == 0x80);
  // Restarts the blink, so that the caret shows right after a move.
  writtenAt_ = realTime();
}

void TextInput::show() {
  if (label_) {
    label_->tags = false;
    label_->text = text_;
  }
  if (hint_) hint_->object().setActive(text_.empty() && !writing_);
  if (!label_) return;
  // Scroll the text to keep the caret inside the field.
  Rectangle& frame = *rectangleOf(label_->object());
  Rect area = frame.rect(), place = label_->caret(caret_);
  // With the frame's right edge at 200 and the caret at 260, the text shifts by -60; a caret that
  // fits leaves it at 0.
  frame.setAnchoredX(writing_ ? std::min(area.x + area.width - place.x, 0.0f) : 0);
  if (!caretLine_) return;
  constexpr double blink = 0.53;
  bool seen = writing_ && std::fmod(realTime() - writtenAt_, 2 * blink) < blink;
  caretLine_->object().setActive(seen);
  if (!seen) return;
  caretLine_->setHeight(place.height);
  caretLine_->object().setLocalPosition({place.x, place.y + place.height / 2, 0});
}

}  // namespace platform
