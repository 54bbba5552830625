/*
 * Stands in for an advertising service where there is none: starting it and loading or showing an
 * ad each raise their failure event in the next frame, so callers take their usual failure path.
 */
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

class NoAd : public Ad {
 public:
  void load() override { answer(loadFailed); }
  bool ready() const override { return false; }
  void show() override { answer(showFailed); }

 private:
  // The ad unit may be destroyed before the callback runs.
  void answer(Event<>& event) {
    // Holds the event by reference, which is valid only while the ad lives, so the weak pointer is
    // checked first.
    inNextFrame([&event, place = std::weak_ptr(alive_)] {
      if (place.lock()) event.raise();
    });
  }

  // Its value is never read; it expires with the ad, and that is the signal.
  std::shared_ptr<bool> alive_ = std::make_shared<bool>();
};

class DesktopAdvertising : public Advertising {
 public:
  void start(const std::string&) override {
    inNextFrame([this] { startFailed.raise(); });
  }
  void setConsent(bool) override {}
  std::unique_ptr<Ad> rewardedAd(const std::string&) override { return std::make_unique<NoAd>(); }
  std::unique_ptr<Ad> interstitialAd(const std::string&) override { return std::make_unique<NoAd>(); }
};

}  // namespace

std::unique_ptr<Advertising> advertising() { return std::make_unique<DesktopAdvertising>(); }

}  // namespace platform::desktop
