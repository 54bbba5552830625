// The report that every trip ends on. It records what the trip has brought, opens once per trip and shows the end
// screen of the game mode; from there the player replays the trip or leaves it.
#pragma once

#include "platform/platform.h"

class ReportMenu : public Component {
 public:
  static constexpr int MaxCustomOrChallengeLevel = 10;  // successful trips that are reported, per game mode

  Color green, orange, yellow, red;  // for the values on the end screens, from good to bad
  bool showReportMenu = false;       // the report was opened in this trip
  bool isRecorded = false;           // points that come later don't count

  // Saves all that a free drive or career trip has brought, as one. Called at the last stop and when the report opens;
  // the first call counts. So whoever leaves before the report has still earned the trip.
  void recordResult(bool isSuccess);

  // The first call of a trip decides its outcome; later ones are ignored. Outside seasons it opens after 2 s, and after
  // a story's success once everything has been said.
  void ShowMenu(bool isSuccess);
  void Init(bool isSuccess);  // shows the canvas, and ends the trip if it still runs
  void CommonEndScreen(bool isSucess);
  void EndScreenCalling(bool isSucess) { CommonEndScreen(isSucess); }  // the game does not use it

  void ResetGamePlay();                         // plays the same trip again
  void ContinueNextMenuOption(bool isSkipAds);  // leaves for the menu; skipping costs a gem

  static void LogProgressEvents();
  static void LogSeasonChapterEvent();
  static void HandleProgressMode(const std::string& prefsKey, const std::string& eventPrefix, int maxLevel);

  DESCRIBED(ReportMenu)

 protected:
  void onFrame() override;

 private:
  Sequence ShowMenuReportMenu(bool isSuccess);
  Sequence endStory(bool isSuccess);
};
