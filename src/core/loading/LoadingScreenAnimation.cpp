/*
 * Plays the transition in two halves, each a sequence that runs over many frames.
 * TurnOnLoadingScreenAnimation starts the opening half and TurnOffLoadingScreenAnimation the
 * closing one, and the direction decides how clouds, logo and bar take turns. The bar runs from 0
 * to 0.5 in the opening half and from 0.5 to 1 in the closing half, so the two belong together in
 * that order. Both share one callback slot, which finish empties and calls before it raises the
 * event.
 */
#include "core/loading/LoadingScreenAnimation.h"

#include "core/loading/DynamicLoad.h"
#include "core/texts/LocalizationManager.h"
#include "core/utilities/CommonFunctions.h"
#include "core/utilities/Panels.h"

DESCRIPTION(LoadingScreenAnimation, Component, cloudsAnimator, zelvoran2LogoImage, fillImage, fillImageCanvasGroup,
            checkImage, dynamicLoad, loadingText)

namespace {

constexpr std::string_view closed = "LoadingScreenAnimationClosedIdle", parted = "LoadingScreenAnimationIdle";
constexpr LoadingScreenTransition toGame = LoadingScreenTransition::MinimapToMainGame,
                                  toMap = LoadingScreenTransition::MainGameToMinimap;

}  // namespace

void LoadingScreenAnimation::onEnabled() {
  // The halves switch the clouds through this reference, so it has to be set before one of them
  // starts.
  cloudsParentGameobject = cloudsAnimator->object();
  cloudsParentGameobject->setActive(false);
  zelvoran2LogoImage->object().setActive(false);
  zelvoran2LogoImage->color = {};
  SetLoadingBarCanvasGroupStatus(false);  // the overlay may have closed in mid-transition
}

// Animates "Loading" with zero to three dots.
void LoadingScreenAnimation::onFrame() {
  if (!loadingText || !loadingText->object().isActiveInScene()) return;
  loadingTextTimer += frameTime();
  if (loadingTextTimer <= 0.1f) return;
  loadingTextTimer = 0;
  // The text itself holds the count, so no counter is kept: two dots become three, and three
  // become none. The word is looked up afresh at each step.
  auto dots = std::ranges::count(loadingText->text, '.');
  loadingText->text = LocalizationManager::TextWritten("Loading") + std::string(dots <= 2 ? dots + 1 : 0, '.');
}

void LoadingScreenAnimation::SetLoadingBarCanvasGroupStatus(bool status) {
  panels::showAtOnce(fillImageCanvasGroup, status);
}

// Starting a half -----------------------------------------------------------------------------------------------------

void LoadingScreenAnimation::TurnOnLoadingScreenAnimation(std::function<void()> done,
                                                          LoadingScreenTransition transition) {
  // A half still running would go on moving the same bar and clouds. Its callback is replaced
  // without being called.
  stopSequences();
  panels::showAtOnce(checkImage, false);
  fillImage->fill = 0;
  if (transition == toGame)
    MapToGameFadeInTransition(std::move(done));
  else
    GameToMapFadeInTransition(std::move(done));
}

void LoadingScreenAnimation::TurnOffLoadingScreenAnimation(std::function<void()> done,
                                                           LoadingScreenTransition transition) {
  stopSequences();
  panels::showAtOnce(checkImage, false);
  fillImage->fill = 0.5f;
  if (transition == toGame)
    MapToGameFadeOutTransition(std::move(done));
  else
    GameToMapFadeOutTransition(std::move(done));
}

void LoadingScreenAnimation::MapToGameFadeInTransition(std::function<void()> done) {
  doneCallback = std::move(done);
  cloudsParentGameobject->setActive(true);
  start(openToGame());
}

void LoadingScreenAnimation::GameToMapFadeInTransition(std::function<void()> done) {
  doneCallback = std::move(done);
  cloudsParentGameobject->setActive(true);
  start(openToMap());
}

void LoadingScreenAnimation::MapToGameFadeOutTransition(std::function<void()> done) {
  doneCallback = std::move(done);
  start(closeToGame());
}

void LoadingScreenAnimation::GameToMapFadeOutTransition(std::function<void()> done) {
  doneCallback = std::move(done);
  start(closeToMap());
}

// The halves ----------------------------------------------------------------------------------------------------------

