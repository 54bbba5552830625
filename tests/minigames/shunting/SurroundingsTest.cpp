/*
 * Checks what goes on around the yard: a passing train, props that turn transparent, a scrolling
 * texture and the sounds. Each test places a small scene from JSON text, finds the component in
 * it, starts it by a call and then advances the game's frames before comparing. Tuning values are
 * set in that JSON so that the expected positions, pauses and offsets can be worked out by hand.
 * Since results appear only as frames run, the order of calls and run times matters as much as the
 * calls themselves.
 */
#include "Complaints.h"
#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "minigames/shunting/YardStage.h"
#include "minigames/shunting/surroundings/AudioManager.h"
#include "minigames/shunting/surroundings/CouplingTrainActivity.h"
#include "minigames/shunting/surroundings/MaterialTiling.h"
#include "minigames/shunting/surroundings/TransparencyRaycast.h"
#include "minigames/shunting/yard/YardInputTrainSet.h"

namespace shunting {
namespace {

using YardSurroundings = YardStage;

// Follows one full round: waiting coaches, the trip out, the pause at the end, the return, the
// uncoupling and the reset.
TEST_F(YardSurroundings, APassingTrainFetchesItsCoachesAndBringsThemBack) {
  const Ref<SceneObject> yard = place(R"({ "children": [
    { "name": "set", "components": { "YardInputTrainSet": { "engineModel": "@set/engine", "compartmentModel": "@set/coach" } },
      "children": [{ "name": "engine" }, { "name": "coach" }] },
    { "name": "train", "base": "shunting/passing-train",
      "components": { "CouplingTrainActivity": { "_noOfCompartments": 2.5, "_endPointWaitMinRange": 4, "_endPointWaitMaxRange": 4 } } }] })");
  CouplingTrainActivity& train = *yard->findBelow<CouplingTrainActivity>();
  Follower& follower = *train._engineSplineController;
  // Takes off one frame's travel at 60 frames a second, which gives the position that Reset has to
  // restore.
  const float start = follower.position - follower.speed / 60;
  train.StartActivity(yard->findBelow<YardInputTrainSet>());
  // A number of 2.5 compartments yields three objects, though the lengths below count only 2.5 of
  // them.
  ASSERT_EQ(train._compartmentsParent->childCount(), 3);
  const SceneObject &engine = *train._engineParent->child(0), &last = *train._compartmentsParent->child(2);
  // With 3.2 per compartment, 2.5 of them put the last coach 8 beyond the switch point, and the
  // 3.5 ahead of them makes 11.5 from engine to last coach.
  const float parked = train._switchPoint->position().x + 2.5f * 3.2f, trainLength = 3.5f + 2.5f * 3.2f;
  EXPECT_NEAR(last.position().x, parked, 0.02f);
  const auto runUntilItHeads = [&](bool forward) {
    // The cap on frames keeps a train that never turns from hanging the test.
    for (int frame = 0; frame < 6000 && follower.forward != forward; ++frame) runFrame();
  };

  runUntilItHeads(false);
  runSeconds(15);
  EXPECT_LT(engine.position().x, 10);
  EXPECT_NEAR(last.position().x - engine.position().x, trainLength, 0.02f);
  EXPECT_NEAR(engine.forward().x, -1, 0.001f);

  while (follower.position > 0) runFrame();
  // Both ends of the wait range are 4, so the pause between reaching position 0 and heading
  // forward again has a known length.
  const double arrival = gameTime();
  runUntilItHeads(true);
  EXPECT_NEAR(gameTime() - arrival, 4, 0.05);
  runSeconds(1);
  EXPECT_NEAR(last.position().x - engine.position().x, trainLength, 0.02f);

  // A long frame carries it past the turning point, so that the step back leaves it within the radius.
  follower.position = train._trackSpline->nearestTo(train._switchPoint->position()) - 0.55f;
  follower.refresh();
  runFrame(0.1f);
  runSeconds(5);
  // The last coach is back where it first stood while the engine is over 50 further on, so the
  // coaches were really left behind.
  EXPECT_NEAR(last.position().x, parked, 0.02f);
  EXPECT_LT(engine.position().x, parked - 50);

  train.Reset();
  EXPECT_NEAR(follower.position, start, 0.01f);
  EXPECT_TRUE(follower.forward);
  // The objects are counted only after another frame, which leaves room for a removal that is not
  // immediate.
  runFrame();
  EXPECT_EQ(train._engineParent->childCount() + train._compartmentsParent->childCount(), 0);
}

