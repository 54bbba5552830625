#include "career/seasons/CareerSeasonCard.h"

#include "content/SeasonInfo.h"
#include "ui/ScreenTools.h"

DESCRIPTION(CareerSeasonCard, Component, dotIcon, outLineFrameIcon, cardLevelIcon, careerLevelTitle, levelBtn,
            cardUiEffect, selectionObj, comingSoon, toValue)

void CareerSeasonCard::SeasonLevelCardDetailsDisplay(Ref<SeasonChapterLevel> level) {
  const bool isAvailable = level->availableState == AvailableState::available;
  cardUiEffect->mode = isAvailable ? EffectMode::greyScale : EffectMode::pixelation;
  cardUiEffect->factor = 0.8f;
  screens::showPicture(cardLevelIcon, level->levelDetailsData.icon);
  careerLevelTitle->text = screens::translated(level->levelDetailsData.title);
  selectionObj->setActive(false);
  comingSoon->setActive(!isAvailable);
}

void CareerSeasonCard::setPlayable(bool isPlayable) {
  cardUiEffect->factor = isPlayable ? 0 : 1;
  levelBtn->interactable = isPlayable;
}
