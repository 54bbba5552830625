// The head-up display: the speed dial with its limit, and the list of what lies ahead (station, signal, switch, speed
// limit), nearest first. It also holds the slots that the clock, the timer bar and the doors write.
#pragma once

#include "network/signals/SignalController.h"
#include "network/track/TrackItem.h"
#include "trip/hud/TextData.h"

class SignalStatusController;
class SpeedDialScale;
class TimeMarker;

ENUM(SpeedoColor, None, Red, Yellow, Green)

// An entry of the list of what lies ahead.
struct TrackItemList {
  float distance = 0;       // when the list was built
  std::string trackItemId;  // of a speed limit: its zone's
  TrackItemType _trackItemType = TrackItemType::station;
};

class TextController : public Component {
 public:
  // Authored ---------------------------------------------------------------------------------------------------------
  List<Ref<TextData>> text;  // one for each of TextTypes, in that order
  Ref<CanvasGroup> leftUp, stationParent, timercanvasGroup;
  Ref<TimeMarker> timeMarker;
  Ref<SignalStatusController> signalStatusController;
  std::array<Asset<Texture>, 3> SignalLightRotation;  // green, yellow, red
  Ref<SpeedDialScale> dialScale;
  Ref<SceneObject> speedNeedleParent;
  Ref<SceneObject> limitMark;                // stands on the dial while a limit applies
  Ref<SceneObject> currentSpeedLimitValue;   // its halo, on and off in turn
  Ref<Image> speedoMeterIndicationPositive;  // the arc up to the limit, drawn over
  Ref<Image> speedoMeterIndicationNegative;  // the arc of the whole speed
  float factor = 0.1f;                       // of the colour fade, per frame at 60 a second
  Color gameUIgreen{0.25f, 0.63f, 0, 1}, gameUIred{1, 0.08f, 0.08f, 1}, gameUIwhite{1, 1, 1, 1};

  // State ------------------------------------------------------------------------------------------------------------
  Ref<Canvas> container;
  float totalSpeedValue = 0;  // the dial's full scale, in km/h or mph
  SpeedoColor speedoColor = SpeedoColor::None;
  List<TrackItemList> trackItemData;

  void Initialize();
  TextData& slot(TextTypes type) const { return *text[static_cast<int>(type)]; }

  // The dial ---------------------------------------------------------------------------------------------------------
  void SpeeddoMeterValue();  // takes the full scale from the engine's top speed
  void DrawSpeedDial();      // needle and arcs, every frame
  void SpeedLimitUpdate();
  void SpeedometerColor();  // turns red at the limit, and raises or ends the warning
  void OverSpeedingRed(bool setred);

  // The texts --------------------------------------------------------------------------------------------------------
  void AllTrackItemValueDisplay();  // refreshes them every 0.2 s from now on
  void FeedValue();
  void FeedTextValue(TextTypes type);
  void UpdateTextValues(TextTypes type);  // the game does not use it
  void DistToStationGreen(bool setgreen);
  void SignalUpdate(float distance);  // on the way into a platform: yellow, then red
  void refreshSignalLights();
  const char* SignalMessage() const;  // the game does not use it

  // What lies ahead --------------------------------------------------------------------------------------------------
  // Rebuilds the list after `delay` seconds, unless a rebuild is pending.
  void StartLeftPartDataCoroutine(int delay);
  void DisableTrackItem(Ref<TrackItem> item);
  const TrackItemList* GetAvailableItem(Ref<TrackItem> item) const;
  static TextTypes GetTextTypeForTrackItem(TrackItemType type);

  void TweenScale(bool isScaleUp);
  void StationStopEventFired(bool isStopped);
  void PathFoundEvent();
  void PauseEventFired(bool isPause);
  void RenderCamEventFired(bool on);
  void ClimaxCamEventFired(bool on);
  void onTrackItemCrossed(Ref<TrackItem> item);
  void SceneReLoad();

  static float Remap(float value, float from1, float to1, float from2, float to2);  // not clamped

  DESCRIBED(TextController)

 protected:
  void onStart() override;

 private:
  static constexpr float horizon = 14000;  // metres; what lies farther is not shown
  static constexpr float switchShownWithin = 1000;

  void hideTimetable(float duration);
  Sequence SpeedoLerpColor(SpeedoColor target);
  Sequence TrackItemDistanceUpdate();
  void feedLimits();
  void clearLimits();
  void feedStation();
  static SignalState nextAspect();  // Red while no signal is known
  void feedSignal();
  void feedSwitch();
  void showSignal(SignalState aspect, float distance);
  void showAspect(SignalState aspect);
  void relistSoon() { StartLeftPartDataCoroutine(2); }
  Sequence UpdateLeftPartData(int delay);
  void listItem(TrackItemType type);
  void listLimit();
  Sequence LowToHighSpeedLimit();
  void rank(const TrackItemList& entry, int place);
  void showRanked(TextTypes type, int place);

  bool isCanvasOn = false;  // the canvas was on at some pause
  bool hiddenByPause_ = false;
  long long signalUpdateFrame_ = -2;  // when SignalUpdate last wrote the signal slot
  SequenceHandle leftPartDataCore, lowToHighSpeedLimit, trackItemDisplayed, colorFade_;
};
