#include "trip/hud/TextData.h"

DESCRIPTION(TextData, Component)

bool TextData::Shows(const char*, int) const { return {}; }
void TextData::onCreated() {}
