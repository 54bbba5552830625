/*
 * Picks a random picture at the start and at each later call, preferring the renderer on its own
 * object to an assigned one.
 */
#include "trains/parts/ModelDisplayImageChanging.h"

DESCRIPTION(ModelDisplayImageChanging, Component, modeltextures, modelMeshRender, ChnagingTextureRunTime)

void ModelDisplayImageChanging::onStart() {
  if (Ref<Renderer> own = object().find<Renderer>()) modelMeshRender = own;
  ChnagingTextureRunTime();
}

void ModelDisplayImageChanging::ChnagingTextureRunTime() {
  // Without pictures the surface keeps its own.
  if (modelMeshRender && !modeltextures.empty())
    modelMeshRender->ownMaterial()->setTexture(rng().pick(modeltextures));
}
