// The skins tab: previews a skin on the turntable's model, and equips it.
#pragma once

#include "content/delivery/DownloadInstance.h"
#include "platform/drawing/Material.h"

class CustomizeOptionCard;

class SkinCustomizationScreen : public Component {
 public:
  Ref<CustomizeOptionCard> skinCard;
  int index = 0;                   // of the skin last previewed
  DownloadResultDataNew skinData;  // the skin package last loaded from the device

  // Of the garage's selected train, by the index in its skin list.
  static int equippedSkin();
  static bool isClaimed(int skin);

  void SkinAssignment(int selection);  // makes the cards
  void SkinSubOption(int skin);        // shows one skin, in the panel and on the model
  void EquipSkin();                    // the selected one

  void TextureChanging(int skin);  // dresses the model, as soon as the skin package is loaded
  // Gives `materials[skin]` to every part of the model whose texture is named like that of any of the materials.
  static void TextureSkinApply(const List<Asset<Material>>& materials, int skin);

  DESCRIBED(SkinCustomizationScreen)

 private:
  void OnDownloadComplete(const DownloadResultDataNew& result);
  void applySkinFrom(Ref<SceneObject> content) const;

  int loadingId = -1;
};
