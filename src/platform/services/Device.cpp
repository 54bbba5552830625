/*
 * Reads facts about the machine from Linux's system files, with a plain fallback where a name is
 * missing. fact does the searching for most of them, and hasDefaultRoute looks through the routing
 * tables for online. The graphics data is not looked up but stored by setGraphics. Overrides for
 * free memory and the connection take precedence over the real values while they are set.
 */
#include "platform/services/Device.h"

#include <SDL.h>
#include <sys/utsname.h>

#include <chrono>
#include <fstream>

#include "platform/basics/Text.h"

namespace platform::device {

namespace {

// The value of a "name: value" or "NAME=value" line in a system file; "" if there is no such line.
std::string fact(const char* file, const std::string& name) {
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with(name)) continue;
    // Without a separator the search returns npos, and npos + 1 wraps to 0, so the whole line
    // becomes the value.
    std::string value = trimmed(line.substr(std::min(line.size(), line.find_first_of(":=") + 1)));
    return replaced(value, "\"", "");
  }
  return "";
}

int megabytes(const std::string& name) {
  // The file counts in units of 1024 bytes: "16384000 kB" gives 16000, as strtoll stops at the
  // space. A missing line yields 0.
  return static_cast<int>(std::strtoll(fact("/proc/meminfo", name).c_str(), nullptr, 10) / 1024);
}

// True if the kernel's routing table has a default route that is up.
bool hasDefaultRoute() {
  std::ifstream routes("/proc/net/route");
  for (std::string line; std::getline(routes, line);) {
    std::vector<std::string> columns = split(line, '\t');
    // Column 1 is the destination, all zeros for a default route, and column 3 holds hexadecimal
    // flags whose lowest bit means that the route is up.
    if (columns.size() > 3 && columns[1] == "00000000" && std::strtol(columns[3].c_str(), nullptr, 16) & 1) return true;
  }
  // An all-zero address with prefix length 0 is the IPv6 default. Entries on the loopback device
  // "lo" lead nowhere and don't count.
  constexpr const char* toAnywhere = "00000000000000000000000000000000 00 ";
  std::ifstream ipv6Routes("/proc/net/ipv6_route");
  for (std::string line; std::getline(ipv6Routes, line);)
    if (line.starts_with(toAnywhere) && !line.ends_with(" lo")) return true;
  return false;
}

struct Graphics {
  std::string name;
  int memory = 0;
} graphics;

std::optional<bool> pretended;
std::optional<int> pretendedFreeMemory;

}  // namespace

Kind kind() { return Kind::desktop; }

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
  // Some processors have no "model name" line; the machine type, such as "x86_64", stands in.
  return name.empty() ? machine.machine : name;
}

int memory() { return megabytes("MemTotal"); }
int freeMemory() { return pretendedFreeMemory ? *pretendedFreeMemory : megabytes("MemAvailable"); }
void pretendFreeMemory(std::optional<int> megabytes) { pretendedFreeMemory = megabytes; }

std::string graphicsName() { return graphics.name; }
int graphicsMemory() { return graphics.memory; }
void setGraphics(std::string name, int memory) { graphics = {std::move(name), memory}; }

bool online() {
  using Clock = std::chrono::steady_clock;
  static Clock::time_point asked;
  static bool answer = false;
  // The override comes before the stored answer, so it takes effect at once and leaves that answer
  // untouched.
  if (pretended) return *pretended;
  // The routing tables are read at most about once a second; calls in between get the last answer.
  // A default time_point means that nothing was asked yet.
  if (asked == Clock::time_point() || Clock::now() - asked > std::chrono::seconds(1)) {
    answer = hasDefaultRoute();
    asked = Clock::now();
  }
  return answer;
}

void pretendOnline(std::optional<bool> online) { pretended = online; }

void keepAwake(bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

}  // namespace platform::device
