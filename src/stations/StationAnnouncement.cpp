/*
 * Puts spoken train announcements together from short clips and repeats them from a loudspeaker
 * near the player's train. Initialize loads the language packs one at a time, pairs each speaker
 * point with its station's platforms and starts the first station. StartAnnouncement then runs two
 * sequences side by side: WatchDistance silences everything once the engine is far away, while
 * ChooseTrain picks a train and hands it to AnnounceTrain, which has Speak say one sentence after
 * another. playAnnouncementRoutine is also the signal between those two, being null once a
 * sentence is finished. The platform lookups depend on currentIndex, which ChooseTrain sets.
 */
#include "stations/StationAnnouncement.h"

#include "content/AnnouncementInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/records/RouteNetworkData.h"
#include "network/cities/StationListClass.h"
#include "network/followers/TrainController.h"
#include "network/track/TrackChangeTechController.h"
#include "platform/motion/Tween.h"
#include "presentation/sound/AmbientStationSound.h"
#include "presentation/sound/InGameAudioController.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(AnnouncementAudioData, Component, language, _2_yourKindAttention, numbersAudio, numbersSuffixAudio,
            platformNumberAudio, _5_scheduledToDepart, _5_arrivingAt, _5_willArrive)
DESCRIPTION(StationAnnouncement, Component, _1_tin, trainNames, StartAnnouncement, StopAnnouncement)

namespace {

constexpr int mostLanguages = 2;
constexpr int fallbackTrainNumber = 10201;
// This lies 100 m beyond reach, so a station is cut off only after the player has left the range
// of its loudspeaker.
constexpr float outOfEarshot = 250;                    // metres from the loudspeaker
constexpr float fullVolume = 12, reach = 150;          // metres
constexpr float retryPause = 1.2f, fadeInTime = 0.5f;  // seconds

const TrainParentData& enginesOf(const TrainController& train) { return *train.object().find<TrainData>()->engine; }

bool isChosenAnywhere(int entry) {
  return std::ranges::any_of(MainController::routeNetworkData->networkDataValue,
                             [&](const auto& station) { return station->announcementSelection == entry; });
}

// The train on one side of the platform's stop, if it runs in the platform's direction.
Ref<TrainController> trainNextTo(const PlatformController& platform, int side) {
  // The side is 0 or 1. A free side, a neighbour that is no train or coach, and a train running
  // against the platform's direction all give null.
  const Ref<TrackItem> neighbour = platform.item()->adjacent_track_items[side];
  if (!neighbour || !neighbour->isTrainOrCoach()) return nullptr;
  const Ref<TrainController> train = neighbour->getTrainController();
  return train && train->direction == platform.direction ? train : nullptr;
}

// An unnamed passenger train borrows the name of an express.
int nameIndexOf(ExpressTrainName name) {
  if (name != ExpressTrainName::Passenger) return static_cast<int>(name);
  // The upper bound of the draw is exclusive, so neither Goods nor None can come out. The result
  // serves as an index into trainNames.
  return rng().integer(static_cast<int>(ExpressTrainName::Goods) + 1, static_cast<int>(ExpressTrainName::None));
}

}  // namespace

// Languages and speaker points ----------------------------------------------------------------------------------------

Sequence StationAnnouncement::Initialize() {
  const List<Ref<SoundSource>> sources = object().findAll<SoundSource>();
  mainSource = sources[0];
  noiseSource = sources[1];
  mainSource->priority = noiseSource->priority = 0;
  LanguageClone(1);  // English is part of the template
  // LanguageClone may return while a pack is still loading, and OnDownloadComplete then carries on
  // from there. The index reaches the count only when the last entry is dealt with; collecting the
  // clip sets earlier would miss those still to come.
  co_await until([this] { return languageIndex >= announcementPacks().count(); });

  announcementAudioDataList = object().findAllBelow<AnnouncementAudioData>();
  ambientSoundPoints = findAllInScenes<AmbientStationSound>(Among::all);
  AddSelectedAnnouncement();
  co_await nextFrame;

  for (const Ref<AmbientStationSound>& point : ambientSoundPoints) {
    point->object().setActive(true);
    announcementStationDataList.add({point->station_id, point, network().getPlatformControllers(point->station_id)});
  }
  StartAnnouncement(trip().currentStop().station_id);
}

