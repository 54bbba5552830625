#include "platform/atmosphere/ParticleEmitter.h"

#include "platform/atmosphere/InstancedMeshInternal.h"
#include "platform/basics/WorldScale.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/ShadersInternal.h"

namespace platform {
namespace {

constexpr float weight = 9.81f * unitsPerTrueMetre;
constexpr Vector3 windWay{1.6f, 0, 0.7f};  // metres a second in a wind of 1

// The value at this share of a life; a list's values are spread evenly over it.
template <class T>
T along(const List<T>& values, float share, T otherwise) {
  if (values.empty()) return otherwise;
  const float place = clamp01(share) * float(values.count() - 1);
  const int i = std::min(int(place), std::max(values.count() - 2, 0));
  return values.count() == 1 ? values[0] : blend(values[i], values[i + 1], place - float(i));
}

}  // namespace

RECORD_DESCRIPTION(ParticleBurst, time, count)
DESCRIPTION(ParticleEmitter, Renderer, rate, bursts, maxParticles, duration, loops, playsWhenShown, area, spread,
            lifetime, speed, size, spin, sizeMultiplier, startColors, colors, sizes, gravity, drag, wind, wander, floor,
            shape, additive, localSpace, stretch, play, stop)

ParticleEmitter::ParticleEmitter() {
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
    if (emitter->playing_) continue;
    emitter->playing_ = true;
    emitter->time_ = emitter->owed_ = 0;
    emitter->formerPlace_ = emitter->object().position();
  }
}

void ParticleEmitter::stop() {
  for (const Ref<ParticleEmitter>& emitter : object().findAllBelow<ParticleEmitter>(Among::all))
    emitter->playing_ = false;
}

void ParticleEmitter::onFrame() {
  const float seconds = frameTime();
  move(seconds);
  if (playing_) emit(seconds);
  formerPlace_ = object().position();

  bounds_ = {};
  float largest = 0;
  for (const Particle& particle : particles_) {
    bounds_.add(particle.place);
    largest = std::max(largest, particle.size);
  }
  if (bounds_.empty()) return;
  for (float size : sizes) largest = std::max(largest, largest * size);
  if (localSpace) bounds_ = object().world() * bounds_;
  bounds_ = {bounds_.min - Vector3{largest, largest, largest}, bounds_.max + Vector3{largest, largest, largest}};
}

void ParticleEmitter::move(float seconds) {
  const Vector3 air = windWay * (wind * sceneLighting().wind);
  const float kept = std::exp(-drag * seconds);
  const float ground = (localSpace ? 0 : object().position().y) + floor;
  for (Particle& particle : particles_) {
    particle.age += seconds;
    particle.way.y -= gravity * weight * seconds;
    // Drag takes it to the speed of the air around it.
    particle.way = air + (particle.way - air) * kept;
    if (wander > 0) particle.way += random_.insideSphere() * (wander * std::sqrt(seconds));
    particle.place += particle.way * seconds;
    particle.turn += particle.spin * seconds;
    if (particle.place.y > ground) continue;
    particle.place.y = ground;
    particle.way = {};
    particle.spin = 0;
  }
  std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });
}

void ParticleEmitter::emit(float seconds) {
  const float before = time_;
  time_ += seconds;
  const bool over = !loops && before >= duration;
  if (over) {
    playing_ = !particles_.empty();
    return;
  }
  // Spread over the way that the object went in this frame, or fast trains would puff in clouds.
  owed_ = std::min(owed_ + std::max(rate, 0.0f) * seconds, float(room() + 1));
  for (const float all = owed_; owed_ >= 1; owed_ -= 1)
    add(blend(object().position(), formerPlace_, owed_ / std::max(all, 1.0f)), seconds * owed_ / std::max(all, 1.0f));
  for (const ParticleBurst& burst : bursts)
    if (burst.time >= before && burst.time < time_)
      for (int left = std::min(burst.count, room()); left > 0; --left) add(object().position(), 0);
  if (loops && time_ >= duration) time_ = 0;
}

int ParticleEmitter::room() const {
  constexpr int bearable = 10000;
  return std::max(std::clamp(maxParticles, 0, bearable) - count(), 0);
}

