#include "trip/InputController.h"

DESCRIPTION(InputController, Component, signal_mat)
