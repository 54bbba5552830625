// Many small things that come out of a place and drift away: smoke, dust, sparks, petals. They run without a display
// too. Ready ones stand in assets/templates/effects/: spawn("effects/diesel-smoke", chimney).
#pragma once

#include "platform/basics/Random.h"
#include "platform/drawing/Renderer.h"

namespace platform {

class InstancedMesh;

struct ParticleBurst {
  float time = 0;  // seconds after the start of each round
  int count = 10;
  DESCRIBED_RECORD
};

// puff: soft balls that the sun lights; glow: light itself; streak: drawn out along its way; scrap: a tumbling leaf.
ENUM(ParticleShape, puff, glow, streak, scrap)

class ParticleEmitter : public Renderer {
 public:
  ParticleEmitter();
  ~ParticleEmitter() override;

  // How many.
  float rate = 10;  // a second
  List<ParticleBurst> bursts;
  int maxParticles = 200;  // 10,000 at most
  float duration = 5;      // of a round, in seconds
  bool loops = true, playsWhenShown = true;

  // How each one begins: between two values, along the object's up.
  Vector3 area;       // in which they appear, around the object's place
  float spread = 15;  // degrees to each side of up; 180 is everywhere
  Vector2 lifetime{2, 3}, speed{1, 2}, size{0.3f, 0.5f}, spin{-30, 30};
  float sizeMultiplier = 1;
  List<Color> startColors;  // each has one of them

  // What becomes of it. Colours and sizes are spread evenly over its life.
  List<Color> colors;  // times the one that it started with
  List<float> sizes;
  float gravity = 0;    // 1: falls like a stone; below 0: rises
  float drag = 0;       // how much of its speed it loses in a second
  float wind = 0;       // how much the wind carries it, 0 to 1
  float wander = 0;     // metres a second that it strays by itself
  float floor = -1000;  // height below the object's own at which it comes to rest

  ParticleShape shape = ParticleShape::puff;
  bool additive = false;    // light that adds up; otherwise they cover what is behind
  bool localSpace = false;  // they move with the object instead of staying behind
  float stretch = 0.03f;    // seconds of its way that a streak is long

  // With all emitters below this one.
  void play();
  void stop();  // no new ones; those that are there live on
  // Between play and stop; one that doesn't loop ends by itself with its last particle.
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
    Vector3 place, way;
    float age = 0, life = 1, size = 1, turn = 0, spin = 0;
    Color color;
  };

  void move(float seconds);
  void emit(float seconds);
  int room() const;  // for how many more
  void add(Vector3 origin, float age);
  void draw(const drawing::View& view, drawing::DrawQueue& queue) override;

  std::vector<Particle> particles_;  // the oldest first
  Random random_;
  bool playing_ = false;
  float time_ = 0, owed_ = 0;
  Vector3 formerPlace_;
  Box bounds_;
  std::unique_ptr<InstancedMesh> drawn_;
};

}  // namespace platform
