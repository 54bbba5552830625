/*
 * Previews skins on the garage's model and stores the one that is equipped. Selecting a card leads
 * through SkinSubOption to TextureChanging, which finds the train's skin package: built in, still
 * held in skinData, or loaded from the device with OnDownloadComplete as the listener. Each way
 * ends in applySkinFrom, which hands the package's material lists to TextureSkinApply. The member
 * index carries the wanted skin across the wait, and loadingId tells which package is awaited,
 * with -1 for none.
 */
#include "garage/customisation/SkinCustomizationScreen.h"

#include "content/SkinInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "garage/GarageTools.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/customisation/CustomizationScreenController.h"
#include "garage/shed/TrainBuilderObjectPalcement.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/text/Unicode.h"
#include "ui/ScreenTools.h"

using namespace garage;
using namespace screens;

DESCRIPTION(SkinCustomizationScreen, Component, skinCard)

namespace {

std::string skinKey() { return "SelectedTexture" + text(selectedTrain()->id); }

void keepSkin(int skin) {
  saveTogether([&] {
    preferences::set(skinKey(), skin);
    MainController::builderData->SkinSelectionFeed(skin, selectedTrain()->id);
  });
}

// An empty name stands for a missing material or texture; TextureSkinApply passes over such parts,
// which would otherwise match a material without a texture.
std::string textureName(const Asset<Material>& material) {
  return material && material->texture() ? material->texture()->name : "";
}

}  // namespace

// The garage's record decides if the preferences were lost.
int SkinCustomizationScreen::equippedSkin() {
  return preferences::getInt(skinKey(), savedValueOf(selectedTrain()).customizationSelection.builderSkinSelection);
}

// Looks in the player's record and not in the catalogue, so a skin that the record does not reach
// yet counts as unclaimed.
bool SkinCustomizationScreen::isClaimed(int skin) {
  const List<SkinRequirementData>& skins = savedValueOf(selectedTrain())._skinRequirementData;
  return skin >= 0 && skin < skins.count() && skins[skin].isClaimed;
}

void SkinCustomizationScreen::SkinAssignment(int selection) {
  const Train train = selectedTrain();
  // Skin 0 is the fallback when the choice is unclaimed or the two records differ, and it is
  // written to both, so they agree again before a card is selected.
  if (!isClaimed(equippedSkin()) || equippedSkin() != savedValueOf(train).customizationSelection.builderSkinSelection)
    keepSkin(0);
  for (const SkinRequirement& skin : train->skinRequirementData)
    tabs().addCard(*skinCard, skin.naming, pictureOf(train, skin), selection);
  if (!train->skinRequirementData.empty()) tabs().SubOptions(equippedSkin(), selection, true);
}

void SkinCustomizationScreen::SkinSubOption(int skin) {
  const SkinRequirement& offer = selectedTrain()->skinRequirementData[skin];
  markApplied(tabs().individualOptionsBtns, equippedSkin());
  tabs().customizationContainer->describe(offer.naming, offer.description, pictureOf(selectedTrain(), offer));
  tabs().customizationContainer->showPrice(offer.creditValue, offer.itemBuyValue, isClaimed(skin));
  tabs().offerEquip(skin == equippedSkin(), [this] {
    EquipSkin();
    playSound(soundType::click);
  });
  TextureChanging(skin);
}

// Leaves the model alone, since selecting the card has already dressed it through SkinSubOption.
void SkinCustomizationScreen::EquipSkin() {
  const Train train = selectedTrain();
  const SkinRequirement& skin = train->skinRequirementData[tabs().currentIndex];
  keepSkin(tabs().currentIndex);
  markApplied(tabs().individualOptionsBtns, equippedSkin());
  tabs().customizationContainer->EquipStatus(false);
  tabs().StatusUpdates(0);
  const std::string name = translated(train->itemName) + "  " + upperCase(translated(skin.naming));
  toast(translated("SKIN EQUIPPED"), formatText(translated("<b>{0}</b> IS READY TO USE"), {name}));
}

// Dressing the model --------------------------------------------------------------------------------------------------

void SkinCustomizationScreen::TextureChanging(int skin) {
  // Set before any early return: if skin 1 starts a load and skin 3 is chosen meanwhile, the
  // second call stops at the loadingId test, yet the finished load applies skin 3.
  index = skin;
  const Ref<AssetBundleClass> package = skinPackageOf(selectedTrain());
  if (!package) return;
  if (package->downloadState == DownloadState::built_in) return applySkinFrom(package->builtInContent());
  if (skinData.id == package->id && skinData.asset) return applySkinFrom(AssetBundleClass::contentOf(skinData.asset));
  if (!AssetBundleDownload::checkIfLocal(package) || loadingId == package->id) return;
  loadingId = package->id;
  AssetBundleDownload& loader = *AssetBundleDownload::instance;
  // Removed first, so that a second package requested while one is still loading does not leave
  // this listener registered twice.
  loader.downloadResultEvent.remove(this, &SkinCustomizationScreen::OnDownloadComplete);
  loader.downloadResultEvent.add(this, &SkinCustomizationScreen::OnDownloadComplete);
  loader.loadFromLocal(package, BundleType::Manual);
}

void SkinCustomizationScreen::OnDownloadComplete(const DownloadResultDataNew& result) {
  // The event also reports packages that were not asked for here, or that a later request has
  // replaced.
  if (result.id != loadingId) return;
  // Cleared before success is examined, so a failed load can be tried again at the next preview.
  loadingId = -1;
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &SkinCustomizationScreen::OnDownloadComplete);
  if (!result.success) return;
  // Kept even if another train is now selected; coming back to this one then needs no new load.
  skinData = result;
  const Ref<AssetBundleClass> wanted = skinPackageOf(selectedTrain());  // the player may have stepped on
  if (wanted && wanted->id == result.id) applySkinFrom(AssetBundleClass::contentOf(result.asset));
}

void SkinCustomizationScreen::applySkinFrom(Ref<SceneObject> content) const {
  // Each SkinData has a material list of its own, and the same index is applied to all of them. A
  // list too short for the index changes nothing.
  if (!content) return;
  for (const Ref<SkinData>& kind : content->findAllBelow<SkinData>(Among::all))
    TextureSkinApply(kind->skinTypeTexture, index);
}

void SkinCustomizationScreen::TextureSkinApply(const List<Asset<Material>>& materials, int skin) {
  const Ref<SceneObject> model = screen().trainBuilderObjectPalcement->menuObjInst;
  if (!model || skin < 0 || skin >= materials.count()) return;
  for (const Ref<MeshRenderer>& part : model->findAllBelow<MeshRenderer>(Among::all))
    for (Asset<Material>& material : part->materials) {
      const std::string name = textureName(material);
      // The name is compared with the whole list and not just with the first skin, because a part
      // may already wear another one. With textures A, B and C, a part showing B is still
      // recognised when C is chosen.
      if (!name.empty() && std::ranges::find(materials, name, textureName) != materials.end())
        material = materials[skin];
    }
}
