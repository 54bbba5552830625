/*
 * Two stretches of talk alone, both left entirely to talkThrough.
 */
#include "StoryTour.h"

namespace {

const Stretch thankYou("thank-you", [](Tour& tour) { talkThrough(tour, EventEnum::rewardDay); });

const Stretch evening("evening", [](Tour& tour) { talkThrough(tour, EventEnum::epilogue); });

}  // namespace
