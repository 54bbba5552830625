// For the modules of this layer that draw with OGRE: scene, sky, rain and interface. All of it may be used only while
// Display::isOpen().
#pragma once

#include <Ogre.h>

#include <memory>

#include "platform/drawing/Display.h"

union SDL_Event;

namespace platform::drawing {

// OGRE's scene is in render space (RenderSpaceInternal.h), with z mirrored (ConvertInternal.h).
Ogre::SceneManager& scene();
// The whole window, for Ogre::SceneManager::manualRender.
Ogre::Viewport& screen();

struct RenderFrame {
  float seconds = 0;  // game time since the last frame
  // A screenshot, or the first frame after a gap. Work that is normally spread over frames must be finished for it.
  bool complete = false;
  Display::FrameStats stats;  // each module adds what it draws
};

// A part of the renderer. It exists while the window is open; makeModules() in Display.cpp lists them all.
class RenderModule {
 public:
  virtual ~RenderModule() = default;
  // Updates and off-screen rendering, in the list's order.
  virtual void prepare(RenderFrame&) {}
  // Drawing into the window, in reverse order.
  virtual void present(RenderFrame&) {}
};
std::unique_ptr<RenderModule> makeInterfaceRenderer();      // interface/InterfaceDrawing.cpp
std::unique_ptr<RenderModule> makeSkyRenderer();            // atmosphere/SkyDrawing.cpp
std::unique_ptr<RenderModule> makePrecipitationRenderer();  // atmosphere/PrecipitationDrawing.cpp
std::unique_ptr<RenderModule> makeSplashRenderer();         // atmosphere/SplashDrawing.cpp
std::unique_ptr<RenderModule> makeScenePass();              // ScenePass.cpp

void handleWindowEvent(const SDL_Event& event);  // interface/WindowEvents.cpp

// Picks a default for this GPU, unless the player has chosen a level.
void chooseDefaultQuality();  // Quality.cpp

}  // namespace platform::drawing
