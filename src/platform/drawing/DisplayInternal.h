// For the parts of this layer that draw with OGRE themselves: sky, particles, interface. All of it may be used only
// while Display::isOpen(), which the turns registered here can rely on.
#pragma once

#include <Ogre.h>

#include <functional>

union SDL_Event;

namespace platform::drawing {

// OGRE's world is the game's seen in a mirror: its z points backwards. See ConvertInternal.h.
Ogre::SceneManager& scene();
Ogre::RenderWindow& window();
// The whole window, for Ogre::SceneManager::manualRender.
Ogre::Viewport& screen();

// Turns of the modules, each for the life of the program. Lower orders come first.
enum class Turn {
  opened,       // the window is there: make what lives on the graphics card
  beforeFrame,  // nothing of the frame is drawn yet
  afterScene,   // the cameras' picture is on the screen: draw over it
  closing,      // let go of everything that belongs to OGRE
};
// Returns true, so that a static field can hold the registration.
bool at(Turn turn, int order, std::function<void(float seconds)> work);

// What happens to the cameras' picture before it is laid onto the screen: the answer is shown in its place.
bool changePictures(std::function<Ogre::TexturePtr(const Ogre::TexturePtr& picture)> change);

// Everything that the window reports, for the input.
bool onWindowEvent(std::function<void(const SDL_Event&)> work);

}  // namespace platform::drawing
