#include "platform/services/Device.h"

#include <SDL.h>
#include <sys/random.h>
#include <sys/utsname.h>

#include <chrono>
#include <fstream>

#include "platform/basics/Error.h"
#include "platform/basics/Text.h"
#include "platform/services/Files.h"
#include "platform/services/Preferences.h"

namespace platform::device {

namespace {

// What follows a name such as "model name :" or "PRETTY_NAME=" in one of the system's lists; "" when it isn't there.
std::string fact(const char* file, const std::string& name) {
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with(name)) continue;
    std::string value = trimmed(line.substr(std::min(line.size(), line.find_first_of(":=") + 1)));
    return replaced(value, "\"", "");
  }
  return "";
}

int megabytes(const std::string& name) {
  return static_cast<int>(std::strtoll(fact("/proc/meminfo", name).c_str(), nullptr, 10) / 1024);
}

std::string randomIdentifier() {
  unsigned char bytes[16];
  if (getrandom(bytes, sizeof bytes, 0) != sizeof bytes) throw Error("the system has no random numbers");
  std::string letters;
  for (unsigned char byte : bytes) letters += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
  return letters;
}

// A line of the system's table of ways that leads to everywhere, over a connection that is up.
bool hasWayOut() {
  std::ifstream ways("/proc/net/route");
  for (std::string line; std::getline(ways, line);) {
    std::vector<std::string> columns = split(line, '\t');
    if (columns.size() > 3 && columns[1] == "00000000" && std::strtol(columns[3].c_str(), nullptr, 16) & 1) return true;
  }
  std::ifstream newerWays("/proc/net/ipv6_route");
  for (std::string line; std::getline(newerWays, line);)
    if (line.starts_with(std::string(32, '0') + " 00 ") && !line.ends_with(" lo")) return true;
  return false;
}

struct Graphics {
  std::string name;
  int memory = 0;
} graphics;

std::optional<bool> pretended;

}  // namespace

Kind kind() { return Kind::desktop; }

bool isIdentifier(std::string_view text) {
  return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == std::string_view::npos;
}

std::string identifier() {
  static std::string folder, known;
  if (folder == dataFolder()) return known;
  // Whatever is enciphered with it would be lost with its file, so there are two.
  std::string file = dataFolder() + "/device", key = "device";
  known = fileExists(file) ? readFile(file) : "";
  if (!isIdentifier(known)) known = preferences::getText(key);
  if (!isIdentifier(known)) known = randomIdentifier();
  if (!fileExists(file) || readFile(file) != known) writeFileSoon(file, known);
  preferences::set(key, known);
  folder = dataFolder();
  return known;
}

std::string model() {
  std::ifstream file("/sys/devices/virtual/dmi/id/product_name");
  std::string name;
  std::getline(file, name);
  return name.empty() ? "PC" : name;
}

std::string system() {
  std::string name = fact("/etc/os-release", "PRETTY_NAME");
  return name.empty() ? "Linux" : name;
}

std::string processor() {
  std::string name = fact("/proc/cpuinfo", "model name");
  utsname machine{};
  uname(&machine);
  return name.empty() ? machine.machine : name;
}

int memory() { return megabytes("MemTotal"); }
int freeMemory() { return megabytes("MemAvailable"); }

std::string graphicsName() { return graphics.name; }
int graphicsMemory() { return graphics.memory; }
void setGraphics(std::string name, int memory) { graphics = {std::move(name), memory}; }

bool online() {
  using Clock = std::chrono::steady_clock;
  static Clock::time_point asked;
  static bool answer = false;
  if (pretended) return *pretended;
  if (asked == Clock::time_point() || Clock::now() - asked > std::chrono::seconds(1)) {
    answer = hasWayOut();
    asked = Clock::now();
  }
  return answer;
}

void pretendOnline(std::optional<bool> online) { pretended = online; }

void keepAwake(bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

}  // namespace platform::device
