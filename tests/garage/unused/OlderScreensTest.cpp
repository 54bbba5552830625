// The screens of the earlier garage, each from a small layout.
#include <gtest/gtest.h>

#include "garage/GarageMenus.h"
#include "garage/unused/GarageMenuController.h"
#include "garage/unused/TrainBuilding.h"
#include "platform/assets/AssetFiles.h"

namespace {

struct OlderGarage : testing::Test {
  RunningGame game;

  static Ref<SceneObject> place(std::string_view layout) {
    const Ref<SceneObject> placed = buildTemplate(AssetFile::parse("layout.json", layout), "layout")->copy();
    runSeconds(0.1f);
    return placed;
  }
  static void drag(Ref<SceneObject> part, Ref<SceneObject> target) {
    const Vector3 from = part->find<Rectangle>()->centre(), to = target->find<Rectangle>()->centre();
    pressTouch(0, {from.x, from.y});
    for (const float share : {0.0f, 0.5f, 1.0f}) {
      moveTouch(0, {blend(from.x, to.x, share), blend(from.y, to.y, share)});
      runSeconds(0.05f);
    }
    releaseTouch(0);
    runSeconds(0.05f);
  }
};

TEST_F(OlderGarage, PartsSnapIntoFreeSlotsAndOtherwiseGoBack) {
  const Ref<SceneObject> page = place(R"({ "components": { "Rectangle": {}, "Canvas": {} }, "children": [
    { "name": "Image", "components": { "Rectangle": { "position": [0, -300] }, "Image": {} } },
    { "name": "floor", "components": { "Rectangle": { "position": [0, 300] }, "Image": {} } },
    { "name": "wrong", "components": { "Rectangle": { "position": [400, 300] }, "Image": {}, "SnapWhenWrong": { "gb": "@Image" } } },
    { "name": "slot", "components": { "Rectangle": { "position": [400, 0] }, "Image": {}, "OnDragAndSnap": {} } },
    { "name": "count", "components": { "Rectangle": { "position": [-800, 0] }, "Label": {} } },
    { "name": "box", "components": { "Rectangle": { "position": [-400, 0] }, "Image": {}, "ContainerSnap": { "children": "@count" } },
      "children": [
        { "name": "a", "components": { "Rectangle": {}, "Image": {}, "CanvasGroup": {}, "DragAndMove": { "canvas": "@" } } },
        { "name": "b", "components": { "Rectangle": {}, "Image": {}, "CanvasGroup": {}, "DragAndMove": { "canvas": "@" } } } ] } ] })");
  const Ref<SceneObject> box = page->child("box"), slot = page->child("slot"), a = box->child("a"), b = box->child("b");
  const Label& count = *page->child("count")->find<Label>();
  auto standsOn = [&](Ref<SceneObject> part, const char* name) {
    return distance(part->position(), page->child(name)->position()) < 1;
  };
  EXPECT_EQ(count.text, "2 / 2");
  drag(b, slot);
  EXPECT_TRUE(b->parent() == slot && standsOn(b, "slot"));
  for (const char* refusing : {"slot", "Image"}) {
    drag(a, page->child(refusing));
    EXPECT_TRUE(a->parent() == box && standsOn(a, "box")) << refusing;
    EXPECT_EQ(count.text, "1 / 2");
  }
  drag(a, page->child("floor"));
  EXPECT_TRUE(a->parent() == page && a->find<CanvasGroup>()->alpha == 1);
  drag(a, page->child("wrong"));
  EXPECT_TRUE(standsOn(a, "Image"));
  drag(b, box);
  EXPECT_EQ(b->parent(), box);
}

TEST_F(OlderGarage, TheGoodsLevelScreenPicksALevelAndOpensItsPicker) {
  const Ref<SceneObject> page = place(R"({ "components": { "Rectangle": {}, "Canvas": {},
    "GoodsLevelScreenController": { "levelButtons": ["@1", "@2"], "assetsBtn": "@open", "playBtn": "@1",
      "goodsLearderBoardBtn": "@1", "assetsMenuCloseBtn": "@close", "assetsSelectionMenu": "@picker", "assetsSampleButton": "@sample",
      "engineAssetContainer": "@picker", "coachAssetContainer": "@picker", "payloadAssetContainer": "@picker" } }, "children": [
    { "name": "1", "base": "interface/button" }, { "name": "2", "base": "interface/button" }, { "name": "picker" },
    { "name": "open", "base": "interface/button" }, { "name": "close", "base": "interface/button" },
    { "name": "sample", "base": "interface/button", "components": { "AssetsSampleButton": { "button": "@sample" } } } ] })");
  const GoodsLevelScreenController& screen = *page->find<GoodsLevelScreenController>();
  EXPECT_EQ(screen.assetsSelectionMenu->childCount(), 3 * 13);
  screen.levelButtons[1]->click();
  EXPECT_EQ(page->child("1")->find<Image>()->color.b, 1);
  EXPECT_LT(page->child("2")->find<Image>()->color.b, 0.1f);
  for (const auto& [button, scale] : {std::pair{screen.assetsBtn, 1}, {screen.assetsMenuCloseBtn, 0}}) {
    button->click();
    runSeconds(0.6f);
    EXPECT_EQ(screen.payloadAssetBtnList[12]->object().worldScale().x / page->worldScale().x, scale);
  }
}

TEST_F(OlderGarage, TheBuildingScreenSavesTheSelectedTrainsParts) {
  ASSERT_TRUE(game.startAtMenu());
  const Ref<SceneObject> page = place(R"({ "components": { "Rectangle": {}, "Canvas": { "enabled": false },
    "TrainBuilding": { "canvas": "@", "sameObj": "@room" }, "ForceBuildingOrder": { "thisObj": "@order" },
    "GarageMenuController": { "GarageRoom": "@room", "sampleTrainBuilderCard": "@card", "contentTrainBuilderCard": "@cards" } },
    "children": [{ "name": "room" }, { "name": "order" }, { "name": "cards" },
      { "name": "card", "base": "interface/card", "components": { "TrainBuilderCard": {} } }] })");
  garage::screen()._trainBuilderRequirements = GarageMenus::train(105);
  garage::selectedTrain()->buildingRequirements[0].bought = true;
  page->find<TrainBuilding>()->onOpen();
  page->find<GarageMenuController>()->Init();
  page->find<ForceBuildingOrder>()->Close();
  runSeconds(0.1f);
  EXPECT_TRUE(page->find<Canvas>()->enabled());
  EXPECT_TRUE(MainController::builderData->IsBoughtBuilderRequirement(105, RequirementType::Shell));
  EXPECT_EQ(page->child("cards")->childCount(), 18);
  EXPECT_EQ(page->child("order")->scale().x, 0);
}

}  // namespace