void StationAnnouncement::LanguageClone(int i) {
  // The counter is a member because OnDownloadComplete must know which entry it is answering. A
  // pack that is neither built in nor local is passed over. With three entries of which entry 1 is
  // local, the call returns at 1 and the callback resumes at 2, then ends the loop at 3.
  for (languageIndex = i; languageIndex < announcementPacks().count(); ++languageIndex) {
    const Ref<AssetBundleClass> package = announcementPacks()[languageIndex]->package();
    if (package->downloadState == DownloadState::built_in) {
      if (isChosenAnywhere(languageIndex)) addLanguage(package->builtInContent());
    } else if (AssetBundleDownload::checkIfLocal(package)) {
      // Listening starts before the load, so that a result delivered at once is not missed.
      AssetBundleDownload::instance->downloadResultEvent.add(this, &StationAnnouncement::OnDownloadComplete);
      return AssetBundleDownload::instance->loadFromLocal(package, BundleType::Manual);
    }
  }
}

void StationAnnouncement::OnDownloadComplete(const DownloadResultDataNew& result) {
  // The event can carry results for other packs; those leave the listener in place.
  if (result.id != announcementPacks()[languageIndex]->package()->id) return;
  // The listener is removed before LanguageClone goes on, since that may add it again for the next
  // local pack. A failed load only costs its own language; the chain continues either way.
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &StationAnnouncement::OnDownloadComplete);
  if (result.success) addLanguage(result.asset);
  LanguageClone(languageIndex + 1);
}

void StationAnnouncement::addLanguage(const Ref<SceneObject>& set) {
  // The copy is placed below this object, where Initialize later looks for clip sets. Content that
  // is null or holds no clip set is ignored.
  if (set && set->find<AnnouncementAudioData>()) set->copy(object());
}

void StationAnnouncement::AddSelectedAnnouncement() {
  for (const Ref<AmbientStationSound>& point : ambientSoundPoints) {
    // The list is assigned anew, so calling this again does not lengthen it.
    point->languages = {AudioLanguage::English};
    const auto station = MainController::routeNetworkData->GetRouteNetworkAvailable(point->station_id);
    // Entry 0 is English, which is already in the list, so only higher entries add a language. The
    // upper bound protects the index into the catalogue.
    if (station && station->announcementSelection > 0 && station->announcementSelection < announcementPacks().count())
      point->languages.add(announcementPacks()[station->announcementSelection]->audioLanguage);
  }
}

Ref<AnnouncementAudioData> StationAnnouncement::clipsOf(AudioLanguage language) const {
  for (const Ref<AnnouncementAudioData>& set : announcementAudioDataList)
    if (set->language == language) return set;
  return nullptr;
}

// The given order is kept, so English stays ahead of the station's own language. English and Tamil
// with no Tamil clips loaded gives English alone. Whatever is returned here has a clip set, which
// sentence relies on.
List<AudioLanguage> StationAnnouncement::ReturnUnlockedLanguages(const List<AudioLanguage>& languages) const {
  List<AudioLanguage> loaded;
  for (const AudioLanguage language : languages)
    if (clipsOf(language) && loaded.count() < mostLanguages) loaded.add(language);
  return loaded;
}

// Which train is announced --------------------------------------------------------------------------------------------

void StationAnnouncement::StartAnnouncement(int station_id) {
  StopAnnouncement();
  distanceRoutine = start(WatchDistance());
  startAnnouncementRoutine = start(ChooseTrain(station_id));
}

void StationAnnouncement::StopAnnouncement() {
  // Each handle is cleared before its sequence is stopped, because WatchDistance calls this from
  // inside the very sequence that distanceRoutine holds.
  for (SequenceHandle* routine :
       {&distanceRoutine, &startAnnouncementRoutine, &chooseTrainAudioRoutine, &playAnnouncementRoutine})
    std::exchange(*routine, nullptr).stop();
  for (const Ref<SoundSource>& source : {mainSource, noiseSource})
    if (source) source->stop();
}

void StationAnnouncement::followTrain() {
  // Only the position of the sound changes; the sentence being spoken is not restarted. Before any
  // speaker point is collected, index 0 is not below a count of 0 and nothing happens.
  if (currentIndex >= announcementStationDataList.count()) return;
  const AmbientStationSound& point = *announcementStationDataList[currentIndex].ambientSoundPoint;
  object().setPosition(point.loudspeakerNear(engine()->position()));
}

