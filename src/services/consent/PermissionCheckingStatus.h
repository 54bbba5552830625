// Asks for the storage permissions, which the game's own files do without, and explains a refusal or full storage.
#pragma once

#include "platform/platform.h"

ENUM(FolderPermissionType, Permission_Denied, Permission_Denied_NotAsk, Permission_Granted)

class PermissionCheckingStatus : public Component {
 public:
  static inline Ref<PermissionCheckingStatus> instance;

  Event<FolderPermissionType> permissionStatusCallBack;  // after a refusal, the warning is already open

  // Requests the write permission if it is missing, or else the read permission. Returns whether writing is allowed.
  // The game does not use it.
  bool PermissionAskingMethod();
  void CallBackCalling(FolderPermissionType type) { permissionStatusCallBack.raise(type); }

  // The dialog that leads to the system's settings. Its canvas is raised to `sortingOrder` if it is below that.
  void WarningToast(int sortingOrder);
  void StorageWarning();  // the game does not use it
  void OpenSetting();

  DESCRIBED(PermissionCheckingStatus)

 protected:
  void onCreated() override {
    if (!instance) instance = this;
  }
};
