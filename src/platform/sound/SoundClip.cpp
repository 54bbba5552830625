#include "platform/sound/SoundClip.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <filesystem>

#include "platform/basics/Error.h"

namespace platform {

namespace {

constexpr double longestUnpacked = 5;  // seconds; unpacking that much takes less than a frame

}  // namespace

struct SoundClip::Packed {
  std::string bytes;
  std::size_t place = 0;
  OggVorbis_File file{};
  bool open = false;

  explicit Packed(const std::string& content) : bytes(content) {
    ov_callbacks calls{take, seek, nullptr, tell};
    open = ov_open_callbacks(this, &file, nullptr, 0, calls) == 0;
  }
  ~Packed() {
    if (open) ov_clear(&file);
  }
  Packed(const Packed&) = delete;

  static std::size_t take(void* to, std::size_t size, std::size_t count, void* self) {
    Packed& packed = *static_cast<Packed*>(self);
    std::size_t length = std::min(size * count, packed.bytes.size() - packed.place);
    std::memcpy(to, packed.bytes.data() + packed.place, length);
    packed.place += length;
    return size ? length / size : 0;
  }
  static int seek(void* self, ogg_int64_t offset, int whence) {
    Packed& packed = *static_cast<Packed*>(self);
    auto size = static_cast<ogg_int64_t>(packed.bytes.size());
    ogg_int64_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? static_cast<ogg_int64_t>(packed.place) : size;
    if (from + offset < 0 || from + offset > size) return -1;
    packed.place = static_cast<std::size_t>(from + offset);
    return 0;
  }
  static long tell(void* self) { return static_cast<long>(static_cast<Packed*>(self)->place); }
};

std::shared_ptr<SoundClip> SoundClip::read(const std::string& bytes, const std::string& name) {
  auto packed = std::make_unique<Packed>(bytes);
  if (!packed->open) throw Error(name + " is no Ogg Vorbis sound, or damaged");
  const vorbis_info* info = ov_info(&packed->file, -1);
  ogg_int64_t frames = ov_pcm_total(&packed->file, -1);
  if (ov_streams(&packed->file) != 1 || info->channels > 2 || info->rate < 1000 || info->rate > 192000 || frames <= 0)
    throw Error(name + " is damaged, or not one sound of one or two channels");

  std::shared_ptr<SoundClip> clip(new SoundClip);
  clip->name_ = std::filesystem::path(name).stem().string();
  clip->channels_ = info->channels;
  clip->rate_ = static_cast<int>(info->rate);
  clip->frames_ = frames;
  clip->packed_ = std::move(packed);
  return clip;
}

SoundClip::~SoundClip() = default;

void SoundClip::copyFrames(std::int64_t from, std::span<std::int16_t> to, bool loop) {
  while (!to.empty()) {
    if (loop) from %= frames_;
    std::int64_t left = std::max<std::int64_t>(frames_ - from, 0) * channels_;
    auto part = to.first(static_cast<std::size_t>(std::min<std::int64_t>(left, static_cast<std::int64_t>(to.size()))));
    if (part.empty()) {
      std::fill(to.begin(), to.end(), std::int16_t(0));
      return;
    }
    if (length() > longestUnpacked) {
      unpack(from, part);
    } else {
      if (samples_.empty()) {
        samples_.resize(static_cast<std::size_t>(frames_ * channels_));
        unpack(0, samples_);
        packed_.reset();
      }
      std::copy_n(samples_.begin() + from * channels_, part.size(), part.begin());
    }
    from += static_cast<std::int64_t>(part.size()) / channels_;
    to = to.subspan(part.size());
  }
}

// What is damaged in the middle becomes silence.
void SoundClip::unpack(std::int64_t from, std::span<std::int16_t> to) {
  OggVorbis_File& file = packed_->file;
  if (ov_pcm_tell(&file) != from) ov_pcm_seek(&file, from);
  std::size_t done = 0;
  while (done < to.size()) {
    int section = 0;
    long bytes = ov_read(&file, reinterpret_cast<char*>(to.data() + done), static_cast<int>((to.size() - done) * 2), 0,
                         2, 1, &section);
    if (bytes == OV_HOLE) continue;
    if (bytes <= 0) break;
    done += static_cast<std::size_t>(bytes) / 2;
  }
  std::fill(to.begin() + static_cast<long>(done), to.end(), std::int16_t(0));
}

}  // namespace platform
