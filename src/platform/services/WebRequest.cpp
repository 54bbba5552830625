/*
 * Fetches addresses on one background thread and hands the results to the main thread when
 * publishWebRequests runs. The constructor registers a Transfer and queues it at the WebWorker,
 * which drives it through libcurl and fills `arriving`. Publishing copies the progress, and in the
 * end moves the whole answer, into `shown`, which the result accessors read without a lock. The
 * request and the worker share ownership of the Transfer, so a request may be destroyed while its
 * transfer still runs.
 */
#include "platform/services/WebRequest.h"

#include <curl/curl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "platform/basics/Error.h"
#include "platform/basics/Text.h"
#include "platform/scene/Frame.h"
#include "platform/scene/FrameStepsInternal.h"
#include "platform/services/Application.h"
#include "platform/services/Checksum.h"
#include "platform/services/Links.h"

namespace platform {

namespace {

using Clock = std::chrono::steady_clock;

// The steady clock keeps changes of the system time from causing or hiding a stall.
double secondsSince(Clock::time_point moment) { return std::chrono::duration<double>(Clock::now() - moment).count(); }

// The top-level domain "example" is reserved (RFC 2606) and never names a real server.
bool isPlaceholder(std::string_view address) {
  const std::size_t scheme = address.find("://");
  if (scheme != std::string_view::npos) address.remove_prefix(scheme + 3);
  return address.substr(0, address.find_first_of(":/?#")).ends_with(".example");
}

}  // namespace

// The state of one request. libcurl holds raw pointers to it, so it must stay in place and outlive
// its easy handle.
struct WebRequest::Transfer {
  struct Answer {
    float progress = 0;
    std::int64_t received = 0;
    bool done = false, stalled = false, hasNoRoom = false;
    std::string error, body, headers, checksum;
  };

  std::string address;
  WebRequestOptions options;
  // Atomic because the main thread sets it without taking the mutex.
  std::atomic<bool> cancelled = false;

  // Written by the worker thread. The mutex guards `ready`, `progress` and `received`; the rest is read once ready.
  Answer arriving;
  bool ready = false;
  std::mutex mutex;
  Clock::time_point lastByte = Clock::now();
  Clock::time_point periodStart = Clock::now();  // of the measured rate
  std::int64_t bytesAtPeriodStart = 0;
  std::string refusal;  // why the worker itself ended the transfer
  char curlError[CURL_ERROR_SIZE] = "";
  std::int64_t bodySize = 0;
  // Also closes the file when the transfer fails and closeFile() is not called.
  std::unique_ptr<std::FILE, int (*)(std::FILE*)> file{nullptr, std::fclose};
  Checksum checksum;

  // Returns false, with a refusal, if the bytes cannot be taken.
  bool append(std::string_view bytes) {
    // Counted before the check, so the chunk that crosses the limit is refused whole: with a limit
    // of 100, a chunk of 20 after 90 bytes makes 110 and is not stored.
    bodySize += std::ssize(bytes);
    if (bodySize > options.largestBody) {
      refusal = "the file is too large";
    } else if (!file) {
      arriving.body += bytes;
    } else {
      checksum.add(bytes);
      if (std::fwrite(bytes.data(), 1, bytes.size(), file.get()) != bytes.size()) refusal = cannotWrite();
    }
    return refusal.empty();
  }

  bool closeFile() {
    if (!file) return true;
    // fwrite buffers, so a full disk may show up only here. The checksum is published after the
    // data has been synced, which means that a failed file has none.
    if (std::fflush(file.get()) != 0 || fsync(fileno(file.get())) != 0) refusal = cannotWrite();
    file.reset();
    if (refusal.empty()) arriving.checksum = checksum.finish();
    return refusal.empty();
  }

  // To be called right after the failed operation, since errno tells the cause.
  std::string cannotWrite() {
    arriving.hasNoRoom = errno == ENOSPC || errno == EDQUOT;
    return options.file + " cannot be written";
  }

  Answer shown;  // the main thread's copy
  // Requests whose `shown` is not done yet.
  static inline std::vector<std::weak_ptr<Transfer>> open;

