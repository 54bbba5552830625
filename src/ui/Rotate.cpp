/*
 * Describes Rotate as a Component with the members rotateObj and speed.
 */
#include "ui/Rotate.h"

DESCRIPTION(Rotate, Component, rotateObj, speed)
