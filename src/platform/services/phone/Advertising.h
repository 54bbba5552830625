#pragma once

#include <memory>
#include <string>

#include "platform/scene/Event.h"

namespace platform {

struct AdImpression {
  std::string format;  // "rewarded", "interstitial"
  std::string network;
  std::string unit;
  double revenue = 0;  // in US dollars
};

// An ad unit, which loads and shows one advertisement at a time.
class Ad {
 public:
  virtual ~Ad() = default;

  virtual void load() = 0;
  virtual bool ready() const = 0;
  virtual void show() = 0;

  Event<> loaded, loadFailed, shown, showFailed, clicked, rewarded, closed;
};

// On a desktop there are no advertisements: none ever loads.
class Advertising {
 public:
  virtual ~Advertising() = default;

  virtual void start(const std::string& applicationKey) = 0;
  virtual void setConsent(bool given) = 0;
  virtual void validateIntegration() {}  // the service logs what is wrong with its set-up
  virtual void setPaused(bool /*paused*/) {}
  virtual std::unique_ptr<Ad> rewardedAd(const std::string& unit) = 0;
  virtual std::unique_ptr<Ad> interstitialAd(const std::string& unit) = 0;

  Event<> started, startFailed;
  Event<AdImpression> impression;
};

}  // namespace platform
