/*
 * A folder is written to disk, packed into zip bytes and loaded as a package, whose objects are
 * then made, copied and released. The same bytes, altered in one spot at a time, must be refused
 * with a log line that names the package and the reason. Loading takes several frames, so the
 * helper runs frames until it is done and hands back an empty pointer on refusal.
 */
#include "platform/assets/Package.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "Complaints.h"
#include "platform/assets/Asset.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

// A kind of asset that remembers its text.
struct Note : AssetData {
  std::string text;
  static std::shared_ptr<Note> read(const std::string& bytes, const std::string&) {
    auto note = std::make_shared<Note>();
    note->text = bytes;
    return note;
  }
};

class Board : public Component {
 public:
  Asset<Note> note;
  DESCRIBED(Board)
};
DESCRIPTION(Board, Component, note)

struct Packages : testing::Test {
  // The files form a chain: engine has a child based on horn, and horn's Board points to the text
  // file. Reading the note through an engine therefore proves that bases, components and assets
  // were all resolved from the package.
  Packages() {
    write("package.json", R"({ "name": "wap7", "objects": { "WAP-7": "engine", "Horn": "parts/horn" } })");
    write("engine.json", R"({ "children": [ { "base": "parts/horn" } ] })");
    write("parts/horn.json", R"({ "components": { "Board": { "note": "parts/text.txt" } } })");
    write("parts/bell.json", "{}");
    write("parts/text.txt", std::string(5000, 'a'));
    clearLog();
  }
  ~Packages() override {
    std::filesystem::remove_all(folder);
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
  }
  void write(const std::string& path, const std::string& text) {
    std::filesystem::create_directories((folder / path).parent_path());
    std::ofstream(folder / path) << text;
  }
  static Shared<Package> load(std::string bytes) {
    auto load = Package::load(std::move(bytes), "wap7.zip");
    while (!load->done()) runFrame();
    return load->package();
  }
  static std::string lastWords() { return logLines().empty() ? "" : logLines().back().text; }

  std::filesystem::path folder = testing::TempDir() + "/package";
};

// Old and new text must be equally long, so that the offsets and lengths stored in the zip stay
// true. A file's name stands both before its data and in the list at the end, and both places are
// replaced.
std::string replaced(std::string bytes, const std::string& old, const std::string& with, int times = 99) {
  EXPECT_EQ(old.size(), with.size());
  for (std::size_t at = 0; times > 0 && (at = bytes.find(old, at)) != std::string::npos; --times)
    bytes.replace(at, old.size(), with);
  return bytes;
}

}  // namespace

TEST_F(Packages, ObjectsAreReadAndCopiesOutliveTheirPackage) {
  std::string bytes = packFolder(folder);
  EXPECT_EQ(bytes, packFolder(folder));
  std::ofstream(folder / "file.zip", std::ios::binary) << bytes;
  auto fromFile = Package::loadFile(folder / "file.zip");
  while (!fromFile->done()) runFrame();
  Shared<Package> package = fromFile->package();
  ASSERT_TRUE(package) << lastWords();
  EXPECT_EQ(package->objectNames(), (List<std::string>{"WAP-7", "Horn"}));
  EXPECT_FALSE(load(bytes)) << "it is loaded already";
  EXPECT_FALSE(package->object("WAP-5"));

  Package::clearCache();
  // The copy is made before the release. Ending the package's objects destroys engine within a
  // frame, but the copy and the note it uses must live on.
  Ref<SceneObject> engine = package->object("WAP-7"), copy = engine->copy();
  package->release(Package::Objects::end);
  runFrame();
  EXPECT_FALSE(engine);
  EXPECT_FALSE(package->object("WAP-7"));
  EXPECT_EQ(copy->child(0)->find<Board>()->note->text.size(), 5000u);

  // Same path, other content: reading "new" shows that the note of the released package isn't
  // served again.
  write("parts/text.txt", "new");
  package = load(packFolder(folder));
  ASSERT_TRUE(package) << lastWords();
  Ref<SceneObject> horn = package->object("Horn");
  EXPECT_EQ(horn->find<Board>()->note->text, "new");
  package->release(Package::Objects::stay);
  runFrame();
  EXPECT_EQ(horn->copy()->find<Board>()->note->text, "new");
  horn->destroyNow();
}

TEST_F(Packages, HostileAndDamagedOnesAreRefusedByName) {
  expectComplaint("wap7.zip can't be used");
  const std::string good = packFolder(folder);
  const std::size_t list = good.find("PK\1\2");  // of files, at the end: its entries tell the true sizes at byte 24
  auto withSize = [&](std::uint32_t size) {
    std::string bytes = good;
    // The last occurrence of the name is the one in the closing list, where 46 bytes of fixed
    // fields precede it. Going back by 46 gives the start of the entry.
    std::size_t text = bytes.rfind("parts/text.txt") - 46;
    bytes.replace(text + 24, 4, reinterpret_cast<const char*>(&size), 4);
    return bytes;
  };
  std::string damaged = good;
  // The name has 14 characters, so this flips one bit six bytes after its end and leaves names and
  // sizes as they were.
  damaged[good.find("parts/text.txt") + 20] ^= 4;
  const std::pair<std::string, std::string> cases[] = {
      {"", "can't be used"},
      {"no zip at all", "can't be used"},
      {good.substr(0, good.size() / 2), "can't be used"},
      {good.substr(list), "can't be used"},
      {damaged, "parts/text.txt"},
      {replaced(good, "parts/text.txt", "../../text.txt"), "../../text.txt"},
      {replaced(good, "parts/text.txt", "/etc/text.conf"), "/etc/text.conf"},
      {replaced(good, "parts/bell.json", "parts/horn.json"), "two files parts/horn.json"},
      {withSize(1 << 30), "too large"},
      {withSize(100), "another size"},
      {replaced(good, "package.json", "packagf.json"), "package.json"},
  };
  for (const auto& [bytes, reason] : cases) {
    // Emptied for each case, so that the last line read below can't stem from the case before. The
    // text really has 5000 bytes, which is why a stated size of 100 counts as another size.
    clearLog();
    EXPECT_FALSE(load(bytes)) << reason;
    EXPECT_NE(lastWords().find("wap7.zip"), std::string::npos) << reason << ": " << lastWords();
    EXPECT_NE(lastWords().find(reason), std::string::npos) << lastWords();
  }
}
