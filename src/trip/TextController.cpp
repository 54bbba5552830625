#include "trip/TextController.h"

DESCRIPTION(TextController, Component)
