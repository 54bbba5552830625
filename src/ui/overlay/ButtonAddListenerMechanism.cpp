#include "ui/overlay/ButtonAddListenerMechanism.h"

DESCRIPTION(ButtonAddListenerMechanism, Component, buttonType, _notificationDot, isSelectionOn, mask, shadow,
            selectionItem, selection, unselection)
