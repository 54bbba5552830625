// The player's goods train, as missions load it. Wagons count from 0 behind the engine; the last is the guard's van.
//
//   place(digger, 2);        a copy sits on that wagon in every curve
//   showGuardsVan(false);    a ramp takes its place
#pragma once

#include "platform/platform.h"

namespace stage {

int wagonCount();                    // with the van
Ref<SceneObject> wagon(int number);  // its body: y is 0 at rail height, and +z points to the front
// Puts a copy on the deck, or into the tub. Goods are authored with their feet at 0.
Ref<SceneObject> place(const Ref<SceneObject>& goods, int number);
void showGuardsVan(bool shown);

// From the rails, and from the wagon's middle.
constexpr float deckHeight = 0.65f, deckEnd = 3.2f;

}  // namespace stage
