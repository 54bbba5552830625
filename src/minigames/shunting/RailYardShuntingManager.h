// The shunting yard: a timed puzzle in a scene of its own. The player drives a shunter with one lever, taps switches,
// couples by running into coaches and uncouples them with buttons, to stand the coaches of one type on the stop points
// at the platform. A station engine then takes the train away. The first visit is a lesson instead.
//
// This class deals the yard, watches switches and stop points, runs the clock and announces the outcome.
//   yard/      sidings, the platform line and its stop points     hud/, camera/   lever, clock and view
//   units/     engines and coaches: motion and coupling           lesson/, messages/   the first visit
//   switches/  routes, arrows and locks                           shell/   loading, pause and end panel
#pragma once

#include "minigames/shunting/ShuntingVocabulary.h"

namespace platform {
class Follower;
}

namespace shunting {

class AudioManager;
class CameraControl;
class CircleHighlightPlane;
class CoachMarker;
class CompartmentStopPoint;
class CouplingTrainActivity;
class CustomSplineSelector;
class MaterialTiling;
class RailYardShuntingCompartment;
class RailYardShuntingCouplingManager;
class RailYardShuntingTrainEngine;
class RailYardShuntingUI;
class RailYardTrainEngine;
class StationTrack;
class TrackSwitchHighlightArrow;
class TransparencyRaycast;
class TutorialManager;
class WorldPointUIAnchor;
class YardInputTrainSet;
class YardTrack;
struct CoupledConnection;

// The templates of everything that is spawned in the yard.
struct RailYardShuntingPrefabs {
  Ref<RailYardShuntingCompartment> CompartmentPrefab;
  Ref<RailYardTrainEngine> TrainEnginePrefab;
  Ref<RailYardShuntingTrainEngine> ShuntingTrainEnginePrefab;
  Ref<CompartmentStopPoint> CompartmentStopPointPrefab;
  Ref<TrackSwitchHighlightArrow> TrackHighLightPrefab;
  Ref<CircleHighlightPlane> CircleHighlightPlanePrefab;
  Ref<CoachMarker> CoachHighlightPrefab;
  DESCRIBED_RECORD
};

class RailYardShuntingManager : public Component {
 public:
  inline static Ref<RailYardShuntingManager> instance;

  // Raised before the state changes.
  inline static Event<> OnCompartmentsAssembled, OnGameWon;
  inline static Event<int> OnGameLost;  // with one of these reasons:
  static constexpr int lostByTime = 0, lostByWrongCoach = 1;

  shunting::GameState GameState() const { return _gameState; }
  void SetGameState(shunting::GameState state);
  void InvokeGameWonEvent() { SetGameState(GameState::Win); }

  Ref<shunting::CameraControl> CameraControl() const { return _cameraControl; }
  Ref<shunting::RailYardShuntingUI> RailYardShuntingUI() const { return _railYardShuntingUI; }
  Ref<shunting::AudioManager> AudioManager() const { return _audioManager; }
  Ref<WorldPointUIAnchor> StationStopPoint() const;
  Ref<SceneObject> CompartmentsParent() const { return _compartmentsParent; }

  // What the deal has put into the yard; nothing in the lesson.
  Ref<shunting::RailYardShuntingTrainEngine> RailYardShuntingTrainEngine() const { return _shuntingEngine; }
  const List<Ref<RailYardShuntingCompartment>>& compartments() const { return _compartments; }
  const List<Ref<CompartmentStopPoint>>& stopPoints() const { return _stopPoints; }

  // The camera ------------------------------------------------------------------------------------------------------
  void SnapCamera(Vector3 position);
  void glideCameraTo(Vector3 position);
  void SetCameraTarget(Ref<SceneObject> target);
  void UnsetCameraTarget();
  // Follows the target while the lever is held, and lets go of it afterwards.
  void UpdateCameraFollowTarget(Ref<SceneObject> target);
  void FocusShuntingTrain();

  // Marks in the yard -----------------------------------------------------------------------------------------------
  Ref<TrackSwitchHighlightArrow> CreateTrackSwitchHighlightArrow();
  Ref<CircleHighlightPlane> CreateCirleHighlightPlane();  // hidden
  Ref<CoachMarker> CreateCoachHighlight(Ref<SceneObject> compartmentTransform);
  void UpdateTrackSwitchArrowsDirection(Vector3 targetPosition);

  // For the lesson --------------------------------------------------------------------------------------------------
  void SetUIStatus(bool status, float duration);
  void SetTimerAndFocusButtonStatus(bool status);
  void InvokeDecoupleEvent(const CoupledConnection& connection);
  void TurnOffSplineSelectors();

  DESCRIBED(RailYardShuntingManager)

 protected:
  void onCreated() override;
  void onEnabled() override;
  void onStart() override { start(open()); }
  void onFrame() override;
  void onDisabled() override;

 private:
  Sequence open();
  static bool CheckAndSaveIfFirstTime();
  Sequence openLesson();
  Sequence openGame();
  Sequence countDown();
  void lockSwitches();
  void checkStopPoints();
  void showMarks(bool shown);
  void OnLeverMoved(float throttle);
  void OnTrainPickedUpCompartments(Ref<RailYardTrainEngine> engine);

  // The deal, in this order; see RailYardShuntingManager.Deal.cpp.
  void setBuilding(bool building);
  void SetRandomSpawnCompartments();
  void SpawnCompartments();
  void SpawnStopPointsAndTrain();
  void SpawnShuntingEngine();

  Ref<shunting::CameraControl> _cameraControl;
  Ref<shunting::RailYardShuntingUI> _railYardShuntingUI;
  Ref<RailYardShuntingCouplingManager> _couplingManager;
  Ref<TransparencyRaycast> _transparencyRaycast;
  Ref<MaterialTiling> _materialTiling;
  Ref<shunting::AudioManager> _audioManager;
  Ref<TutorialManager> _tutorialManager;
  Ref<Follower> _engineSpawnSplineController;
  List<Ref<YardTrack>> _yardTracks;
  List<Ref<YardInputTrainSet>> _yardInputTrainSets;
  List<Ref<StationTrack>> _stationTracks;  // the train is assembled on the first
  List<Ref<CouplingTrainActivity>> _couplingTrainActivities;
  RailYardShuntingPrefabs _prefabs;
  Ref<SceneObject> _switchesParent, _enginesParent, _compartmentsParent, _stopPointsParent, _arrowsParent,
      _circlesParent;
  Ref<SceneObject> _prefabsHolder, _levelData;  // active only while the yard is being built

  shunting::GameState _gameState = GameState::Loading;
  List<Ref<YardInputTrainSet>> _chosenSets;  // the train to assemble, and the one that is in its way
  Ref<shunting::RailYardShuntingTrainEngine> _shuntingEngine;
  List<Ref<RailYardTrainEngine>> _stationEngines;
  List<Ref<RailYardShuntingCompartment>> _compartments;
  List<Ref<CompartmentStopPoint>> _stopPoints;  // in the order of their track
  List<Ref<CoachMarker>> _coachMarkers;
  List<Ref<TrackSwitchHighlightArrow>> _arrows;
  List<Ref<CustomSplineSelector>> _switches;
  SequenceHandle _focusCoroutine;
};

}  // namespace shunting
