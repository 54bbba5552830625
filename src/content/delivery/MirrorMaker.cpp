/*
 * Divides the asset folder between a slim edition and separately served packages. A graph of which
 * files name which others shows what each catalogue entry leads to; what is needed elsewhere is
 * then taken out, and the rest of each entry is packed. Sharing can be judged only once all
 * entries have been collected, since it is found by counting them. Files that go into no package
 * are copied to the slim edition.
 */
#include "content/delivery/MirrorMaker.h"

#include <map>
#include <set>

#include "content/AssetBundleClass.h"
#include "content/PropsInfo.h"
#include "platform/assets/Package.h"
#include "platform/services/Checksum.h"
#include "platform/services/Files.h"

namespace fs = std::filesystem;

namespace {

using Files = std::set<std::string>;  // paths below the asset folder

// Scripts call actors and hand them things by a name alone: no path in any file leads to these.
bool isNamedByScripts(const std::string& file) {
  return file.starts_with("models/people/") || file.starts_with("templates/missions/cast/");
}

// Which asset files name which others.
class AssetGraph {
 public:
  // Two passes are needed: resolve and addCompanions look names up in `files`, which must be
  // complete before the first file is parsed.
  AssetGraph() {
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(assetFolder()))
      if (entry.is_regular_file()) files.insert(entry.path().lexically_relative(assetFolder()).generic_string());
    for (const std::string& file : files) {
      if (file.ends_with(".json")) addNamed(AssetFile::parse(file, *readAssetBytes(file))->content(), uses[file]);
      if (file.ends_with(".glb")) addCompanions(file);
    }
  }

  // The file that a path in a template stands for; empty if there is none.
  std::string resolve(const std::string& name) const {
    // The first match wins: "a/b" is tried as templates/a/b.json, then a/b.json, then a/b.
    for (const std::string& file : {"templates/" + name + ".json", name + ".json", name})
      if (files.contains(file)) return file;
    return "";
  }

  // These files and all that they lead to.
  Files reachedFrom(Files reached) const {
    // `open` holds the files whose references are still to be followed. A file enters it only when
    // it is new to `reached`, so files that name each other do not cause an endless loop.
    for (List<std::string> open(reached.begin(), reached.end()); !open.empty();) {
      auto named = uses.find(open.back());
      open.pop_back();
      if (named == uses.end()) continue;
      for (const std::string& file : named->second)
        if (reached.insert(file).second) open.add(file);
    }
    return reached;
  }

  Files files;

 private:
  // Tries every text in the tree as a path and drops those that match no file. The value of
  // `local_link` is passed over: through it a catalogue that stays would lead to the content of
  // its own entries and keep all of it in the slim edition.
  void addNamed(const AssetNode& node, Files& named) const {
    if (node.isText())
      if (std::string file = resolve(node.text()); !file.empty()) named.insert(file);
    if (!node.isList() && !node.isObject()) return;
    for (std::size_t i = 0; i < node.size(); ++i)
      if (!node.isObject() || node.keyAt(i) != "local_link") addNamed(node.item(i), named);
  }

  // "coach.glb" brings "coach.far.glb" and "coach.skin.png".
  void addCompanions(const std::string& model) {
    // The stem keeps its dot, so "coach." does not match "coach2.glb". The set is sorted, so all
    // names with this stem stand together, from lower_bound on.
    const std::string stem = model.substr(0, model.rfind('.') + 1);
    for (auto file = files.lower_bound(stem); file != files.end() && file->starts_with(stem); ++file)
      uses[model].insert(*file);
  }

  std::map<std::string, Files> uses;
};

// `files` starts as all that the root leads to, the root included. After removeSharedFiles it
// holds only what the package takes, and the root itself may be gone.
struct Content {
  Ref<AssetBundleClass> package;
  std::string root;  // its template's file
  Files files;
};

// The download queue never asks for the biscuits.
bool isAlwaysBuiltIn(const AssetBundleClass& package) {
  Ref<PropsClass> prop = package.object().find<PropsClass>();
  return prop && prop->propsItems == PropsItems::Biscuit;
}

