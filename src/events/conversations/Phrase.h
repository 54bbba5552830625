// What is said. A conversation is a chain of Phrases in a mission's template: each is spoken by one side, and its first
// block (or the reply that the player picks) leads to the next.
#pragma once

#include "platform/platform.h"

ENUM(CharacterName, none, playercasual, sr_loco_pilot, station_master, mom, rajiv, ashok, kavitha, guard, playeruniform,
     playersuited, passenger, minister, packageGuy, interview, director, actor, biker, ALP_Khalid, engineer, pilot,
     military, doctor, playerSummer, playerWinter, cricketer, rajendranWinter)
ENUM(Expression, none, neutral, happy, sad, attitude, angry, phone, walkie_walkie, fight, flirt, shocked)
ENUM(CharacterType, player, others, none)  // the two sides of a conversation
ENUM(CommunicatorType, none, respone)      // respone: each block is a reply to choose from; walkie-talkie only
ENUM(ModeOfCommunication, wireless, phoneConverstion, faceToFace, singlePerson, cutScene)
ENUM(StateOfConversionUi, Close, Open)  // Open: a call or a meeting stays on the screen after its last line
ENUM(RewardItem, none, walkie, coat_suit, uniform, ppe_kit, appointmentLetter, medalGiven, donation, autograph,
     certificate, punch, explosive, autographFramed, bat)
ENUM(TypeOfBackGround, none, platform_day, platform_evening, platform_stairs, platform_night, incoach,
     outside_station_day, cabin, mom_room, ashok_room, room, outside_station_night, office, platform_snow)
ENUM(TypeOfBgambient, none, cabin_ambience, coach_ambience, office_ambience, outside_station_ambience,
     platform_ambience, roomambience)
ENUM(TypeOfBgMusic, none, energetic, fun, funny_heated, Menu_bg_new, sad, tense, thrilling_oxygen, upbeat, uprising,
     victory)

class Phrase;

// One line.
struct DialogueClass {
  std::string dialogueText;        // in English, which is also the key of its translations
  Asset<SoundClip> dialogueAudio;  // optional
  Expression characterExpression = Expression::neutral;
  DESCRIBED_RECORD
};

// A block of lines, and where it leads.
struct CommData {
  List<DialogueClass> content;
  Ref<Phrase> _phrase;      // null: the conversation ends here
  int response_action = 0;  // the state that the mission goes to; 0: it stays
  DESCRIBED_RECORD
};

struct BackgroundData {
  TypeOfBackGround conversationBackground = TypeOfBackGround::none;
  TypeOfBgMusic bgMusic = TypeOfBgMusic::none;
  TypeOfBgambient bgAudio = TypeOfBgambient::none;
  DESCRIBED_RECORD
};

class Phrase : public Component {
 public:
  CharacterName characterName = CharacterName::none;
  RewardItem rewardItem = RewardItem::none;                               // handed over after the lines
  ModeOfCommunication communicationMode = ModeOfCommunication::wireless;  // of a chain, only the first step's counts
  CharacterType whoIsTalking = CharacterType::player;
  CommunicatorType _communicatorType = CommunicatorType::none;
  StateOfConversionUi stateOfConversionUi = StateOfConversionUi::Close;
  List<BackgroundData> backgroundData;  // the first also chooses music and ambience
  List<CommData> contents;

  CommData firstBlock() const { return contents.empty() ? CommData() : contents[0]; }
  List<DialogueClass> lines() const;                           // of all blocks
  int side() const { return static_cast<int>(whoIsTalking); }  // for lists that have an entry per side

  DESCRIBED(Phrase)
};
