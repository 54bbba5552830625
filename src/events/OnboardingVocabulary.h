// The topics that the game explains to new players, and the occasions on which it does.
#pragma once

#include "platform/platform.h"

// Both lists have a Throttle, which works only while ENUM keeps each type's names in its own
// scope; so write the type with the name. None stands for no topic, but TutorialType has no such
// entry: its first is Career. No entry states a number, so order matters wherever one is kept as a
// number: a name put in before Signal would shift Signal and those after it.
ENUM(onBoardCategory, None, CareerStart, MiniGame, DriveGamePlay, FirstTime, Signal, TrackChange, Door_Camera, Speed,
     Time, LightConsole, Achievement, ChapterUnlock, Throttle, careerOne, careerTwo, careerThree)

ENUM(TutorialType, Career, CareerLevel, CareerSubLevel, careerPlay, MiniGameStart, MiniGameFirstClick, MiniGameBuy,
     MiniGameRepeat, MiniGameCountinue, ClosedTracks, EnterCab, EngineOn, Throttle, StationDistance, ApproachingStation,
     BrakeToHalt, SignalIntro, SignalDistance, SignalSignificance, SwitchDistance, SwitchIntro, DoorIntro, DoorClose,
     DoorOpen, SpeedCurrent, SpeedLimit, SpeedUpcoming, SpeedSignificance, LightCab, LightInstrument, LightHead,
     TimeClock, TimeETA, TimeSignificance, CabWiper, CabHorn, CabPantograph, CabEmergencybrake, Reverser, Camera,
     Welcome, LeaderBoard, LeaderBoardClaim, ClaimReward, SecondChapter, UnlockChapter, ConfirmPurchase,
     DownloadContent, StartNewLevel, Congratulations, SignalCaution, Reverse, InformationCenter, CameraSubSelection,
     WellDone, SpeedIntro, SignalDistanceAgain, SignalClear, LevelCallBack, LevelIntro, CameraGeneral, CameraFinished,
     TimeIntro, SignalEnd, TimeEnd, SpecialDoorOpen, SpecialDoorClosed)