  // Once a frame: publishes what has arrived to the main thread.
  static void showAll() {
    // An entry leaves the list once its answer is shown or its Transfer no longer exists.
    std::erase_if(open, [](const std::weak_ptr<Transfer>& request) {
      auto transfer = request.lock();
      if (transfer) transfer->show();
      return !transfer || transfer->shown.done;
    });
  }

  void show() {
    std::lock_guard lock(mutex);
    if (ready) {
      // The move happens once, as a second one would replace the answer with emptied strings. It
      // also copies `done`, which the worker leaves false, so the flag is set afterwards.
      if (!shown.done) shown = std::move(arriving);
      shown.done = true;
    } else {
      shown.progress = arriving.progress;
      shown.received = arriving.received;
    }
  }
};

void publishWebRequests() { WebRequest::Transfer::showAll(); }

// One thread carries all transfers, so that a slow server or a long handshake never costs a frame.
class WebWorker {
  using Transfer = WebRequest::Transfer;

 public:
  static WebWorker& instance() {
    static WebWorker worker;
    return worker;
  }

  void start(std::shared_ptr<Transfer> transfer) {
    {
      std::lock_guard lock(mutex_);
      waiting_.push_back(std::move(transfer));
    }
    // Comes after the push. libcurl remembers a wakeup that arrives between two polls, so the new
    // transfer doesn't have to wait for the poll to time out.
    curl_multi_wakeup(multi_);
  }

  void wakeUp() { curl_multi_wakeup(multi_); }

 private:
  struct Running {
    CURL* easy;
    std::shared_ptr<Transfer> transfer;
  };

  WebWorker() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
    thread_ = std::thread([this] { run(); });
  }

  ~WebWorker() {
    stopping_ = true;
    wakeUp();
    // Once the thread has ended, nothing else uses the handles, and those of unfinished transfers
    // can be released.
    thread_.join();
    for (Running& one : running_) {
      curl_multi_remove_handle(multi_, one.easy);
      curl_easy_cleanup(one.easy);
    }
    curl_multi_cleanup(multi_);
  }