Sequence StationAnnouncement::WatchDistance() {
  // The frame's delay lets ChooseTrain move this object to the new station first. Measured from
  // the previous station, the distance could already exceed the limit and end the announcement as
  // it begins.
  co_await nextFrame;
  co_await until([this] { return !engine() || distance(engine()->position(), object().position()) > outOfEarshot; });
  StopAnnouncement();
}

Sequence StationAnnouncement::ChooseTrain(int station_id) {
  const auto found = std::ranges::find(announcementStationDataList, station_id, &AnnouncementStationData::stationId);
  if (found == announcementStationDataList.end()) co_return;
  currentStationID = station_id;
  currentIndex = static_cast<int>(found - announcementStationDataList.begin());
  const Ref<AmbientStationSound> point = found->ambientSoundPoint;
  // PlayerPlatform searches the platforms at currentIndex, so it has to follow the assignment
  // above. Without a platform for the player, the engine's own position decides which loudspeaker
  // is used.
  const Ref<PlatformController> stop = PlayerPlatform(station_id);
  object().setPosition(point->loudspeakerNear(stop ? stop->object().position() : engine()->position()));

  // Turns alternate between the player's train and the others until one of them yields a subject.
  // If the player has no platform yet, the others are tried 1.2 seconds later, and the player
  // again 1.2 seconds after that. A player's train whose name is None is left out, so both turns
  // go to the others.
  for (bool playersTurn = true;; playersTurn = !playersTurn) {
    List<Subject> subjects;
    if (!playersTurn || enginesOf(follower())._expressName == ExpressTrainName::None)
      subjects = otherTrains();
    else if (const Ref<PlatformController> platform = PlayerPlatform(station_id))
      subjects = {{follower(), platform}};
    if (!subjects.empty()) {
      // This sequence ends here, so the drawn train stays the subject until the announcement is
      // stopped or replaced.
      chooseTrainAudioRoutine = start(AnnounceTrain(rng().pick(subjects), ReturnUnlockedLanguages(point->languages)));
      co_return;
    }
    co_await seconds(retryPause);
  }
}

Ref<PlatformController> StationAnnouncement::PlayerPlatform(int stationid) const {
  if (currentIndex >= announcementStationDataList.count()) return nullptr;
  const List<Ref<PlatformController>>& platforms = announcementStationDataList[currentIndex].platforms;
  const Ref<TrainController> player = follower();
  // A reservation is looked for on all platforms before any standing train is considered. The
  // search runs backwards, so the last of several reserved platforms wins.
  for (int i = platforms.count() - 1; i >= 0; --i)
    if (platforms[i]->item()->subscribed.contains(player->marker())) return platforms[i];
  for (const Ref<PlatformController>& platform : platforms)
    if ((trainNextTo(*platform, 0) == player && platform->station_id == stationid) ||
        trainNextTo(*platform, 1) == player)
      return platform;
  return nullptr;
}

List<StationAnnouncement::Subject> StationAnnouncement::otherTrains() const {
  List<Subject> subjects;
  for (const Ref<PlatformController>& platform : announcementStationDataList[currentIndex].platforms) {
    // Trains standing beside the stop and trains that have reserved it are both candidates. One
    // that is found in both ways is listed twice, and each entry counts in the draw.
    List<Ref<TrainController>> trains{trainNextTo(*platform, 0), trainNextTo(*platform, 1)};
    for (const Ref<TrackItem>& marker : platform->item()->subscribed)
      if (marker) trains.add(marker->getTrainController());
    for (const Ref<TrainController>& train : trains)
      if (train && train != follower()) subjects.add({train, platform});
  }
  return subjects;
}

