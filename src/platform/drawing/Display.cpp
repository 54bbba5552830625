#include "platform/drawing/Display.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <memory>
#include <ranges>

#include "platform/basics/Error.h"
#include "platform/basics/Log.h"
#include "platform/drawing/gpu/GpuResourceInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/DisplayInternal.h"
#include "platform/scene/Frame.h"
#include "platform/services/Device.h"

namespace platform {
namespace {

using drawing::RenderFrame;
using drawing::RenderModule;

// The renderer, in order: see RenderModule. The interface comes first, so that it is drawn into the window last.
std::vector<std::unique_ptr<RenderModule>> makeModules() {
  std::vector<std::unique_ptr<RenderModule>> modules;
  modules.push_back(drawing::makeInterfaceRenderer());
  modules.push_back(drawing::makePrecipitationRenderer());
  modules.push_back(drawing::makeScenePass());
  modules.push_back(drawing::makeSkyRenderer());
  modules.push_back(drawing::makeSplashRenderer());
  return modules;
}

// An exception costs only that module's part of the frame.
void run(RenderModule& module, void (RenderModule::*step)(RenderFrame&), RenderFrame& frame) {
  try {
    (module.*step)(frame);
  } catch (const std::exception& error) {
    logError(std::string("a part of the frame can't be drawn: ") + error.what());
  }
}

// Forwards OGRE's warnings to the game's log, and drops the rest.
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

// Everything that exists while the window is open, in order of construction.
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
  std::vector<std::unique_ptr<RenderModule>> modules;
  Display::FrameStats stats;
  float screenWait = 0, screenWork = 0;  // milliseconds
  long long lastDrawn = -2;              // a frame number
  int width = 0, height = 0;
  bool suspended = false;
};

std::unique_ptr<Opened> opened;
int headlessWidth = 1280, headlessHeight = 720;

Opened& needOpened() {
  if (!opened) throw Error("The display is not open");
  return *opened;
}

// The C library returns freed memory to the system, and getting it back costs a frame milliseconds. Scenery comes and
// goes all the time, so the game keeps what it has had.
void keepFreedMemory() {
#ifdef __GLIBC__
  constexpr int megabyte = 1 << 20;
  mallopt(M_TRIM_THRESHOLD, 256 * megabyte);
  mallopt(M_TOP_PAD, 64 * megabyte);
  mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
#endif
}

double threadMilliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// A driver waits for the screen in the swap, or when the next picture is first drawn on.
void handOver(auto&& step) {
  const auto start = std::chrono::steady_clock::now();
  const double startOfWork = threadMilliseconds();
  step();
  opened->screenWork += static_cast<float>(threadMilliseconds() - startOfWork);
  opened->screenWait += std::chrono::duration<float, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void render(RenderFrame frame) {
  opened->screenWait = opened->screenWork = 0;
  Ogre::FrameEvent event{frame.seconds, frame.seconds};
  opened->root->_fireFrameStarted(event);
  for (const auto& module : opened->modules) run(*module, &RenderModule::prepare, frame);
  opened->window->_beginUpdate();
  opened->root->getRenderSystem()->_setViewport(opened->screen);
  handOver([] { opened->screen->clear(Ogre::FBT_COLOUR | Ogre::FBT_DEPTH, opened->screen->getBackgroundColour()); });
  for (const auto& module : std::views::reverse(opened->modules)) run(*module, &RenderModule::present, frame);
  opened->window->_endUpdate();
  opened->root->_fireFrameEnded(event);
  opened->stats = frame.stats;
}

}  // namespace

bool Display::open(const Settings& settings) {
  if (opened) throw Error("The display is open already");
  keepFreedMemory();
  // OGRE needs an X11 window, which XWayland supplies on a Wayland desktop. This overrides SDL_VIDEODRIVER.
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "x11", SDL_HINT_OVERRIDE);
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  try {
    opened = std::make_unique<Opened>(settings);
    drawing::declareSceneUniforms();
    drawing::chooseDefaultQuality();
    opened->modules = makeModules();
  } catch (const std::exception& error) {
    drawing::GpuResource::releaseAll();
    opened.reset();
    logWarning(std::string("this display can't show the game: ") + error.what());
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  return true;
}

void Display::close() {
  if (!opened) return;
  opened->modules.clear();
  drawing::GpuResource::releaseAll();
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
    drawing::handleWindowEvent(event);
  }
}

void Display::suspendDrawing(bool suspended) {
  if (opened) opened->suspended = suspended;
}

bool Display::isDrawing() { return opened && !opened->suspended; }

void Display::draw(float seconds) {
  if (!isDrawing()) return;
  render({seconds, frameCount() > std::exchange(opened->lastDrawn, frameCount()) + 1});
  handOver([] { opened->window->swapBuffers(); });
}

Display::FrameStats Display::frameStats() { return opened ? opened->stats : FrameStats{}; }
float Display::screenWait() { return opened ? opened->screenWait : 0; }
float Display::screenWork() { return opened ? opened->screenWork : 0; }

std::size_t Display::gpuMemory() {
  constexpr std::size_t windowBytesPerPixel = 12;  // two colour buffers and depth
  return opened ? drawing::gpuBytes() + windowBytesPerPixel * std::size_t(opened->width * opened->height) : 0;
}

Bitmap Display::capture() {
  if (!opened) return {};
  // The back buffer is undefined after a swap, so draw the frame again and read it without swapping.
  render({0, true});
  Bitmap bitmap{opened->width, opened->height,
                std::vector<std::uint8_t>(std::size_t(4) * opened->width * opened->height)};
  const Ogre::Box all(0, 0, opened->width, opened->height);
  opened->window->copyContentsToMemory(all, Ogre::PixelBox(all, Ogre::PF_BYTE_RGBA, bitmap.pixels.data()),
                                       Ogre::RenderTarget::FB_BACK);
  for (std::size_t i = 3; i < bitmap.pixels.size(); i += 4) bitmap.pixels[i] = 255;
  return bitmap;
}

namespace drawing {

Ogre::SceneManager& scene() { return *needOpened().scene; }
Ogre::Viewport& screen() { return *needOpened().screen; }

}  // namespace drawing
}  // namespace platform
