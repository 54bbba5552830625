// The panel of the selected level, from which it starts.
#pragma once

#include "ui/widgets/EditableButton.h"

class SeasonChapterLevel;
enum class ShowAds : int;

class SeasonCardLevelDetails : public Component {
 public:
  Ref<Label> titleName, levelDescription;
  Ref<Image> levelIcon;
  Ref<EditableButton> startTripWithAds, startTripWithOutAds;  // the game uses the first
  Ref<CanvasGroup> detailedShow;
  Ref<SeasonChapterLevel> _tempSeasonChapterLevel;  // the level shown
  int seasonPlayAbleValue = 18;

  void OnSelectedLevelDetails(Ref<SeasonChapterLevel> level);
  static bool IsPlayable(const Ref<SeasonChapterLevel>& level);
  static void ResetCanvasGroup(Ref<CanvasGroup> group, bool isAvailable);
  void StartTrip(Ref<SeasonChapterLevel> level, ShowAds adsStatus);
  void SeasonVideoAdRewardedEvent();

  DESCRIBED(SeasonCardLevelDetails)
};
