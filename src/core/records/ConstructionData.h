// A building beside the route that grows in stages.
#pragma once

#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/platform.h"

ENUM(State_Building_Status, empty_Construction, under_Construction, complete_Construction)

struct ConstructionObject {
  State_Building_Status state_Building_Status = State_Building_Status::empty_Construction;
  Ref<SceneObject> contructionStage;
  List<Ref<ParticleEmitter>> sandParticles;
  DESCRIBED_RECORD
};

struct ConstructionData {
  List<Ref<SceneObject>> common;  // shown in every stage
  List<ConstructionObject> constructionObjects;
  DESCRIBED_RECORD
};
