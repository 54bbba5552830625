/*
 * Simulates particles on the CPU and draws them as instanced quads. Each frame ages and moves the
 * existing particles, then emits new ones, then recomputes the bounds that draw() uses for
 * culling. Particles live in world coordinates, or in the object's own when localSpace is set, and
 * move(), add(), onFrame() and draw() must all agree on that. Stopping ends only the emission; the
 * particles go on until their life is over.
 */
#include "platform/atmosphere/ParticleEmitter.h"

#include "platform/basics/WorldScale.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/batching/InstancedMeshInternal.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"

namespace platform {
namespace {

constexpr float gravityAcceleration = 9.81f * unitsPerTrueMetre;
constexpr Vector3 windVelocity{1.6f, 0, 0.7f};  // metres a second in a wind of 1

// Interpolates between values that are evenly spaced over a particle's lifetime.
template <class T>
T overLifetime(const List<T>& values, float fraction, T otherwise) {
  if (values.empty()) return otherwise;
  // With three values and a fraction of 0.75 the position is 1.5, halfway between the second and
  // the third. At 1 the index is held at the last pair, so i + 1 stays within the list.
  const float position = clamp01(fraction) * float(values.count() - 1);
  const int i = std::min(int(position), std::max(values.count() - 2, 0));
  return values.count() == 1 ? values[0] : blend(values[i], values[i + 1], position - float(i));
}

}  // namespace

RECORD_DESCRIPTION(ParticleBurst, time, count)
DESCRIPTION(ParticleEmitter, Renderer, rate, bursts, maxParticles, duration, loops, playsWhenShown, area, spread,
            lifetime, speed, size, spin, sizeMultiplier, startColors, colors, sizes, gravity, drag, wind, wander, floor,
            shape, additive, localSpace, stretch, clearView, play, stop)

ParticleEmitter::ParticleEmitter() {
  // Each emitter takes the next seed, so that emitters with equal settings don't move in step.
  static std::uint64_t number = 0;
  random_.seed(++number);
  castsShadow = false;
}
ParticleEmitter::~ParticleEmitter() = default;

void ParticleEmitter::onEnabled() {
  Renderer::onEnabled();
  if (materials.empty()) setMaterial(Material::shared("particle"));
  if (playsWhenShown) play();
}

void ParticleEmitter::onDisabled() {
  Renderer::onDisabled();
  playing_ = false;
  particles_.clear();
}

void ParticleEmitter::play() {
  for (const Ref<ParticleEmitter>& emitter : object().findAllBelow<ParticleEmitter>()) {
    // A running emitter is not restarted.
    if (emitter->playing_) continue;
    emitter->playing_ = true;
    emitter->time_ = emitter->pending_ = 0;
    // Otherwise the first particles would be strewn from wherever the emitter was last.
    emitter->lastPosition_ = emitter->object().position();
  }
}

void ParticleEmitter::stop() {
  for (const Ref<ParticleEmitter>& emitter : object().findAllBelow<ParticleEmitter>(Among::all))
    emitter->playing_ = false;
}

void ParticleEmitter::onFrame() {
  const float seconds = frameTime();
  // Moving comes first because add() already advances new particles by their age. lastPosition_ is
  // updated after emit(), which needs the previous one.
  move(seconds);
  if (playing_) emit(seconds);
  lastPosition_ = object().position();

  bounds_ = {};
  float largest = 0;
  for (const Particle& particle : particles_) {
    bounds_.add(particle.position);
    largest = std::max(largest, particle.size);
  }
  if (bounds_.empty()) return;
  for (float size : sizes) largest = std::max(largest, largest * size);
  if (localSpace) bounds_ = object().world() * bounds_;
  // Positions are centres, so the box grows by a particle's size on each side.
  bounds_ = {bounds_.min - Vector3{largest, largest, largest}, bounds_.max + Vector3{largest, largest, largest}};
}

void ParticleEmitter::move(float seconds) {
  const Vector3 air = windVelocity * (wind * sceneLighting().wind);
  // The share of the velocity relative to the air that is left after this step. Being exponential,
  // it gives the same result for two short frames as for one long one.
  const float retained = std::exp(-drag * seconds);
  const float ground = (localSpace ? 0 : object().position().y) + floor;
  for (Particle& particle : particles_) {
    particle.age += seconds;
    particle.velocity.y -= gravity * gravityAcceleration * seconds;
    // Drag pulls the velocity towards the wind's.
    particle.velocity = air + (particle.velocity - air) * retained;
    // Random steps add up by their squares, so the square root keeps the spread independent of the
    // frame rate.
    if (wander > 0) particle.velocity += random_.insideSphere() * (wander * std::sqrt(seconds));
    particle.position += particle.velocity * seconds;
    particle.angle += particle.spin * seconds;
    if (particle.position.y > ground) continue;
    particle.position.y = ground;
    particle.velocity = {};
    particle.spin = 0;
  }
  std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });
}

