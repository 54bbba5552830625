#include "presentation/cameras/PassengerCamera.h"

DESCRIPTION(PassengerCamera, Component)
