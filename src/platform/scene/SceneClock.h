// The age of the main scene, and of the last physics step.
#pragma once

namespace platform {

// Game time since the main scene was opened.
float secondsSinceSceneOpened();
// Game time since the last physics step, as a fraction of a step.
float physicsStepFraction();

}  // namespace platform
