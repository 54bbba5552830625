/*
 * Describes TweenBase as a Component, with no members listed.
 */
#include "ui/TweenBase.h"

DESCRIPTION(TweenBase, Component)