List<Content> cataloguedContent(const AssetGraph& graph) {
  List<Content> all;
  for (AssetBundleType kind : allOf<AssetBundleType>()) {
    if (kind == AssetBundleType::none) continue;
    Ref<SceneObject> catalogue = findTemplate("Tvq_Info/" + nameOf(kind) + "info");
    for (const Ref<AssetBundleClass>& package : catalogue->findAllBelow<AssetBundleClass>(Among::all))
      if (std::string root = graph.resolve(package->local_link); !root.empty() && !isAlwaysBuiltIn(*package))
        all.add({package, root, graph.reachedFrom({root})});
  }
  return all;
}

// Reduces each content to the files that nothing else needs.
void removeSharedFiles(List<Content>& all, const AssetGraph& graph) {
  std::map<std::string, int> users;
  for (const Content& content : all)
    for (const std::string& file : content.files) ++users[file];
  Files staying;
  // A count of 0 means that no entry leads to the file, and 2 or more that entries share it; both
  // stay.
  for (const std::string& file : graph.files)
    if (users[file] != 1 || isNamedByScripts(file)) staying.insert(file);
  // What a staying file leads to must stay too. A texture with a count of 1 may also be named by a
  // template with a count of 0, and would otherwise be missing from the slim edition.
  staying = graph.reachedFrom(std::move(staying));
  for (Content& content : all) std::erase_if(content.files, [&](const auto& file) { return staying.contains(file); });
}

void copyAssets(const Files& files, const fs::path& folder) {
  for (const std::string& file : files) {
    makeFolder((folder / file).parent_path());
    fs::copy_file(fs::path(assetFolder()) / file, folder / file);
  }
}

std::string manifestOf(const Content& content) {
  AssetWriter manifest;
  manifest.beginObject();
  manifest.key("name");
  manifest.text("package-" + text(content.package->id));
  manifest.key("objects");
  manifest.beginObject();
  manifest.key(content.package->asset_name);
  // A template is listed without its ".json", any other root with its full name.
  manifest.text(content.root.ends_with(".json") ? fs::path(content.root).replace_extension().string() : content.root);
  manifest.endObject();
  manifest.endObject();
  return manifest.take();
}

ServedPackage serve(const Content& content, const fs::path& mirror) {
  const fs::path staging = mirror / ".staging";
  // Files left by an interrupted run would be packed too, or make copy_file fail because they
  // already exist.
  fs::remove_all(staging);
  copyAssets(content.files, staging);
  writeFile(staging / "package.json", manifestOf(content));
  const std::string bytes = packFolder(staging);
  fs::remove_all(staging);

  const AssetBundleClass& package = *content.package;
  const std::string folder = nameOf(package.assetType) + "/", checksum = checksumOf(bytes);
  // The size is in megabytes, rounded up to hundredths: 1,234,567 bytes give 123.4567, then 124,
  // then 1.24.
  ServedPackage served{.id = package.id,
                       .server_link = folder + package.asset_name + "-" + checksum + ".assetBundles",
                       .local_link = folder,
                       .file_size = std::ceil(static_cast<float>(bytes.size()) / 1e4f) / 100,
                       .checksum = checksum};
  writeFile(mirror / served.server_link, bytes);
  return served;
}

}  // namespace

DeliveryList makeMirror(const MirrorPlan& plan) {
  const fs::path slim = fs::path(plan.folder) / "game/assets";
  // The folder is deleted further down, so it is accepted only if it holds the list that an
  // earlier run wrote.
  if (fs::exists(slim) && !fs::exists(slim / DeliveryList::file)) throw Error(slim.string() + " is in the way");

  const AssetGraph graph;
  List<Content> all = cataloguedContent(graph);
  removeSharedFiles(all, graph);

  DeliveryList list;
  for (const std::string& server : plan.servers)
    list.mirrors.add(server + (server.ends_with('/') ? "" : "/") + contentVersionFolder);
  Files builtIn = graph.files;
  for (const Content& content : all) {
    // If the root stays, so does everything it leads to, and nothing is left to pack.
    if (!content.files.contains(content.root)) continue;
    // The files of an entry that is not selected remain in `builtIn`, so the slim edition keeps
    // them.
    if (!plan.only.empty() && !plan.only.contains(content.package->id)) continue;
    list.packages.add(serve(content, fs::path(plan.folder) / "mirror" / contentVersionFolder));
    for (const std::string& file : content.files) builtIn.erase(file);
  }

  fs::remove_all(slim);
  // The list is written before the copies, so a run that breaks off while copying leaves a folder
  // that the next run accepts.
  writeFile(slim / DeliveryList::file, writeRecord(list));
  copyAssets(builtIn, slim);
  return list;
}
