// One control of the cab panel: its buttons, its on/off icon and its fault lamps.
#pragma once

#include "platform/interface/Image.h"
#include "platform/platform.h"
#include "trains/faults/FaultAffectedItem.h"

class CabComponent;
class CabControl;
class CabController;

ENUM(CabItemCategory, speedAnalog, speedDigital, powerAnalog, powerDigital, wiper, horn, pantograph, door, cabLight,
     instLight, headLight, reverser, throttle, brake, emergencybrake, engineOn, doublehorn)

class CabObject : public Component {
 public:
  INNER_ENUM(status, off, changing, on)
  INNER_ENUM(itemType, input, output)
  using itemCategory = CabItemCategory;

  itemCategory _itemCategory = itemCategory::speedAnalog;
  itemType _itemType = itemType::input;
  int permit_id = 0;            // the buttons work only if a Feature permit has this id
  List<Ref<Button>> cabButton;  // of the doors: left, right
  Ref<Image> Icon;
  Asset<Texture> onIndication, OffIndication;
  FaultAffectedItem faultAffectedItem = FaultAffectedItem::None;
  List<Ref<Image>> faultIndication;  // shown while the train has that fault
  Ref<CabControl> cabControl;        // its switch in the 3D cab; may be none
  Ref<CanvasGroup> _canvasGroup;

  status _status = status::off;
  Ref<CabComponent> cabComponent;  // the lamps that it switches
  Ref<CabController> cabcontroller;

  void Initialize();
  void FaultIndication(bool isAvailable);
  // The emergency brake, every frame: it can be pulled above 10 km/h and releases itself at a stand.
  void PlayerSpeed();

  DESCRIBED(CabObject)
};
