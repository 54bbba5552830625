/*
 * Checks the registry that decides which trains, views, places and features a player may use, and
 * the preview that films one of them. A test changes the state, price or level of a few permits in
 * place and then asks the registry to sort, sell or read them back. A train and its permit are
 * tied by the number in the train's asset bundle, while the permit lists the train it covers. The
 * preview test builds its own camera and model instead and follows the sequences by time.
 */
#include "content/AllAssetManager.h"
#include "core/records/BuilderData.h"
#include "network/cities/Routeinfo.h"
#include "presentation/cameras/CameraMotion.h"
#include "store/RewardMenus.h"
#include "store/permits/PermitController.h"
#include "store/permits/PreviewController.h"

namespace {

struct Permits : RewardMenus {
  static PermitController& registry() { return *MainController::permitController; }
  static Ref<Permit> permitOf(const Ref<TrainBuilderRequirements>& train) {
    return registry().GetPermit(train->_assetBundleClass->PermitId);
  }
};

TEST_F(Permits, ANewPlayerHoldsOneForEverything) {
  // Looking each permit up by its own number must give back the same object, which fails if two
  // share a number.
  for (const Ref<Permit>& permit : registry().permits) {
    EXPECT_EQ(registry().GetPermit(permit->permitId), permit) << permit->name;
    EXPECT_EQ(permit->state, PermitState::purchased) << permit->name;
  }
  for (const auto& trains : {MainController::engineBuilderData, MainController::coachBuilderData})
    for (const Ref<TrainBuilderRequirements>& train : trains) {
      ASSERT_TRUE(permitOf(train)) << train->itemName;
      // The link has to hold both ways, and such a permit covers one train only.
      EXPECT_EQ(permitOf(train)->assetBundleId, List<int>{train->id});
    }
  const auto kind = [](int id) { return registry().GetPermit(id)->object().find<LocoPermit>()->type_; };
  EXPECT_EQ(kind(1101), LocoPermitType::Electric) << "WAP 4";
  EXPECT_EQ(kind(1104), LocoPermitType::Diesel) << "WDP 4";
  EXPECT_EQ(kind(1201), LocoPermitType::Passenger) << "the blue coaches";
  EXPECT_EQ(kind(1206), LocoPermitType::Cargo) << "open wagons";
  for (CameraPermitType view : allOf<CameraPermitType>()) EXPECT_TRUE(registry().GetCameraPermitThroughType(view));
  using enum PermitCategory;
  // The number of places follows from the cities open at present, unlike the fixed counts beside
  // it.
  const int openCities = static_cast<int>(
      std::ranges::count(MainController::routeInfo->cities, AvailableState::available, &CityClass::_availableState));
  for (auto [category, count] : {std::pair{Feature, 24}, {Driving, 14}, {Location, openCities}, {Announcement, 9}})
    EXPECT_EQ(registry().getPermitsByCategory(category).count(), count) << nameOf(category);
}

TEST_F(Permits, APaidTrainIsOfferedBoughtAndThenGivenItsBlueprints) {
  const Ref<TrainBuilderRequirements> train = MainController::engineBuilderData.back();
  const Ref<Permit> permit = permitOf(train);
  // A new player holds everything, so the permit is first put back on sale.
  permit->_permitStatus = PermitTag::Premium;
  permit->state = PermitState::dependent;
  // Only the next level is announced: a player of level 1 finds a permit for level 2 in the list,
  // while one for level 3 is left out.
  for (int level : {2, 3}) {  // the player's is 1
    permit->minimumDriverLevel = level;
    EXPECT_EQ(registry().GetNotAvailablePermitsByCategory(PermitCategory::Loco).contains(permit), level == 2);
  }
  // Neither the start-up routine nor the status check may hand out a premium permit that was not
  // bought.
  registry().start(registry().InitializeData());
  runSeconds(0.2f);
  registry().PermitCheckStatus();
  EXPECT_FALSE(registry().IsPurchased(permit->permitId));

  registry().BuyPermitThroughCareer(permit->permitId);
  EXPECT_TRUE(registry().GetAvailablePermitsByCategory(PermitCategory::Loco).contains(permit));
  train->_assetBundleClass->downloadState = DownloadState::not_downloaded;
  EXPECT_EQ(registry().GetNotDownloadPermitsByCategory(PermitCategory::Loco), List<Ref<Permit>>{permit});

  // Reading the permits back fills up the blueprints of the paid train; the free one checked below
  // stays short of its total.
  registry().isOlderVersion = false;
  registry().PermitDeserialize();
  EXPECT_EQ(MainController::builderData->GetBuilderData(train->id)->havingBluePrint, train->totalBlueprint);
  const Ref<TrainBuilderRequirements> freeOne = MainController::engineBuilderData[10];
  EXPECT_LT(freeOne->havingBlueprint, freeOne->totalBlueprint);
}

TEST_F(Permits, APreviewZoomsTwiceAndThenOrbits) {
  Ref<PreviewController> preview = SceneObject::make("preview")->add<PreviewController>();
  preview->CanvasContainer = SceneObject::make("card");
  preview->permitIcon = preview->CanvasContainer->add<Image>();
  preview->permitName = SceneObject::make("name")->add<Label>();
  preview->placementPos = {SceneObject::make("spot")};
  Ref<SceneObject> camera = preview->previewCam = SceneObject::make("camera");
  camera->add<Camera>();
  camera->add<SmoothFollow>()->setEnabled(false);
  camera->add<SmoothLookAt>()->setEnabled(false);
  camera->add<CamRotate>()->setEnabled(false);
  camera->add<MouseOrbit>()->setEnabled(false);
  Ref<PreviewClass> model = SceneObject::make("model")->add<PreviewClass>();
  model->cameraTargets = {SceneObject::make("nose", &model->object()), SceneObject::make("cab", &model->object())};
  model->previewObject = &model->object();
  model->perm = registry().GetCameraPermitThroughType(CameraPermitType::Drone);
  runFrame();
  EXPECT_FALSE(preview->CanvasContainer->isActive());

  preview->start(preview->sampleSequence(model));
  runSeconds(2.5f);
  EXPECT_EQ(preview->permitName->text, "Drone");
  EXPECT_NEAR(preview->smoothFollow->distance, 3.5f, 0.05f);
  runSeconds(5);
  EXPECT_FALSE(preview->zooming);
  // After 15.5 seconds in all, both zooms are over: the camera hangs on the second target, cab,
  // and no longer follows.
  runSeconds(8);
  ASSERT_TRUE(camera->parent());
  EXPECT_EQ(camera->parent()->name(), "cab");
  EXPECT_FALSE(preview->smoothFollow->enabled());

  preview->stopSequences();
  preview->start(preview->GimbalPanShot(model->cameraTargets[0]));
  // No frame has run since the start, so the camera is let go at once.
  EXPECT_FALSE(camera->parent());
  // The next sequence must leave the card hidden, so it is hidden by hand first.
  preview->CanvasContainer->setActive(false);
  preview->start(preview->featureSequence(model));
  runSeconds(10.2f);  // two zooms, and no pause between them
  ASSERT_TRUE(camera->parent());
  EXPECT_FALSE(preview->CanvasContainer->isActive());
}

TEST_F(Permits, AreToldApartByTheirStateTheirKindAndWhatIsOnTheDevice) {
  using List = PermitController::Permits;
  // One permit for each case: on sale, unlocked but not held, held but not on the device, and held
  // with its package there.
  const Ref<Permit> offered = permitOf(MainController::engineBuilderData[0]);
  const Ref<Permit> unlocked = permitOf(MainController::engineBuilderData[1]);
  const Ref<Permit> missing = permitOf(MainController::coachBuilderData[0]);
  const Ref<Permit> held = permitOf(MainController::coachBuilderData[1]);
  const List all{offered, unlocked, missing, held};
  offered->state = PermitState::dependent;
  offered->_permitStatus = PermitTag::Premium;
  unlocked->state = PermitState::unlocked;
  MainController::coachBuilderData[0]->_assetBundleClass->downloadState = DownloadState::not_downloaded;

  EXPECT_EQ(PermitController::GetNotPurchasePermit(all), List{offered});
  EXPECT_EQ(PermitController::GetPermitUnlockData(all), List{unlocked});
  EXPECT_EQ(PermitController::GetPurchase_NotDownloadPermitsByPermit(all), List{missing});
  EXPECT_EQ(PermitController::GetPurchased_DownloadPermitsByPermit(all), List{held});
  EXPECT_EQ(PermitController::RemoveUnWantedPermit(all, Engine_type::engine), (List{missing, held}));
  // The result keeps the order of the numbers asked for.
  EXPECT_EQ(registry().getPermitsByListofInt({held->permitId, offered->permitId}), (List{held, offered}));
  EXPECT_EQ(registry().getPermiumByCategory(PermitCategory::Loco), List{offered});
  EXPECT_TRUE(PermitController::isDownloadAvailablePermit(missing));
  const Ref<Permit> view = registry().GetCameraPermitThroughType(CameraPermitType::Drone);
  EXPECT_TRUE(PermitController::permitAvailable(view)) << "it has no packages";
  EXPECT_FALSE(view->getBundleAvailablility());
  EXPECT_EQ(registry().GetPermitCategory(held->permitId), PermitCategory::Coach);
  // An unknown number also answers Camera, so that answer alone does not prove that a permit
  // exists.
  EXPECT_EQ(registry().GetPermitCategory(-7), PermitCategory::Camera) << "there is none";

  int asked = 0;
  registry().purchaseCompleted.add(&registry(), [&] { ++asked; });
  // A price equal to the whole purse is still affordable; one gem more, further down, is not.
  unlocked->gems = gems();
  for (const Ref<Permit>& permit : all) registry().PurchasePermit(permit);  // but only one is free and not held yet
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(PermitController::currentPermitID, unlocked->permitId);
  unlocked->gems = gems() + 1;
  registry().PurchasePermit(unlocked);
  EXPECT_EQ(asked, 1) << "too dear";
  registry().storedPermitData->GetPermitState();
  registry().purchaseAll(all);
  EXPECT_TRUE(registry().IsPurchased(offered->permitId) && registry().IsPurchased(unlocked->permitId));

  held->novelty = 7;
  registry().storedPermitData->UpdateNovelty(held);
  // Comparing the two conditions checks both directions: the changed permit has 7 and no other
  // has.
  for (const PermitSaveData& saved : registry().storedPermitData->allPermitState)
    EXPECT_EQ(saved.novelty == 7, saved.permit_id == held->permitId);
}

}  // namespace
