// The weather: a list of presets, one of which rules. It tells the sky how it looks, makes it rain or snow around the
// camera, lets lightning strike and plays the sounds to it.
#pragma once

#include "platform/drawing/LineRenderer.h"
#include "platform/sound/SoundSource.h"

namespace platform {

// Amounts from 0 to 1 where nothing else is said.
struct WeatherPreset {
  std::string name;
  float clouds = 0.3f;     // how much of the sky single clouds take
  float overcast = 0;      // how closed the grey above them is
  float fog = 0;           // as thick as Weather::fog says
  float visibility = 750;  // metres, without fog
  float rain = 0, snow = 0;
  float wet = 0, snowCover = 0;  // what lies on the ground
  float wind = 0.4f;
  float lightning = 0;  // strikes a minute
  DESCRIBED_RECORD
};

// Even fog between two distances from the camera.
struct Fog {
  bool on = false;  // also when the preset has none
  float start = 0, end = 110;
  DESCRIBED_RECORD
};

ENUM(Season, spring, summer, autumn, winter)

class Weather : public Component {
 public:
  List<WeatherPreset> presets;
  int startPreset = 0;
  float changeTime = 25;           // seconds that a change takes; 0: at once
  Season season = Season::summer;  // colours the leaves
  List<Color> leafColors;          // what each season does to the leaves
  Fog fog;

  Ref<SoundSource> rainSound, windSound;  // as loud as it rains and blows
  Ref<LineRenderer> bolt;                 // what one sees of a strike
  List<Asset<SoundClip>> thunder;         // from near to far

  // The one that was switched on last; none when there is none.
  static Ref<Weather> current();

  // By its number among the presets, or any other.
  void change(int preset);
  void changeTo(const WeatherPreset& preset);
  // What is on its way is there now.
  void finishChange();
  // In a later step than the change, so a handler may well change the weather again.
  Event<WeatherPreset> changed;

  // What it was last told to be, and how it is at this moment.
  const WeatherPreset& preset() const { return to_; }
  const WeatherPreset& now() const { return now_; }

  Color leafColor() const;  // of this season

  // A strike, by its distance in metres; its thunder comes after the time that sound needs.
  void strike(float distance);
  Event<float> struck;
  float flash() const;  // how much lightning lights the scene now

  DESCRIBED(Weather)

 protected:
  void onCreated() override;
  void onEnabled() override;
  void onDisabled() override;
  void onFrame() override;

 private:
  void goOnChanging();
  void goOnThundering();
  void drawBolt();
  Sequence Thunder(float distance);

  WeatherPreset from_, to_, now_;
  float left_ = 0;  // seconds of the change
  bool untold_ = false;
  float sinceStrike_ = 100, strength_ = 0;
};

}  // namespace platform
