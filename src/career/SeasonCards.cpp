/*
 * Describes three season components, of which only LobbySampleCard lists fields.
 */
#include "career/SeasonCards.h"

DESCRIPTION(LobbySampleCard, Component, remainingNumber, seasonTitle, seasonPoster)
DESCRIPTION(SeasonInGameAds, Component)
DESCRIPTION(SeasonCardLevelDetails, Component)
