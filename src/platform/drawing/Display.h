// The game's window and renderer. Without a display the game runs headless: everything but drawing still works.
//
// Scenes are drawn from Cameras, Lights and Renderers, which use Meshes, Materials and Textures; SceneLighting and
// Quality set the overall look. Models load as templates ("models/people/porter.glb"). To follow a frame, read
// Display.cpp, ScenePass.cpp and SceneProxy.cpp. Only headers named ...Internal include OGRE.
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
  // Returns false if there is no display that can show the game.
  static bool open(const Settings& settings);
  static void close();
  static bool isOpen();

  // In pixels. Also valid when headless, because layouts need a size.
  static int width();
  static int height();
  static void resize(int width, int height);
  static void setFullScreen(bool on);

  // Polls the window's events: resizing, touches and keys.
  static void readEvents();
  // Draws and presents a frame. `seconds` is the game time since the last one.
  static void draw(float seconds);
  // While suspended, draw() does nothing and the game runs as fast as it does headless; capture() still works.
  static void suspendDrawing(bool suspended);
  // Open and not suspended: somebody would see a long frame.
  static bool isDrawing();

  // The cost of the last frame. At quality 3 the budget is 150 draw calls and 250,000 triangles for the cameras, and 50
  // and 100,000 for shadows and interface together.
  struct FrameStats {
    int drawCalls = 0, triangles = 0;
    int shadowDrawCalls = 0, shadowTriangles = 0;
    int interfaceDrawCalls = 0, interfaceTriangles = 0;  // of the screen canvases
  };
  static FrameStats frameStats();
  // How long the last frame waited for the screen to take its picture and to offer the next one, in milliseconds.
  static float screenWait();
  // The CPU time that the main thread has spent on it, in milliseconds.
  static float screenWork();
  // The bytes of all meshes, textures and render targets on the GPU.
  static std::size_t gpuMemory();

  // Draws a complete frame and returns it; an empty bitmap when headless.
  static Bitmap capture();
};

}  // namespace platform
