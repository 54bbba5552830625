// The languages of station announcements.
#pragma once

#include "platform/platform.h"

ENUM(AudioLanguage, English, Hindi, Tamil, Marathi, Telugu, Kannada, Bengali, Gujarati, Odiya)
