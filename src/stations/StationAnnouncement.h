// The public-address system of the station that the player approaches or stands at. It announces one train over and
// over, in English and in the language chosen for the station, until the player has left.
#pragma once

#include "content/AudioLanguage.h"

class AmbientStationSound;
class PlatformController;
class TrainController;
struct DownloadResultDataNew;

// One language's clips.
class AnnouncementAudioData : public Component {
 public:
  AudioLanguage language = AudioLanguage::English;
  Asset<SoundClip> _2_yourKindAttention;
  List<Asset<SoundClip>> numbersAudio;        // by number: the digits of train numbers, and platform numbers
  List<Asset<SoundClip>> numbersSuffixAudio;  // by number: platform numbers with the word that follows them
  Asset<SoundClip> platformNumberAudio;
  Asset<SoundClip> _5_scheduledToDepart, _5_arrivingAt, _5_willArrive;

  DESCRIBED(AnnouncementAudioData)
};

struct AnnouncementStationData {
  int stationId = 0;
  Ref<AmbientStationSound> ambientSoundPoint;
  List<Ref<PlatformController>> platforms;
};

class StationAnnouncement : public Component {
 public:
  INNER_ENUM(TrainCurrentState, arriving, scheduled, willArrive)

  Asset<SoundClip> _1_tin;            // the chime
  List<Asset<SoundClip>> trainNames;  // by ExpressTrainName

  Ref<SoundSource> mainSource, noiseSource;  // the object's first and second source
  List<Ref<AnnouncementAudioData>> announcementAudioDataList;
  List<Ref<AmbientStationSound>> ambientSoundPoints;
  List<AnnouncementStationData> announcementStationDataList;  // one per speaker point
  int currentStationID = 0, currentIndex = 0;

  // Once per trip: loads the languages, collects the speaker points and announces the start station.
  void InitializeAnnouncements() { start(Initialize()); }
  void LanguageClone(int i);  // loads the catalogue's languages from entry i on, one after the other
  void OnDownloadComplete(const DownloadResultDataNew& result);
  void AddSelectedAnnouncement();  // fills the speaker points' language lists

  // Replaces whatever is being announced. A station without a speaker point stays silent.
  void StartAnnouncement(int station_id);
  void StopAnnouncement();
  // Goes on from the loudspeaker nearest to the player, whom turning round has moved to the platform's other end.
  void followTrain();
  // Speaks one announcement in one language.
  void PlayAnnouncement(AudioLanguage language, int trainNumber, int trainNameIndex, int platformNumber,
                        TrainCurrentState state, int stationId);

  // The platform of the current station that the player has reserved or stands at, or null.
  Ref<PlatformController> PlayerPlatform(int stationid) const;
  // The first two of these languages whose clips are loaded.
  List<AudioLanguage> ReturnUnlockedLanguages(const List<AudioLanguage>& languages) const;

  DESCRIBED(StationAnnouncement)

 private:
  struct Subject {
    Ref<TrainController> train;
    Ref<PlatformController> platform;
  };

  Sequence Initialize();
  void addLanguage(const Ref<SceneObject>& set);
  Ref<AnnouncementAudioData> clipsOf(AudioLanguage language) const;

  Sequence WatchDistance();
  Sequence ChooseTrain(int station_id);
  List<Subject> otherTrains() const;
  Sequence AnnounceTrain(Subject subject, List<AudioLanguage> languages);
  List<Asset<SoundClip>> sentence(AudioLanguage language, int trainNumber, int trainNameIndex, int platformNumber,
                                  TrainCurrentState state) const;
  Sequence Speak(List<Asset<SoundClip>> clips);
  void openMicrophone();
  void setVolume(float volume) { mainSource->volume = noiseSource->volume = volume; }

  int languageIndex = 0;  // the catalogue entry being loaded
  SequenceHandle distanceRoutine, startAnnouncementRoutine, chooseTrainAudioRoutine, playAnnouncementRoutine;
};