Sequence StationAnnouncement::AnnounceTrain(Subject subject, List<AudioLanguage> languages) {
  const int name = nameIndexOf(enginesOf(*subject.train)._expressName);  // the same in every language
  for (;;) {
    // This is the player's speed, whichever train is announced. At the last station the
    // announcements end as soon as the player stands.
    const bool playerStands = PlayerTrainManager::speed <= 0;
    if (playerStands && stationStop().state == TrainStoppage::LastStation) co_return;
    if (!subject.train) co_return;  // another train may be taken off the line
    // The state is settled once per round, so both languages say the same. A train bound for
    // station 7 at a platform of station 7 is arriving while the player moves at 40 km/h, and
    // scheduled to depart once the player stands.
    const bool arriving = subject.train->target_station == subject.platform->station_id && !playerStands;
    // The train is checked again for each language, because it may vanish while the previous
    // sentence is spoken.
    for (int i = 0; i < languages.count() && subject.train; ++i) {
      const TrainParentData& engines = enginesOf(*subject.train);
      PlayAnnouncement(languages[i], engines.trainNumber, name, subject.platform->platform_id,
                       arriving ? TrainCurrentState::arriving : TrainCurrentState::scheduled, currentStationID);
      co_await until([this] { return !playAnnouncementRoutine; });
    }
    // With no language loaded the inner loop waits for nothing, and without this line the outer
    // loop would never give up control.
    co_await nextFrame;
  }
}

// Speaking ------------------------------------------------------------------------------------------------------------

void StationAnnouncement::PlayAnnouncement(AudioLanguage language, int trainNumber, int trainNameIndex,
                                           int platformNumber, TrainCurrentState state, int /*stationId*/) {
  playAnnouncementRoutine.stop();
  playAnnouncementRoutine = start(Speak(
      sentence(language, trainNumber > 0 ? trainNumber : fallbackTrainNumber, trainNameIndex, platformNumber, state)));
}

List<Asset<SoundClip>> StationAnnouncement::sentence(AudioLanguage language, int trainNumber, int trainNameIndex,
                                                     int platformNumber, TrainCurrentState state) const {
  using enum AudioLanguage;
  // The language must have a loaded clip set, since the result of the lookup is used unchecked.
  const AnnouncementAudioData& set = *clipsOf(language);
  List<Asset<SoundClip>> clips{_1_tin, set._2_yourKindAttention};
  // Train numbers are read digit by digit: 10201 takes the clips 1, 0, 2, 0, 1. Platform numbers
  // below use a single clip, so platform 12 needs an entry at index 12.
  for (const char digit : text(trainNumber)) clips.add(set.numbersAudio[digit - '0']);
  clips.add(trainNames[trainNameIndex]);

  const Asset<SoundClip> phrase = state == TrainCurrentState::arriving    ? set._5_arrivingAt
                                  : state == TrainCurrentState::scheduled ? set._5_scheduledToDepart
                                                                          : set._5_willArrive;
  // Word order depends on the language: English puts the platform number after the phrase, the
  // others before it. Tamil has number and following word in one clip. A language not named here
  // gets neither phrase nor platform.
  if (language == English) clips.addAll({phrase, set.numbersAudio[platformNumber]});
  if (language == Hindi || language == Telugu || language == Kannada)
    clips.addAll({set.platformNumberAudio, set.numbersAudio[platformNumber], phrase});
  if (language == Tamil) clips.addAll({set.numbersSuffixAudio[platformNumber], phrase});
  std::erase(clips, nullptr);  // a train without a name
  return clips;
}

Sequence StationAnnouncement::Speak(List<Asset<SoundClip>> clips) {
  openMicrophone();
  for (int i = 0; i < clips.count(); ++i) {
    mainSource->clip = clips[i];
    mainSource->play();
    // Sounds keep their pace in a time lapse. A pause holds the next word.
    co_await until([this] { return !mainSource->isPlaying() && timeScale() > 0; });
  }
  // The background noise runs under the whole sentence and ends with it. Clearing the handle is
  // what lets AnnounceTrain go on to the next language.
  noiseSource->stop();
  playAnnouncementRoutine = nullptr;
}

void StationAnnouncement::openMicrophone() {
  const InGameAudioController& mixers = *hub().inGameAudioController;
  for (const Ref<SoundSource>& source : {mainSource, noiseSource}) {
    source->minDistance = fullVolume;
    source->maxDistance = reach;
    if (!source->group) source->group = mixers._audioStationMixerGroup;
  }
  noiseSource->clip = mixers.stationAudioClip;
  noiseSource->play();
  // Both sources start silent and fade in together over half a second, so the noise does not set
  // in abruptly.
  setVolume(0);
  tweenValue(0, stationSlider(), fadeInTime, this, &StationAnnouncement::setVolume, {.ease = Ease::inCubic});
}
