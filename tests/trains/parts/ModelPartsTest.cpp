/*
 * Checks the moving, smoking and painted parts of train models, and the loads of goods trains.
 * Several tests hang components on the yard's engine or coach first and build the train
 * afterwards, so that they examine the built copies and not the models they were made from. Time
 * is then run by frames or seconds to let the components act. Static values such as the player's
 * speed or the time index are set by the tests that need them.
 */
#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/motion/ClipPlayer.h"
#include "presentation/sound/TrainSoundManager.h"
#include "trains/TrainYard.h"
#include "trains/ai/AITrainManager.h"
#include "trains/parts/ChangingStandard.h"
#include "trains/parts/InteriorData.h"
#include "trains/parts/InteriorShake.h"
#include "trains/parts/ModelDisplayImageChanging.h"
#include "trains/parts/PayLoadData.h"
#include "trains/parts/SmokeMechanism.h"
#include "trains/parts/UnitExtras.h"
#include "trains/parts/WheelData.h"
#include "trains/parts/WheelSec.h"
#include "trains/parts/unused/NameBoard.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/loading/LoadRouteAssets.h"

namespace {

struct ModelParts : TrainYard {
  // Parts that the train should have must be on the engine and coach models before this call. The
  // driver is added once building has begun, and the 0.2 seconds let the units appear before a
  // test reaches into trainModel.
  Ref<AITrainManager> buildWithDriver() {
    beginBuilding(up, {});
    Ref<AITrainManager> driver = head->add<AITrainManager>();
    runSeconds(0.2f);
    return driver;
  }
  SceneObject& builtEngine() const { return engines->trainModel[0]->object(); }

