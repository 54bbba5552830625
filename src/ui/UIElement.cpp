/*
 * Describes UIElement as a Component, with no members listed.
 */
#include "ui/UIElement.h"

DESCRIPTION(UIElement, Component)
