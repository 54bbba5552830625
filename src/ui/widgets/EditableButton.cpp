/*
 * Lists the fields of three widget components that have no behaviour of their own. TweenScale.h is
 * included because the header only forward declares that type, while EditableButton holds a
 * reference to it.
 */
#include "ui/widgets/EditableButton.h"

#include "platform/interface/Effects.h"
#include "platform/interface/Toggle.h"
#include "ui/widgets/TweenScale.h"

DESCRIPTION(EditableButton, Component, icon, btnIcon, lockIcon, value, label, valueFeed, buttonText, reasonText,
            mainButton, subBtn, imageEffects, lock_Download, tweenScale, reason, reasonCanvasGroup, canvasGroup,
            iconCanvas, start_target_pos, start_pos, end_pos, anchorPos)
DESCRIPTION(HeadingSampleCard, Component, toggle, permitid, statusLock, button, _canvasGroup)
DESCRIPTION(SampleButtonCommon, Component, clickableImage, clickableButton, currentValue, currencyTranform,
            selectionImages, canvasGroup)