// The eye looks along z at a coach and an engine. The third prop lies too far out and the fifth is
// on layer 0, outside the mask, so neither ever changes.
TEST_F(YardSurroundings, PropsOnALineOfSightTurnTransparentUntilItMovesOn) {
  const Ref<SceneObject> eye = place(R"({ "components": { "TransparencyRaycast": { "_raycastLayerMask": [12] } },
    "children": [{ "name": "coach", "position": [0, 0, 50] }, { "name": "engine", "position": [0, 0, 60] }] })");
  const auto placeProp = [&](Vector3 position, int layer) {
    const Ref<SceneObject> prop = place(R"({ "components": {
      "BoxCollider": { "trigger": true }, "MeshRenderer": { "materials": ["materials/flag-red.json", "materials/signal-red.json"] },
      "SetTransparency": { "_opaqueMaterial": "materials/flag-red.json", "_transparentMaterial": "materials/light-beam.json" } } })");
    prop->setLayer(layer);
    prop->setPosition(position);
    return prop->find<SetTransparency>();
  };
  const List<Ref<SetTransparency>> props{placeProp({0, 0, 20}, 12), placeProp({0, 0, 250}, 12),
                                         placeProp({0, 0, 310}, 12), placeProp({5, 0, 20}, 12),
                                         placeProp({0, 0, 30}, 0)};
  const auto transparent = [&] {
    runSeconds(0.05f);
    std::string flags;
    for (const auto& prop : props) flags += prop->IsTransparent() ? 'x' : '-';
    return flags;
  };
  const auto& materials = props[0]->object().find<MeshRenderer>()->materials;
  // This is a copy, while materials refers to the renderer's own list, so the two can be compared
  // after the props change back.
  const List<Asset<Material>> opaque = materials;

  eye->find<TransparencyRaycast>()->Initialize(eye->children());
  // The prop at 250 changes although both targets are nearer, so a ray runs on past its target,
  // but not as far as 310.
  EXPECT_EQ(transparent(), "xx---");
  for (const auto& material : materials) EXPECT_EQ(material, props[0]->_transparentMaterial);
  // A coach at x 12.5 and z 50 gives a line that passes x 5 at z 20, right through the fourth
  // prop. The engine's line still holds the first two.
  eye->child("coach")->setPosition({12.5f, 0, 50});
  EXPECT_EQ(transparent(), "xx-x-");
  // 15 over 60 is the same slope as 12.5 over 50, so both lines now run through the fourth prop
  // and the first two are released.
  eye->child("engine")->setPosition({15, 0, 60});
  EXPECT_EQ(transparent(), "---x-");
  EXPECT_EQ(materials, opaque);
  eye->find<TransparencyRaycast>()->Stop();
  eye->child("coach")->setPosition({0, 0, 50});
  EXPECT_EQ(transparent(), "---x-");

  // Must come before the scene is placed, because the missing transparent material is reported
  // during placing.
  expectComplaint("Materials missing here!");
  place(R"({ "components": { "SetTransparency": { "_opaqueMaterial": "materials/flag-red.json" } } })");
}

TEST_F(YardSurroundings, ATextureScrollsWhileItIsEnabled) {
  // Starts disabled, so that the scrolling time counts from setEnabled: 1.5 seconds at speed 2
  // make an offset of 3.
  MaterialTiling& tiling = *place(R"({ "components": { "MaterialTiling":
    { "enabled": false, "_material": "materials/shunting/stop-point.json", "_tilingSpeed": 2 } } })")
                                ->find<MaterialTiling>();
  tiling.setEnabled(true);
  runSeconds(1.5f);
  EXPECT_LT(distance(tiling._material->offset(), Vector2{3, 0}), 0.05f);
  tiling.setEnabled(false);
  EXPECT_EQ(tiling._material->offset(), Vector2{});
}

TEST_F(YardSurroundings, TheEngineFollowsTheLeverAndOneSoundCutsItsTwin) {
  MainController::createGlobals();
  // A volume of 0.1 is 20 * log10(0.1) = -20 decibels, the value expected of the mixer once Init
  // has run.
  MainController::optionData->audioData.assign(6, {0.1f});
  AudioManager& sounds = *place(R"({ "base": "shunting/sounds", "components": { "AudioManager":
    { "_minVolume": 0.2, "_volumeFactor": 0.9, "_minPitch": 1, "_pitchFactor": 4 } } })")
                              ->find<AudioManager>();
  sounds.Init();
  EXPECT_NEAR(sounds._mixer->MasterVolume, -20, 0.01f);
  EXPECT_TRUE(sounds._engineAudioSource->isPlaying() && sounds._ambienceAudioSources[0]->isPlaying());
  sounds.UpdateEngineSound(0.5f);
  runFrame();
  // After one frame the pitch has hardly moved, and after 0.7 seconds it has arrived at its target
  // exactly.
  EXPECT_LT(sounds._engineAudioSource->pitch, 1.01f) << "it leaps";
  runSeconds(0.7f);
  EXPECT_FLOAT_EQ(sounds._engineAudioSource->volume, 0.35f);
  EXPECT_FLOAT_EQ(sounds._engineAudioSource->pitch, 1.1f);

  sounds.PlayCouplingSound();
  // The first sound must have played a little, or a position of 0 would not prove that the second
  // one restarted the shared source.
  runSeconds(0.1f);
  sounds.PlayDecouplingSound();
  const SoundSource& coupler = *sounds._couplingAudioSource;
  EXPECT_TRUE(coupler.isPlaying() && coupler.position() == 0 && coupler.clip == sounds._decouplingAudioClip);
  EXPECT_EQ(coupler.volume, sounds._decoupleSoundVolume);
  sounds.Stop();
  EXPECT_FALSE(sounds._engineAudioSource->isPlaying() || sounds._ambienceAudioSources[0]->isPlaying());
  // Makes the globals anew, so that the volumes set above don't stay for later tests.
  MainController::createGlobals();
}

}  // namespace
}  // namespace shunting
