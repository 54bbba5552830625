// The registry of all content: the twelve catalogues, and through them the descriptor of every package. Also removes
// installed packages that a new version of the game has outdated.
//
// The catalogues (EngineInfo, CoachInfo and the other ...Info classes) say what the game offers. A package holds one
// entry's models and sounds; delivery/ fetches and loads those that are not built in.
#pragma once

#include "content/AssetBundleClass.h"
#include "core/saves/SavedRecord.h"

class AllAssetManager : public Component {
 public:
  Ref<SceneObject> gameInfo;
  List<Ref<SceneObject>> Infos;   // by AssetBundleType
  List<std::string> serverLinks;  // the content mirrors, in the order in which downloads try them

  // In the order of the catalogues and their entries; none when there is none.
  Ref<AssetBundleClass> GetAssetFromID(int id) const;
  // The catalogue entry that the package belongs to, such as an EngineClass; none when it is of another kind.
  template <class Entry>
  Ref<Entry> entryOf(int packageId) const {
    const Ref<AssetBundleClass> package = GetAssetFromID(packageId);
    return package ? package->object().find<Entry>() : nullptr;
  }
  Ref<AssetBundleClass> GetEngineClassFromCareer(TrainEngine engine) const;
  Ref<AssetBundleClass> GetCoachClassFromCareer(TrainCoach coach) const;
  Ref<AssetBundleClass> GetTrainRelatedDetails(TrainEngine engine, TrainCoach coach) const;

  // Removing installed packages; what isn't installed is passed over.
  void DeleteAllAssets();
  void DeleteAllPlayAssets();
  void deleteAllInfos();
  void deleteAsset(AssetBundleType type);
  void DeleteParticularAssets(Ref<AssetBundleClass> package);

  // Removing save files.
  void deleteSaveData(SaveGameEnum name, const std::string& suffix);
  void deleteSaveData(const std::string& name);
  // All records. The game does not use these two.
  void DeleteLocalAssets();
  void DeleteLocalAssets2020();

  DESCRIBED(AllAssetManager)

 private:
  // The descriptors of the active entries.
  List<Ref<AssetBundleClass>> packages() const;
};
