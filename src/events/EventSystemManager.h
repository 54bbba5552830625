// The mission director. It lives for the whole run, and for each trip it
//   1. gives the stops their stories before the route is built (SetEventData),
//   2. places a story's first event when the train sets out for its stop (Initialized),
//   3. runs that event's StartEvent once the train has covered the event's share of the leg,
//   4. in a season, goes on to the story's next event (CallNextEvent), and ends what is left with the trip.
//
// A story is a template in "Final Event Prefab/", listed in "Assets/EventManager".
#pragma once

#include "career/CareerVocabulary.h"
#include "events/EventBaseClass.h"
#include "events/ListOfEventItem.h"

class CityClass;
class PlayerTrainManager;
struct DownloadResultDataNew;

struct List_Of_Event {
  std::string prefabName;
  int subLevelCount = 0;                 // how many parts the story has
  Ref<ListOfEventItem> listOfEventItem;  // the template, once it is loaded
  EventEnum eventEnum = EventEnum::none;
  float minutesAllowed = 0;  // of the trip's clock; a career trip's timetable gives them to the story's leg
  DESCRIBED_RECORD
};

// A career chapter whose whole trip is one challenge.
struct ChallengeEntry {
  CareerGenerationType chapterName = CareerGenerationType::none;
  std::string prefabName;
  DESCRIBED_RECORD
};

class EventSystemManager : public Component {
 public:
  List<List_Of_Event> list_of_Event;
  List<ChallengeEntry> challenges;

  bool isSelectedEventStarted = false;    // the trip's stops have their stories; the route loader waits for it
  Ref<ListOfEventItem> _listOfEventItem;  // the story in play
  Ref<EventBaseClass> _currentEvent;      // its event in the scene; may still wait for its start
  Ref<CityClass> currentCityClass;        // the station that it belongs to
  Ref<PlayerTrainManager> player;
  SequenceHandle searchEventStart;
  Ref<SceneObject> leftOverRig;  // a season's cut-scene rig stays in the picture until the next event starts

  // Before the trip ---------------------------------------------------------------------------------------------------
  void SetEventData();
  void ChapterSeasonStart();  // takes the story from the season's package
  void LoadedFromLocal(const DownloadResultDataNew& result);
  void AllCompleted();
  void TracksetSetUp();  // on the training day a signal stands at the level crossing

  // During the trip ---------------------------------------------------------------------------------------------------
  void Initialized();  // the train is built, or has left a stop. Each stop's story is played once
  void EventFired();
  void StartSearching(Ref<ListOfEventItem> story, Ref<PlayerTrainManager> train, Ref<CityClass> city);
  Sequence SearchEventStart();
  void stopStartSearch() { std::exchange(searchEventStart, nullptr).stop(); }

  // After an event ----------------------------------------------------------------------------------------------------
  // For its report: clocks, meters, buttons, hints and warnings go, and its sounds fade away.
  void clearScreen();
  void EventFinished();  // advances the season level to its next part
  void CallNextEvent(EventEnum eventEnum);
  void DestoryEvent();
  void RemovedAllEvent();  // lets go of the loaded templates

  // Look-ups: the first match, or null or -1 --------------------------------------------------------------------------
  const List_Of_Event* GetListEventBaseClass(EventEnum eventType) const;
  const List_Of_Event* GetListOfEvent(EventEnum eventType) const { return GetListEventBaseClass(eventType); }
  Ref<ListOfEventItem> GetEventBaseClass(EventEnum eventType) const;  // the game does not use it
  int GetSeasonLevelIndex() const;                                    // of the trip's story, in the selected chapter
  int StationIndex() const;                                           // of the stop at which a season's story plays

  DESCRIBED(EventSystemManager)

 private:
  Ref<ListOfEventItem> loadStory(EventEnum eventType);
  void placeFreeDriveEvents();
  void placeCareerEvent();
  void placeAtRandomStop(EventEnum eventType);
  void placeSeasonStory(Ref<SceneObject> content);
  const ChallengeEntry* todaysChallenge() const;
  bool isAtEventsLeg() const;
  void replaceEvent(int index);
  void startEvent();
  Sequence play();
  void onTripEnded(bool);
  void onLevelEnded(bool isSuccess);
  void onSceneLeft();

  SequenceHandle script_;  // the current event's StartEvent
  List<int> playedStops_;
};
