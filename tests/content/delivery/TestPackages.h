// Small content packages, and the game's services around them.
#pragma once

#include <fstream>

#include "content/AssetBundleClass.h"
#include "platform/assets/Package.h"
#include "platform/services/Checksum.h"
#include "platform/services/Files.h"
#include "platform/services/phone/Phone.h"

// A package with one empty template of that name, and `cargo` in a file beside it.
inline std::string packageBytes(const std::string& name, const std::string& cargo = "cargo") {
  // mkdtemp writes the folder's real name over the X's, so this has to be a writable array. Equal
  // arguments must give equal bytes: served() packs once for the checksum and again for the
  // mirror.
  char temporary[] = "/tmp/packageXXXXXX";
  const std::string folder = mkdtemp(temporary);
  // Each stream is a temporary that closes at the end of its statement, so the files are complete
  // when packFolder reads them.
  std::ofstream(folder + "/package.json")
      << replaced(R"({ "name": "NAME", "objects": { "NAME": "object" } })", "NAME", name);
  std::ofstream(folder + "/object.json") << "{}";
  makeFolder(folder + "/aa");
  std::ofstream(folder + "/aa/cargo.bin", std::ios::binary) << cargo;
  std::string bytes = packFolder(folder);
  std::filesystem::remove_all(folder);
  return bytes;
}

// Makes the descriptor expect these bytes on the mirrors, under its name.
inline void expectOnMirrors(AssetBundleClass& package, const std::string& bytes) {
  package.downloadState = DownloadState::not_downloaded;
  package.server_link = package.asset_name;
  package.local_link = "test/";
  package.file_size = std::ceil(static_cast<float>(bytes.size()) / 1e4f) / 100;
  package.checksum = checksumOf(bytes);
}

// Stands in the place of the store's pack service while it lives.
class FakeStorePacks {
 public:
  std::map<std::string, std::string> files;  // of the packs that the store has, by name
  List<std::string> delivered;
  bool onWifi = true, playerAllowsMobileData = false;
  int questions = 0;

  // Swaps the fake in and keeps the real service for the destructor. The service and its requests
  // hold references to this object and must not be used after it.
  FakeStorePacks() : real_(std::exchange(phone().installPacks, std::make_unique<Service>(*this))) {}
  ~FakeStorePacks() { phone().installPacks = std::move(real_); }

 private:
  struct Request : InstallPacks::Request {
    FakeStorePacks& store;
    std::string name;
    Request(FakeStorePacks& store, std::string name) : store(store), name(std::move(name)) {}

    // Worked out afresh at each call, so a test can change the public fields between two installs.
    // A pack that the store lacks fails before Wi-Fi matters, and a finished one is entered in
    // `delivered` once, however often it is asked.
    InstallPacks::Status status() const override {
      if (!store.files.contains(name)) return InstallPacks::Status::failed;
      if (!store.onWifi && !store.mobileDataAllowed_) return InstallPacks::Status::waitingForWifi;
      if (!store.delivered.contains(name)) store.delivered.add(name);
      return InstallPacks::Status::done;
    }
    float progress() const override { return 0; }
    std::string file() const override { return store.files[name]; }
    std::string error() const override { return ""; }
  };

  struct Service : InstallPacks {
    FakeStorePacks& store;
    explicit Service(FakeStorePacks& store) : store(store) {}

    bool delivered(const std::string& name) const override { return store.delivered.contains(name); }
    std::unique_ptr<InstallPacks::Request> request(const std::string& name) override {
      return std::make_unique<FakeStorePacks::Request>(store, name);
    }
    // Answers at once, within the call. A yes is remembered and lets later requests through
    // without Wi-Fi, until another question is answered with no.
    void confirmMobileData(std::function<void(bool)> answer) override {
      ++store.questions;
      answer(store.mobileDataAllowed_ = store.playerAllowsMobileData);
    }
    // Forgets just the delivery; the pack stays in `files` and can be requested again.
    void remove(const std::string& name, std::function<void(bool)> answer) override {
      answer(store.delivered.remove(name));
    }
  };

  bool mobileDataAllowed_ = false;
  std::unique_ptr<InstallPacks> real_;
};
