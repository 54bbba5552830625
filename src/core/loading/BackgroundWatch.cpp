/*
 * Holds only the component's description; its behaviour is inline in the header.
 */
#include "core/loading/BackgroundWatch.h"

DESCRIPTION(BackgroundWatch, Component)
