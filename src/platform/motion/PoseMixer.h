// Applies clips to an object's descendants and crossfades between clips. It is added automatically and shared by
// everything that animates the object, so that all agree on the rest pose.
#pragma once

#include "platform/motion/Clip.h"
#include "platform/scene/SceneObject.h"

namespace platform {

class PoseMixer : public Component {
 public:
  static Ref<PoseMixer> of(SceneObject& object);

  // Poses the object at this time of the clip. After beginCrossfade(), `weight` blends from the pose at that moment (0)
  // to the clip (1); channels that only earlier clips animated return to the rest pose.
  void show(const std::shared_ptr<const Clip>& clip, float time, float weight = 1);
  void beginCrossfade();
  // Binds tracks again, for descendants that were added or replaced. Call before a clip starts.
  void rebind();

  DESCRIBED(PoseMixer)

 private:
  // One animated value.
  struct Channel {
    Ref<SceneObject> object;
    const struct ObjectValue* value = nullptr;  // either a value of the object,
    Ref<Component> component;                   // or a field of this component
    const Field* field = nullptr;
    FourNumbers rest{}, from{};
    const Clip* movedBy = nullptr;

    bool sameAs(const Channel& other) const;
    FourNumbers get() const;
    void set(const FourNumbers& numbers) const;
    void blendTo(FourNumbers target, float weight) const;
  };
  // The channel of each track of a clip, and the last key used.
  struct Binding {
    std::shared_ptr<const Clip> clip;
    std::vector<std::uint16_t> channels;
    std::vector<std::uint32_t> keys;
  };

  Binding& bind(const std::shared_ptr<const Clip>& clip);
  std::uint16_t channelOf(const ClipTrack& track);

  std::vector<Channel> channels_;
  std::vector<Binding> bindings_;
  bool othersLeft_ = false;  // channels of earlier clips are still returning to rest
};

}  // namespace platform
