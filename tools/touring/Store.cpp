// The store, its packs, the reward screen and the season pass.
#include "Tour.h"
#include "core/start/MenuController.h"
#include "core/wallet/PlayerDetails.h"
#include "store/packs/StoreScreenController.h"
#include "store/reveal/RewardScreenController.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"

namespace {

void open(ScreenNames screen) {
  MenuController::ui_manager->ShowScreen(screen);
  runSeconds(1);
}

// The wait after the tap lets the panel or message that it brings up settle before the next step.
void tap(const Ref<Button>& button) {
  RunningGame::tap(&button->object());
  runSeconds(0.6f);
}

// The coroutine is there for as long as the cards are being dealt, so its absence marks the end.
// The extra second lets the last card come to rest.
void awaitLastCard() {
  runUntil([] { return !RewardScreenController::ofMenu()->rewardCoroutine; }, 40);
  runSeconds(1);
}

const Stretch store("store", [](Tour& tour) {
  tour.startAtMenu();
  runSeconds(2);
  tour.picture("ways-in");
  open(ScreenNames::Store);
  tour.picture("store");

  StoreScreenController& store = *StoreScreenController::instance;
  PremiumPackController& panel = *store.premiumPackController;
  tap(store.sampleCard[1]->buyButton);
  tour.picture("premium-pack");
  // Tapped before there are enough gems, for the picture of the refusal. After the credit below,
  // the same button goes through.
  tap(panel.buyPremiumPack);
  tour.picture("not-enough-gems");
  CommonPop::_commonPopController->BackCalled();
  MainController::playerDetails->Credit_System(0, 100, 0, 0, true);
  runSeconds(0.5f);
  tap(panel.buyPremiumPack);
  // The five rewards are there when the dealing begins, and a moment later the first card is in
  // the middle of its turn. A longer wait would miss it.
  runUntil([] { return RewardScreenController::ofMenu()->rewards.count() == 5; });
  runSeconds(0.11f);
  tour.picture("a-card-turns");
  awaitLastCard();
  tour.picture("all-cards");

  open(ScreenNames::Store);
  tap(store.sampleCard[0]->buyButton);
  tap(panel.getClassicPack);
  // The pack was taken just before, so a second visit to the same card shows it waiting for its
  // next time.
  open(ScreenNames::Store);
  tap(store.sampleCard[0]->buyButton);
  tour.picture("classic-pack-waiting");
  tap(panel.close);

  open(ScreenNames::SeasonPass);
  // Added to the second that opening the screen already waits, so the picture comes 2.8 seconds
  // after the screen is asked for.
  runSeconds(1.8f);
  tour.picture("season-pass");
  runSeconds(1);
  awaitLastCard();
  tour.picture("welcome-gift");
});

}  // namespace