void ParticleEmitter::add(Vector3 origin, float age) {
  if (room() == 0) return;
  Particle particle;
  particle.age = age;
  particle.life = std::max(random_.real(lifetime.x, lifetime.y), 0.01f);
  particle.size = random_.real(size.x, size.y) * sizeMultiplier;
  particle.turn = random_.real(0, 360);
  particle.spin = random_.real(spin.x, spin.y);
  if (!startColors.empty()) particle.color = random_.pick(startColors);
  const float aside = spread * std::sqrt(random_.real());
  const Vector3 way = rotationOf({aside, random_.real(0, 360), 0}) * Vector3{0, random_.real(speed.x, speed.y), 0};
  const Vector3 start{random_.real(-area.x, area.x), random_.real(-area.y, area.y), random_.real(-area.z, area.z)};
  const Quaternion rotation = localSpace ? Quaternion{} : object().rotation();
  particle.way = rotation * way;
  particle.place = (localSpace ? Vector3{} : origin) + rotation * start + particle.way * age;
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

// What the card needs of each one. OGRE's z points backwards.
struct Drawn {
  float place[3], size;
  float way[3], turn;
  float color[4];
};

Asset<Mesh> square() {
  auto mesh = std::make_shared<Mesh>();
  mesh->positions = {{-1, -1, 0}, {1, -1, 0}, {1, 1, 0}, {-1, 1, 0}};
  mesh->submeshes = {{"particle", {0, 1, 2, 0, 2, 3}}};
  mesh->computeBounds();
  return mesh;
}

// One for each shape, plain and additive.
const Ogre::MaterialPtr& surfaceOf(ParticleShape shape, bool additive) {
  static Ogre::MaterialPtr all[8];
  static const bool closing = drawing::at(drawing::Turn::closing, 50, [](float) {
    for (Ogre::MaterialPtr& each : all) {
      if (each) Ogre::MaterialManager::getSingleton().remove(each);
      each.reset();
    }
  });
  (void)closing;
  Ogre::MaterialPtr& material = all[int(shape) * 2 + additive];
  if (material) return material;
  const std::string name = "particles " + nameOf(shape) + (additive ? " additive" : "");
  material = Ogre::MaterialManager::getSingleton().create(name, Ogre::RGN_INTERNAL);
  Ogre::Pass& pass = *material->getTechnique(0)->getPass(0);
  pass.setCullingMode(Ogre::CULL_NONE);
  pass.setDepthWriteEnabled(false);
  pass.setSceneBlending(additive ? Ogre::SBT_ADD : Ogre::SBT_TRANSPARENT_ALPHA);
  static const char* words[] = {"PUFF", "GLOW", "STREAK", "SCRAP"};
  drawing::Shader shader{"particle", particleVertex, particleFragment, {words[int(shape)]}};
  if (additive) shader.words.push_back("ADDS");
  drawing::setShader(pass, shader);
  material->load();
  return material;
}

}  // namespace

void ParticleEmitter::draw(const drawing::View& view, drawing::DrawQueue& queue) {
  if (particles_.empty() || !material() || !view.sees(bounds_)) return;
  const Color tint = material()->color();
  const Matrix world = localSpace ? object().world() : Matrix{};
  std::vector<Drawn> all;
  all.reserve(particles_.size());
  for (const Particle& particle : particles_) {
    const float share = particle.age / particle.life;
    const Vector3 place = world.point(particle.place), way = world.direction(particle.way) * stretch;
    const Color color = along(colors, share, Color{}) * particle.color * tint;
    all.push_back({{place.x, place.y, -place.z},
                   particle.size * along(sizes, share, 1.0f),
                   {way.x, way.y, -way.z},
                   particle.turn * toRadians,
                   {color.r, color.g, color.b, color.a}});
  }
  static const Asset<Mesh> mesh = square();
  if (!drawn_)
    drawn_ = std::make_unique<InstancedMesh>(std::vector{Ogre::VET_FLOAT4, Ogre::VET_FLOAT4, Ogre::VET_FLOAT4});
  drawn_->fill(*mesh, all);
  const float away = distance(view.eye, bounds_.centre());
  drawn_->draw(queue, 0, surfaceOf(shape, additive), *material(), away * away);
}

}  // namespace platform
