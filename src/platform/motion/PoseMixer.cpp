/*
 * Applies the poses of clips to an object and its descendants through channels, one for each
 * property or component field that is moved. bind() looks up the channels of a clip's tracks and
 * keeps them; show() samples the tracks and writes the blended values. For a crossfade,
 * beginCrossfade() first stores the present values in `from`. show() with a rising weight then
 * leads from there to the new clip, while channels that only an earlier clip moved return to
 * `rest`.
 */
#include "platform/motion/PoseMixer.h"

#include "platform/basics/Log.h"
#include "platform/interface/Fraction.h"
#include "platform/interface/Rectangle.h"

namespace platform {

// An animatable property of the object itself.
struct ObjectValue {
  std::string_view name;
  FourNumbers (*get)(const SceneObject& object);
  void (*set)(SceneObject& object, const FourNumbers& v);
  // Marks quaternions, which mix() has to blend as a whole; "angles" are blended number by number.
  bool isRotation = false;
};

namespace {

// Stands for a track without a channel, so channels_ has to stay below 65535 entries.
constexpr std::uint16_t nothing = 0xffff;

const ObjectValue objectValues[] = {
    {"position",
     [](const SceneObject& object) {
       Vector3 v = object.localPosition();
       return FourNumbers{v.x, v.y, v.z};
     },
     [](SceneObject& object, const FourNumbers& v) {
       object.setLocalPosition({v[0], v[1], v[2]});
     }},
    {"rotation",
     [](const SceneObject& object) {
       Quaternion q = object.localRotation();
       return FourNumbers{q.x, q.y, q.z, q.w};
     },
     [](SceneObject& object, const FourNumbers& v) {
       object.setLocalRotation({v[0], v[1], v[2], v[3]});
     },
     true},
    {"angles",
     [](const SceneObject& object) {
       Vector3 v = object.angles();
       return FourNumbers{v.x, v.y, v.z};
     },
     [](SceneObject& object, const FourNumbers& v) {
       object.setAngles({v[0], v[1], v[2]});
     }},
    {"scale",
     [](const SceneObject& object) {
       Vector3 v = object.scale();
       return FourNumbers{v.x, v.y, v.z};
     },
     [](SceneObject& object, const FourNumbers& v) {
       object.setScale(Vector3{v[0], v[1], v[2]});
     }},
    {"Rectangle.position",
     [](const SceneObject& object) {
       Vector2 v = rectangleOf(object)->anchoredPosition();
       return FourNumbers{v.x, v.y};
     },
     [](SceneObject& object, const FourNumbers& v) {
       rectangleOf(object)->setAnchoredPosition({v[0], v[1]});
     }},
    {"Rectangle.size",
     [](const SceneObject& object) {
       Vector2 v = rectangleOf(object)->size();
       return FourNumbers{v.x, v.y};
     },
     [](SceneObject& object, const FourNumbers& v) {
       rectangleOf(object)->setSize({v[0], v[1]});
     }},
    {"active", [](const SceneObject& object) { return FourNumbers{object.isActive() ? 1.0f : 0.0f}; },
     [](SceneObject& object, const FourNumbers& v) { object.setActive(v[0] > 0.5f); }},
};

// Calls the function with the field's typed value. Returns false for types that can't be animated.
template <class Function>
bool withValue(const Field& field, Component& component, Function function) {
  void* at = field.in(&component);
  auto is = [&]<class T>(T*) {
    if (field.type != &valueType<T>()) return false;
    function(*static_cast<T*>(at));
    return true;
  };
  // The null pointers only carry the type to try. The chain ends at the first match, so the
  // function runs once at most.
  return is((float*)nullptr) || is((Fraction*)nullptr) || is((Vector2*)nullptr) || is((Vector3*)nullptr) ||
         is((Color*)nullptr) || is((int*)nullptr) || is((bool*)nullptr);
}

const Field* fieldOf(const Type& type, std::string_view name) {
  // Goes from the type up to its bases, so a derived type's field comes before a base's of the
  // same name.
  for (const Type* at = &type; at; at = at->base)
    for (const Field& field : at->fields)
      if (field.name == name) return &field;
  return nullptr;
}

Ref<SceneObject> part(SceneObject& root, const std::string& name) {
  if (name.empty() || root.name() == name) return root;
  // What child() finds comes first; after that the search goes depth first through each child.
  if (Ref<SceneObject> child = root.child(name)) return child;
  for (const Ref<SceneObject>& child : root.children())
    if (Ref<SceneObject> found = part(*child, name)) return found;
  return nullptr;
}

FourNumbers mix(const FourNumbers& from, FourNumbers to, float weight, bool isRotation) {
  if (isRotation) {
    // A quaternion and its negative are the same rotation. A negative product means that the other
    // sign is nearer.
    float along = from[0] * to[0] + from[1] * to[1] + from[2] * to[2] + from[3] * to[3];
    float side = along < 0 ? -1.0f : 1.0f;  // take the shorter arc
    float squared = 0;
    for (int i = 0; i < 4; ++i) {
      to[i] = from[i] + (side * to[i] - from[i]) * weight;
      squared += to[i] * to[i];
    }
    // Brings the result back to length 1: halfway between two quaternions at a right angle it
    // would be about 0.71.
    float scale = squared > 0 ? 1 / std::sqrt(squared) : 0;
    for (float& number : to) number *= scale;
    return to;
  }
  for (int i = 0; i < 4; ++i) to[i] = from[i] + (to[i] - from[i]) * weight;
  return to;
}

// Samples a track. `key` caches the last key used, which is usually at or just before this time.
FourNumbers valueAt(const ClipTrack& track, float time, std::uint32_t& key, bool isRotation) {
  const auto& times = static_cast<const std::vector<float>&>(track.times);
  // The cached key helps only while time moves forward; after a wrap or rewind the search starts
  // over. The track must have a key.
  if (key >= times.size() || time < times[key]) key = 0;
  while (key + 1 < times.size() && times[key + 1] <= time) ++key;
  // Before the first key and after the last one, the nearest value holds.
  if (key + 1 >= times.size() || track.stepped || time <= times[key]) return track.values[key];
  // With keys at 0, 1 and 2, time 1.5 gives key 1 and weight 0.5. The search has passed keys with
  // equal times, so the divisor is above 0.
  float weight = (time - times[key]) / (times[key + 1] - times[key]);
  return mix(track.values[key], track.values[key + 1], eased(track.ease, weight), isRotation);
}

}  // namespace

DESCRIPTION(PoseMixer, Component)

Ref<PoseMixer> PoseMixer::of(SceneObject& object) {
  // An object's mixer is shared by those who ask for it, so that they use the same channels.
  Ref<PoseMixer> puppet = object.find<PoseMixer>();
  return puppet ? puppet : object.add<PoseMixer>();
}

bool PoseMixer::Channel::sameAs(const Channel& other) const {
  return object == other.object && value == other.value && component == other.component && field == other.field;
}

FourNumbers PoseMixer::Channel::get() const {
  if (value) return object ? value->get(*object) : FourNumbers{};
  FourNumbers numbers{};
  if (component)
    withValue(*field, *component, [&](auto& v) {
      // Single numbers and bools are converted; vectors and colours are copied whole, so they may
      // hold at most four floats.
      if constexpr (std::is_convertible_v<decltype(v), float>)
        numbers[0] = static_cast<float>(v);
      else
        std::memcpy(numbers.data(), &v, sizeof v);
    });
  return numbers;
}

void PoseMixer::Channel::set(const FourNumbers& numbers) const {
  if (value) {
    if (object) value->set(*object, numbers);
  } else if (component) {
    withValue(*field, *component, [&](auto& v) {
      using Value = std::remove_reference_t<decltype(v)>;
      // bool and int come first because they would pass the test for float as well.
      if constexpr (std::is_same_v<Value, bool>)
        v = numbers[0] > 0.5f;
      else if constexpr (std::is_same_v<Value, int>)
        v = truncated(numbers[0]);
      else if constexpr (std::is_convertible_v<Value, float>)
        v = numbers[0];
      else
        std::memcpy(static_cast<void*>(&v), numbers.data(), sizeof v);
    });
  }
}

void PoseMixer::Channel::blendTo(FourNumbers target, float weight) const {
  set(weight >= 1 ? target : mix(from, target, weight, value && value->isRotation));
}

void PoseMixer::show(const std::shared_ptr<const Clip>& clip, float time, float weight) {
  // Adds any new channels now, so the references into channels_ below stay valid.
  Binding& bound = bind(clip);
  for (std::size_t i = 0; i < bound.channels.size(); ++i) {
    if (bound.channels[i] == nothing) continue;
    Channel& channel = channels_[bound.channels[i]];
    bool isRotation = channel.value && channel.value->isRotation;
    channel.blendTo(valueAt(clip->tracks[static_cast<int>(i)], time, bound.keys[i], isRotation), weight);
    // Claims the channel for this clip, so that the loop below leaves it alone.
    channel.movedBy = clip.get();
  }
  // Set by beginCrossfade(); without a crossfade, channels of other clips keep their values.
  if (!othersLeft_) return;
  for (Channel& channel : channels_) {
    if (!channel.movedBy || channel.movedBy == clip.get()) continue;
    // If Wave moved an arm that Idle has no track for, the arm goes from `from` at weight 0 to
    // `rest` at weight 1, and is then released.
    channel.blendTo(channel.rest, weight);
    if (weight >= 1) channel.movedBy = nullptr;
  }
  othersLeft_ = weight < 1;
}

void PoseMixer::beginCrossfade() {
  rebind();
  // Takes what is seen now, so a crossfade can also begin in the middle of another one.
  for (Channel& channel : channels_) channel.from = channel.get();
  othersLeft_ = true;
}

void PoseMixer::rebind() {
  // Drops bindings with a missing track or object, to be looked up anew by the next bind(). The
  // channels stay, since other bindings hold their indices.
  std::erase_if(bindings_, [&](const Binding& bound) {
    return std::any_of(bound.channels.begin(), bound.channels.end(),
                       [&](std::uint16_t channel) { return channel == nothing || !channels_[channel].object; });
  });
}

PoseMixer::Binding& PoseMixer::bind(const std::shared_ptr<const Clip>& clip) {
  for (Binding& bound : bindings_)
    if (bound.clip == clip) return bound;
  Binding bound{clip};
  std::string missing;
  for (const ClipTrack& track : clip->tracks) {
    bound.channels.push_back(channelOf(track));
    if (bound.channels.back() == nothing)
      missing += " " + track.object + (track.object.empty() ? "" : ":") + track.value;
  }
  if (!missing.empty())
    warnOnce("the clip " + clip->name + " moves what " + object().name() + " doesn't have:" + missing);
  bound.keys.resize(bound.channels.size());
  return bindings_.emplace_back(std::move(bound));
}

std::uint16_t PoseMixer::channelOf(const ClipTrack& track) {
  Channel channel;
  channel.object = part(object(), track.object);
  if (channel.object) {
    // The Rectangle values count only on an object that has one, since their functions use it.
    for (const ObjectValue& value : objectValues)
      if (value.name == track.value && (!value.name.starts_with("Rectangle") || rectangleOf(*channel.object)))
        channel.value = &value;
    std::size_t dot = track.value.find('.');
    for (Component* component : channel.object->components()) {
      // "CanvasGroup.alpha" means the field alpha of a component whose type is named CanvasGroup.
      if (dot == std::string::npos || component->type().name != track.value.substr(0, dot)) continue;
      channel.field = fieldOf(component->type(), track.value.substr(dot + 1));
      // The empty function changes nothing; the call only tests whether the field's type can be
      // animated.
      if (channel.field && withValue(*channel.field, *component, [](auto&) {})) channel.component = component;
    }
  }
  if (!channel.value && !channel.component) return nothing;
  // Clips that move the same thing share its channel, so one can take over from another and `rest`
  // isn't read again from an animated value.
  for (std::size_t i = 0; i < channels_.size(); ++i)
    if (channels_[i].sameAs(channel)) return static_cast<std::uint16_t>(i);
  // Read before show() first writes to the channel; a clip first bound during a crossfade also
  // starts from here.
  channel.rest = channel.from = channel.get();
  channels_.push_back(channel);
  return static_cast<std::uint16_t>(channels_.size() - 1);
}

}  // namespace platform
