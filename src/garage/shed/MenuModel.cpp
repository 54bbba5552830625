/*
 * Builds the garage's model of a train from the vehicle in its package, and scales the model's
 * pieces in and out. MenuModel::assemble copies the vehicle's body and gives each ShowParts group
 * its named pieces; ShowParts::Init then works on those pieces, so assemble has to come first.
 */
#include "garage/shed/MenuModel.h"

#include "garage/TrainElements.h"
#include "platform/motion/Tween.h"
#include "trains/building/TrainConfigurationData.h"
#include "trains/parts/TrainLength.h"

DESCRIPTION(ShowParts, Component, _type, isCabin, nodes, parts)
DESCRIPTION(PartsDetail, Component, parts)
DESCRIPTION(MenuModel, Component)

namespace {

constexpr float growTime = 0.5f, shrinkTime = 0.01f;

Ref<SceneObject> bodyToShow(const SceneObject& package) {
  Ref<SceneObject> unit;
  // A rake takes precedence over a leading unit. Its children must stand in the order of
  // percentage: with 20, 50 and 30 child 1 is taken, and of equal shares the first.
  if (const Ref<TrainConfigurationData> rake = package.findBelow<TrainConfigurationData>(Among::all))
    unit =
        rake->object().child(static_cast<int>(std::ranges::max_element(rake->percentage) - rake->percentage.begin()));
  else if (const Ref<TrainLength> leading = package.findBelow<TrainLength>(Among::all))
    unit = leading->object();
  if (const Ref<SceneObject> body = unit ? unit->child("model/body") : nullptr) return body;
  throw Error(package.path() + ": no unit has a \"model/body\" for the garage to show");
}

}  // namespace

void ShowParts::onCreated() {
  if (isCabin) return;
  for (const Ref<SceneObject>& piece : parts) piece->setScale(0);
}

void ShowParts::Init(bool isBought) {
  for (const Ref<SceneObject>& piece : parts) {
    if (isBought) piece->setActive(true);
    // A bought piece already at full size gets no tween, so repeated calls do not restart it. Only
    // x is compared, as the pieces are scaled evenly.
    if (!isBought || piece->scale().x != 1) scaleTo(piece, isBought ? 1 : 0, isBought ? growTime : shrinkTime);
  }
}

void ShowParts::InitOption() {
  for (const Ref<SceneObject>& piece : parts) {
    stopTweens(piece);
    piece->setScale(1);
    piece->setActive(true);
  }
}

// Meant for one call per copy, since each call adds another body and appends to the groups. The
// object needs a PartsDetail, and a TrainElements if the package has horns.
void MenuModel::assemble(const SceneObject& package) {
  // Copied in the open, so that a Livery paints it now, and not over the skin when the model is first shown.
  const Ref<SceneObject> body = bodyToShow(package)->copy();
  body->setParent(object(), Keep::local);
  for (const Ref<ShowParts>& group : object().find<PartsDetail>()->parts)
    for (const std::string& name : group->nodes)
      if (Ref<SceneObject> piece = name.empty() ? body : body->child(name)) group->parts.add(piece);
  if (const Ref<EngineSoundInfo> horns = package.findBelow<EngineSoundInfo>(Among::all))
    object().find<TrainElements>()->hornSoundMenu = horns->hornSoundInfo;
}
