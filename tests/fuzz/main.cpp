// Feeds damaged files to a reader, for as long as you like, and keeps those that it can't bear:
//   cmake --preset fuzz && cmake --build build/fuzz --target fuzz
//   build/fuzz/fuzz text 600             ten minutes of damaged text assets
//   build/fuzz/fuzz text FILE            one file again, with all that is said about it
//   FUZZ_DRAWN=1 xvfb-run build/fuzz/fuzz text 600     what is read is drawn too, which is much slower
//
// Files that reach new places of the code are kept and damaged further. The reader runs in a process of its own, which
// is started anew after each fault. What a fault came from lands in build/fuzz/finds/.
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <random>

#include "fuzz/Readers.h"
#include "platform/basics/Error.h"
#include "platform/basics/Log.h"
#include "platform/services/Files.h"

namespace {

namespace fs = std::filesystem;

constexpr std::size_t largest = 1 << 20;
constexpr int longestSeconds = 60;  // for one file: the checks are slow, and the first one loads the fonts

// What both processes see.
struct Shared {
  std::size_t size;
  char bytes[largest];
  long long runs;
  std::size_t kept;
  bool seen[1 << 16];  // places of the code, by a hash of the way there
};
Shared* shared;
bool tracing = false, somethingNew = false;

}  // namespace

// The compiler calls this at each branch of the readers. It may not call anything itself: that would end here again.
extern "C" __attribute__((no_sanitize_coverage)) void __sanitizer_cov_trace_pc() {
  static std::uintptr_t before = 0;
  if (!tracing) return;
  auto here = reinterpret_cast<std::uintptr_t>(__builtin_return_address(0));
  bool& seen = shared->seen[(here ^ (here >> 16) ^ before) & 0xffff];
  before = (here * 7) & 0xffff;
  if (!seen) seen = somethingNew = true;
}

extern "C" const char* __asan_default_options() {
  return "max_allocation_size_mb=1000:hard_rss_limit_mb=3000:detect_leaks=0:use_sigaltstack=0";
}

namespace {

std::string readFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()};
}

class Damage {
 public:
  explicit Damage(unsigned seed) : random_(seed) {}

  std::string of(const std::string& original, const std::vector<std::string>& others) {
    std::string bytes = original;
    for (int times = 1 << below(4); times > 0; --times) once(bytes, others[below(others.size())]);
    bytes.resize(std::min(bytes.size(), largest));
    return bytes;
  }
  std::size_t below(std::size_t end) { return std::uniform_int_distribution<std::size_t>(0, end - 1)(random_); }

 private:
  void once(std::string& bytes, const std::string& other) {
    std::size_t at = below(bytes.size() + 1), left = bytes.size() - at;
    std::size_t length = below(std::min<std::size_t>(left, 1 << below(12)) + 1);
    switch (below(9)) {
      case 0:
        if (left) bytes[at] = static_cast<char>(bytes[at] ^ (1 << below(8)));
        break;
      case 1:
        if (left) bytes[at] = static_cast<char>(below(256));
        break;
      case 2:
        bytes.erase(at, length);
        break;
      case 3:
        if (below(20) == 0) bytes.resize(at);
        break;
      case 4:
        bytes.insert(below(bytes.size() + 1), bytes.substr(at, length));
        break;
      case 5:
        if (!other.empty()) bytes.insert(at, other.substr(below(other.size()), 1 << below(10)));
        break;
      case 6:
        if (!other.empty()) bytes.replace(at, length, other.substr(below(other.size()), length));
        break;
      case 7: {  // numbers in binary files
        static constexpr std::uint32_t odd[] = {0, 1, 0x7f, 0xff, 0x7fff, 0xffff, 0x7fffffff, 0x80000000, 0xffffffff};
        std::uint32_t value = odd[below(std::size(odd))];
        if (left >= 4) std::memcpy(&bytes[at], &value, std::size_t{1} << below(3));
        break;
      }
      case 8: {  // numbers in texts
        static constexpr const char* odd[] = {"0", "-1", "1e39", "4294967296", "-9223372036854775808", "0.1", "null"};
        std::size_t digit = bytes.find_first_of("0123456789", at);
        if (digit == std::string::npos) break;
        std::size_t end = bytes.find_first_not_of("0123456789.", digit);
        bytes.replace(digit, end == std::string::npos ? end : end - digit, odd[below(std::size(odd))]);
        break;
      }
    }
  }

