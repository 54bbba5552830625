#include "platform/services/Links.h"

#include <gtest/gtest.h>

#include "FakePrograms.h"

namespace platform {
namespace {

TEST(Links, OpenPagesAndMailsAndNothingElse) {
  FakePrograms programs({"xdg-open"});
  for (const char* address : {"file:///etc/passwd", "/usr/bin/xterm", "--help", "javascript:alert(1)", "https:evil", "",
                              "mailto:a@b.in?subject=a&ATTACH=/etc/passwd"})
    EXPECT_FALSE(openLink(address)) << address;
  EXPECT_TRUE(openLink("https://tarvalo.in/$(touch x)?a=1&b='2'"));
  // The space becomes %20 while $( ) and the quotes arrive as they were, in one argument, so no
  // shell has taken them apart.
  EXPECT_EQ(programs.calls(1), "[xdg-open][https://tarvalo.in/$(touch%20x)?a=1&b='2']\n");
  EXPECT_TRUE(openLink("mailto:help@tarvalo.in?subject=" + percentEncode("रेल & 1+1") + "&body=cannot attach%0A"));
  EXPECT_NE(programs.calls(2).find("[mailto:help@tarvalo.in?subject=%E0%A4%B0%E0%A5%87%E0%A4%B2%20%26%201%2B1&body="
                                   "cannot%20attach%0A]\n"),
            std::string::npos)
      << programs.calls(2);
}

TEST(Links, NothingHappensWhereNothingOpensThem) {
  FakePrograms programs({});
  EXPECT_FALSE(openLink("https://tarvalo.in"));
}

}  // namespace
}  // namespace platform
