/*
 * Describes HelpController to the platform as a Component, listing no fields.
 */
#include "events/HelpController.h"

DESCRIPTION(HelpController, Component)
