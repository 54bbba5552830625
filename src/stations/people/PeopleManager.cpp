#include "stations/people/PeopleManager.h"

DESCRIPTION(PeopleManager, Component)