void ParticleEmitter::emit(float seconds) {
  const float before = time_;
  time_ += seconds;
  // Judged by the time before this frame, so the frame that crosses the end still emits. After
  // that it counts as playing until no particle is left.
  const bool over = !loops && before >= duration;
  if (over) {
    playing_ = !particles_.empty();
    return;
  }
  // New particles are spread along this frame's movement, or a fast train's smoke would come in separate puffs.
  pending_ = std::min(pending_ + std::max(rate, 0.0f) * seconds, float(capacityLeft() + 1));
  // The oldest comes first. With 2.5 pending, the first particle starts at the last position with
  // the whole frame as its age, the second at 0.6 of both, and 0.5 is carried over.
  for (const float all = pending_; pending_ >= 1; pending_ -= 1)
    add(blend(object().position(), lastPosition_, pending_ / std::max(all, 1.0f)),
        seconds * pending_ / std::max(all, 1.0f));
  // The start is included and the end is not, so a burst on the border of two frames fires once,
  // and one at time 0 fires in the first frame.
  for (const ParticleBurst& burst : bursts)
    if (burst.time >= before && burst.time < time_)
      for (int left = std::min(burst.count, capacityLeft()); left > 0; --left) add(object().position(), 0);
  // Starting again at exactly 0, without the excess, lets a burst at time 0 fire in each loop.
  if (loops && time_ >= duration) time_ = 0;
}

int ParticleEmitter::capacityLeft() const {
  constexpr int limit = 10000;
  // The outer limit matters when maxParticles is lowered while more are alive: 200 allowed and 250
  // alive gives 0, not -50.
  return std::max(std::clamp(maxParticles, 0, limit) - count(), 0);
}

void ParticleEmitter::add(Vector3 origin, float age) {
  if (capacityLeft() == 0) return;
  Particle particle;
  particle.age = age;
  // The minimum keeps the division by life in draw() valid.
  particle.life = std::max(random_.real(lifetime.x, lifetime.y), 0.01f);
  particle.size = random_.real(size.x, size.y) * sizeMultiplier;
  particle.angle = random_.real(0, 360);
  particle.spin = random_.real(spin.x, spin.y);
  if (!startColors.empty()) particle.color = random_.pick(startColors);
  // The square root spreads directions evenly over the cone instead of crowding them at its axis:
  // a draw of 0.25 with a spread of 15 gives 7.5 degrees.
  const float aside = spread * std::sqrt(random_.real());
  const Vector3 velocity = rotationOf({aside, random_.real(0, 360), 0}) * Vector3{0, random_.real(speed.x, speed.y), 0};
  const Vector3 start{random_.real(-area.x, area.x), random_.real(-area.y, area.y), random_.real(-area.z, area.z)};
  // In local space the object's rotation and position are left out here, since draw() applies them
  // through the transform.
  const Quaternion rotation = localSpace ? Quaternion{} : object().rotation();
  particle.velocity = rotation * velocity;
  particle.position = (localSpace ? Vector3{} : origin) + rotation * start + particle.velocity * age;
  particles_.push_back(particle);
}

// Drawing -------------------------------------------------------------------------------------------------------------

namespace {

constexpr const char* particleVertex =
#include "platform/atmosphere/shaders/particle.vert"
    ;
constexpr const char* particleFragment =
#include "platform/atmosphere/shaders/particle.frag"
    ;

// The layout must match the three four-float fields that draw() gives to InstancedMesh.
struct ParticleInstance {
  Ogre::Vector4 positionAndSize, streakAndAngle;
  Color color;
};

drawing::Shader shaderFor(ParticleShape shape, bool additive) {
  // Indexed by the shape, so the order must be that of ParticleShape.
  static constexpr const char* defines[] = {"PUFF", "GLOW", "STREAK", "SCRAP"};
  drawing::Shader shader{"particle", particleVertex, particleFragment, {defines[int(shape)]}};
  if (additive) shader.defines.push_back("ADDITIVE");
  return shader;
}

const Ogre::MaterialPtr& materialFor(ParticleShape shape, bool additive) {
  return drawing::blendedMaterial(shaderFor(shape, additive), additive ? Ogre::SBT_ADD : Ogre::SBT_TRANSPARENT_ALPHA);
}

}  // namespace

// Every shape with both kinds of blending, built by the same shaderFor() that drawing uses.
std::vector<drawing::Shader> drawing::particleShaders() {
  std::vector<Shader> shaders;
  for (const ParticleShape shape : allOf<ParticleShape>())
    for (const bool additive : {false, true}) shaders.push_back(shaderFor(shape, additive));
  return shaders;
}

void ParticleEmitter::draw(const drawing::View& view, drawing::DrawQueue& queue) {
  using namespace drawing;
  if (particles_.empty() || !material() || !view.sees(bounds_)) return;
  const Color tint = material()->color();
  const Matrix transform = localSpace ? toRenderSpace(object()) : toRenderSpace(Matrix());
  // The eye is converted too, because the fade below compares it with positions in render space.
  const Vector3 eye = toRenderSpace(view.eye);
  std::vector<ParticleInstance> instances;
  instances.reserve(particles_.size());
  for (const Particle& particle : particles_) {
    const float fraction = particle.age / particle.life;
    const Vector3 position = transform.point(particle.position);
    Color color = overLifetime(colors, fraction, Color{}) * particle.color * tint;
    // With a clearView of 2, a particle 0.5 away keeps a quarter of its alpha.
    if (clearView > 0) color.a *= clamp01(distance(position, eye) / clearView);
    instances.push_back({toOgre(position, particle.size * overLifetime(sizes, fraction, 1.0f)),
                         toOgre(transform.direction(particle.velocity) * stretch, particle.angle * toRadians), color});
  }
  // Made at the first draw, so an emitter that is only simulated never creates it.
  if (!quads_) quads_ = std::make_unique<InstancedMesh>(InstancedMesh::quad(), std::vector(3, Ogre::VET_FLOAT4));
  quads_->draw(queue, instances, materialFor(shape, additive), material()->drawOrder(),
               distance(view.eye, bounds_.centre()));
}

}  // namespace platform
