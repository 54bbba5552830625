// Skins, cab props and loads on the player's train.
#include <gtest/gtest.h>

#include "content/AllAssetManager.h"
#include "content/PayLoadInfo.h"
#include "content/PropsInfo.h"
#include "content/SkinInfo.h"
#include "content/delivery/ServedEdition.h"
#include "core/records/BuilderData.h"
#include "freedrive/setup/StopPlan.h"
#include "garage/TrainElements.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PayLoadData.h"
#include "trains/parts/UnitExtras.h"
#include "trip/RunningTrip.h"

namespace {

// Looks the train up on each call, since some tests open a second trip and the first train is then
// gone.
TrainData& train() { return *Game::player->find<TrainData>(); }
CustomizationSelection& choiceFor(int id) {
  return MainController::builderData->GetBuilderData(id)->customizationSelection;
}
CustomizationSelection& engineChoice() { return choiceFor(MainController::_gameData->engine_id); }

// One material with the New Year picture is enough, on hidden parts too. Materials without a
// texture are passed over before the path is read.
bool isFestive(const SceneObject& unit) {
  for (const Ref<MeshRenderer>& part : unit.findAllBelow<MeshRenderer>(Among::all))
    for (const Asset<Material>& material : part->materials)
      if (material->texture() && material->texture()->path.ends_with("new_year.png")) return true;
  return false;
}

// Gives null unless the place holds exactly one object, so a prop that was placed twice fails a
// test just as a missing one does.
Ref<SceneObject> propInTheCab() {
  SceneObject& place = *train().engine->trainModel[0]->trainElements->propsPoint;
  return place.childCount() == 1 ? place.child(0) : nullptr;
}

TEST(Dressing, EverySkinFitsItsVehicle) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare());
  const AllAssetManager& packages = *MainController::allAssetManager;
  for (const Ref<SkinClass>& entry : MainController::skinInfo->skinClass) {
    const AssetBundleClass& skin = *entry->object().find<AssetBundleClass>();
    SCOPED_TRACE(skin.asset_name);
    // A skin is made for an engine or for a coach; an engineId of None marks those for coaches.
    Ref<AssetBundleClass> vehicle = skin.engineId != TrainEngine::None
                                        ? packages.GetEngineClassFromCareer(skin.engineId)
                                        : packages.GetCoachClassFromCareer(skin.coachId);
    const List<Asset<Material>>& paints = skin.builtInContent()->find<SkinData>()->skinTypeTexture;
    // The builder data must have one requirement for each paint, or the number of a chosen skin
    // and the list of materials would not match.
    EXPECT_EQ(MainController::builderData->GetBuilderData(vehicle->id)->_skinRequirementData.count(), paints.count());
    Ref<SceneObject> shed = SceneObject::make("shed");
    // Painted on a copy below a parent of its own, which is destroyed after the check, so nothing
    // is left in the scene for the next skin.
    Ref<SceneObject> set = vehicle->builtInContent()->copy(shed);
    for (const Ref<CompartmentData>& unit : set->findAllBelow<CompartmentData>(Among::all))
      unit->start(unit->TextureSkinApply(paints, 1, unit->object()));
    // The painting runs as a started routine, so its result is awaited and not read at once.
    EXPECT_TRUE(runUntil([&] { return isFestive(*set); }, 3));
    shed->destroyNow();
  }
}