  // Each round adopts new transfers, lets libcurl do what is possible without blocking, collects
  // finished transfers and then sleeps until there is network activity, a wakeup or a timeout.
  void run() {
    while (!stopping_) {
      takeWaiting();
      int active = 0;
      curl_multi_perform(multi_, &active);
      int left = 0;
      // Removing the handle in finish() invalidates the message, so its handle and result are
      // passed by value.
      while (CURLMsg* message = curl_multi_info_read(multi_, &left))
        if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
      // Time limits are checked every 100 ms while a transfer runs.
      curl_multi_poll(multi_, nullptr, 0, running_.empty() ? 60'000 : 100, nullptr);
    }
  }

  void takeWaiting() {
    std::vector<std::shared_ptr<Transfer>> taken;
    {
      std::lock_guard lock(mutex_);
      // The swap keeps the lock short: start() on the main thread doesn't wait while handles are
      // prepared.
      taken.swap(waiting_);
    }
    for (auto& transfer : taken) {
      CURL* easy = prepared(*transfer);
      running_.push_back({easy, std::move(transfer)});
      curl_multi_add_handle(multi_, easy);
    }
  }

  // libcurl copies string options, so temporaries are fine for those. It does not copy the error
  // buffer or the Transfer behind the callbacks. A transfer that begins with https may be
  // redirected to https only.
  static CURL* prepared(Transfer& transfer) {
    CURL* easy = curl_easy_init();
    auto set = [easy](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    bool secure = transfer.address.starts_with("https:");
    set(CURLOPT_URL, encodeUrl(transfer.address).c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https,file");
    set(CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_FAILONERROR, 1L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_NOBODY, transfer.options.headersOnly ? 1L : 0L);
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(transfer.options.timeLimit * 1000));
    set(CURLOPT_USERAGENT, (applicationName() + "/" + applicationVersion()).c_str());
    set(CURLOPT_ERRORBUFFER, transfer.curlError);
    set(CURLOPT_WRITEFUNCTION, &takeBody);
    set(CURLOPT_WRITEDATA, &transfer);
    set(CURLOPT_HEADERFUNCTION, &takeHeader);
    set(CURLOPT_HEADERDATA, &transfer);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, &watch);
    set(CURLOPT_XFERINFODATA, &transfer);
    // Restarted here, so that time spent in the queue doesn't count as a stall.
    transfer.lastByte = transfer.periodStart = Clock::now();
    return easy;
  }

  static std::size_t takeBody(char* bytes, std::size_t one, std::size_t count, void* to) {
    Transfer& transfer = *static_cast<Transfer*>(to);
    // A count other than the one offered makes libcurl abort, and finish() then reports the
    // refusal.
    if (!transfer.append({bytes, one * count})) return 0;
    transfer.lastByte = Clock::now();
    return one * count;
  }

  static std::size_t takeHeader(char* bytes, std::size_t one, std::size_t count, void* to) {
    Transfer& transfer = *static_cast<Transfer*>(to);
    std::string_view line(bytes, one * count);
    // After a redirect only the last response's headers are kept.
    if (line.starts_with("HTTP/")) transfer.arriving.headers.clear();
    transfer.arriving.headers += line;
    transfer.lastByte = Clock::now();
    return one * count;
  }

  // Why the transfer counts as stalled; empty if it doesn't.
  static std::string stallOf(Transfer& transfer, std::int64_t received) {
    const WebRequestOptions& options = transfer.options;
    // A limit of 0 or less turns off the rate check as well.
    if (options.stallLimit <= 0) return "";
    if (secondsSince(transfer.lastByte) > options.stallLimit)
      return "nothing arrived for " + text(options.stallLimit) + " seconds";
    if (secondsSince(transfer.periodStart) < options.ratePeriod) return "";
    // Compares the bytes of one period with the required amount, then starts the next period from
    // the current count. With a least rate of 100 and a period of 10 seconds, 1000 bytes are
    // needed: 700 count as a stall, 1200 don't.
    const auto arrived = static_cast<double>(received - std::exchange(transfer.bytesAtPeriodStart, received));
    transfer.periodStart = Clock::now();
    if (arrived >= options.leastRate * options.ratePeriod) return "";
    return "only " + text(arrived) + " bytes arrived in " + text(options.ratePeriod) + " seconds";
  }

  // libcurl's progress callback. A result other than 0 aborts the transfer.
  static int watch(void* of, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t) {
    Transfer& transfer = *static_cast<Transfer*>(of);
    if (const std::string stall = stallOf(transfer, received); !stall.empty()) {
      // Needs no lock, since the main thread reads these fields only after `ready` is set under
      // the mutex.
      transfer.refusal = stall;
      transfer.arriving.stalled = true;
      return 1;
    }
    std::lock_guard lock(transfer.mutex);
    transfer.arriving.received = received;
    // Capped below 1 until the transfer is done, since a redirect's short body may already look complete.
    if (total > 0)
      transfer.arriving.progress = std::min(0.99f, static_cast<float>(received) / static_cast<float>(total));
    // A cancelled transfer returns 1 here, which ends it at its next progress callback.
    return transfer.cancelled;
  }

  void finish(CURL* easy, CURLcode result) {
    auto at = std::find_if(running_.begin(), running_.end(), [&](const Running& one) { return one.easy == easy; });
    // Held locally, because the running entry may be the last owner and the easy handle, which
    // refers to this Transfer, is cleaned up first.
    std::shared_ptr<Transfer> transfer = std::move(at->transfer);
    running_.erase(at);
    curl_multi_remove_handle(multi_, easy);
    curl_easy_cleanup(easy);

    const bool complete = result == CURLE_OK && transfer->closeFile();  // before the lock: syncing takes long
    std::lock_guard lock(transfer->mutex);
    if (complete) {
      transfer->arriving.progress = 1;
      // The last progress callback may have come before the final bytes, so the counted size
      // replaces its value.
      transfer->arriving.received = transfer->bodySize;
    } else {
      // The worker's own refusal goes first: libcurl would just report an aborted callback or a
      // failed write. Its detailed message is preferred to the general text for the code.
      std::string reason = !transfer->refusal.empty() ? transfer->refusal
                           : *transfer->curlError     ? transfer->curlError
                                                      : curl_easy_strerror(result);
      transfer->arriving.error = "cannot fetch " + transfer->address + ": " + reason;
    }
    // From here on the worker leaves the answer alone, and show() may move it out.
    transfer->ready = true;
  }

  CURLM* multi_;
  std::atomic<bool> stopping_ = false;
  std::mutex mutex_;
  std::vector<std::shared_ptr<Transfer>> waiting_;
  std::vector<Running> running_;  // worker thread only
  std::thread thread_;
};

WebRequest::WebRequest(std::string address, WebRequestOptions options) : transfer_(std::make_shared<Transfer>()) {
  transfer_->address = std::move(address);
  transfer_->options = std::move(options);
  Transfer::open.push_back(transfer_);
  if (isPlaceholder(transfer_->address)) {
    transfer_->refusal = "the address is a placeholder";
  } else if (!file().empty()) {
    // Empties an existing file. The "e" closes it in programs that this process starts.
    transfer_->file.reset(std::fopen(file().c_str(), "wbe"));
    if (!transfer_->file) transfer_->refusal = transfer_->cannotWrite();
  }
  if (transfer_->refusal.empty()) {
    WebWorker::instance().start(transfer_);
    return;
  }
  // The worker has not been given this transfer, so no lock is needed. done() still becomes true
  // only when the requests are next published.
  transfer_->arriving.error = "cannot fetch " + transfer_->address + ": " + transfer_->refusal;
  transfer_->ready = true;
}

WebRequest::~WebRequest() {
  // A request that was moved from has no transfer.
  if (!transfer_) return;
  // The file lasts as long as the request, so a caller who wants to keep it must move or copy it
  // before then. The worker may still have it open, which does not prevent the removal.
  if (!file().empty()) unlink(file().c_str());
  if (transfer_->shown.done) return;
  transfer_->cancelled = true;
  // Ends the poll early, so that the cancellation is noticed soon.
  WebWorker::instance().wakeUp();
}

WebRequest::WebRequest(WebRequest&&) noexcept = default;
WebRequest& WebRequest::operator=(WebRequest&& other) noexcept {
  // The previous transfer passes to `other` and is cancelled when that is destroyed.
  std::swap(transfer_, other.transfer_);
  return *this;
}

float WebRequest::progress() const { return transfer_->shown.progress; }
std::int64_t WebRequest::receivedBytes() const { return transfer_->shown.received; }
bool WebRequest::done() const { return transfer_->shown.done; }

const std::string& WebRequest::error() const { return transfer_->shown.error; }
bool WebRequest::stalled() const { return transfer_->shown.stalled; }
bool WebRequest::hasNoRoom() const { return transfer_->shown.hasNoRoom; }
const std::string& WebRequest::body() const { return transfer_->shown.body; }
const std::string& WebRequest::file() const { return transfer_->options.file; }
const std::string& WebRequest::checksum() const { return transfer_->shown.checksum; }

std::string WebRequest::header(const std::string& name) const {
  auto same = [](char a, char b) { return std::tolower(a) == std::tolower(b); };
  // Headers arrive with the complete answer, so the result is empty until done().
  for (const std::string& line : split(transfer_->shown.headers, '\n')) {
    std::size_t colon = line.find(':');
    // Equal lengths are checked first, which rules out a mere prefix and keeps the comparison
    // inside the line. The first matching header wins.
    if (colon == name.size() && std::equal(name.begin(), name.end(), line.begin(), same))
      return trimmed(line.substr(colon + 1));
  }
  return "";
}

std::string fileUrl(const std::string& path) {
  return "file://" + replaced(percentEncode(std::filesystem::absolute(path).string()), "%2F", "/");
}

}  // namespace platform
