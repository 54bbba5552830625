#include "platform/drawing/Display.h"

#include <SDL.h>
#include <SDL_syswm.h>

#include <algorithm>
#include <memory>

#include "platform/basics/Error.h"
#include "platform/basics/Log.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/scene/Frame.h"
#include "platform/services/Device.h"

namespace platform {
namespace {

struct Work {
  drawing::Turn turn;
  int order;
  std::function<void(float)> work;
};
std::vector<Work>& works() {
  static std::vector<Work> all;
  return all;
}
std::vector<std::function<void(const SDL_Event&)>>& eventWorks() {
  static std::vector<std::function<void(const SDL_Event&)>> all;
  return all;
}

// What goes wrong in one of them costs only its own part of the picture.
void take(drawing::Turn turn, float seconds = 0) {
  for (const Work& each : works()) {
    if (each.turn != turn) continue;
    try {
      each.work(seconds);
    } catch (const std::exception& error) {
      logError(std::string("a part of the picture can't be drawn: ") + error.what());
    }
  }
}

// OGRE talks a lot and would write a file of its own.
class QuietLog : public Ogre::LogListener {
  void messageLogged(const Ogre::String& message, Ogre::LogMessageLevel level, bool, const Ogre::String&,
                     bool& skip) override {
    skip = true;
    if (level >= Ogre::LML_WARNING) logWarning(message);
  }
};

class SdlWindow {
 public:
  explicit SdlWindow(const Display::Settings& settings) {
    const Uint32 flags = SDL_WINDOW_RESIZABLE | (settings.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    window_ = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, settings.width,
                               settings.height, flags);
    if (!window_) throw Error(std::string("No window can be opened: ") + SDL_GetError());
  }
  SdlWindow(const SdlWindow&) = delete;
  SdlWindow& operator=(const SdlWindow&) = delete;
  ~SdlWindow() { SDL_DestroyWindow(window_); }

  SDL_Window* get() const { return window_; }

  std::string nativeHandle() const {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window_, &info) || info.subsystem != SDL_SYSWM_X11)
      throw Error("The window belongs to a system that OGRE can't draw on");
    return std::to_string(info.info.x11.window);
  }

 private:
  SDL_Window* window_;
};

// All that exists while the window is open, in the order in which it must be made; it goes in the opposite one.
struct Opened {
  explicit Opened(const Display::Settings& settings) : frame(settings) {
    log.createLog("", true, false, true)->addListener(&quiet);
    root = std::make_unique<Ogre::Root>("", "", "");
    root->loadPlugin(OGRE_PLUGINS "/RenderSystem_GLES2");
    root->setRenderSystem(root->getAvailableRenderers().at(0));
    root->initialise(false);

    SDL_GetWindowSize(frame.get(), &width, &height);
    const Ogre::NameValuePairList parameters{{"parentWindowHandle", frame.nativeHandle()}, {"vsync", "true"}};
    window = root->createRenderWindow("window", width, height, false, &parameters);
    window->setAutoUpdated(false);
    device::setGraphics(root->getRenderSystem()->getCapabilities()->getDeviceName(), 0);
    scene = root->createSceneManager();
    Ogre::Camera* camera = scene->createCamera("screen");
    scene->getRootSceneNode()->createChildSceneNode()->attachObject(camera);
    screen = window->addViewport(camera);
    screen->setAutoUpdated(false);
  }

  SdlWindow frame;
  QuietLog quiet;
  Ogre::LogManager log;
  std::unique_ptr<Ogre::Root> root;
  Ogre::RenderWindow* window = nullptr;
  Ogre::SceneManager* scene = nullptr;
  Ogre::Viewport* screen = nullptr;
  int width = 0, height = 0;
};

std::unique_ptr<Opened> opened;
int headlessWidth = 1280, headlessHeight = 720;

Opened& needOpened() {
  if (!opened) throw Error("The display is not open");
  return *opened;
}

void drawPicture(float seconds) {
  Opened& now = *opened;
  Ogre::FrameEvent event{seconds, seconds};
  now.root->_fireFrameStarted(event);
  take(drawing::Turn::beforeFrame, seconds);
  now.window->_beginUpdate();
  now.root->getRenderSystem()->_setViewport(now.screen);
  now.screen->clear(Ogre::FBT_COLOUR | Ogre::FBT_DEPTH, now.screen->getBackgroundColour());
  take(drawing::Turn::afterScene, seconds);
  now.window->_endUpdate();
  now.root->_fireFrameEnded(event);
}

}  // namespace

bool Display::open(const Settings& settings) {
  if (opened) throw Error("The display is open already");
  // OGRE needs an X11 window, which XWayland supplies on a Wayland desktop. This overrides SDL_VIDEODRIVER.
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "x11", SDL_HINT_OVERRIDE);
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  try {
    opened = std::make_unique<Opened>(settings);
  } catch (const std::exception& error) {
    logWarning(std::string("this display can't show the game: ") + error.what());
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  take(drawing::Turn::opened);
  return true;
}

void Display::close() {
  if (!opened) return;
  take(drawing::Turn::closing);
  headlessWidth = opened->width;
  headlessHeight = opened->height;
  opened.reset();
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Display::isOpen() { return opened != nullptr; }
int Display::width() { return opened ? opened->width : headlessWidth; }
int Display::height() { return opened ? opened->height : headlessHeight; }

void Display::resize(int width, int height) {
  if (width <= 0 || height <= 0) throw Error("A display needs a width and a height");
  if (!opened) {
    headlessWidth = width;
    headlessHeight = height;
    return;
  }
  SDL_SetWindowSize(opened->frame.get(), width, height);
  opened->window->resize(width, height);
  opened->width = width;
  opened->height = height;
}

void Display::setFullScreen(bool on) {
  if (opened) SDL_SetWindowFullscreen(opened->frame.get(), on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void Display::readEvents() {
  if (!opened) return;
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
      opened->width = event.window.data1;
      opened->height = event.window.data2;
      opened->window->resize(opened->width, opened->height);
    }
    if (event.type == SDL_QUIT) quit();
    for (const auto& work : eventWorks()) work(event);
  }
}

void Display::draw(float seconds) {
  if (!opened) return;
  drawPicture(seconds);
  opened->window->swapBuffers();
}

Bitmap Display::capture() {
  if (!opened) return {};
  // What has been shown is gone from the card's memory, so it is drawn again and taken before it is shown.
  drawPicture(0);
  Bitmap picture{opened->width, opened->height,
                 std::vector<std::uint8_t>(std::size_t(4) * opened->width * opened->height)};
  const Ogre::Box all(0, 0, opened->width, opened->height);
  opened->window->copyContentsToMemory(all, Ogre::PixelBox(all, Ogre::PF_BYTE_RGBA, picture.pixels.data()),
                                       Ogre::RenderTarget::FB_BACK);
  for (std::size_t i = 3; i < picture.pixels.size(); i += 4) picture.pixels[i] = 255;
  return picture;
}

namespace drawing {

Ogre::SceneManager& scene() { return *needOpened().scene; }
Ogre::RenderWindow& window() { return *needOpened().window; }
Ogre::Viewport& screen() { return *needOpened().screen; }

bool at(Turn turn, int order, std::function<void(float)> work) {
  auto behind = std::find_if(works().begin(), works().end(), [&](const Work& other) { return other.order > order; });
  works().insert(behind, {turn, order, std::move(work)});
  return true;
}

bool onWindowEvent(std::function<void(const SDL_Event&)> work) {
  eventWorks().push_back(std::move(work));
  return true;
}

}  // namespace drawing
}  // namespace platform