TEST(Dressing, TheChosenSkinsAndPropAreThereInTheFirstFrameAndGoneOnTheNextTrip) {
  RunningTrip trip;
  const TripPlan plan{.coach = TrainCoach::ICF_Blue};
  auto festiveCoaches = [] {
    return std::ranges::count_if(train().currentCoach->trainModel,
                                 [](auto& unit) { return isFestive(unit->object()); });
  };
  ASSERT_TRUE(trip.prepare(plan));
  // This and the choices below must be made after prepare and before open, since the first frame
  // of the trip already has to show them.
  MainController::_gameData->direction = SideDetection::Back;
  MainController::_gameData->is_DoubleEngine = true;
  engineChoice() = {.builderSkinSelection = 1,
                    .propsSelection = MainController::propsInfo->PropsIndex(PropsItems::Banana)};
  choiceFor(MainController::_gameData->coach_id).builderSkinSelection = 1;
  ASSERT_TRUE(RunningTrip::open());
  // With a double engine both units have to wear the skin, not only the one that leads.
  EXPECT_TRUE(isFestive(train().engine->trainModel[0]->object()) && isFestive(train().engine->trainModel[1]->object()));
  EXPECT_GT(festiveCoaches(), 0);
  ASSERT_TRUE(propInTheCab());
  EXPECT_TRUE(propInTheCab()->name().starts_with("Banana"));
  // The back end leads here, so the prop has to be where the player sits. The two engines share
  // one crew, and its driver must be in the same cab.
  EXPECT_LT(distance(propInTheCab()->position(), Game::player->position()), 2.5f) << "in the leading cab";
  const List<Ref<CabCrew>> crews = train().engine->object().findAllBelow<CabCrew>();
  ASSERT_EQ(crews.count(), 1);
  EXPECT_LT(distance(crews[0]->driver->position(), propInTheCab()->position()), 1);

  ASSERT_TRUE(trip.prepare(plan));
  // Numbers that are expected to match no skin and no prop: the trip must still start, with a
  // plain engine and an empty cab.
  engineChoice() = {.builderSkinSelection = 7, .propsSelection = 99};  // a save of another version
  choiceFor(MainController::_gameData->coach_id) = {};
  // The second trip is opened from the menu of the same running game, so that anything left over
  // from the first one would show.
  DynamicLoad::instance->OpenScene(1, false);
  ASSERT_TRUE(RunningTrip::waitForMenu() && trip.start(plan));
  EXPECT_FALSE(isFestive(train().engine->object()));
  EXPECT_EQ(festiveCoaches(), 0);
  EXPECT_FALSE(propInTheCab());
}

TEST(Dressing, ATrainsetIsPaintedAtBothEnds) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare({.engine = TrainEngine::Train_18}));
  // Chosen once, for the engine, and yet the units at both ends have to wear it.
  engineChoice().builderSkinSelection = 1;
  ASSERT_TRUE(RunningTrip::open());
  EXPECT_TRUE(isFestive(train().units().front()->object()) && isFestive(train().units().back()->object()));
}

TEST(Dressing, ServedSkinsAndPropsArriveAndOneThatIsMissingIsLeftOut) {
  constexpr int wap7Skin = 601;
  // The prop's number and id are read from a first trip. The braces end that trip before the
  // edition is set up, and only these two values are kept.
  int bananaIndex = 0, bananaId = 0;
  {
    RunningTrip full;
    ASSERT_TRUE(full.prepare());
    bananaIndex = MainController::propsInfo->PropsIndex(PropsItems::Banana);
    bananaId = MainController::propsInfo->propsClass[bananaIndex]->object().find<AssetBundleClass>()->id;
  }
  ServedEdition edition({wap7Skin, bananaId});
  RunningTrip trip;
  // The trip has begun when scene 2 is current and the loading screen's container is hidden; the
  // checks on the train need both.
  auto depart = [] {
    DynamicLoad::instance->OpenScene(2, false);
    return waitUntil([] { return Scene::current()->number() == 2 && !DynamicLoad::instance->container->isActive(); });
  };
  ASSERT_TRUE(trip.prepare() && depart());
  engineChoice() = {.builderSkinSelection = 1, .propsSelection = bananaIndex};  // too late to be fetched
  Game& game = *findInScenes<Game>();
  // The flags are cleared so that the wait below proves something: each routine has to report that
  // it is done within a second, even though its skin or prop is missing.
  game.isTextureChanged = game.isPropsPlaced = false;
  game.start(game.TextureChanging(MainController::_gameData->engine_id));
  game.start(game.PropsPlaced(MainController::_gameData->engine_id));
  EXPECT_TRUE(runUntil([&] { return game.isTextureChanged && game.isPropsPlaced; }, 1));
  EXPECT_FALSE(isFestive(train().engine->object()) || propInTheCab());

  // The same choices once more in a new game, this time before departure, so that they can be
  // fetched.
  trip.game.kill();
  ASSERT_TRUE(trip.prepare());
  engineChoice() = {.builderSkinSelection = 1, .propsSelection = bananaIndex};
  ASSERT_TRUE(depart());
  EXPECT_TRUE(isFestive(train().engine->object()) && propInTheCab());
}

