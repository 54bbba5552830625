#include "stations/StationAnnouncement.h"

DESCRIPTION(StationAnnouncement, Component)