  static Asset<Texture> picture(const std::string& model) {
    return Asset<Texture>::load("models/vehicles/" + model + ".skin.png");
  }
  // Makes a new material on each call. Two liveries of one model thus show the same picture
  // without being the same material, which the skin test uses to tell a replacement from the
  // original.
  static Asset<Material> livery(const std::string& model) {
    Asset<Material> material = std::make_shared<Material>("skin");
    material->setTexture(picture(model));
    return material;
  }
};

// Follows one coach through a switch off and on again. Parking moves it to a fixed spot far away,
// and the return to z = 474 shows that its place in the train was not lost.
TEST_F(ModelParts, FarTrainsAreParkedUntilTheyAreHeardAgain) {
  Ref<AITrainManager> driver = buildWithDriver();
  const SceneObject& last = coaches->trainModel[1]->object();
  driver->soundActiveFunc(false);
  runFrame();
  EXPECT_EQ(last.position(), (Vector3{1000, 1000, 1000}));
  driver->soundActiveFunc(true);
  runFrame();
  EXPECT_NEAR(last.position().z, 474, 0.01f);
}

TEST_F(ModelParts, SmokeWheelsAndSwayFollowTheTrainsSpeed) {
  Ref<SceneObject> exhaust = SceneObject::make("exhaust", engine), rods = SceneObject::make("rods", coach);
  exhaust->add<SmokeMechanism>()->smoke = exhaust->add<ParticleEmitter>();
  rods->add<ClipPlayer>()->clips = Asset<Clips>::load("templates/Engine and Compartments/bases/coupler-clips.json");
  rods->add<WheelSec>();
  // The rods now have both a clip and this component, which would be two ways of turning. The
  // built coach is expected to keep only the clip.
  rods->add<WheelType>()->isAvailable = true;
  Ref<SceneObject> cab = SceneObject::make("cab", engine);
  cab->add<InteriorShake>()->body = cab;
  engine->find<SoundData>()->trainSound = SceneObject::make("sound", engine)->add<TrainSoundManager>();
  engine->find<SoundData>()->trainSound->setEnabled(false);  // the test says how fast it sounds
  Game::inputController = shelf->add<InputController>();
  Game::inputController->drivingControls = shelf->add<DrivingController>();
  LoadRouteAssets::timeindex = 2;

  Ref<AITrainManager> driver = buildWithDriver();
  Ref<ParticleEmitter> smoke = builtEngine().findBelow<ParticleEmitter>();
  Ref<ClipPlayer> wheel = coaches->trainModel[1]->object().findBelow<ClipPlayer>();
  // The variable pointed to the model's cab until now; from here on it means the one in the built
  // engine, which is the one that sways.
  cab = builtEngine().child("cab");
  EXPECT_EQ(smoke->rate, 8);
  EXPECT_EQ(cab->localPosition(), Vector3{});
  EXPECT_FALSE(wheel->object().find<WheelType>()) << "the clip turns it";

  driver->speed = 150;
  builtEngine().find<SoundData>()->trainSound->speed = 0.75f;
  runSeconds(1);
  EXPECT_FLOAT_EQ(smoke->rate, 50);
  EXPECT_FLOAT_EQ(wheel->speed, 3);
  EXPECT_GT(length(cab->localPosition()), 0);
  EXPECT_LT(length(cab->localPosition()), 0.014f);

  // The driver's speed is not reset here, so the smoke and the clip have to stop because of the
  // silent sound and the changed time index.
  builtEngine().child("sound")->setActive(false);
  LoadRouteAssets::timeindex = 0;
  runSeconds(0.1f);
  EXPECT_FALSE(smoke->isPlaying());
  EXPECT_FALSE(wheel->playing());
}

TEST_F(ModelParts, TheWheelsOfAnotherTrainRollWithItAndNotWithThePlayersThrottle) {
  SceneObject::make("wheels", engine)->add<WheelType>();
  engine->add<WheelData>()->isActive = true;
  Game::inputController = shelf->add<InputController>();
  Game::inputController->pauseMenuManager = shelf->add<PauseMenuManager>();
  Game::inputController->drivingControls = shelf->add<DrivingController>();
  // The player's throttle is open, so wheels that followed it would already turn in the 0 km/h
  // case, where a cosine of 1 demands that they stand still.
  Game::inputController->drivingControls->accCounterTranslation = 1;
  buildWithDriver()->setEnabled(false);  // the test says how fast it runs
  const Ref<SceneObject> wheel = builtEngine().child("wheels");
  for (const auto& [kmh, cosine] : {std::pair{0.0f, 1.0f}, {10.0f, 0.5f}, {20.0f, -0.5f}}) {  // 60 degrees at 10 km/h
    head->find<TrainController>()->current_speed = kmh * TrainDriver::unitsPerKmh;
    // The turn is measured against the position just before it, so the cases do not add up. In 0.1
    // seconds 10 km/h gives 60 degrees and 20 km/h gives 120, hence the cosines 0.5 and -0.5. A
    // cosine does not tell which way the wheel turns.
    const Vector3 up = wheel->up();
    runSeconds(0.1f);
    EXPECT_NEAR(dot(wheel->up(), up), cosine, 0.01f) << kmh << " km/h";
  }
}

TEST_F(ModelParts, APackagesSmokeAndSnowGetTheGamesShaderAndThePuffsFollowThePlayersSpeed) {
  Ref<SceneObject> exhaust = SceneObject::make("exhaust");
  const Ref<ParticleEmitter> smoke = exhaust->add<ParticleEmitter>();
  // Starts well away from 100, so that the value checked at the end must have been set by the
  // component.
  smoke->sizeMultiplier = 250;
  const Asset<Material> soot = exhaust->add<SmokeRefresh>()->mat = std::make_shared<Material>("flat");
  const Asset<Material> snow = exhaust->add<SnowRefresh>()->mat = std::make_shared<Material>("flat");
  PlayerTrainManager::maxspeed = 120;
  // The counts fit 10 + 90 x speed / maxspeed: at 60 of 120 that is 10 + 45 = 55. The second 0
  // shows that the number also falls again.
  for (auto [speed, puffs] : {std::pair{0.0f, 10}, {60.0f, 55}, {0.0f, 10}}) {
    PlayerTrainManager::speed = speed;
    runFrame();
    EXPECT_EQ(smoke->maxParticles, puffs);
  }
  EXPECT_EQ(smoke->sizeMultiplier, 100);
  EXPECT_EQ(soot->shader() + " " + snow->shader(), "paint paint");
}

TEST_F(ModelParts, ASkinReplacesOnlyMaterialsThatShowOneOfItsPictures) {
  List<Asset<Material>> skin{livery("icf_sleeper"), livery("lhb_berths")};
  Asset<Material> other = livery("wap7"), plain = Material::shared("paint");
  // The middle material shows the picture of skin entry 0 and must become entry 1, although it is
  // a different object from entry 0: the picture decides. Its neighbours show neither picture of
  // the skin and must stay, in the same order.
  coach->child("model")->add<MeshRenderer>()->materials = {other, livery("icf_sleeper"), plain};
  // Hidden parts have to be painted too, which is also why the check below searches among all.
  coach->child("model")->setActive(false);
  build(up, {});
  Ref<CompartmentData> unit = coaches->trainModel[0];
  unit->start(unit->TextureSkinApply(skin, 1, unit->object()));
  runSeconds(0.5f);
  EXPECT_EQ(unit->object().findBelow<MeshRenderer>(Among::all)->materials,
            (List<Asset<Material>>{other, skin[1], plain}));
}

TEST_F(ModelParts, PanelsPostersAndBoardsGetTheirPicturesAndTexts) {
  Ref<SceneObject> panel = SceneObject::make("panel"), poster = SceneObject::make("poster");
  Ref<InteriorData> interior = panel->add<InteriorData>();
  interior->Instrumesh = panel->add<MeshRenderer>();
  interior->InstruTexture = picture("cab");
  // The poster must end up with a material of its own, since this one is expected to show its old
  // picture afterwards.
  Asset<Material> shared = livery("wap7");
  poster->add<MeshRenderer>()->materials = {shared};
  poster->add<ModelDisplayImageChanging>()->modeltextures = {picture("cab")};
  Ref<ChangingStandard> binding = poster->add<ChangingStandard>();
  Ref<NameBoard> board = poster->add<NameBoard>();
  board->boardText = SceneObject::make("text", shelf)->add<Label>();
  board->SetExpressStations();
  runFrame();
  EXPECT_EQ(interior->Instrumesh->material()->texture("_EmissionMap"), picture("cab"));
  EXPECT_FALSE(Material::shared("InstrumentLight")->texture()) << "other engines have other panels";
  EXPECT_EQ(binding->standard[0]->material()->texture(), picture("cab"));
  EXPECT_EQ(shared->texture(), picture("wap7"));
  EXPECT_EQ(board->boardText->text, "Chennai Central - New Delhi");
}

TEST_F(ModelParts, MostGoodsTrainsCarryOnlyContainers) {
  Ref<PayLoadResourceManager> catalogue = SceneObject::make("loads")->add<PayLoadResourceManager>();
  // Only one catalogue may remain: the first stays the instance, and the reference to this one
  // tests false once its object is gone.
  Ref<SceneObject> second = SceneObject::make("more loads");
  second->add<PayLoadResourceManager>();
  for (bool isContainer : {false, true}) {
    Ref<PayLoadData> load = SceneObject::make("load", shelf)->add<PayLoadData>();
    load->object().add<MeshRenderer>();
    load->isContainerPayload = isContainer;
    load->containerTextures = {picture("cab")};
    catalogue->payLoads.add({load});
  }
  int containersOnly = 0;
  // Counts the draws that give the container load and nothing else. At a rate of 0.8 the standard
  // deviation is the root of 1000 x 0.8 x 0.2, about 12.6, so a margin of 60 leaves nearly five of
  // them and chance hardly ever fails the test.
  for (int draw = 0; draw < 1000; ++draw)
    containersOnly += catalogue->GetPayLoad() == List<Ref<PayLoadData>>{catalogue->payLoads[1].payloadObject};
  EXPECT_NEAR(containersOnly, 800, 60);

  // The copy has a single container picture to choose from, so the outcome is certain even if the
  // choice is random.
  Ref<SceneObject> container = catalogue->payLoads[1].payloadObject->object().copy();
  runSeconds(0.1f);
  EXPECT_EQ(container->find<MeshRenderer>()->material()->texture(), picture("cab"));
  EXPECT_EQ(PayLoadResourceManager::instance, catalogue);
  EXPECT_FALSE(second);
}

}  // namespace
