// Couples and decouples the player's coaches at a stop: offers the operation on a button, and rewires the train's
// records, its chain of track points and the placement of its units. The stop sequence decides when it is offered.
#pragma once

#include "network/RailVocabulary.h"

class TrainData;

class CoupleDeCoupleController : public Component {
 public:
  Ref<Button> couple_DeCouple;
  Ref<Image> status;                          // the button's icon
  Ref<Label> couple_Status;                   // its caption
  List<Asset<Texture>> couple_DeCouple_Icon;  // couple, decouple
  Ref<SoundSource> couplerSound;

  bool isCouple_DeCouple = false;         // offered or under way
  bool IsCouplingAvailable = false;       // the offer is open
  int stationIndex = 0;                   // of the stop that it belongs to
  Ref<SceneObject> removedCoach;          // the coach set left behind last
  List<Ref<SceneObject>> _decoubleCoach;  // its unit models
  TrainState _state = TrainState::none;   // what the doors pass on; `none` withdraws the offer
  bool _isManual = false;

  void Initialize();
  // The engine has come within range of the waiting coaches: shows the end that will meet them. Acts once per stop.
  void ApproachCoaches();
  // Shows the button for `couple` or `deCouple` and hides the levers.
  void ButtonStatus(bool isDisplay, TrainState state, Ref<SceneObject> train);
  void ButtonMechanism(TrainState state, Ref<SceneObject> train, bool isManual);

  // The engine takes the waiting coaches and will leave the way it came.
  void Coupling(Ref<TrainData> trainData);
  // The coaches stay standing, with their points still on the track.
  void DeCoupling(Ref<TrainData> trainData);
  void EngineDirection();  // toggles the leading end, and takes the coupling view for it

  static void DestroyCoaches(SceneObject& set);  // spares the camera, if it rides on one of them
  void RemoveTrainTrackItems(Ref<TrainData> trainData);
  void AddTrackItem(Ref<TrainData> trainData);
  void RefreshValueCouple_DeCouple(Ref<TrainData> trainData);  // after the chain of points has changed

  DESCRIBED(CoupleDeCoupleController)

 protected:
  void onStart() override;
  void onDestroyed() override;

 private:
  void SceneReLoad();
  void PauseGame(bool isPause);
  void showButton(bool shown);
  bool isWatched() const;
  void playCouplers(const TrainData& train, bool closes);
  void finishCoupling();
  void finishDecoupling();
  void finish();

  bool buttonOffered_ = false;  // and not pressed yet
  bool approaching_ = false;    // GameData::direction is toggled for the view of the approach
};
