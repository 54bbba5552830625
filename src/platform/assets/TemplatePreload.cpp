// The work of a frame is counted, not timed, so that a run without a display repeats exactly. For the same reason
// only a run that is drawn lets frames pass until the worker threads are done.
#include "platform/assets/TemplatePreload.h"

#include "platform/assets/Asset.h"
#include "platform/assets/TemplateBuilder.h"
#include "platform/basics/Text.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/models/ModelPrefetch.h"
#include "platform/sound/SoundClip.h"

namespace platform {
namespace {

constexpr int clipsPerFrame = 3, stepsPerFrame = 40;
bool isWantedWithoutDisplay = false;

// What a template and its bases name that is slow to read and not cached yet.
struct SlowFiles {
  List<std::string> visited, models, clips;

  void collect(const std::string& path) {
    if (knowsTemplate(path) || visited.contains(path)) return;
    visited.add(path);
    if (path.ends_with(".glb")) {
      models.add(path);
      return;
    }
    const std::vector<std::string> words = split(readAssetBytes("templates/" + path + ".json").value_or(""), '"');
    for (std::size_t i = 2; i < words.size(); ++i) {
      if (words[i - 2] == "base") collect(words[i]);
      if (words[i].ends_with(".ogg") && !clips.contains(words[i])) clips.add(words[i]);
    }
  }
  long modelsRead() const { return std::ranges::count_if(models, knowsTemplate); }
};

}  // namespace

bool readsInBackground() { return isWantedWithoutDisplay || Display::isDrawing(); }
void readInBackgroundWithoutDisplay(bool isWanted) { isWantedWithoutDisplay = isWanted; }

Sequence preloadTemplate(std::string path) {
  std::unique_ptr<TemplateBuilder> builder;
  try {
    if (!knowsTemplate(path)) builder = builderOf(path);
  } catch (const std::exception&) {
    co_return;
  }
  if (!builder) co_return;

  SlowFiles slow;
  slow.collect(path);
  for (const std::string& model : slow.models) prefetchModel(model);
  co_await nextFrame;
  for (int i = 0; i < slow.clips.count(); ++i) {
    if (i % clipsPerFrame == 0) co_await nextFrame;
    Asset<SoundClip>::load(slow.clips[i]);
  }
  while (readsInBackground() && std::ranges::any_of(slow.models, isPrefetchingModel)) co_await nextFrame;
  for (bool isDone = false; !isDone;) {
    co_await nextFrame;
    const long modelsBefore = slow.modelsRead();
    for (int i = 0; i < stepsPerFrame && !isDone && slow.modelsRead() == modelsBefore; ++i) isDone = !builder->step();
  }
  if (!knowsTemplate(path)) keepTemplate(path, builder->take()[0]);
  co_await nextFrame;
}

}  // namespace platform
