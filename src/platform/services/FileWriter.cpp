/*
 * Queues file changes on the caller's side and carries them out on a background thread. A change
 * moves from transaction_ to waiting_ and on to batch_, and if it fails, to refused_, from where
 * it is tried again. A batch of several files is first written whole to a journal, then applied
 * file by file, and the journal is removed only after all succeeded. If the program stops in
 * between, open finds the journal and queues its changes again. mutex_ guards the hand-over
 * between the threads, and working_ says whether the thread will still look for waiting changes.
 */
#include <algorithm>
#include <charconv>
#include <utility>

#include "platform/basics/Log.h"
#include "platform/services/FileWriterInternal.h"
#include "platform/services/SafeFiles.h"

namespace platform {

namespace fs = std::filesystem;

namespace {

// The journal is a row of fields, each "<length>:<bytes>". A change takes three: "write" or "delete", the path relative
// to the data folder, and the content. The field "end" closes the journal.
std::string field(std::string_view bytes) { return (std::to_string(bytes.size()) + ':').append(bytes); }

std::string takeField(std::string_view& rest) {
  std::size_t length = 0;
  auto [colon, error] = std::from_chars(rest.data(), rest.data() + rest.size(), length);
  rest.remove_prefix(static_cast<std::size_t>(colon - rest.data()));
  // The colon is still in rest, hence >=: "5:write" leaves ":write", six bytes for a length of 5,
  // while ":writ" is one too short. An empty rest fails as well, so a journal without its "end" is
  // rejected.
  if (error != std::errc() || !rest.starts_with(':') || length >= rest.size()) throw Error("it is cut short");
  std::string bytes(rest.substr(1, length));
  rest.remove_prefix(1 + length);
  return bytes;
}

// A deletion also gets a content field, an empty one, so that every change has three: deleting
// a.txt gives "6:delete5:a.txt0:".
std::string toJournal(const FileChanges& changes, const fs::path& folder) {
  std::string bytes;
  for (const auto& [path, content] : changes)
    bytes += field(content ? "write" : "delete") + field(path.lexically_relative(folder).string()) +
             field(content.value_or(""));
  return bytes + field("end");
}

FileChanges fromJournal(std::string_view bytes, const fs::path& folder) {
  FileChanges changes;
  // The changes are returned only once "end" is reached; a journal that breaks off throws and none
  // of it is applied.
  for (std::string action; (action = takeField(bytes)) != "end";) {
    fs::path path = takeField(bytes);
    std::string content = takeField(bytes);
    if (action != "write" && action != "delete") throw Error("it holds an unknown action");
    // Joining an absolute path to folder would drop the folder, and ".." would climb out of it.
    if (path.empty() || path.is_absolute() || std::find(path.begin(), path.end(), "..") != path.end())
      throw Error("it names a file outside the data folder");
    changes[folder / path] = action == "write" ? FileContent(std::move(content)) : std::nullopt;
  }
  return changes;
}

// Where both name the same file, the newer change stays.
FileChanges merged(FileChanges newer, FileChanges older) {
  // merge moves over only the paths that newer doesn't have yet.
  newer.merge(older);
  return newer;
}

}  // namespace

FileWriter& fileWriter() {
  static FileWriter writer;
  return writer;
}

// The main thread -----------------------------------------------------------------------------------------------------

void FileWriter::open(const fs::path& dataFolder) {
  // Waits for the thread first, so the members below can be changed without the lock.
  finish();
  refused_.clear();
  journal_.clear();
  folder_ = dataFolder;
  journalUnreadable_ = false;
  if (folder_.empty()) return;
  try {
    loadJournal();
  } catch (const UnreadableFile&) {
    // Not reported yet: commitBatch refuses all batches while this is set, and requireJournal
    // tries the reading again.
    journalUnreadable_ = true;
  }
}

void FileWriter::requireJournal() {
  if (!journalUnreadable_) return;
  // loadJournal changes members without the lock, so the thread must have ended. If the journal
  // still can't be read, the exception reaches the caller this time.
  finish();
  loadJournal();
}

void FileWriter::loadJournal() {
  std::optional<std::string> bytes = disk::read(journalPath());
  journalUnreadable_ = false;
  if (!bytes) return;
  journal_ = {journalPath()};  // never empty while the file exists, whatever it holds
  try {
    FileChanges changes = fromJournal(*bytes, folder_);
    for (const auto& [path, content] : changes) journal_.insert(path);
    // Changes refused while the journal was unreadable are newer than its content and win.
    refused_ = merged(std::move(refused_), std::move(changes));
  } catch (const Error& error) {
    logError(journalPath().string() + " is damaged: " + error.what());
    return keepDamagedCopy(journalPath(), *bytes);
  }
  // Adds nothing new, but starts the thread, which then takes up the refused changes.
  enqueue({});
}

void FileWriter::add(const fs::path& path, FileContent content) {
  // A single change is a transaction of its own. Inside an outer one it waits until the outermost
  // ends.
  beginTransaction();
  transaction_[path] = std::move(content);
  endTransaction();
}

void FileWriter::endTransaction() {
  if (--transactionDepth_ == 0 && !transaction_.empty()) enqueue(std::exchange(transaction_, {}));
}

void FileWriter::enqueue(FileChanges changes) {
  std::lock_guard lock(mutex_);
  waiting_ = merged(std::move(changes), std::move(waiting_));
  // A working thread looks at waiting_ once more before it stops. It clears working_ under this
  // same lock, so no change can slip in between unnoticed.
  if (working_) return;
  waiting_ = merged(std::move(waiting_), std::exchange(refused_, {}));
  // The old thread has left its last locked section, since working_ is false, so this join can't
  // wait for the mutex held here.
  if (thread_.joinable()) thread_.join();
  working_ = true;
  thread_ = std::thread([this] {
    while (takeBatch()) commitBatch();
  });
}

std::optional<FileContent> FileWriter::queued(const fs::path& path) {
  std::lock_guard lock(mutex_);
  // Searched from the newest to the oldest state of a path. A result that holds an empty
  // FileContent means a queued deletion; no result at all means that nothing is queued.
  for (const FileChanges* changes : {&transaction_, &waiting_, &batch_, &refused_})
    if (auto found = changes->find(path); found != changes->end()) return found->second;
  return {};
}

bool FileWriter::tracks(const fs::path& path) {
  // queued takes the lock itself, so it must be called before this method locks.
  if (queued(path)) return true;
  std::lock_guard lock(mutex_);
  return journal_.contains(path);
}

bool FileWriter::isWorking() {
  std::lock_guard lock(mutex_);
  return working_;
}

bool FileWriter::finish() {
  // The thread ends only when nothing is waiting, or when abandoned, so after the join every
  // queued change has been tried.
  if (thread_.joinable()) thread_.join();
  return refused_.empty() && transaction_.empty();
}

void FileWriter::abandon() {
  // Makes applyBatch stop before its next file and takeBatch hand out nothing more. A journal
  // already written stays on the disk.
  abandoned_ = true;
  finish();
  abandoned_ = false;
  waiting_.clear();
  refused_.clear();
}

void FileWriter::setFailureHandler(std::function<void(const std::string&)> handler) {
  std::lock_guard lock(mutex_);
  onFailure_ = std::move(handler);
}

// The background thread -----------------------------------------------------------------------------------------------

// Refused changes are tried again only along with new ones, so a full disk doesn't keep the thread spinning.
bool FileWriter::takeBatch() {
  std::lock_guard lock(mutex_);
  batch_.clear();
  // Testing waiting_ and clearing working_ under one lock is what enqueue relies on.
  working_ = !waiting_.empty() && !abandoned_;
  if (working_) batch_ = merged(std::exchange(waiting_, {}), std::exchange(refused_, {}));
  return working_;
}

void FileWriter::commitBatch() {
  FileChanges failed;
  try {
    // Writing now would be undone if the older journal became readable later and were applied on
    // top.
    if (journalUnreadable_) throw Error("cannot read " + journalPath().string());
    // A journal that is still on the disk must be replaced, or the next start would restore its older content.
    const bool journalled = !folder_.empty() && (batch_.size() > 1 || !journal_.empty());
    if (journalled) writeJournal();
    failed = applyBatch();
    // After a failure the journal stays, and journal_ with it, so the next batch is journalled
    // again and includes the refused changes.
    if (journalled && failed.empty()) removeJournal();
  } catch (const Error& error) {
    report(error.what());
    // Some files may already be written, but repeating them leaves the same content.
    failed = batch_;
  }
  std::lock_guard lock(mutex_);
  refused_ = std::move(failed);
}

void FileWriter::writeJournal() {
  disk::replace(journalPath(), toJournal(batch_, folder_));
  {
    std::lock_guard lock(mutex_);
    journal_.clear();
    for (const auto& [path, content] : batch_) journal_.insert(path);
  }
  // The journal's name must be lasting before the first file is touched, or a power cut could
  // leave half a batch without a journal.
  disk::syncFolder(folder_);
}

FileChanges FileWriter::applyBatch() {
  FileChanges failed;
  std::set<fs::path> folders;
  for (const auto& [path, content] : batch_) {
    if (abandoned_) return batch_;
    try {
      content ? disk::replace(path, *content) : disk::remove(path);
      folders.insert(path.parent_path());
    } catch (const Error& error) {
      report(error.what());
      // One failing file doesn't hold up the others; only it is kept for another attempt.
      failed[path] = content;
    }
  }
  // Comes before the journal is removed, so the renames are lasting while it still exists. An
  // exception here makes commitBatch keep the whole batch.
  for (const fs::path& folder : folders) disk::syncFolder(folder);
  return failed;
}

void FileWriter::removeJournal() {
  disk::remove(journalPath());
  disk::syncFolder(folder_);
  std::lock_guard lock(mutex_);
  // Cleared last: if the removal throws, journal_ stays filled and the next batch writes a new
  // journal over the old.
  journal_.clear();
}

void FileWriter::report(const std::string& reason) {
  std::lock_guard lock(mutex_);
  // The handler runs on the background thread while mutex_ is held, so it must not call methods
  // that take this lock, such as add or queued.
  if (onFailure_) onFailure_(reason);
}

}  // namespace platform
