/*
 * Brings clips from binary models and from text into the same form, in which times[i] belongs to
 * values[i]. Clips::read() tells the two apart by the first four bytes. For text, the record
 * descriptions fill the written types, and ClipTrack::valueType() passes each track through
 * read(), which checks its keys. Tracks without keys are dropped either way, so whoever samples a
 * track can count on one key.
 */
#include "platform/motion/Clip.h"

#include "platform/drawing/Model.h"

namespace platform {

namespace {

struct WrittenTrack {
  std::string object, value;
  Ease ease = Ease::linear;
  List<List<float>> keys;
  DESCRIBED_RECORD
};
RECORD_DESCRIPTION(WrittenTrack, object, value, ease, keys)

ClipTrack read(const WrittenTrack& written, const AssetNode& node) {
  // "active" has nothing between on and off, so it switches at its keys instead of blending.
  ClipTrack track{written.object, written.value, written.ease, written.value == "active"};
  if (written.keys.empty()) node["keys"].fail("at least one key");
  for (const List<float>& key : written.keys) {
    // [0.5, -0.8, 0, 0] is the time 0.5 and three numbers. More than four wouldn't fit into
    // FourNumbers.
    if (key.count() < 2 || key.count() > 5) node["keys"].fail("a time and one to four numbers in each key");
    // Equal times pass: two keys at 0.5 make the value jump there.
    if (!track.times.empty() && key[0] < track.times.back()) node["keys"].fail("times that rise");
    track.times.add(key[0]);
    // The new entry is all zeros, so numbers that the key leaves out are 0.
    track.values.emplace_back();
    std::copy(key.begin() + 1, key.end(), track.values.back().begin());
  }
  return track;
}

struct WrittenClip {
  std::string name;
  float length = 0;
  List<ClipTrack> tracks;
  DESCRIBED_RECORD
};
RECORD_DESCRIPTION(WrittenClip, name, length, tracks)
struct WrittenClips {
  List<WrittenClip> clips;
  DESCRIBED_RECORD
};
RECORD_DESCRIPTION(WrittenClips, clips)

ClipTrack trackOf(const Model::Track& from, const Model& model) {
  // Indexed by the track's property, so the order has to follow that enum.
  static const char* values[] = {"position", "rotation", "scale"};
  ClipTrack track{model.nodes[from.node].name, values[static_cast<int>(from.property)], Ease::linear, from.stepped,
                  from.times};
  for (Vector3 v : from.vectors) track.values.push_back({v.x, v.y, v.z});
  for (Quaternion q : from.rotations) track.values.push_back({q.x, q.y, q.z, q.w});
  return track;
}

}  // namespace

ValueType ClipTrack::valueType() {
  return {"a track", [](void* at, const AssetNode& node) {
            WrittenTrack written;
            WrittenTrack::staticType().readFields(&written, node);
            *static_cast<ClipTrack*>(at) = read(written, node);
          }};
}

std::shared_ptr<const Clip> Clips::find(std::string_view name) const {
  for (const auto& clip : all)
    if (name.empty() || clip->name == name) return clip;
  return nullptr;
}

std::shared_ptr<Clips> Clips::read(const std::string& bytes, const std::string& name) {
  auto clips = std::make_shared<Clips>();
  if (bytes.starts_with("glTF")) {
    Model model = readModelAnimation({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, name);
    for (const Model::Clip& from : model.clips) {
      Clip clip{from.name, from.length};
      for (const Model::Track& track : from.tracks)
        if (!track.times.empty()) clip.tracks.add(trackOf(track, model));
      clips->all.add(std::make_shared<Clip>(std::move(clip)));
    }
    return clips;
  }
  WrittenClips written;
  WrittenClips::staticType().readFields(&written, AssetFile::parse(name, bytes)->content());
  for (WrittenClip& from : written.clips) {
    // Has to come before the loop below, since times.back() needs a key.
    std::erase_if(from.tracks, [](const ClipTrack& track) { return track.times.empty(); });  // logged as damaged
    float end = 0;
    for (const ClipTrack& track : from.tracks) end = std::max(end, track.times.back());
    // A length of 0 counts as not given: with the last key at 0.5 the clip lasts 0.5 seconds.
    float length = from.length > 0 ? from.length : end;
    clips->all.add(std::make_shared<Clip>(Clip{from.name, length, std::move(from.tracks)}));
  }
  return clips;
}

}  // namespace platform
