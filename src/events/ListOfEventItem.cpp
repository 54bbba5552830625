/*
 * Describes ListOfEventItem to the platform with eventEnum alone; sub_list_of_Event isn't listed
 * here.
 */
#include "events/ListOfEventItem.h"

DESCRIPTION(ListOfEventItem, Component, eventEnum)
