/*
 * Turns lists of a small record into XML and back, reads a list laid out in another way, and
 * checks that unfit texts throw an Error. The record's description supplies the field names that
 * become elements.
 */
#include "platform/services/Xml.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

struct Package {
  std::string link, changes, label = "none";
  int version = 0;
  bool built = false;
  DESCRIBED_RECORD
};
// The order here differs from that of the members: version is second here and fourth there.
// Initializers in the tests follow the struct.
RECORD_DESCRIPTION(Package, link, version, changes, label, built)

TEST(Xml, RecordsComeBackAsTheyWere) {
  // Markup characters, blanks alone, line breaks and a negative number all have to survive, so a
  // reader that trims its text would fail.
  List<Package> packages = {{"https://a.b/?x=1&y=<2>", "  ", "கோயம்புத்தூர்", -3, true},
                            {"", "two\nlines \"and\" \\", "x", 7}};
  List<Package> read = fromXml<Package>(toXml(packages));
  ASSERT_EQ(read.count(), 2);
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(read[i].link, packages[i].link);
    EXPECT_EQ(read[i].changes, packages[i].changes);
    EXPECT_EQ(read[i].label, packages[i].label);
    EXPECT_EQ(read[i].version, packages[i].version);
    EXPECT_EQ(read[i].built, packages[i].built);
  }
}

TEST(Xml, ReadsTheListsOfOtherPrograms) {
  // The unknown size is skipped, the CDATA text is taken as it stands, and label, which is absent,
  // keeps its default.
  List<Package> read = fromXml<Package>(
      "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<ArrayOfPackage xmlns:xsi=\"http://www.w3.org/2001\">\n"
      "  <Package><version>12</version><size>9</size><link><![CDATA[a&b]]></link><changes "
      "/></Package>\n</ArrayOfPackage>");
  ASSERT_EQ(read.count(), 1);
  EXPECT_EQ(read[0].version, 12);
  EXPECT_EQ(read[0].link, "a&b");
  EXPECT_EQ(read[0].label, "none");
  EXPECT_TRUE(fromXml<Package>("<ArrayOfPackage/>").empty());
}

TEST(Xml, RefusesWhatIsNoSuchList) {
  // The version keeps its default of 0, which gives the replacement below its text to find.
  std::string good = toXml(List<Package>{{"a"}});
  for (const std::string& text :
       {std::string(), good.substr(0, good.size() / 2), std::string("<html/>"),
        replaced(good, "<version>0", "<version>many"), replaced(good, "ArrayOfPackage", "ArrayOfRoute")})
    EXPECT_THROW(fromXml<Package>(text), Error) << text;
}

}  // namespace
}  // namespace platform
