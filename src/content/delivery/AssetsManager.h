// A second package manager, which works from a list of addresses instead of the catalogues. Only the developers' panel
// (WrapperClass) uses it.
#pragma once

#include "content/delivery/PackageFiles.h"
#include "platform/services/Xml.h"

// One package of the version list.
struct AssetType {
  std::string link;  // its address
  int version = 0;
  std::string changes;
  std::string label;     // the stem of its file, and the name of its template
  std::string checksum;  // SHA-256
  DESCRIBED_RECORD
};

// The same on a scene object.
class AssetTypeMono : public Component {
 public:
  std::string link;
  int version = 0;
  std::string changes, label, checksum;

  void setValues(const AssetType& values);
  AssetType getValue() const { return {link, version, changes, label, checksum}; }

  DESCRIBED(AssetTypeMono)
};

// What a package is for. Not used.
class AssetInfo : public Component {
 public:
  INNER_ENUM(category, environment, train, addlTrain)

  int id = 0;
  category myCategory = category::environment;
  List<int> trainIDs;

  DESCRIBED(AssetInfo)
};

struct DownloadResultData {
  Ref<SceneObject> asset;  // the template
  bool success = false;
  int id = -1;  // the index in the working list
};

class AssetsManager : public Component {
 public:
  std::string online_XML_URL;                   // of the version list; empty: the one named in the settings
  List<Ref<AssetTypeMono>> asset_bundles_temp;  // the working list, which every index refers to
  std::string localXML;                         // the stored version list

  List<AssetType> current_asset_bundles, online_asset_bundles;  // the stored list, and the fetched one
  bool isInitialized = false;                                   // the fetched list has been read
  bool flag = false;                                            // a web load has succeeded
  float percentage = 0;                                         // of the latest web load
  std::string status;                                           // a trace for the panel
  Event<const DownloadResultData&> downloadResultEvent;

  void syncLocalXML(bool store);     // with the preferences: to them if `store` is set or they have no list
  Sequence downloadWhatsRequired();  // fetches the version list; the panel does not use it

  // Each raises one result.
  void LoadAsset(int i) { start(loadFromWeb(i)); }
  void LoadAssetFromLocal(int index) { start(loadFromDevice(index)); }
  bool deleteLocalData(int index) { return packageFiles::remove(fileOf(index)); }
  CheckResult checkIfExists(int index) const;

  static std::string Serialize(const List<AssetType>& list) { return toXml(list); }
  static List<AssetType> Deserialize(const std::string& xml) { return fromXml<AssetType>(xml); }

  DESCRIBED(AssetsManager)

 protected:
  void onStart() override;

 private:
  std::string fileOf(int index) const { return packageFiles::path("", asset_bundles_temp[index]->label); }
  Sequence loadFromWeb(int i);
  Sequence loadFromDevice(int index);
  bool SaveDownloadedAsset(const WebRequest& request, int index);
  void deliver(int index, const Shared<Package>& package);  // null: a failure
};
