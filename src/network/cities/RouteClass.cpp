/*
 * Registers RouteClass as a component, with its name and description as described fields.
 */
#include "network/cities/RouteClass.h"

DESCRIPTION(RouteClass, Component, name, description)
