#include <gtest/gtest.h>

#include "platform/drawing/Model.h"

using namespace platform;

namespace {

// A valley between two tracks would look like two roads from above.
TEST(Ballast, IsLevelUpToTheMiddleBetweenTwoTracksNearAndFar) {
  constexpr float betweenTracks = 2.65f, sleepersTop = -0.088f, level = 0.04f;  // world units
  for (const char* version : {"models/track/track.glb", "models/track/track_half.far.glb"}) {
    const std::optional<Model> track = readModelFile(version);
    ASSERT_TRUE(track);
    float reach = 0;
    for (const auto& mesh : track->meshes)
      for (const Vector3& point : mesh->positions)
        if (point.y > sleepersTop - level) reach = std::max(reach, std::abs(point.x));
    EXPECT_GE(reach, betweenTracks / 2) << version;
  }
}

}  // namespace
