/*
 * Fills a garage menu with copies of a sample card, and runs a goods screen with level buttons and
 * a pop-up menu of assets. The goods screen's onStart connects the buttons and makes three lists
 * of asset buttons at scale 0; OpenAssets and CloseAssets then only scale these lists and their
 * menu up and down, so onStart must have run before them. Nothing is switched off: what is hidden
 * merely has scale 0.
 */
#include "garage/unused/GarageMenuController.h"

#include "garage/TrainBuilderRequirements.h"
#include "platform/drawing/Light.h"
#include "platform/motion/Tween.h"

DESCRIPTION(TrainBuilderCard, Component, lockOverlay, trainImage, progressBar, trainName, blueprint, category, btn,
            trainBuilderRequirements)
DESCRIPTION(InfoContainer, Component, name, button, bgImage, componentIcon, got)
DESCRIPTION(GarageMenuController, Component, engine, enginePositionPoint, infoContainer, palletContainer,
            SampleTrainPallet, GarageRoom, sampleInfoContainer, trainName, infoCards, engineCards, scrollRect,
            selectedEngine, sampleTrainBuilderCard, contentTrainBuilderCard, Init)
DESCRIPTION(AssetsSampleButton, Component, button, assetImage, assetName)
DESCRIPTION(GoodsLevelScreenController, Component, levelBtnContainer, levelButtons, assetsBtn, playBtn,
            goodsLearderBoardBtn, assetsMenuCloseBtn, goodsInfoBar, assetsSelectionMenu, assetsSampleButton,
            engineAssetContainer, coachAssetContainer, payloadAssetContainer, LevelButtons, OpenAssets, CloseAssets)
DESCRIPTION(AssetsSelectionMenu, Component)
DESCRIPTION(BuildComponentContainer, Component, name, bluePrintCount, ironCount, rubberCount, siliconCont,
            buildElementImage, buildBtn, customization, closeBtn, download, textObj, uITransitionEffect, bottomBar,
            downloadParent)
RECORD_DESCRIPTION(EnginePartsInfo::Part, partName, bgImage, requiredSilicon, requiredIron, requiredPlastic)
RECORD_DESCRIPTION(EnginePartsInfo, id, engineSprite, engineName, localLink, engineParts)
DESCRIPTION(TrainPartsInfo, Component, enngine)
DESCRIPTION(TrainInfo, Component, bluePrintImg, progressBar, trainName, criticalStatus, servicingParent)
DESCRIPTION(CameraReference, Component, cam, spotLight, propsPoint)
DESCRIPTION(LeanTweener, Component, obj1, obj2, obj11, obj12, obj111, obj112, img1, img2, img3)
DESCRIPTION(Needle, Component)
RECORD_DESCRIPTION(TextureClass, id, textures)
DESCRIPTION(TextureInfo, Component, engineTexture, CoachTexture)
DESCRIPTION(GhostShader, Component, shaderName)

namespace {

// The numbers are fixed and do not depend on any data. Each of the three asset lists gets 13
// buttons, 39 together.
constexpr int menuCards = 18, assetButtons = 13;
constexpr Color chosenLevel{1, 0.92156863f, 0.015686275f, 1};

void scaleAll(const List<Ref<Button>>& buttons, float scale, float time) {
  for (const Ref<Button>& button : buttons) scaleTo(&button->object(), scale, time);
}

}  // namespace

void TrainBuilderCard::onCreated() {
  bgObj = object();
  BgImg = object().find<Image>();
}

void GarageMenuController::Init() {
  // The scale is set on each copy, so the sample itself may have another. Every call adds a
  // further 18 cards.
  for (int i = 0; i < menuCards; ++i) sampleTrainBuilderCard->object().copy(contentTrainBuilderCard)->setScale(1);
}

void GoodsLevelScreenController::onStart() {
  assetsBtn->clicked.add(this, &GoodsLevelScreenController::OpenAssets);
  assetsMenuCloseBtn->clicked.add(this, &GoodsLevelScreenController::CloseAssets);
  moveIn();
  // The number is captured by value; each listener keeps its own after the loop has ended.
  for (int i = 0; i < levelButtons.count(); ++i) levelButtons[i]->clicked.add(this, [this, i] { LevelButtons(i); });
  // The first level is highlighted from the start, without a tap.
  LevelButtons(0);
  // OpenAssets grows the menu from this scale.
  assetsSelectionMenu->setScale(0);
  engineAssetBtnList = makeAssetButtons(engineAssetContainer);
  coachAssetBtnList = makeAssetButtons(coachAssetContainer);
  payloadAssetBtnList = makeAssetButtons(payloadAssetContainer);
}

void GoodsLevelScreenController::moveIn() {
  scaleAll(levelButtons, 1, 0.3f);
  scaleAll({assetsBtn, playBtn, goodsLearderBoardBtn}, 1, 0.3f);
  // This easing runs slightly past the target before it settles, so the bars swell a little beyond
  // full size.
  for (const Ref<Image>& bar : goodsInfoBar) scaleTo(&bar->object(), 1, 0.3f, {.ease = Ease::inOutBack});
  // Only the height changes: the button travels to 0 while x and z keep their values. The move
  // lasts 0.8 seconds and overlaps the button's scaling, which is done after 0.3.
  const Vector3 place = assetsBtn->object().localPosition();
  moveTo(&assetsBtn->object(), {place.x, 0, place.z}, 0.8f, {.ease = Ease::inOutBack});
}

// The buttons are returned in the order of the copies. They start invisible, and it is left to
// OpenAssets to scale them up.
List<Ref<Button>> GoodsLevelScreenController::makeAssetButtons(Ref<SceneObject> parent) const {
  List<Ref<Button>> buttons;
  for (int i = 0; i < assetButtons; ++i) {
    const Ref<SceneObject> copy = assetsSampleButton->object().copy(parent);
    copy->setScale(0);
    buttons.add(copy->find<AssetsSampleButton>()->button);
  }
  return buttons;
}

void GoodsLevelScreenController::LevelButtons(int index) {
  // Each call colours all the buttons, so the earlier choice is cleared without being remembered.
  // An index outside the list would leave none highlighted.
  for (int i = 0; i < levelButtons.count(); ++i)
    levelButtons[i]->object().find<Image>()->color = i == index ? chosenLevel : Color{};
}

void GoodsLevelScreenController::OpenAssets() {
  // The menu is at full size after 0.2 seconds, while the buttons go on growing until 0.5.
  scaleTo(assetsSelectionMenu, 1, 0.2f);
  for (const List<Ref<Button>>& list : {engineAssetBtnList, coachAssetBtnList, payloadAssetBtnList})
    scaleAll(list, 1, 0.5f);
}

void GoodsLevelScreenController::CloseAssets() {
  // No list takes longer than the menu's 0.3 seconds, so the buttons are gone by the time the menu
  // is.
  scaleAll(engineAssetBtnList, 0, 0.2f);
  scaleAll(coachAssetBtnList, 0, 0.3f);
  scaleAll(payloadAssetBtnList, 0, 0.2f);
  scaleTo(assetsSelectionMenu, 0, 0.3f);
}
