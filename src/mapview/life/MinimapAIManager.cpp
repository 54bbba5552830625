/*
 * Builds the roaming areas from their inputs, hands each its birds, animals or cars, and steps
 * them all in every frame. On start it builds only if no areas are stored, then starts the
 * movement, and last switches off the boxes and paths that served as sources.
 */
#include "mapview/life/MinimapAIManager.h"

#include "mapview/life/MiniMapRoamingAI.h"

RECORD_DESCRIPTION(RoamingAreaGenerateInput, boxCollider, terrain, meshCollider, spline, miniMapRoamingAIs,
                   distanceBetweenPoints)
DESCRIPTION(MinimapAIManager, Component, aiRoamingAreas, roamingAreaGenerateInputs, GeneratePoints, StartAIs)

void MinimapAIManager::onCreated() {
  if (instance) return object().destroy();
  instance = this;
}

void MinimapAIManager::onStart() {
  if (aiRoamingAreas.empty()) GeneratePoints();
  StartAIs();
  SetGeneratorsStatus(false);
}

void MinimapAIManager::onFrame() {
  for (const Ref<IAIRoamingArea>& area : aiRoamingAreas) area->MyUpdate();
}

void MinimapAIManager::GeneratePoints() {
  // Stands before the clearing, so that without inputs the stored areas survive.
  if (roamingAreaGenerateInputs.empty()) return;
  aiRoamingAreas.clear();
  for (const RoamingAreaGenerateInput& input : roamingAreaGenerateInputs) {
    // Taken before the area is added, so numbers begin at 1. The number also becomes the hash code
    // that GetAIRoamingArea looks for.
    const int number = aiRoamingAreas.count() + 1;
    const Ref<SceneObject> place = SceneObject::make("area " + text(number), &object());
    if (input.boxCollider) {
      const auto area = place->add<BoxColliderAIRoamingArea>();
      area->hashCode = number;
      area->layPoints(*input.boxCollider, input.distanceBetweenPoints, input.terrain, input.meshCollider);
      aiRoamingAreas.add(area);
    } else {
      // Reached whenever there is no box, so the input must then have a spline. If both are set,
      // the box wins.
      const auto area = place->add<SplineAIRoamingArea>();
      area->hashCode = number;
      // For a path this field is a count of points, with its fraction cut off: 7.9 gives 7.
      area->layPoints(*input.spline, truncated(input.distanceBetweenPoints));
      aiRoamingAreas.add(area);
    }
    aiRoamingAreas.back()->SetMinimapAI(input.miniMapRoamingAIs);
  }
}

void MinimapAIManager::StartAIs() {
  for (const Ref<IAIRoamingArea>& area : aiRoamingAreas) area->StartAIMovement();
}

void MinimapAIManager::SetGeneratorsStatus(bool status) {
  for (const RoamingAreaGenerateInput& input : roamingAreaGenerateInputs) {
    if (input.boxCollider) input.boxCollider->setEnabled(status);
    // Switches off the path's whole object, whereas a box loses only its collider.
    if (input.spline) input.spline->object().setActive(status);
  }
}

Ref<IAIRoamingArea> MinimapAIManager::GetAIRoamingArea(int hashCode) const {
  for (const Ref<IAIRoamingArea>& area : aiRoamingAreas)
    if (area->HashCode() == hashCode) return area;
  // Callers must expect null for a number that no area has.
  return nullptr;
}
