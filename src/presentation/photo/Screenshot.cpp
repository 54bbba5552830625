#include "presentation/photo/Screenshot.h"

DESCRIPTION(Screenshot, Component)
