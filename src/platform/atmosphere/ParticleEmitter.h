// A particle system: smoke, dust, sparks, petals. It is also simulated without a display. Ready-made ones are in
// assets/templates/effects/: spawn("effects/diesel-smoke", chimney).
#pragma once

#include "platform/basics/Random.h"
#include "platform/drawing/Renderer.h"

namespace platform {

namespace drawing {
class InstancedMesh;
}

struct ParticleBurst {
  float time = 0;  // seconds after the start of each loop
  int count = 10;
  DESCRIBED_RECORD
};

// puff: a soft sunlit ball; glow: emissive; streak: stretched along its velocity; scrap: a tumbling leaf.
ENUM(ParticleShape, puff, glow, streak, scrap)

class ParticleEmitter : public Renderer {
 public:
  ParticleEmitter();
  ~ParticleEmitter() override;

  // Emission.
  float rate = 10;  // per second
  List<ParticleBurst> bursts;
  int maxParticles = 200;  // 10,000 at most
  float duration = 5;      // of one loop, in seconds
  bool loops = true, playsWhenShown = true;

  // Initial values. Each pair is a random range; particles leave along the object's up axis.
  Vector3 area;       // half extents of the emitter's box
  float spread = 15;  // the cone's half angle in degrees; 180 is all directions
  Vector2 lifetime{2, 3}, speed{1, 2}, size{0.3f, 0.5f}, spin{-30, 30};
  float sizeMultiplier = 1;
  List<Color> startColors;  // each particle picks one

  // Over the lifetime. The colours and sizes are evenly spaced keys.
  List<Color> colors;  // multiply the start colour
  List<float> sizes;
  float gravity = 0;    // a factor on gravity; negative rises
  float drag = 0;       // per second
  float wind = 0;       // how much the wind carries it, 0 to 1
  float wander = 0;     // strength of a random walk, in metres a second
  float floor = -1000;  // relative to the object; particles come to rest there

  ParticleShape shape = ParticleShape::puff;
  bool additive = false;    // additive instead of alpha blending
  bool localSpace = false;  // particles move with the object
  float stretch = 0.03f;    // a streak's length, in seconds of its velocity
  float clearView = 0;      // nearer to the camera than this, particles fade

  // These also apply to the emitters below this one.
  void play();
  void stop();  // existing particles live on
  // An emitter that doesn't loop stops when its last particle has died.
  bool isPlaying() const { return playing_; }
  int count() const { return int(particles_.size()); }

  Box worldBounds() const override { return bounds_; }

  DESCRIBED(ParticleEmitter)

 protected:
  void onEnabled() override;
  void onDisabled() override;
  void onFrame() override;

 private:
  struct Particle {
    Vector3 position, velocity;
    float age = 0, life = 1, size = 1, angle = 0, spin = 0;
    Color color;
  };

  void move(float seconds);
  void emit(float seconds);
  int capacityLeft() const;
  void add(Vector3 origin, float age);
  void draw(const drawing::View& view, drawing::DrawQueue& queue) override;

  std::vector<Particle> particles_;  // the oldest first
  Random random_;
  bool playing_ = false;
  float time_ = 0, pending_ = 0;
  Vector3 lastPosition_;
  Box bounds_;
  std::unique_ptr<drawing::InstancedMesh> quads_;
};

}  // namespace platform
