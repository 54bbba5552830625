/*
 * Turns two shared pointers into references; both must be set before use.
 */
#include "ui/Menu.h"

#include "core/start/MenuController.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"

UIManager& menu() { return *MenuController::ui_manager; }
CommonPop& overlay() { return *CommonPop::_commonPopController; }
