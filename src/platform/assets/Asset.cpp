/*
 * Keeps one cache of loaded assets, keyed by type and path, so that repeated requests share one
 * object. A miss reads and parses the file; a failure gives null and is logged once, but the next
 * request tries again. Unused or outdated entries leave the cache on request.
 */
#include "platform/assets/Asset.h"

#include <map>
#include <set>

#include "platform/basics/Log.h"

namespace platform {

namespace {

using Key = std::pair<std::type_index, std::string>;

struct Loaded {
  std::map<Key, std::shared_ptr<AssetData>> assets;
  std::set<Key> failed;  // already logged
};
Loaded& cache() {
  static Loaded all;
  return all;
}

}  // namespace

std::shared_ptr<AssetData> detail::loadAsset(std::type_index kind, const std::string& path, AssetReader read) {
  Key key{kind, path};
  if (auto known = cache().assets.find(key); known != cache().assets.end()) return known->second;
  try {
    auto bytes = readAssetBytes(path);
    if (!bytes) throw Error("there is no " + path);
    auto asset = read(*bytes, path);
    asset->path = path;
    // After a success, a later failure of the same key is logged again.
    cache().failed.erase(key);
    return cache().assets[key] = asset;
  } catch (const std::exception& error) {
    if (cache().failed.insert(key).second) logError(error.what());
    return nullptr;
  }
}

void forgetAssets(std::string_view beginning) {
  std::erase_if(cache().assets, [&](const auto& entry) { return entry.first.second.starts_with(beginning); });
  std::erase_if(cache().failed, [&](const Key& key) { return key.second.starts_with(beginning); });
}

// A use count of 1 means that only the cache still holds the asset.
void releaseUnusedAssets() {
  // Repeat, because freeing an asset (a material) can make others unused (its textures).
  while (std::erase_if(cache().assets, [](const auto& entry) { return entry.second.use_count() == 1; }) > 0) {
  }
}

}  // namespace platform
