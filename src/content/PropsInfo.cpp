/*
 * Finds a prop's position in the catalogue, and its thumbnail through an icon set made on demand.
 */
#include "content/PropsInfo.h"

DESCRIPTION(PropsClass, Component, assetName, naming, description, propsItems, propsSize, propPosition, propsCredit,
            isBought, itemBuyValue)
DESCRIPTION(PropsPoint, Component, pointType, applicableProps, applicableSize)
DESCRIPTION(PropsInfo, Component, propsClass)

int PropsInfo::PropsIndex(PropsItems index) const {
  for (int i = 0; i < propsClass.count(); ++i)
    if (propsClass[i]->propsItems == index) return i;
  // An item that is not listed gives 0, as the first entry does.
  return 0;
}

Asset<Texture> PropsInfo::GetThumbnail(int id) {
  return iconSet(iconInfoController, "InfoIcon/PropsIconController").GetThumbnailIcon(id);
}
