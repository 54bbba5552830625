#include "services/consent/PermissionCheckingStatus.h"

#include "platform/services/phone/Phone.h"
#include "services/ServiceTools.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"

DESCRIPTION(PermissionCheckingStatus, Component)

namespace {

using Kind = StoragePermission::Kind;
using Answer = StoragePermission::Answer;

constexpr int refusalSortingOrder = 4;

FolderPermissionType typeOf(Answer answer) {
  if (answer == Answer::granted) return FolderPermissionType::Permission_Granted;
  return answer == Answer::denied ? FolderPermissionType::Permission_Denied
                                  : FolderPermissionType::Permission_Denied_NotAsk;
}

}  // namespace

bool PermissionCheckingStatus::PermissionAskingMethod() {
  StoragePermission& storage = *phone().storagePermission;
  const Kind needed = storage.has(Kind::write) ? Kind::read : Kind::write;
  if (!storage.has(needed))
    storage.ask(needed, [self = Ref(this)](Answer answer) {
      if (!self) return;
      if (answer != Answer::granted) self->WarningToast(refusalSortingOrder);
      self->CallBackCalling(typeOf(answer));
    });
  return storage.has(Kind::write);
}

void PermissionCheckingStatus::WarningToast(int sortingOrder) {
  if (!showServiceAlert("Permission Needed", "Go to App Info and allow Storage Permission..", "Go To Settings",
                        "Cancel"))
    return;
  Ref<AlertWindow> dialog = AlertWindow::_instance;
  Ref<Canvas> canvas = dialog->object().find<Canvas>();
  const int usualOrder = canvas->order;
  canvas->setEnabled(true);
  canvas->order = std::max(usualOrder, sortingOrder);
  dialog->cancel->mainButton->clicked.add(this, [canvas, usualOrder] { canvas->order = usualOrder; });
  screens::onTap(dialog->confirm->mainButton, this, [this, dialog, canvas, usualOrder] {
    OpenSetting();
    canvas->order = usualOrder;
    dialog->CloseDialogueBox(true);
  });
}

void PermissionCheckingStatus::StorageWarning() {
  if (!showServiceAlert(
          "Not Enough Storage",
          "You're running out of storage, kindly free up some space by deleting unwanted files and try again.", "OKAY",
          ""))
    return;
  Ref<AlertWindow> dialog = AlertWindow::_instance;
  screens::onTap(dialog->confirm->mainButton, this, [dialog] { dialog->CloseDialogueBox(true); });
}

void PermissionCheckingStatus::OpenSetting() { phone().storagePermission->openSettings(); }
