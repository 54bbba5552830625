// The weather: blends between presets, which drive the sky, rain and snow, lightning and their sounds.
#pragma once

#include "platform/drawing/LineRenderer.h"
#include "platform/sound/SoundSource.h"

namespace platform {

// Values are from 0 to 1 unless stated.
struct WeatherPreset {
  std::string name;
  float clouds = 0.3f;     // cover of cumulus clouds
  float overcast = 0;      // cover of the grey ceiling
  float fog = 0;           // 1 gives the distances of Weather::fog
  float visibility = 750;  // metres, without fog
  float rain = 0, snow = 0;
  float wet = 0, snowCover = 0;  // on the ground
  float wind = 0.4f;
  float lightning = 0;  // strikes a minute
  DESCRIBED_RECORD
};

// Fog between two distances from the camera.
struct Fog {
  bool on = false;  // forces fog, whatever the preset
  float start = 0, end = 110;
  DESCRIBED_RECORD
};

ENUM(Season, spring, summer, autumn, winter)

class Weather : public Component {
 public:
  List<WeatherPreset> presets;
  int startPreset = 0;
  float changeTime = 25;           // seconds per transition
  Season season = Season::summer;  // colours the leaves
  List<Color> leafColors;          // a tint per season
  Fog fog;

  Ref<SoundSource> rainSound, windSound;  // their volumes follow the rain and the wind
  Ref<LineRenderer> bolt;                 // what one sees of a strike
  List<Asset<SoundClip>> thunder;         // from near to far
  float volume = 1;                       // of rain, wind and thunder

  // The active one that was enabled last, or null.
  static Ref<Weather> current();

  // Start a transition to a preset, by index or by value.
  void change(int preset);
  void changeTo(const WeatherPreset& preset);
  // Jumps to the end of the transition.
  void finishChange();
  // Raised in the next update after a change, so a handler may change the weather again.
  Event<WeatherPreset> changed;

  // The target preset, and the current blend.
  const WeatherPreset& preset() const { return to_; }
  const WeatherPreset& now() const { return now_; }

  Color leafColor() const;  // of this season

  // Triggers lightning at a distance in metres. The thunder follows with the delay of sound.
  void strike(float distance);
  Event<float> struck;
  float flash() const;  // the lightning's current brightness, 0 to 1

  DESCRIBED(Weather)

 protected:
  void onCreated() override;
  void onEnabled() override;
  void onDisabled() override;
  void onFrame() override;

 private:
  void updateTransition();
  void updateLightning();
  void drawBolt();
  Sequence Thunder(float distance);

  WeatherPreset from_, to_, now_;
  float secondsLeft_ = 0;  // of the transition
  bool changePending_ = false;
  float openness_ = 1;  // how loud rain and wind are where the camera is; less under a roof
  float sinceStrike_ = 100, strength_ = 0;
};

}  // namespace platform
