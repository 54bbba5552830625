#include "platform/interface/TextSizeGroup.h"

namespace platform {

DESCRIPTION(TextSizeGroup, Component)

namespace {
List<TextSizeGroup*> groups;
}

void TextSizeGroup::onEnabled() { groups.add(this); }
void TextSizeGroup::onDisabled() { std::erase(groups, this); }

void TextSizeGroup::collect() {
  if (tree_ == SceneObject::treeVersion()) return;
  tree_ = SceneObject::treeVersion();
  const List<Member> before = std::exchange(members_, {});
  for (const Ref<Label>& label : object().findAllBelow<Label>(Among::all)) {
    if (label->minSize <= 0) continue;
    const auto known = std::ranges::find(before, label, &Member::label);
    members_.add(known == before.end() ? Member{label, label->size, {}, {}} : *known);
  }
}

void TextSizeGroup::apply() {
  collect();
  std::map<std::pair<float, float>, float> sizes;  // by designed size and least size
  const auto designOf = [](const Member& member) { return std::pair{member.designedSize, member.label->minSize}; };
  for (Member& member : members_) {
    if (!member.label->object().isActiveInScene()) continue;
    const Vector2 box = rectangleOf(member.label->object())->size();
    if (member.fittingSize == 0 || member.text != member.label->text || !(member.box == box)) {
      TextStyle style = *member.label;
      style.size = member.designedSize;
      member.text = member.label->text;
      member.box = box;
      member.fittingSize = member.text.empty() ? member.designedSize : layOut(member.text, style, box, 0).fontSize;
    }
    float& size = sizes.try_emplace(designOf(member), member.designedSize).first->second;
    size = std::min(size, member.fittingSize);
  }
  for (const Member& member : members_)
    if (const auto size = sizes.find(designOf(member)); size != sizes.end()) member.label->size = size->second;
}

void applyTextSizeGroups() {
  for (TextSizeGroup* group : groups)
    if (group->object().isActiveInScene()) group->apply();
}

}  // namespace platform
