#include "store/StoreServices.h"

DESCRIPTION(StoreProductDetails, Component)
DESCRIPTION(CardPackAvailability, Component)
DESCRIPTION(RemoteConfigAnalytics, Component)
