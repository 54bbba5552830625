#include "presentation/sound/SoundObjectData.h"

DESCRIPTION(SoundObjectData, Component)
Sequence SoundObjectData::Register() { co_return; }
