/*
 * At the start the detail bar is made active while its group fades to 0, so the details are
 * present but unseen.
 */
#include "core/loading/DownloadLoadingItem.h"

#include "platform/interface/Tweens.h"

DESCRIPTION(DownloadLoadingItem, Component, allElements, currentDownloadIcon, overallDownloadCount,
            currentDownloadObjName, currentDownloadingObjSize, downloadType, Indication, progressBase, ProgressBar,
            detailBar, detailCanvasGroup)

void DownloadLoadingItem::onStart() {
  detailBar->setActive(true);
  fade(detailCanvasGroup, 0, 0.25f);
}
