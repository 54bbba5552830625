// The things that a driver can put into the cab, and where they fit.
#pragma once

#include "content/IconInfoController.h"
#include "core/wallet/ItemBuyValue.h"

ENUM(PropPosition, tableTop, specificPoint)
ENUM(PropSize, small, medium, large)
ENUM(PropsItems, None, AshTray, Biscuit, Bottle, Calendar, Cap, Coffee, File, FirstAidKit, FirstAidBox, Flag, GreenFlag,
     Hankie, IDCard, Lighter, Magazine1, Magazine2, Mask, Meal, Mirror, Newspaper, OldBook, Pad, Paper, Phone,
     PhotoFrame, Sanitizer, SteelBox, Torch, Umbrella, WalkieTalkie, Wallet, Watch, Crack, PassPass, Pen, RedFlag,
     Specs, Torch2, Tumbler, Umbrella2, Vada, HandBag, Banana, PooriCone, WaterBottle)

class PropsClass : public Component {
 public:
  std::string assetName, naming, description;
  // PropsIndex searches for this value; when two entries share one, the earlier is found.
  PropsItems propsItems = PropsItems::None;
  PropSize propsSize = PropSize::small;
  PropPosition propPosition = PropPosition::tableTop;
  float propsCredit = 0;
  bool isBought = false;
  ItemBuyValue itemBuyValue = ItemBuyValue::Gems;

  DESCRIBED(PropsClass)
};

// A place in a cab.
class PropsPoint : public Component {
 public:
  // Points and props use the same position and size enums, so their values can be compared
  // directly.
  PropPosition pointType = PropPosition::tableTop;
  List<PropsItems> applicableProps;
  PropSize applicableSize = PropSize::small;

  DESCRIBED(PropsPoint)
};

class PropsInfo : public Component {
 public:
  // Filled by GetThumbnail through iconSet. It is left out of the described fields, unlike
  // propsClass.
  Ref<IconInfoController> iconInfoController;
  // The order matters to PropsIndex, which returns a position in this list.
  List<Ref<PropsClass>> propsClass;

  int PropsIndex(PropsItems index) const;  // the game does not use it
  // Takes an icon id, not a position in propsClass. It is not const because it may fill
  // iconInfoController.
  Asset<Texture> GetThumbnail(int id);
  // With the field empty, the next GetThumbnail makes a new set.
  void RemovedIcon() { iconInfoController = nullptr; }

  DESCRIBED(PropsInfo)
};
