/*
 * Fetches a text feed, splits it into records at the semicolons and raises one event with the
 * fields of the record that `game_id` selects. A failed request ends without an event.
 */
#include "content/unused/ComingSoonFeature.h"

#include "core/Settings.h"
#include "platform/services/WebRequest.h"

DESCRIPTION(ComingSoonFeature, Component, address, game_id)

std::string ComingSoonFeature::getDataValue(const std::string& data, const std::string& index) {
  // A value runs from its label to the next bar, or to the end if none follows: "NAME:Kite|ID:7"
  // gives "7" for "ID:". A missing label gives an empty text.
  const std::size_t key = data.find(index);
  if (key == std::string::npos) return "";
  const std::string rest = data.substr(key + index.size());
  return rest.substr(0, rest.find('|'));
}

Sequence ComingSoonFeature::fetch() {
  WebRequest request(address.empty() ? settings().featureFeed : address, {.stallLimit = 10, .largestBody = 1 << 20});
  co_await until([&] { return request.done(); });
  if (!request.error().empty()) co_return;
  co_await nextFrame;
  details = split(request.body(), ';');
  // `game_id` is an index into the records, so 3 records allow 0 to 2.
  if (game_id < 0 || game_id >= details.count() || !comingSoonDataEvent.hasHandlers()) co_return;

  auto value = [this](const char* key) { return getDataValue(details[game_id], key); };
  logNote("log downloaded");
  comingSoonDataEvent.raise({.name = value("NAME:"),
                             .id = value("ID:"),
                             .version = value("VersionNumber:"),
                             .feature = value("Feature:"),
                             .releasingDate = value("ExpectedReleaseDate:"),
                             .credits = value("Credits:")});
}
