// The game's window, and everything that is drawn in it. Where there is no display the game runs headless: the window
// stays closed, and all the rest works without it.
//
// Around it: Camera, Light and the renderers are what scenes are made of; Mesh, Material, Texture and Model what they
// show; SceneLighting and Quality how all of it looks. Models load as templates ("models/people/porter.glb"). Only
// files named ...Internal know OGRE.
#pragma once

#include <string>

#include "platform/drawing/Bitmap.h"

namespace platform {

class Display {
 public:
  struct Settings {
    std::string title;
    int width = 1280, height = 720;
    bool fullScreen = false;
  };
  // False when this machine has no display that can show the game, which then goes on headless.
  static bool open(const Settings& settings);
  static void close();
  static bool isOpen();

  // In pixels. Known headless too, for layouts need a screen to fit.
  static int width();
  static int height();
  static void resize(int width, int height);
  static void setFullScreen(bool on);

  // Takes in what the window reports: its new size, touches, keys.
  static void readEvents();
  // Shows the next frame: what the cameras see, and the interface over it. The time is the game's since the last one.
  static void draw(float seconds);

  // What the last frame's scene cost, shadows apart. A trip has to stay within 150 draw calls and 250,000 triangles.
  struct FrameStats {
    int drawCalls = 0, triangles = 0;
    int shadowDrawCalls = 0, shadowTriangles = 0;
  };
  static FrameStats frameStats();

  // What the screen shows now; an empty picture when headless.
  static Bitmap capture();
};

}  // namespace platform
