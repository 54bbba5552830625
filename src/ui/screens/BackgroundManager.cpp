#include "ui/screens/BackgroundManager.h"

DESCRIPTION(BackgroundManager, Component)