  std::mt19937 random_;
};

// An Error is the right answer to a damaged file; anything else ends the process and is a find.
void feed(const Reader& reader, const std::string& bytes) {
  try {
    reader.read(bytes);
  } catch (const platform::Error& error) {
    if (!tracing) std::printf("refused: %s\n", error.what());
  }
}

[[noreturn]] void work(const Reader& reader, const fs::path& corpus, unsigned seed) {
  int nowhere = open("/dev/null", O_WRONLY);
  dup2(nowhere, 1);
  dup2(nowhere, 2);
  platform::keepNotes(false);
  std::vector<std::string> files = reader.examples();
  for (const auto& entry : fs::directory_iterator(corpus)) files.push_back(readFile(entry.path()));
  if (files.empty()) files.emplace_back();

  const std::size_t given = files.size();
  Damage damage(seed);
  tracing = true;
  for (std::size_t i = 0;; ++i) {
    std::string bytes = i < given ? files[i] : damage.of(files[damage.below(files.size())], files);
    shared->size = std::min(bytes.size(), largest);
    std::memcpy(shared->bytes, bytes.data(), shared->size);
    ++shared->runs;
    somethingNew = false;
    feed(reader, bytes);
    if (!somethingNew || i < given) continue;
    files.push_back(bytes);
    std::ofstream(corpus / std::to_string(shared->kept++), std::ios::binary) << bytes;
  }
}

// Waits for the worker to break or to hang; false when the time is over.
bool watch(pid_t worker, std::time_t end) {
  long long runs = -1;
  for (std::time_t since = 0; std::time(nullptr) < end; usleep(100000)) {
    if (waitpid(worker, nullptr, WNOHANG) == worker) return true;
    if (shared->runs != runs) since = std::time(nullptr);
    runs = shared->runs;
    if (std::time(nullptr) - since <= longestSeconds) continue;
    std::printf("this one takes for ever:\n");
    break;
  }
  kill(worker, SIGKILL);
  waitpid(worker, nullptr, 0);
  return std::time(nullptr) < end;
}

int fuzz(const Reader& reader, int seconds) {
  fs::path home = fs::read_symlink("/proc/self/exe").parent_path();
  fs::path corpus = home / "corpus" / reader.name, finds = home / "finds";
  fs::create_directories(corpus);
  fs::create_directories(finds);
  shared->kept = static_cast<std::size_t>(std::distance(fs::directory_iterator(corpus), {}));

  int found = 0;
  for (std::time_t end = std::time(nullptr) + seconds; std::time(nullptr) < end;) {
    auto seed = static_cast<unsigned>(shared->runs + std::time(nullptr));
    std::fflush(nullptr);
    pid_t worker = fork();
    if (worker == 0) work(reader, corpus, seed);
    if (!watch(worker, end)) break;
    fs::path find = finds / (reader.name + std::string("-") + std::to_string(++found));
    std::ofstream(find, std::ios::binary).write(shared->bytes, static_cast<long>(shared->size));
    std::printf("%s\n", find.c_str());
  }
  std::printf("%s: %lld files, %zu of them new ways through the code, %d faults\n", reader.name, shared->runs,
              shared->kept, found);
  return found > 0;
}

}  // namespace

int main(int argc, char** argv) {
  shared =
      static_cast<Shared*>(mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  for (const Reader& reader : readers()) {
    if (argc != 3 || reader.name != std::string(argv[1])) continue;
    if (int seconds = std::atoi(argv[2]); seconds > 0) return fuzz(reader, seconds);
    feed(reader, readFile(argv[2]));
    return 0;
  }
  std::printf("fuzz READER SECONDS, or fuzz READER FILE. Readers:");
  for (const Reader& reader : readers()) std::printf(" %s", reader.name);
  std::printf("\n");
  return 1;
}
