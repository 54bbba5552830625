/*
 * Decodes Ogg Vorbis data held in memory and hands out 16-bit frames from any position. read()
 * checks the data and leaves the stream closed; copyFrames() then splits a request into parts that
 * copyPart() serves from the cache or decodes. The stream and the cache are shared by all players
 * of a clip, so copyFrames() holds the mutex for the whole request.
 */
#include "platform/sound/SoundClip.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <utility>

#include "platform/basics/Error.h"

namespace platform {

namespace {

// Up to this length the cache stays small: 10 s of stereo at 48000 frames per second take 1.92 MB.
constexpr double longestKept = 10;  // seconds

}  // namespace

// Feeds libvorbisfile from bytes through the callbacks take, seek and tell. It can't be copied,
// because the open stream holds a pointer to this object.
struct SoundClip::Decoder {
  std::string bytes;
  std::size_t place = 0;
  OggVorbis_File file{};
  bool isOpen = false;
  bool broken = false;  // libvorbis can crash if it is used again after an error

  explicit Decoder(const std::string& content) : bytes(content) {}
  ~Decoder() { close(); }
  Decoder(const Decoder&) = delete;

  // An open stream takes 100 kB, several times the file, so it is open only while the clip has to be decoded.
  void open() {
    if (isOpen || broken) return;
    place = 0;
    isOpen = ov_open_callbacks(this, &file, nullptr, 0, {take, seek, nullptr, tell}) == 0;
    broken = !isOpen;
  }
  void close() {
    if (isOpen) {
      isOpen = false;
      ov_clear(&file);
    }
  }

  // Returns the bytes decoded: 0 at the end, and after any error.
  long decode(std::int16_t* to, std::size_t count) {
    if (broken) return 0;
    int section = 0;
    long bytes = OV_HOLE;  // a gap that the decoder skipped
    while (bytes == OV_HOLE)
      bytes = ov_read(&file, reinterpret_cast<char*>(to), static_cast<int>(count * 2), 0, 2, 1, &section);
    broken = bytes < 0;
    return std::max(bytes, 0l);
  }
  void goTo(std::int64_t frame) {
    // Playback in sequence is already at the right frame and is spared the seek.
    if (!broken && ov_pcm_tell(&file) != frame) broken = ov_pcm_seek(&file, frame) != 0;
  }

  static std::size_t take(void* to, std::size_t size, std::size_t count, void* self) {
    Decoder& packed = *static_cast<Decoder*>(self);
    std::size_t length = std::min(size * count, packed.bytes.size() - packed.place);
    std::memcpy(to, packed.bytes.data() + packed.place, length);
    packed.place += length;
    return size ? length / size : 0;
  }
  static int seek(void* self, ogg_int64_t offset, int whence) {
    Decoder& packed = *static_cast<Decoder*>(self);
    auto size = static_cast<ogg_int64_t>(packed.bytes.size());
    ogg_int64_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? static_cast<ogg_int64_t>(packed.place) : size;
    // Refusing targets outside the data keeps place at most the size, so the subtraction in take()
    // can't wrap around.
    if (from + offset < 0 || from + offset > size) return -1;
    packed.place = static_cast<std::size_t>(from + offset);
    return 0;
  }
  static long tell(void* self) { return static_cast<long>(static_cast<Decoder*>(self)->place); }
};

std::shared_ptr<SoundClip> SoundClip::read(const std::string& bytes, const std::string& name) {
  auto packed = std::make_unique<Decoder>(bytes);
  packed->open();
  if (!packed->isOpen) throw Error(name + " is no Ogg Vorbis sound, or damaged");
  const vorbis_info* info = ov_info(&packed->file, -1);
  ogg_int64_t frames = ov_pcm_total(&packed->file, -1);
  // The rest of the class relies on this: channels_, rate_ and frames_ are divisors, and a second
  // chained stream could change channels or rate midway.
  if (ov_streams(&packed->file) != 1 || info->channels > 2 || info->rate < 1000 || info->rate > 192000 || frames <= 0)
    throw Error(name + " is damaged, or not one sound of one or two channels");
  std::int16_t first[64];
  if (packed->decode(first, 64) == 0) throw Error(name + " is damaged");

  std::shared_ptr<SoundClip> clip(new SoundClip);
  clip->name_ = std::filesystem::path(name).stem().string();
  clip->channels_ = info->channels;
  clip->rate_ = static_cast<int>(info->rate);
  clip->frames_ = frames;
  packed->close();
  clip->decoder_ = std::move(packed);
  return clip;
}

SoundClip::~SoundClip() = default;

void SoundClip::copyFrames(std::int64_t from, std::span<std::int16_t> to, bool loop) {
  std::lock_guard lock(mutex_);
  while (!to.empty()) {
    // In a clip of 100 frames, 20 frames from 90 come as 10 up to the end and, after the wrap to
    // 0, 10 more; without loop the second round finds a count of 0 and writes silence.
    if (loop) from %= frames_;
    std::int64_t count = std::min(frames_ - from, static_cast<std::int64_t>(to.size()) / channels_);
    if (count <= 0) {
      std::fill(to.begin(), to.end(), std::int16_t(0));
      return;
    }
    count = copyPart(from, to.first(static_cast<std::size_t>(count * channels_)));
    from += count;
    to = to.subspan(static_cast<std::size_t>(count * channels_));
  }
}

// Copies from the cache, or decodes. Returns the number of frames.
std::int64_t SoundClip::copyPart(std::int64_t from, std::span<std::int16_t> to) {
  std::int64_t known = static_cast<std::int64_t>(samples_.size()) / channels_;
  if (from < known) {
    auto count = std::min(static_cast<std::int64_t>(to.size()), (known - from) * channels_);
    std::copy_n(samples_.begin() + from * channels_, count, to.begin());
    return count / channels_;
  }
  decode(from, to);
  // The cache is a gapless run from frame 0, so only a part that starts right at its end may be
  // appended. With 1000 frames cached, a request for 900 to 1100 copies 100, and the next round
  // decodes from 1000 and appends.
  if (from == known && length() <= longestKept) {
    samples_.reserve(static_cast<std::size_t>(frames_ * channels_));
    samples_.insert(samples_.end(), to.begin(), to.end());
  }
  const bool isAllCached = std::ssize(samples_) == frames_ * channels_;
  if (isAllCached) decoder_->close();
  return static_cast<std::int64_t>(to.size()) / channels_;
}

// Damaged parts decode as silence.
void SoundClip::decode(std::int64_t from, std::span<std::int16_t> to) {
  decoder_->open();
  decoder_->goTo(from);
  while (!to.empty()) {
    // One call may give less than asked for.
    long bytes = decoder_->decode(to.data(), to.size());
    if (bytes == 0) break;
    to = to.subspan(static_cast<std::size_t>(bytes) / 2);
  }
  std::fill(to.begin(), to.end(), std::int16_t(0));
}

}  // namespace platform
