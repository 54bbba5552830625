#include "minigames/shunting/yard/YardInputTrainSet.h"

namespace shunting {

DESCRIPTION(YardInputTrainSet, Component, engineType, coachType, noOfCoaches, engineModel, compartmentModel,
            coachLength, engineLength)

}  // namespace shunting
