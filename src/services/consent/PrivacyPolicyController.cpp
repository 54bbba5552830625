#include "services/consent/PrivacyPolicyController.h"

#include "core/Settings.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/PlayerData.h"
#include "core/start/LanguageSelection.h"
#include "core/start/MainController.h"
#include "core/start/MenuInstantiator.h"
#include "core/utilities/Panels.h"
#include "platform/interface/Input.h"
#include "platform/services/Links.h"
#include "platform/services/phone/Phone.h"
#include "services/ServiceTools.h"
#include "services/advertising/AdScript.h"
#include "services/analytics/AnalyticsServices.h"
#include "services/consent/Consent.h"
#include "ui/ScreenTools.h"

using namespace screens;

DESCRIPTION(PrivacyPolicyController, Component, privacyPolicyCanvas, accept, close, privacyPolicy, termsofService)

namespace {

// Each checks the consent itself: the menu's start-up has tried them without it.
void applyAnswerToServices() {
  MainController::_appAnalyticsService->ServiceCalled();
  EventAnalyticsService::instance->Initialize();
  MarketingAnalyticsService::instance->Initialize();
  MainController::adObject->Initialize();
}

}  // namespace

void PrivacyPolicyController::onStart() {
  onTap(close, this, [this] { AcceptScreen(false); });
  onTap(accept, this, [this] { AcceptScreen(true); });
  onTap(privacyPolicy, this, [this] { PrivacyPolicyFun(); });
  onTap(termsofService, this, [this] { TermsOfServiceFun(); });
  start(askInPlayersLanguage());
}

// On the first start the language is chosen before.
Sequence PrivacyPolicyController::askInPlayersLanguage() {
  co_await until([] { return !MenuInstantiator::language->isAsking(); });
  OpenPrivacyPolicy();
}

// The back key declines. The panel comes first in its scene, so it gets the press before the menu does.
void PrivacyPolicyController::onFrame() {
  if (!isAsking() || DynamicLoad::instance->container->isActive()) return;
  if (takeBackPress()) AcceptScreen(false);
}

void PrivacyPolicyController::OpenPrivacyPolicy() {
  const bool hasPolicy = isRealAddress(serviceSettings().privacyPolicyLink);
  const bool hasTerms = isRealAddress(serviceSettings().termsOfServiceLink);
  privacyPolicy->object().setActive(hasPolicy);
  termsofService->object().setActive(hasTerms);
  privacyPolicy->object().parent()->setActive(hasPolicy || hasTerms);
  const bool isAnswered = MainController::playerdata->privacyPolicyAsked || consent::isAnswered();
  panels::show(privacyPolicyCanvas, !isAnswered);
}

bool PrivacyPolicyController::isAsking() const { return privacyPolicyCanvas->blocksTouches; }

void PrivacyPolicyController::AcceptScreen(bool isAccept) {
  phone().advertising->setConsent(isAccept);
  saveTogether([&] {
    consent::keepAnswer(isAccept);
    MainController::playerdata->privacyPolicyAsked = true;
    MainController::playerdata->SerializedPlayerData();
  });
  panels::show(privacyPolicyCanvas, false);
  applyAnswerToServices();
}

void PrivacyPolicyController::PrivacyPolicyFun() { openLink(serviceSettings().privacyPolicyLink); }

void PrivacyPolicyController::TermsOfServiceFun() { openLink(serviceSettings().termsOfServiceLink); }
