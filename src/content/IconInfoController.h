// Icon sets: the pictures of one family of catalogue items, by the items' ids. They live outside the catalogues, as
// templates that a catalogue places when a picture is first asked for; with the scene that it was made in a set ends,
// and the next request makes it anew.
#pragma once

#include "platform/drawing/Texture.h"
#include "platform/platform.h"

struct IconDataController {
  int id = 0;
  List<Asset<Texture>> thumbnails;  // numbered variants, such as those of a skin
  Asset<Texture> thumbnail;
  Asset<Texture> iconSymbol;  // for buttons
  DESCRIBED_RECORD
};

// What an id has no picture for shows none.
class IconInfoController : public Component {
 public:
  List<IconDataController> iconItem;

  Asset<Texture> GetThumbnailIcon(int id) const;
  Asset<Texture> GetThumbnailIcon(int id, int type) const;
  Asset<Texture> GetButtonIcon(int id) const;

  DESCRIBED(IconInfoController)

 private:
  const IconDataController* find(int id) const;
};

// What a built-in resource holds: the content of a built-in package, or an icon set.
class ResourceAssetPackage : public Component {
 public:
  Ref<SceneObject> _resourceObject;
  Ref<IconInfoController> resourceObject;

  DESCRIBED(ResourceAssetPackage)
};

// The icon set that a catalogue keeps in this field, made from the resource when there is none.
const IconInfoController& iconSet(Ref<IconInfoController>& kept, std::string_view resource);
