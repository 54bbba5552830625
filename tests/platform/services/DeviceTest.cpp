/*
 * Checks that each install gets an identifier of its own, stored in its data folder, and that the
 * facts about the device are present and plausible.
 */
#include "platform/services/Device.h"

#include <gtest/gtest.h>

#include "NewInstall.h"
#include "platform/services/Files.h"

namespace platform {
namespace {

TEST(Device, AnInstallKeepsItsIdentifier) {
  std::string first;
  NewInstall install;
  {
    // The inner install ends with this block, so the next identifier is asked for in the outer
    // one.
    NewInstall other;
    first = device::identifier();
  }
  std::string second = device::identifier();
  EXPECT_NE(first, second);
  EXPECT_EQ(second.size(), 32u);
  EXPECT_EQ(readFile(install.folder + "/device"), second);
  // After the folder is left and entered again, the identifier must match the stored one.
  useDataFolder("/nowhere");
  useDataFolder(install.folder);
  EXPECT_EQ(device::identifier(), second);
}

TEST(Device, KnowsWhatAFeedbackMailTells) {
  EXPECT_GT(device::memory(), 100);
  EXPECT_GT(device::freeMemory(), 0);
  EXPECT_LE(device::freeMemory(), device::memory());
  // Line breaks, tabs and quotes would break up a line of text that quotes these facts.
  for (const std::string& fact : {device::model(), device::system(), device::processor()}) {
    EXPECT_FALSE(fact.empty());
    EXPECT_EQ(fact.find_first_of("\n\"\t"), std::string::npos) << fact;
  }
}

}  // namespace
}  // namespace platform