TEST(Dressing, CoachesThatWaitToBeCoupledWearTheirSkinAndWagonsCarryTheirLoad) {
  for (TrainCoach kind : {TrainCoach::ICF_Blue, TrainCoach::Gondola}) {
    SCOPED_TRACE(nameOf(kind));
    RunningTrip trip;
    ASSERT_TRUE(trip.prepare({.via = {StationName::Chennai, StationName::Arakkonam, StationName::Chennai}}));
    const int id = MainController::allAssetManager->GetCoachClassFromCareer(kind)->id;
    // Stop 1 is Arakkonam, the middle of the route, where the coaches with this id wait to be
    // coupled.
    stopPlan::setCoachWork(MainController::_gameData->StationList, 1, TrainState::couple, id);
    choiceFor(id).builderSkinSelection = 1;
    ASSERT_TRUE(RunningTrip::open() && trip.startEngine());
    // The waiting coaches appear some time after the start; the 2 seconds that follow leave time
    // for their paint and loads.
    ASSERT_TRUE(runUntil([] { return train().connectedCoach != nullptr; }));
    runSeconds(2);
    const List<Ref<CompartmentData>>& waiting = train().connectedCoach->trainModel;
    const auto isLoaded = [](const auto& unit) { return unit->object().child("model/load/cargo") != nullptr; };
    // One gondola of the set stays empty, which the next test shows to be the last one. Passenger
    // coaches carry no load at all.
    EXPECT_EQ(std::ranges::count_if(waiting, isLoaded), kind == TrainCoach::Gondola ? waiting.count() - 1 : 0);
    // Skin 1 is chosen for both kinds, but the New Year picture is expected on the passenger
    // coaches only.
    EXPECT_EQ(isFestive(train().connectedCoach->object()), kind == TrainCoach::ICF_Blue);
    EXPECT_FALSE(findInScenes<Game>()->spawnTrainCheck) << "no other train could be placed";
  }
}

TEST(Dressing, EveryLoadRidesOnAllWagonsButTheGuardsVan) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.coach = TrainCoach::Gondola}));
  const List<Ref<CompartmentData>> wagons = train().currentCoach->trainModel;
  // Reads and clears in one go: each wagon gives # if loaded and - if empty, and its cargo is
  // destroyed at once. The next load therefore starts with empty wagons, and nothing from an
  // earlier one can be counted again.
  auto unload = [&] {
    std::string loaded;
    for (const Ref<CompartmentData>& wagon : wagons) {
      Ref<SceneObject> cargo = wagon->object().child("model/load/cargo");
      loaded += cargo ? "#" : "-";
      if (cargo) cargo->destroyNow();
    }
    return loaded;
  };
  EXPECT_EQ(unload(), "#####-");

  Game& game = *findInScenes<Game>();
  game.coachmodle = Game::player;
  // Only the package id and the payload change; the wagons themselves stay the gondolas built at
  // the start. Many pairs of wagon and load can thus be tried without opening a trip for each.
  auto load = [&](TrainCoach wagon, Payload named) {
    train().coachPackageId = MainController::allAssetManager->GetCoachClassFromCareer(wagon)->id;
    MainController::_gameData->payloadId = static_cast<int>(named);
    game.TradeItemPayloadClass();
    EXPECT_TRUE(game.tradeItemPlaced);
  };
  for (const Ref<PayLoadClass>& entry : MainController::payloadInfo->payLoadClass) {
    const Payload kind = entry->object().find<AssetBundleClass>()->payload;
    // Each payload is tried with the first kind of wagon that it names.
    load(entry->_trainCoach[0], kind);
    EXPECT_EQ(unload(), kind == Payload::Empty ? "------" : "#####-") << nameOf(kind);
  }
  // An unsuitable pair on purpose: the flatbed must get a container load in place of the coal that
  // was asked for.
  load(TrainCoach::Flatbed_2, Payload::Coal);
  EXPECT_TRUE(wagons[0]->object().findBelow<PayLoadData>()->isContainerPayload) << "coal would fall through the frame";
  // Clears the containers, or the next check would find them on the wagons.
  unload();
  load(TrainCoach::Boxcar, Payload::None);
  EXPECT_EQ(unload(), "------");

  Asset<Material> tailLamp = wagons.back()->object().findBelow<RedLight>()->object().find<Renderer>()->material();
  // The lamp may be at any point of its blinking, so the test waits for a change from this value
  // and not for a fixed brightness.
  const float before = tailLamp->color().r;
  EXPECT_TRUE(runUntil([&] { return std::abs(tailLamp->color().r - before) > 0.4f; }, 0.6f));
}

}  // namespace
