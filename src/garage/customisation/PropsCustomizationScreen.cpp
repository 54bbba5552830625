/*
 * Lets the player choose a desk prop from the shared catalogue and remembers it for each train.
 * The choice is stored as a catalogue index, in the preferences and in the garage's record, and
 * also as the prop's item number in the preferences. PropsAssignment checks these against what the
 * player owns, falls back to prop 0, makes the cards and selects one; PropsSelectionSubOption then
 * fills the panel, and Equip stores the selected card. Card index and catalogue index are the same
 * number throughout.
 */
#include "garage/customisation/PropsCustomizationScreen.h"

#include "content/EngineInfo.h"
#include "content/PropsInfo.h"
#include "core/records/BuilderData.h"
#include "core/records/PropsData.h"
#include "core/start/MainController.h"
#include "garage/GarageTools.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/customisation/CustomizationScreenController.h"
#include "platform/text/Unicode.h"
#include "ui/ScreenTools.h"

using namespace garage;
using namespace screens;

DESCRIPTION(PropsCustomizationScreen, Component, propsCard, cabinIcon, propsIcon, propsCanvas)

namespace {

const List<Ref<PropsClass>>& catalogue() { return MainController::propsInfo->propsClass; }
const CustomizationSelection& savedChoices() { return savedValueOf(selectedTrain()).customizationSelection; }
std::string indexKey() { return "SelectedProps" + text(selectedTrain()->id); }
std::string itemKey() { return "SelectedPropsEngine" + text(selectedTrain()->id); }

// The range is tested before the catalogue is read, so -1 from placedProp simply counts as not
// owned. Ownership is asked by item, with no train in the question.
bool ownsProp(int prop) {
  return prop >= 0 && prop < catalogue().count() &&
         MainController::propsData->IsBoughtPropsData(catalogue()[prop]->propsItems);
}

// The garage's record decides if the preferences were lost.
int selectedProp() { return preferences::getInt(indexKey(), savedChoices().propsSelection); }

// The catalogue index of the prop that the player has placed; -1 if there is none.
int placedProp() {
  // The item number finds its prop even after the catalogue is reordered: if the item saved at
  // index 3 now stands at 5, this gives 5, while selectedProp still gives 3.
  if (!preferences::has(itemKey())) return savedChoices().propsSelection;
  const auto item = static_cast<PropsItems>(preferences::getInt(itemKey()));
  for (int i = 0; i < catalogue().count(); ++i)
    if (catalogue()[i]->propsItems == item) return i;
  return -1;
}

void keepProp(int prop) {
  saveTogether([&] {
    preferences::set(indexKey(), prop);
    // The enumerator's number is what gets stored, so renumbering PropsItems would change the
    // meaning of choices already saved.
    preferences::set(itemKey(), static_cast<int>(catalogue()[prop]->propsItems));
    MainController::builderData->PropsSelectionFeed(prop, selectedTrain()->id);
  });
}

Asset<Texture> iconOf(const PropsClass& prop) {
  return MainController::propsInfo->GetThumbnail(static_cast<int>(prop.propsItems));
}

}  // namespace

void PropsCustomizationScreen::PropsAssignment(int selection) {
  screen().BlackIn();
  if (!ownsProp(selectedProp()) || !ownsProp(placedProp()) || selectedProp() != savedChoices().propsSelection)
    keepProp(0);  // the biscuits, which every desk has
  for (const Ref<PropsClass>& prop : catalogue()) {
    const bool fits = prop->propsSize == PropSize::small && prop->propPosition == PropPosition::tableTop;
    // Props that do not fit are hidden and not skipped. If entry 1 had no card, entry 2 would
    // become card 1, and Equip would store the wrong prop.
    tabs().addCard(*propsCard, prop->naming, iconOf(*prop), selection)->object().setActive(fits);
  }
  tabs().SubOptions(selectedProp(), selection, true);
}

void PropsCustomizationScreen::PropsSelectionSubOption(int prop) {
  const PropsClass& offer = *catalogue()[prop];
  CustomizationContainer& panel = *tabs().customizationContainer;
  markApplied(tabs().individualOptionsBtns, placedProp());
  showPicture(propsIcon, iconOf(offer));
  showPicture(cabinIcon, GetCabinIcon());
  panel.describe(offer.naming, offer.description, iconOf(offer));
  panel.showPrice(offer.propsCredit, offer.itemBuyValue, ownsProp(prop));
  tabs().offerEquip(prop == placedProp() && ownsProp(prop), [this] { Equip(); });
  // offerEquip shows either the badge or the equip button, and neither suits a prop that is not
  // owned. This correction therefore has to come after that call.
  if (!ownsProp(prop)) {
    panel.EquipStatus(false);
    panel.UnlockStatus(true);
  }
  panel.CanvasEnable(propsCanvas);
}

void PropsCustomizationScreen::Equip() {
  const PropsClass& prop = *catalogue()[tabs().currentIndex];
  // Stored before the cards are marked, because placedProp reads the choice back from the
  // preferences.
  keepProp(tabs().currentIndex);
  markApplied(tabs().individualOptionsBtns, placedProp());
  tabs().customizationContainer->EquipStatus(false);
  tabs().StatusUpdates(1);
  playSound(soundType::selection);
  toast(translated("PROPS EUIPPED"),
        formatText(translated("<b>{0}</b> IS PLACED IN THE CABIN"), {upperCase(translated(prop.naming))}));
}

Asset<Texture> PropsCustomizationScreen::GetCabinIcon() {
  const Train train = selectedTrain();
  // The thumbnail is looked up by the train's id and not by the part, so the first cabin found is
  // enough.
  for (const BuildingRequiremets& part : train->buildingRequirements)
    if (part.requirementType == RequirementType::Cabin)
      return MainController::engineInfo->GetEngineReqThumbnail(train->id);
  return nullptr;
}