Sequence LoadingScreenAnimation::openToGame() {
  co_await nextFrame;
  // The clouds close completely before the logo, the bar and the loading circle come on, and part
  // only once these are in place.
  co_await moveClouds(CLOUD_FADE_IN, closed);
  co_await CommonFunctions::ImageFadeIn(zelvoran2LogoImage, 2, true);
  SetLoadingBarCanvasGroupStatus(true);
  dynamicLoad->FadeInLoadingCircle();
  fillImage->fill = 0;
  co_await moveClouds(CLOUD_FADE_OUT, parted);
  cloudsParentGameobject->setActive(false);
  co_await fillFirstHalf();
  finish(FadeInTransitionCompletedEvent, toGame);
}

Sequence LoadingScreenAnimation::openToMap() {
  co_await nextFrame;
  fillImage->fill = 0;
  // Started without waiting, so that logo and bar fade in together. Only the bar's fade holds up
  // the next step.
  start(CommonFunctions::ImageFadeIn(zelvoran2LogoImage, 2, true));
  co_await CommonFunctions::CanvasGroupFadeIn(fillImageCanvasGroup, 2, true, true);
  dynamicLoad->FadeInLoadingCircle();
  co_await fillFirstHalf();
  finish(FadeInTransitionCompletedEvent, toMap);
}

Sequence LoadingScreenAnimation::closeToGame() {
  co_await nextFrame;
  co_await fillSecondHalf();
  co_await CommonFunctions::ImageFadeOut(zelvoran2LogoImage, 2, false);
  dynamicLoad->FadeOutBGndLoadingCircle();
  finish(FadeOutTransitionCompletedEvent, toGame);
}

Sequence LoadingScreenAnimation::closeToMap() {
  co_await nextFrame;
  co_await fillSecondHalf();
  // The clouds must be active before they can move. Logo, bar and overlay go while the clouds are
  // closed, so the player first sees the new scene when they part.
  cloudsParentGameobject->setActive(true);
  co_await moveClouds(CLOUD_FADE_IN, closed);
  co_await CommonFunctions::ImageFadeOut(zelvoran2LogoImage, 2, false);
  SetLoadingBarCanvasGroupStatus(false);
  dynamicLoad->FadeOutBGndLoadingCircle();
  co_await moveClouds(CLOUD_FADE_OUT, parted);
  cloudsParentGameobject->setActive(false);
  finish(FadeOutTransitionCompletedEvent, toMap);
}

Sequence LoadingScreenAnimation::moveClouds(int state, std::string_view end) {
  cloudsAnimator->set(CLOUD_ANIMATION_INTEGER_NAME, static_cast<float>(state));
  // The animator needs a few frames to act on the new value. Until then it may still report its
  // old state, which could end the wait below too early. At 60 frames a second this is about 0.07
  // seconds.
  co_await seconds(4 * frameTime());
  co_await until([&] { return cloudsAnimator->state() == end; });
}

Sequence LoadingScreenAnimation::fillFirstHalf() {
  // The fill grows by the seconds passed, so this half of the bar takes about half a second at any
  // frame rate. The last step may go slightly past 0.5.
  for (fillImage->fill = 0; fillImage->fill < 0.5f;) {
    fillImage->fill += frameTime();
    co_await nextFrame;
  }
}

Sequence LoadingScreenAnimation::fillSecondHalf() {
  for (fillImage->fill = 0.5f; fillImage->fill < 1;) {
    fillImage->fill += frameTime();
    co_await nextFrame;
  }
  // The circle has to be gone before the check mark fades in. The mark then stays for 0.2 seconds
  // before the bar fades out.
  co_await CommonFunctions::CanvasGroupFadeOut(dynamicLoad->loader->rotateObj, 8, true, false);
  co_await CommonFunctions::CanvasGroupFadeIn(checkImage, 8, true, true);
  co_await seconds(0.2);
  co_await CommonFunctions::CanvasGroupFadeOut(fillImageCanvasGroup, 2, true, false);
}

void LoadingScreenAnimation::finish(const Event<const LoadingScreenAnimationFinishedEventArgs&>& event,
                                    LoadingScreenTransition transition) {
  // The slot is emptied before the call, so the callback may start another half and store its own
  // callback without losing it.
  if (auto done = std::exchange(doneCallback, nullptr)) done();
  event.raise({Scene::current()->number(), transition});
}
