// The write queue behind writeFileSoon. A background thread takes all queued changes as one batch and commits it
// atomically, so the disk always holds a state that the game has been in.
//
// A batch of several files is first stored in a journal, then applied file by file; then the journal is removed. A
// journal found at the next start is applied again. Changes that the disk refuses join the next batch.
#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <thread>

#include "platform/services/DiskInternal.h"

namespace platform {

using FileContent = std::optional<std::string>;  // nothing: the file is deleted
using FileChanges = std::map<std::filesystem::path, FileContent>;

// All operations are for the main thread.
class FileWriter {
 public:
  ~FileWriter() { finish(); }

  // Finishes the previous data folder's writes, drops those that were refused, and queues this folder's journal.
  // With an empty path no journal is kept.
  void open(const std::filesystem::path& dataFolder);
  // Throws UnreadableFile while a journal exists that can't be read: any file may be out of date until then.
  void requireJournal();

  void add(const std::filesystem::path& path, FileContent content);
  // Changes added between the outermost pair of these calls go into the same batch.
  void beginTransaction() { ++transactionDepth_; }
  void endTransaction();

  // The newest content that has not reached the disk yet, if there is any.
  std::optional<FileContent> queued(const std::filesystem::path& path);
  // True if the queue or the journal holds a version of this file, which would later replace a direct write.
  bool tracks(const std::filesystem::path& path);

  bool isWorking();
  // Waits for the thread. Returns true if everything is on the disk.
  bool finish();
  void abandon();
  void setFailureHandler(std::function<void(const std::string&)> handler);

 private:
  void enqueue(FileChanges changes);
  void loadJournal();
  std::filesystem::path journalPath() const { return folder_ / "journal"; }

  // On the background thread
  bool takeBatch();
  void commitBatch();
  void writeJournal();
  FileChanges applyBatch();  // returns the changes that failed
  void removeJournal();
  void report(const std::string& reason);

  std::filesystem::path folder_;
  int transactionDepth_ = 0;
  FileChanges transaction_;
  std::atomic<bool> journalUnreadable_ = false, abandoned_ = false;
  std::thread thread_;  // runs only while there is something to write

  std::mutex mutex_;                         // guards all below
  FileChanges waiting_, batch_, refused_;    // newest first
  std::set<std::filesystem::path> journal_;  // the files named in the journal on the disk; empty if there is none
  std::function<void(const std::string&)> onFailure_;
  bool working_ = false;
};

FileWriter& fileWriter();

}  // namespace platform
