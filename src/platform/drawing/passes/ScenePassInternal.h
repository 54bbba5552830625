// Renders the cameras into a render target, and copies that to the window. So the scene can have a lower resolution
// than the interface, multisampling can be switched at any time, and the last image stays while no camera is active.
#pragma once

#include "platform/atmosphere/PostProcessorInternal.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/passes/LampMapInternal.h"
#include "platform/drawing/passes/ShadowsInternal.h"

namespace platform::drawing {

class ScenePass final : public RenderModule {
 public:
  ScenePass();
  void prepare(RenderFrame& frame) override;
  void present(RenderFrame& frame) override;

 private:
  void resizeTarget();
  View aim(const Camera& camera, const RenderFrame& frame);
  // How far a LevelFade moves in this frame; all the way if the eye has jumped.
  float fadeStep(Vector3 eye, bool complete);
  // What all cameras of a frame share: scenery batches, lights and shadows, as seen from the first.
  void prepareScene(const View& view, Vector3 forward, RenderFrame& frame);
  void render(const Camera& camera, const View& view, Display::FrameStats& stats);

  SceneProxy proxy_;
  Shadows shadows_;
  LampMap lampMap_;
  PostProcessor postProcessor_;
  Ogre::Camera* camera_;
  Ogre::TexturePtr target_;
  Ogre::Viewport* viewport_ = nullptr;
  Ogre::MaterialPtr blit_;
  int samples_ = 0;
  float seconds_ = 0;
  std::uint32_t frame_ = 0;
  float fadeStep_ = 0;
  Vector3 lastEye_;
};

}  // namespace platform::drawing
