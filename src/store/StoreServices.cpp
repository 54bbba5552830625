/*
 * Brings the saved product entries into line with the list of products.
 */
#include "store/StoreServices.h"

#include "core/records/StoreData.h"
#include "core/start/MainController.h"

RECORD_DESCRIPTION(StoreProduct, id, isFree)
DESCRIPTION(StoreProductDetails, Component, products)
DESCRIPTION(RemoteConfigAnalytics, Component)

void StoreProductDetails::Init() {
  List<InappData>& saved = MainController::storeData->inappdata;
  for (const StoreProduct& product : products) {
    // Existing entries are kept, so Init can run again without adding duplicates.
    if (std::ranges::count(saved, product.id, &InappData::id) == 0) saved.add({product.id});
    // The search cannot fail, since the entry was added above if missing.
    if (product.isFree)
      std::ranges::find(saved, product.id, &InappData::id)->_completionType = completionType::completed;
  }
}
