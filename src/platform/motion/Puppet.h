// Moves the parts of an object by clips, and lets one clip take over from another. Every object that clips move gets
// one by itself; all who move it share it, so that they agree on how it rests.
#pragma once

#include "platform/motion/Clip.h"
#include "platform/scene/SceneObject.h"

namespace platform {

class Puppet : public Component {
 public:
  static Ref<Puppet> of(SceneObject& object);

  // Puts the parts to where the clip has them at this time. After takeOver, `share` blends from the pose of then (0) to
  // the clip's own (1); what earlier clips moved and this one doesn't goes back to how it was before all of them.
  void show(const std::shared_ptr<const Clip>& clip, float time, float share = 1);
  void takeOver();
  // Looks again for parts that were not there, or have been replaced: before a clip starts.
  void lookAgain();

  DESCRIBED(Puppet)

 private:
  // A value that clips move.
  struct Channel {
    Ref<SceneObject> object;
    const struct ObjectValue* value = nullptr;  // of the object, or
    Ref<Component> component;                   // a component's
    const Field* field = nullptr;
    FourNumbers rest{}, from{};
    const Clip* movedBy = nullptr;

    bool sameAs(const Channel& other) const;
    FourNumbers get() const;
    void set(const FourNumbers& numbers) const;
    void blendTo(FourNumbers target, float share) const;
  };
  // Which channels a clip's tracks move, and the keys where they were last.
  struct Bound {
    std::shared_ptr<const Clip> clip;
    std::vector<std::uint16_t> channels;
    std::vector<std::uint32_t> keys;
  };

  Bound& bind(const std::shared_ptr<const Clip>& clip);
  std::uint16_t channelOf(const ClipTrack& track);

  std::vector<Channel> channels_;
  std::vector<Bound> bound_;
  bool othersLeft_ = false;  // channels of earlier clips on their way back
};

}  // namespace platform
