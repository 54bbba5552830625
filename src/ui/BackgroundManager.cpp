/*
 * Describes BackgroundManager as a Component, with no members listed.
 */
#include "ui/BackgroundManager.h"

DESCRIPTION(BackgroundManager, Component)
