#include "ui/widgets/Rotate.h"

DESCRIPTION(Rotate, Component, rotateObj, speed)
