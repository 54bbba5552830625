/*
 * Writes the scene's lighting into the uniforms that shaders share. setLightingUniforms() first
 * copies the directional light into sceneLighting(), then sends that state on with haze, weather,
 * tunnels and the shelter. setLightUniforms() ranks the remaining lights for one eye position and
 * sends the foremost; it also reads the scene's darkness, so that should be up to date by then.
 * Positions are converted to render space on the way.
 */
#include "platform/drawing/Display.h"
#include "platform/drawing/Light.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/SceneUniformsInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/RenderSpaceInternal.h"

namespace platform::drawing {
namespace {

Ogre::Vector4 colour(Vector3 c) { return {c.x, c.y, c.z, 0}; }
// Undoes a gamma of 2, the same curve that PackedMesh uses for vertex colours: 0.5 becomes 0.25.
Vector3 linear(Color c) { return {c.r * c.r, c.g * c.g, c.b * c.b}; }

// With several directional lights the last in the list wins. With none, the values already in
// `lighting` stay as they are.
void takeSunFromLights(SceneLighting& lighting) {
  for (const Ref<Light>& light : Light::all()) {
    if (light->kind != LightKind::directional) continue;
    lighting.sunDirection = -light->object().forward();
    lighting.sun = Vector3{light->color.r, light->color.g, light->color.b} * light->intensity;
    lighting.shadows = light->shadows != LightShadows::none;
  }
}

void setTunnelUniforms(const std::vector<SceneLighting::TunnelPart>& parts) {
  std::array<Ogre::Vector4, tunnelPartLimit> places{}, reaches{};
  // Parts beyond the limit are left out. Entries past the count are sent as zeros.
  const std::size_t count = std::min<std::size_t>(parts.size(), tunnelPartLimit);
  for (std::size_t i = 0; i < count; ++i) {
    const auto& [centre, halfLength, darkAtStart, darkAtEnd] = parts[i];
    // Dividing the half length by its squared length lets a dot product measure the position along
    // the part. For (30, 0, 40) the squared length is 2500 and the reach (0.012, -0.016); the end
    // at (30, -40) from the centre, z being negated here, gives 0.36 + 0.64 = 1, and the other end
    // -1. The floor of 0.01 keeps a part of no length from dividing by zero.
    const float length2 = std::max(squaredLength(halfLength), 0.01f);
    places[i] = toOgre(toRenderSpace(centre), std::sqrt(length2));
    reaches[i] = {halfLength.x / length2, -halfLength.z / length2, darkAtStart, darkAtEnd};
  }
  Ogre::GpuSharedParameters& uniforms = sceneUniforms();
  uniforms.setNamedConstant("tunnelPlace", places[0].ptr(), tunnelPartLimit * 4);
  uniforms.setNamedConstant("tunnelReach", reaches[0].ptr(), tunnelPartLimit * 4);
  uniforms.setNamedConstant("tunnelParts", Ogre::Vector4(float(count), 0, 0, 0));
}

void setShelterUniforms(const SceneLighting::Shelter& shelter) {
  // The same form as a tunnel part, with the half width and half height in the last two places.
  const float length2 = std::max(squaredLength(shelter.halfLength), 0.01f);
  Ogre::GpuSharedParameters& uniforms = sceneUniforms();
  uniforms.setNamedConstant("shelterPlace", toOgre(toRenderSpace(shelter.centre), std::sqrt(length2)));
  uniforms.setNamedConstant(
      "shelterReach", Ogre::Vector4(shelter.halfLength.x / length2, -shelter.halfLength.z / length2, shelter.halfWidth,
                                    shelter.halfHeight));
  uniforms.setNamedConstant("shelterLamps", colour(shelter.lamps));
}

}  // namespace

void setLightingUniforms(float seconds) {
  SceneLighting& lighting = sceneLighting();
  takeSunFromLights(lighting);
  const auto set = [&uniforms = sceneUniforms()](const char* name, const Ogre::Vector4& value) {
    uniforms.setNamedConstant(name, value);
  };
  set("renderOrigin", toOgre(renderOrigin(), 0));
  set("sunDirection", toOgre(normalized(lighting.sunDirection), 0));
  set("sunColour", colour(lighting.sun));
  set("skyColour", colour(lighting.sky));
  set("groundColour", colour(lighting.ground));
  set("hazeColour", colour(lighting.haze));
  const Vector3 glow = lighting.hazeGlow, aloft = lighting.hazeAloft;
  set("hazeGlow", {glow.x, glow.y, glow.z, lighting.mountainTrace});
  set("hazeAloft", {aloft.x, aloft.y, aloft.z, lighting.hazeDensityAloft});
  set("hazeRange",
      {lighting.hazeStart, 1 / std::max(lighting.hazeDepth, 1.0f), lighting.hazeOpacity, lighting.exposure});
  set("weather", {lighting.wetness, lighting.snow, lighting.wind, lighting.saturation});
  set("snowLine", {lighting.snowAltitude, lighting.snowScatter, 1 / std::max(lighting.snowBlend, 0.1f), 0});
  // Where nothing smooths its edges a wire would look barbed, so there it is wider, and the fainter for it.
  const bool isSmoothed = qualityLevel().samples > 0;
  // Sent below as a fraction of the picture's height: 2 pixels at resolution 0.5 on a display 1000
  // pixels high are 2 / 500 = 0.004.
  const float leastWidth = isSmoothed ? 0.8f : 2.0f;  // of a wire, in pixels
  set("seconds", {seconds, leastWidth / (qualityLevel().resolution * float(std::max(Display::height(), 1))),
                  isSmoothed ? 0.0f : 1.0f, 0});
  set("leafTint", colour(linear(lighting.leafTint)));
  set("lampGlow",
      {lighting.lampGlow, lighting.lampGlow * Material::defaultGlow, Material::defaultGlow, lighting.darkness});
  set("shadowRange", Ogre::Vector4::ZERO);  // until shadows are drawn
  const Vector2 drift = lighting.cloudDrift;
  set("cloudShadows", {drift.x, drift.y, lighting.cloudShadow, blend(0.8f, -0.2f, lighting.cloudCover)});
  setTunnelUniforms(lighting.tunnel);
  setShelterUniforms(lighting.shelter);
}

int setLightUniforms(Vector3 eye) {
  List<Ref<Light>> lights = Light::all();
  // Besides saving work, this keeps importance above zero, which the fade below divides by.
  std::erase_if(lights, [](const Ref<Light>& light) {
    return light->kind == LightKind::directional || light->intensity <= 0 || light->range <= 0;
  });
  // At intensity 2 and range 30, a light 9 away scores 60 / 10 = 6. The added 1 keeps the score
  // finite for a light at the eye.
  const auto importance = [&](const Ref<Light>& light) {
    return light->intensity * light->range / (1 + distance(eye, light->object().position()));
  };
  std::ranges::sort(lights, std::greater(), importance);
  const int count = std::min(lights.count(), qualityLevel().maxLights);
  // The score of the best light left out, or 0 if all fit, which leaves each at full strength.
  // With a cut-off of 6, a light scoring 8 has a fade of 1, one scoring 6.4 has 0.25, and one
  // level with the cut-off 0.
  const float cutOff = count < lights.count() ? importance(lights[count]) : 0;

  // The loop indexes these arrays up to count, so a quality level's maxLights must not exceed
  // lightLimit.
  constexpr int limit = QualityLevel::lightLimit;
  std::array<Ogre::Vector4, limit> positions{}, colours{}, directions{};
  for (int i = 0; i < count; ++i) {
    const Light& light = *lights[i];
    // A light fades as it nears the cut-off, so that it doesn't pop when another takes its place.
    const float fade = clamp01(4 * (1 - cutOff / importance(lights[i])));
    // The spot angle is the full cone in degrees, so 60 gives cos 30, about 0.87. No cosine is as
    // low as -2, so other lights have no cone edge.
    const float cone = light.kind == LightKind::spot ? std::cos(light.spotAngle / 2 * toRadians) : -2;
    positions[i] = toOgre(toRenderSpace(light.object()).origin, light.range);
    // The scene has far less range than the eye, so a head lamp is dimmed by day, when it would hardly show.
    const float daylight = light.kind == LightKind::spot ? blend(0.15f, 1.0f, sceneLighting().darkness) : 1;
    colours[i] = colour(linear(light.color) * (light.intensity * fade * daylight));
    directions[i] = toOgre(light.object().forward(), cone);
  }
  Ogre::GpuSharedParameters& uniforms = sceneUniforms();
  uniforms.setNamedConstant("lightPosition", positions[0].ptr(), limit * 4);
  uniforms.setNamedConstant("lightColour", colours[0].ptr(), limit * 4);
  uniforms.setNamedConstant("lightDirection", directions[0].ptr(), limit * 4);
  uniforms.setNamedConstant("lightCount", Ogre::Vector4(float(count), 0, 0, 0));
  return count;
}

}  // namespace platform::drawing
