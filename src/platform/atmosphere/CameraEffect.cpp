/*
 * Lists material and decoration in CameraEffect's description, on top of Component.
 */
#include "platform/atmosphere/CameraEffect.h"

namespace platform {

DESCRIPTION(CameraEffect, Component, material, decoration)

}  // namespace platform
