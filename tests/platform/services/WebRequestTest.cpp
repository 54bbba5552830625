/*
 * Runs WebRequest against a small server on this machine and against a local file, and checks
 * progress, body, headers and error texts. The server sends its pieces on threads of its own with
 * set pauses, while playUntil plays frames on the test's thread until the request is done or time
 * is up. The limits in the options are tried with answers that are silent, slow or dripping.
 */
#include "platform/services/Files.h"
#include "platform/services/WebRequest.h"

#include <gtest/gtest.h>

#include <chrono>

#include "NewInstall.h"
#include "TestServer.h"
#include "platform/scene/Frame.h"
#include "platform/services/Calendar.h"

namespace platform {
namespace {

using namespace std::chrono_literals;

// Plays frames until the condition holds, for ten seconds at most.
template <class Condition>
bool playUntil(Condition condition) {
  // 2000 rounds of 5 ms make the ten seconds, and the frames add their own time. The condition is
  // asked before the wait, so one that already holds plays no frame.
  for (int frame = 0; frame < 2000; ++frame) {
    if (condition()) return true;
    std::this_thread::sleep_for(5ms);
    runFrame();
  }
  return false;
}

TEST(WebRequest, ShowsAPackageArriving) {
  std::string half(100'000, 'p');
  // The server compares the path as it was sent, so it stands here encoded, while the request
  // below gets the plain text and has to encode it. With 60 ms before each piece, the halves go
  // out after about 120 and 180 ms, which leaves frames with exactly 100000 bytes received.
  TestServer server({{"/Agra%20%E0%A4%B0.zip", {{"HTTP/1.1 200 OK\r\nContent-Length: 200000\r\n\r\n", half, half}, 60}},
                     {"/unknown-size", {{"HTTP/1.1 200 OK\r\n\r\n", half, half}, 30}}});
  for (const char* path : {"/Agra र.zip", "/unknown-size"}) {
    WebRequest request(server.root + path);
    std::this_thread::sleep_for(20ms);
    EXPECT_FALSE(request.done());
    float between = 0;
    EXPECT_TRUE(playUntil([&] {
      if (!request.done() && request.receivedBytes() == 100'000) between = request.progress();
      return request.done();
    }));
    // With a known length, 100000 of 200000 bytes are 0.5. Without one, progress stays at 0 until
    // the end.
    EXPECT_EQ(between, path != std::string("/unknown-size") ? 0.5f : 0) << path;
    EXPECT_EQ(request.progress(), 1) << path;
    EXPECT_EQ(request.receivedBytes(), 200'000) << path;
    EXPECT_EQ(request.body(), half + half) << path;
    EXPECT_EQ(request.error(), "") << path;
  }
}

TEST(WebRequest, SaysWhatWentWrong) {
  // The silent path sends nothing and keeps the connection open, so a limit has to end that
  // request.
  TestServer server({{"/missing", {{"HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone"}}},
                     {"/cut", {{"HTTP/1.1 200 OK\r\nContent-Length: 9000\r\n\r\nabc"}}},
                     {"/silent", {{}, 0, true}},
                     {"/to-a-file", {{"HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\n\r\n"}}}});
  struct Case {
    std::string address, reason;
    WebRequestOptions options;
  } cases[] = {{server.root + "/missing", "404", {}},
               {server.root + "/cut", "", {}},
               {server.root + "/silent", "nothing arrived for 0.3 seconds", {.stallLimit = 0.3}},
               {server.root + "/silent", "", {.timeLimit = 0.3}},
               {server.root + "/to-a-file", "", {}},
               {"http://127.0.0.1:1/", "", {}},
               {"https://time.tarvalo.example/now", "placeholder", {}},
               {"gopher://127.0.0.1/", "", {}},
               {"", "", {}},
               {"file:///no/such/file", "", {}}};
  for (const Case& c : cases) {
    WebRequest request(c.address, c.options);
    EXPECT_TRUE(playUntil([&] { return request.done(); })) << c.address;
    EXPECT_NE(request.error().find(c.address), std::string::npos) << request.error();
    EXPECT_NE(request.error().find(c.reason), std::string::npos) << request.error();
    // A failed request must not look finished, not even the 404, whose short body is sent in full.
    EXPECT_LT(request.progress(), 0.9f) << c.address;
  }
}

TEST(WebRequest, SlowIsNotStalled) {
  // A header and seven letters, 150 ms apart, take 1.2 seconds. That is more than twice the
  // stallLimit, but no single gap comes near it.
  std::vector<std::string> trickle(8, "x");
  trickle[0] = "HTTP/1.1 200 OK\r\n\r\n";
  TestServer server({{"/slow", {trickle, 150}}});
  WebRequest request(server.root + "/slow", {.stallLimit = 0.5});
  EXPECT_TRUE(playUntil([&] { return request.done(); }));
  EXPECT_EQ(request.body(), "xxxxxxx") << request.error();
}

// Or the loading screen would wait for it for hours.
TEST(WebRequest, AServerThatOnlyDripsIsGivenUp) {
  // The 100 pieces at 50 ms would take five seconds, with gaps far below the stallLimit of 4.
  // Fewer than 99 bytes at the end show that the slow rate over ratePeriod ended the transfer
  // early.
  std::vector<std::string> drips(100, "x");
  drips[0] = "HTTP/1.1 200 OK\r\n\r\n";
  TestServer server({{"/drips", {drips, 50}}});
  WebRequest request(server.root + "/drips", {.stallLimit = 4, .ratePeriod = 0.5});
  EXPECT_TRUE(playUntil([&] { return request.done(); }));
  EXPECT_TRUE(request.stalled()) << request.error();
  EXPECT_LT(request.receivedBytes(), 99);
}

TEST(WebRequest, AskingForTheTimeNeedsNoBody) {
  // The header promises 999 bytes that never come, and the request must be done all the same. The
  // name is written in capitals and asked for in small letters.
  TestServer server(
      {{"/", {{"HTTP/1.1 200 OK\r\nDATE:  Sun, 06 Dec 2026 08:05:59 GMT\r\nContent-Length: 999\r\n\r\n"}}}});
  WebRequest request(server.root, {.timeLimit = 5, .headersOnly = true});
  ASSERT_TRUE(playUntil([&] { return request.done(); }));
  EXPECT_EQ(fromWebDate(request.header("date")), DateTime::of(2026, 12, 6, 8, 5, 59)) << request.error();
  // The beginning of a name is no match.
  EXPECT_EQ(request.header("dat"), "");
}

TEST(WebRequest, LeavingEndsTheTransfer) {
  TestServer server({{"/endless", {{"HTTP/1.1 200 OK\r\nContent-Length: 900000\r\n\r\nabc"}, 0, true}}});
  {
    WebRequest request(server.root + "/endless");
    // Makes sure that the transfer is running before the request is destroyed at the end of the
    // block.
    EXPECT_TRUE(playUntil([&] { return request.receivedBytes() == 3; }));
  }
  // The server notices the closed connection on its own thread, so the count may take a moment to
  // change.
  EXPECT_TRUE(playUntil([&] { return server.lostClients == 1; }));
}

TEST(WebRequest, FetchesFilesOfThisDevice) {
  NewInstall install;
  // The characters %, # and ? have a meaning in addresses. Unless fileUrl encodes them, the path
  // would end early or be decoded to another name.
  std::string path = install.folder + "/100% नई #1?.zip";
  writeFile(path, "package");
  WebRequest request(fileUrl(path));
  EXPECT_TRUE(playUntil([&] { return request.done(); }));
  EXPECT_EQ(request.body(), "package") << request.error();
  EXPECT_EQ(request.progress(), 1);
}

}  // namespace
}  // namespace platform
