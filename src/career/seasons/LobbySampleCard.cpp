#include "career/seasons/LobbySampleCard.h"

#include "career/seasons/Seasons.h"
#include "platform/interface/Tweens.h"
#include "ui/ScreenTools.h"

DESCRIPTION(LobbySampleCard, Component, chapterBtn, shadow, unlockNow, seasonPoster, seasonTitle, selectionColor,
            seasonName, remainingNumber, remainingBar, goingOn, goingOnText, locked, completed)

void LobbySampleCard::showSeason(int season) {
  const SeasonDetails& details = seasons::details(season);
  screens::showPicture(seasonTitle, details.titleCard);
  screens::showPicture(seasonPoster, details.seasonCard);
  if (seasonName) seasonName->text = screens::translated(details.seasonName);
}

void LobbySampleCard::CanvasGroupStatus(Ref<CanvasGroup> group, float range, bool /*rayCast*/, bool isInteract) {
  if (!group) return;
  fade(group, range, 0.5f);
  group->blocksTouches = isInteract;
}
