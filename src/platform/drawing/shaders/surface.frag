R"glsl(
in vec3 position;
in vec3 surfaceNormal;
in vec4 vertexColour;
in vec3 leafLampMetal;
in float daylight;
#ifdef TEXTURED
in vec2 uv;
uniform sampler2D baseTexture;
#endif
#ifdef EMISSION_MAP
uniform sampler2D emissionTexture;
#endif
#ifdef FOLIAGE
in vec4 foliage;
#endif
#if defined(FOLIAGE) || defined(BALLAST)
uniform sampler2D foliagePattern;  // see Foliage.h
#endif
#if defined(SCATTERED) || defined(CROSS_FADES)
flat in float share;  // of the pixels, while two levels of detail share them; see isDitheredAway()
#endif
#ifdef BALLAST
in float ballast;
uniform sampler2D ballastPattern;  // see Ballast.h
#endif
uniform vec3 eye;
uniform vec4 tint;
uniform vec4 emission;
uniform float materialGloss;
uniform float materialPorous;
uniform float materialWarm;
out vec4 result;

struct Surface {
  vec4 colour;
  vec3 normal;
  float gloss;
  float metal;
  float porous;  // 1: rain soaks in, and leaves neither puddles nor much of a sheen
  float hollow;  // puddles stand where it is above 0
  float land;    // 0: water
};

// Shadows -------------------------------------------------------------------------------------------------------------

#ifdef SHADOW_TAPS
uniform sampler2DShadow shadowMap;  // both cascades side by side, the near one on the left
uniform mat4 shadowMatrix[2];
uniform vec4 shadowRange;  // distance, 1 / length of the fade; each cascade's normal offset

float shadowMapAt(vec3 at) {
#if SHADOW_TAPS == 4
  vec3 a = vec3(0.25, 0.5, 0.0) / float(textureSize(shadowMap, 0).y), b = a * vec3(1.0, -1.0, 0.0);
  return 0.25 * (textureLod(shadowMap, at + a, 0.0) + textureLod(shadowMap, at - a, 0.0) +
                 textureLod(shadowMap, at + b, 0.0) + textureLod(shadowMap, at - b, 0.0));
#else
  return textureLod(shadowMap, at, 0.0);
#endif
}

// 0 in full shadow. The near cascade blends into the far one, slowly where the picture shows its rim.
float sunVisibility(vec3 normal, float distance) {
  if (distance >= shadowRange.x) return 1.0;
  vec3 at = (shadowMatrix[0] * vec4(position + normal * shadowRange.z, 1.0)).xyz;
  vec3 fromCentre = abs(at - vec3(0.25, 0.5, 0.5)) * vec3(2.0, 1.0, 1.0);
  float blendsFrom = mix(0.42, 0.12, smoothstep(0.05, 0.12, distance / shadowRange.x));
  float far = max(smoothstep(blendsFrom, 0.49, max(fromCentre.x, fromCentre.y)), smoothstep(0.47, 0.5, fromCentre.z));
  float visible = 0.0;
  if (far < 1.0) visible = shadowMapAt(at) * (1.0 - far);
  if (far > 0.0) {
    // A wide view reaches beyond the far cascade's sides, whose last texels would be drawn out into streaks.
    at = (shadowMatrix[1] * vec4(position + normal * shadowRange.w, 1.0)).xyz;
    vec2 aside = abs(at.xy - vec2(0.75, 0.5)) * vec2(2.0, 1.0);
    visible += mix(shadowMapAt(at), 1.0, smoothstep(0.45, 0.5, max(aside.x, aside.y))) * far;
  }
  return mix(1.0, visible, clamp((shadowRange.x - distance) * shadowRange.y, 0.0, 1.0));
}
#else
float sunVisibility(vec3 normal, float distance) { return 1.0; }
#endif

uniform vec4 cloudShadows;  // how far they have drifted; how dark they are, and how high a wave must rise to be one

// 0 in a cloud's shadow, 1 in the sun. Two waves that bend each other, so that no two clouds look alike.
float cloudGap(vec2 at) {
  const float cloudSize = 95.0;  // world units
  if (cloudShadows.z == 0.0) return 1.0;
  at = (at - cloudShadows.xy) / cloudSize;
  at += 0.5 * sin(at.yx * 1.7 + 0.7);
  float cloud = sin(at.x * 1.9) * sin(at.y * 2.3) + 0.4 * sin(at.x * 5.3 + 1.0) * sin(at.y * 4.7 + 2.0);
  return 1.0 - cloudShadows.z * smoothstep(0.0, 0.25, cloud - cloudShadows.w);
}

uniform vec4 shelterPlace;  // the room around the eye: its centre; half its length
uniform vec4 shelterReach;  // from the centre to its end, over half the length squared; half its width and height
uniform vec4 shelterLamps;  // their light; 0 in a cab, and by day

bool isIndoors() {
  vec3 offset = position - shelterPlace.xyz;
  float along = dot(offset.xz, shelterReach.xy), aside = dot(offset.xz, vec2(-shelterReach.y, shelterReach.x));
  return abs(along) < 1.0 && abs(aside) * shelterPlace.w < shelterReach.z && abs(offset.y) < shelterReach.w;
}

// Lamps ---------------------------------------------------------------------------------------------------------------

#ifdef LIGHTS
uniform vec4 lightPosition[8];  // w: range
uniform vec4 lightColour[8];
uniform vec4 lightDirection[8];  // see lampStrength()
uniform vec4 lightCount;
uniform sampler2D lampMap;  // see LampMapInternal.h
uniform vec4 lampMapArea;   // its centre, 1 / its side

vec3 dynamicLight(vec3 normal) {
  vec3 sum = vec3(0.0);
  for (int i = 0; i < int(lightCount.x); ++i) {
    vec3 fromLamp = position - lightPosition[i].xyz;
    // Wrapped lighting: a head lamp meets the track at a grazing angle, and must still show it.
    float diffuse = max(0.45 - dot(normal, fromLamp) / max(length(fromLamp), 0.001) * 0.55, 0.0);
    sum += lightColour[i].rgb * (lampStrength(fromLamp, lightPosition[i].w, lightDirection[i]) * diffuse);
  }
  return sum;
}

// The pools of light under the scenery's lamps.
vec3 lampLight(vec3 normal) {
  vec3 fromCentre = position - lampMapArea.xyz;
  vec4 lamps = texture(lampMap, fromCentre.xz * lampMapArea.w + 0.5);
  float below = (lamps.g - 0.5) * 32.0 - fromCentre.y;
  vec3 toLamps = normalize(vec3(lamps.b * 2.0 - 1.0, 0.8, lamps.a * 2.0 - 1.0));
  float diffuse = dot(normal, toLamps) * 0.36 + 0.64;
  // A roof is lit from below, but not on top.
  float inRange = smoothstep(-0.1, 0.3, below - 0.45 * normal.y) * (1.0 - smoothstep(5.0, 9.0, below)) *
                  (1.0 - smoothstep(0.34, 0.43, length(position.xz) * lampMapArea.w));
  return vec3(2.3, 1.6, 0.8) * (squared(lamps.r) * diffuse * inRange * lampGlow.x);
}
#endif

// Surfaces ------------------------------------------------------------------------------------------------------------

#ifdef FILTER_TAPS
// Anisotropic filtering for a software renderer, whose own takes seconds a frame.
vec4 filtered(sampler2D image, vec2 at, vec2 dx, vec2 dy) {
  vec2 size = vec2(textureSize(image, 0));
  float x = length(dx * size), y = length(dy * size), taps = float(FILTER_TAPS);
  vec2 stride = (x > y ? dx : dy) * (1.0 - min(x, y) / max(max(x, y), 1e-6)) / (taps - 0.5);
  float level = log2(max(min(x, y), max(x, y) / taps));
  vec4 sum = vec4(0.0);
  for (int i = 0; i < FILTER_TAPS; ++i) sum += textureLod(image, at + stride * (float(i) + 0.5 - 0.5 * taps), level);
  return sum / taps;
}
vec4 filtered(sampler2D image, vec2 at) { return filtered(image, at, dFdx(at), dFdy(at)); }
#else
vec4 filtered(sampler2D image, vec2 at, vec2 dx, vec2 dy) { return textureGrad(image, at, dx, dy); }
vec4 filtered(sampler2D image, vec2 at) { return texture(image, at); }
#endif

#if defined(METAL_MASK) && defined(TEXTURED)
// A cubic B-spline, from four bilinear reads. Right before the eye, slanting edges would otherwise show their texels as
// saw teeth.
vec4 softened(sampler2D image, vec2 texels) {
  vec2 size = vec2(textureSize(image, 0)), first = floor(texels), f = texels - first, g = 1.0 - f;
  vec2 second = 2.0 / 3.0 - 0.5 * f * f * (2.0 - f), last = f * f * f / 6.0;  // weights
  vec2 low = g * g * g / 6.0 + second, high = 1.0 - low;
  vec2 a = (first - 0.5 + second / low) / size, b = (first + 1.5 + last / high) / size;
  return mix(mix(textureLod(image, a, 0.0), textureLod(image, vec2(b.x, a.y), 0.0), high.x),
             mix(textureLod(image, vec2(a.x, b.y), 0.0), textureLod(image, b, 0.0), high.x), high.y);
}
#endif

#if defined(GROUND) && defined(TEXTURED)
in vec2 ring;                     // 1 / its side; how far it has turned into the next ring here
uniform sampler2D detailTexture;  // see GroundDetail.h

// The terrain's own texture, a texel of which is half a metre wide at best. Close up its texels get hard edges, which
// `fray` then breaks up, in world units. Towards the rim it is as coarse as the next ring's.
vec4 groundCover(vec2 fray) {
  float size = float(textureSize(baseTexture, 0).x);
  vec2 dx = dFdx(uv), dy = dFdy(uv);
  vec2 texels = (uv + fray * ring.x) * size - 0.5;
  vec2 edge = clamp(3.0 * size * (abs(dx) + abs(dy)) + ring.y, 0.2, 1.0);
  texels = floor(texels) + clamp((fract(texels) - 0.5) / edge + 0.5, 0.0, 1.0);
  float least = (0.9 + 1.1 * ring.y) / size;
  return filtered(baseTexture, (texels + 0.5) / size, dx * max(1.0, least / length(dx)),
                  dy * max(1.0, least / length(dy)));
}

float tarmac(vec4 cover) { return 1.0 - smoothstep(0.03, 0.07, abs(cover.a - 0.9)); }

// The cover's alpha is 0 for water, 0.5 for grass, about 0.75 for soil, 0.9 for tarmac and 1 for gravel. The detail is read at three
// scales and angles, so that its repeats never line up; its mipmaps fade it out.
void addGround(inout Surface surface, vec3 world) {
  vec4 fine = filtered(detailTexture, world.xz * mat2(0.2, 0.09, -0.09, 0.2)) - 0.5;
  // The height draws the patches out into strata on the face of a cutting.
  vec4 coarse = filtered(detailTexture, world.xz * mat2(0.031, -0.039, 0.039, 0.031) + world.y * 0.09) - 0.5;
  float wide = texture(detailTexture, world.zx * 0.0083).b - 0.5;
  vec4 cover = groundCover(vec2(0.7 * coarse.b + 0.6 * fine.r + 0.3 * fine.b, 1.2 * coarse.r + 0.6 * fine.b - 0.5 * fine.r));

  vec4 unfrayed = filtered(baseTexture, uv);
  float road = max(tarmac(cover), tarmac(unfrayed));
  cover = mix(cover, unfrayed, road);  // roads have straight edges

  float land = smoothstep(0.2, 0.35, cover.a), gravel = smoothstep(0.92, 1.0, cover.a);
  float soil = smoothstep(0.54, 0.64, cover.a) * (1.0 - smoothstep(1.0, 1.1, cover.g / max(cover.r, 0.01)));
  float grain = mix(mix(1.5 * fine.r + 0.55 * coarse.r, 1.7 * fine.a + 0.45 * coarse.a, soil), 1.7 * fine.g, gravel);
  grain *= 1.0 - 0.6 * road;
  surface.colour.rgb *= olive(toLinear(cover.rgb)) * (1.0 + (grain + 0.3 * coarse.b + 0.3 * wide) * land);
  // Grass is yellower where it is light.
  surface.colour.r *= 1.0 + (0.35 * coarse.b + 0.4 * fine.r) * land * (1.0 - max(soil, gravel));

  surface.porous = max(1.0 - 0.6 * soil, gravel);
  surface.hollow = (0.8 * coarse.b + wide - 0.3 * fine.a - 0.17) * 4.0;

  surface.land = smoothstep(0.02, 0.07, cover.a);
  if (land == 1.0) return;
  vec2 wave = sin(vec2(world.x * 1.9 + world.z * 0.7, world.z * 2.3 - world.x * 0.8) + 9.0 * coarse.b + 1.2 * seconds.x);
  wave *= 0.012 / (1.0 + 0.0004 * dot(position, position));
  surface.normal = normalize(mix(vec3(wave.x, 1.0, wave.y), surface.normal, land));
  surface.gloss = mix(1.2, surface.gloss, land);
}
#endif

#if defined(FOLIAGE) || defined(BALLAST)
const float foliagePatternSize = 1.7;  // world units

// The pattern's mipmap for a place on a crown. Only valid outside of branches.
float foliageLevel(vec3 at) {
  return log2(0.7 * (length(dFdx(at)) + length(dFdy(at))) * (256.0 / foliagePatternSize));
}

// Lays leaves on from the side that the surface faces most. Returns how far the one here sticks out, from 0 to 1.
float addLeaves(inout Surface surface, vec3 at, float level) {
  vec3 side = abs(surface.normal);
  bool fromAbove = side.y > max(side.x, side.z), fromAside = side.x > side.z;
  vec4 leaf = textureLod(foliagePattern, (fromAbove ? at.xz : fromAside ? at.zy : at.xy) / foliagePatternSize, level);
  vec2 lean = leaf.rg - 0.5;
  surface.normal += fromAbove ? lean.xxy * vec3(1.0, 0.0, 1.0) : fromAside ? lean.xyx * vec3(0.0, 1.0, 1.0) : vec3(lean, 0.0);
  surface.normal = normalize(surface.normal);
  surface.colour.rgb *= 0.3 + 1.4 * leaf.b;
  return leaf.a;
}
#endif

#ifdef BALLAST
// The stones lie a little askew to the world's axes, and darker and lighter loads of them keep the pattern's repeats out
// of sight. From afar only the loads are left. Earth has the same pattern, coarser and softer.
void addBallast(inout Surface surface, vec3 world) {
  bool stones = ballast > 0.75;
  vec2 at = world.xz * mat2(0.53, 0.19, -0.19, 0.53) * (stones ? 2.0 : 0.23);
  vec2 dx = dFdx(at), dy = dFdy(at);
  float leafLevel = foliageLevel(world);
  if (ballast < -0.5) addLeaves(surface, world, leafLevel);
  if (ballast < 0.25) return;
  vec4 stone = filtered(ballastPattern, at, dx, dy);
  float loads = stones ? 0.0215 : 0.043;  // their scale
  float load = filtered(ballastPattern, at * loads, dx * loads, dy * loads).b;
  if (stones) {
    surface.colour.rgb *= 2.0 * stone.b * (0.7 + 0.6 * load);
    surface.normal = normalize(surface.normal + (stone.rgg * 2.0 - 1.0) * vec3(1.0, 0.0, 1.0));
  } else {
    surface.colour.rgb = olive(surface.colour.rgb) * (0.4 + 0.6 * stone.b + 0.6 * load);
  }
  surface.porous = 0.9;
  surface.gloss = 0.03;
}
#endif

Surface surfaceAt(vec3 world, vec3 view) {
  float metal = leafLampMetal.z;
  Surface surface =
      Surface(vertexColour * tint, normalize(surfaceNormal), max(materialGloss, metal), metal, leafLampMetal.x, 0.0, 1.0);
#ifdef TWO_SIDED
  if (dot(surface.normal, view) > 0.0 && surface.normal.y < 0.01) surface.normal = -surface.normal;
#endif
#if defined(GROUND) && defined(TEXTURED)
  addGround(surface, world);
#elif defined(TEXTURED)
#if defined(METAL_MASK)
  // Close up, the edge between two paints is sharper than a texel.
  vec2 size = vec2(textureSize(baseTexture, 0)), texels = uv * size - 0.5, perPixel = fwidth(texels);
  vec2 edge = clamp(1.5 * perPixel, 0.4, 1.0);
  float magnified = uv.x < -99.0 ? 0.0 : 1.0 - smoothstep(0.2, 0.4, min(perPixel.x, perPixel.y));
  magnified *= 1.0 - smoothstep(0.4, 0.8, max(perPixel.x, perPixel.y));
  vec4 soft = magnified > 0.0 ? softened(baseTexture, texels) : vec4(0.0);
  texels = floor(texels) + clamp((fract(texels) - 0.5) / edge + 0.5, 0.0, 1.0);
  vec4 texel = mix(filtered(baseTexture, (texels + 0.5) / size, dFdx(uv), dFdy(uv)), soft, magnified);
#else
  vec4 texel = filtered(baseTexture, uv);
#endif
#if defined(METAL_MASK)
  if (uv.x < -99.0) {  // plain paint; see joinPaintToSkin()
    texel = vec4(1.0);
    surface.gloss = 0.12;
  }
#endif
  vec3 paint = toLinear(texel.rgb);
#ifdef IMPOSTOR
  paint = olive(paint);
#endif
  surface.colour.rgb *= paint;
#if defined(METAL_MASK)
  surface.metal = 1.0 - smoothstep(0.2, 0.6, texel.a);
  surface.gloss = max(surface.gloss, surface.metal);
  surface.porous = materialPorous;
#elif defined(IMPOSTOR)
  if (texel.a < 0.35) discard;
#else
  surface.colour.a *= texel.a;
#endif
#endif
#ifdef BALLAST
  addBallast(surface, world);
#endif
#ifdef WATER
  vec2 wave = sin(vec2(world.x * 3.8 + world.z * 1.4 + seconds.x * 1.3, world.z * 4.6 - world.x * 1.6 + seconds.x));
  wave += 0.6 * sin(world.zx * vec2(10.2, 8.6) + seconds.x * vec2(2.1, 2.6));
  surface.normal = normalize(surface.normal + vec3(wave.x, 0.0, wave.y) * (0.02 + 0.03 * weather.z));
#endif
  return surface;
}

#ifdef FOLIAGE
// Leaves on a crown. Gaps open between them where one looks along it.
void addFoliage(inout Surface surface, vec3 view) {
  const float frayed = 0.5;  // cosine to the eye
  float level = foliageLevel(foliage.xyz);
  if (foliage.w < 0.5) return;
  float towardsEye = abs(dot(surface.normal, view));
  float height = addLeaves(surface, foliage.xyz, level);
  if (towardsEye < frayed * (1.0 - height)) discard;
}
#endif

#if defined(WEATHER) && !defined(GLASS)
// Snow, wetness and puddles.
void addWeather(inout Surface surface, vec3 world, float sunVisible, float distance) {
  float up = surface.normal.y;
  // Under a closed sky the light comes from straight above, so whatever is in shadow is under a roof.
  float exposed = mix(1.0, sunVisible, smoothstep(0.99, 0.999, sunDirection.y));
  vec2 at = 2.0 * world.xz + 0.8 * sin(world.zx * 1.8);
  float patches = sin(at.x * 0.75) * sin(at.y * 0.95) + 0.5 * sin(at.x * 2.3 + 1.0) * sin(at.y * 1.9);

  float line = snowLine.x + snowLine.y * sin(world.x * 0.026) * sin(world.z * 0.034 + 1.0);
  float snow = weather.y * clamp((world.y - line) * snowLine.z, 0.0, 1.0);
  snow = smoothstep(0.0, 0.3, snow * 1.3 - 0.35 + 0.25 * patches) * smoothstep(0.35, 0.75, up) * exposed;
#ifdef GROUND
  snow *= surface.land;  // rivers and lakes stay open
#endif
  snow *= 1.0 - materialWarm;
  snow *= 1.0 - surface.metal;  // wheels keep the rails clean
#if defined(METAL_MASK) && defined(BONES)
  snow *= 0.3;  // a train's own wind blows it off
#endif
#ifdef BALLAST
  if (ballast > 0.75) snow *= 0.4;  // it falls between the stones
#endif
  if (isIndoors()) snow = 0.0;
  // Also where no snow lies, frost hides the colours of flowers, and dulls green.
  vec3 paint = surface.colour.rgb;
  float frost = weather.y * leafLampMetal.x * clamp((world.y - line) * snowLine.z, 0.0, 1.0);
  frost *= mix(0.25, 0.9, smoothstep(0.0, 0.1, max(paint.r, paint.b) - 0.85 * paint.g));
  surface.colour.rgb = mix(paint, vec3(0.34, 0.4, 0.44), frost);
  surface.colour.rgb = mix(surface.colour.rgb, vec3(0.86, 0.9, 0.96), snow);

  float wet = weather.x * (1.0 - snow) * (0.35 + 0.65 * max(up, 0.0)) * (0.25 + 0.75 * exposed);
#ifdef GROUND
  float puddle = 0.75 * smoothstep(0.0, 0.7, surface.hollow + 0.3 * (weather.x - 1.0));
#else
  // Slower waves leave most of a platform free of them, so that the pattern doesn't show.
  float puddle = 0.7 * smoothstep(0.9, 1.3, patches + 0.3 * weather.x - 0.4 * squared(sin(at.x * 0.23) + sin(at.y * 0.17)));
  puddle *= 1.0 - smoothstep(12.0, 30.0, distance);
#endif
  puddle *= smoothstep(0.97, 0.995, up) * (1.0 - smoothstep(0.5, 0.8, surface.porous)) * wet * exposed;
  // Water deepens a colour as it darkens it: a meadow in the monsoon is lush, not grey.
  float grey = dot(surface.colour.rgb, vec3(0.2126, 0.7152, 0.0722));
  surface.colour.rgb = max(mix(vec3(grey), surface.colour.rgb, 1.0 + 0.35 * wet), 0.0);
  surface.colour.rgb *= 1.0 - (0.5 - 0.15 * surface.porous) * wet - 0.15 * puddle;
  surface.metal = max(surface.metal, 0.2 * puddle);  // it mirrors the sky from above, too
  surface.gloss = max(surface.gloss * (1.0 - snow), (0.9 - 0.7 * sqrt(surface.porous)) * wet + 1.1 * puddle);
}
#endif

// Lighting ------------------------------------------------------------------------------------------------------------

vec3 reflectedSky(vec3 direction) {
  vec3 sky = mix(hazeTowards(direction), skyColour.rgb, clamp(direction.y * 1.5, 0.0, 1.0));
  return mix(groundColour.rgb * 0.6, sky, smoothstep(-0.08, 0.04, direction.y));
}

vec4 lit(Surface surface, vec3 view, float sunVisible) {
  vec3 normal = surface.normal;
  float towardsSun = dot(normal, sunDirection.xyz);
  float sun = max(mix(towardsSun, towardsSun * 0.6 + 0.4, leafLampMetal.x), 0.0) * sunVisible;  // leaves are translucent
  vec3 incoming = mix(groundColour.rgb, skyColour.rgb, normal.y * 0.5 + 0.5) + sunColour.rgb * sun;
  // Cast shadows are lifted and cool. On warm earth the sky's light alone leaves them the colour of a stain.
  incoming += vec3(0.035, 0.065, 0.15) * (sunColour.g * max(towardsSun, 0.0) * (1.0 - sunVisible));
  vec3 lamps = vec3(0.0);
#ifdef LIGHTS
  lamps = dynamicLight(normal) + lampLight(normal);
  if (shelterLamps.r > 0.0 && isIndoors()) lamps += shelterLamps.rgb * (0.75 + 0.25 * normal.y);
#endif
  vec3 light = surface.colour.rgb * (incoming * daylight + lamps);

  vec3 reflected = reflect(view, normal);
  // What lies in shadow mostly reflects other things in shadow, not the bright horizon.
  float fresnel = 0.04 + (0.25 + 0.35 * sunVisible) * squared(squared(1.0 - max(dot(-view, normal), 0.0)));
  float reflectance = min(surface.gloss * fresnel + 0.3 * surface.metal, 0.9);
  float broad = squared(squared(squared(max(dot(reflected, sunDirection.xyz), 0.0))));
  float highlight = (squared(squared(squared(broad))) * 0.5 + broad * 0.07) * min(sun * 3.0, 1.0);
#if defined(GROUND) || defined(WATER)
  highlight *= 1.0 - 0.95 * smoothstep(0.45, 0.85, -view.y);  // from above, one looks into water
#endif
  light = mix(light, reflectedSky(reflected) * daylight + lamps * 1.4 * surface.metal, reflectance);
  light += sunColour.rgb * (highlight * surface.gloss);
#ifdef GLASS
  // Clearer at night, so that lit windows shine through tinted panes.
  float opacity = surface.colour.a;
#ifndef WATER
  opacity *= 1.0 - 0.8 * lampGlow.x;
#endif
  return vec4(light, clamp(opacity + reflectance + highlight, 0.0, 1.0));
#else
  return vec4(light, surface.colour.a);
#endif
}

// With a share above 1, a hole opens through which an outside camera sees its train.
uniform vec4 sightLine;  // the camera's direction; 1 / the hole's length

float holed(float share, vec3 fromEye) {
  const float width = 3.5;  // world units from the line of sight, at the camera
  float along = clamp(dot(fromEye, sightLine.xyz) * sightLine.w, 0.0, 1.0);
  float aside = length(fromEye - sightLine.xyz * (along / sightLine.w)) / (width * (1.001 - along));
  return mix(1.0, smoothstep(0.7, 1.2, aside), share - 1.0);
}

// Two levels of detail share the pixels: one takes a positive share, the other the negative rest.
bool isDitheredAway(float share) {
  float dither = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
  return share < 0.0 ? dither < 1.0 + share : dither >= share;
}

void main() {
  vec3 world = position + renderOrigin.xyz, fromEye = position - eye;
  float distance = length(fromEye);
#if defined(SCATTERED) || defined(CROSS_FADES)
  if (isDitheredAway(share > 1.0 ? holed(share, fromEye) : share)) discard;
#endif
  vec3 view = fromEye / max(distance, 0.001);
  Surface surface = surfaceAt(world, view);
#ifdef FOLIAGE
  addFoliage(surface, view);
#endif
#ifdef UNLIT
  vec4 light = surface.colour;
#else
  float sunVisible = sunVisibility(surface.normal, distance) * cloudGap(world.xz) * daylight;
#if defined(WEATHER) && !defined(GLASS)
  addWeather(surface, world, sunVisible, distance);
#endif
  vec4 light = lit(surface, view, sunVisible);
#endif

  float lamp = max(lampGlow.y, lampGlow.z * (1.0 - daylight));  // a tunnel's are always on
  vec3 emitted = (vertexColour * tint).rgb * (emission.rgb + leafLampMetal.y * lamp);
#ifdef EMISSION_MAP
  emitted *= toLinear(texture(emissionTexture, uv).rgb);
#endif
  result = vec4(toneMapped(hazed(light.rgb + emitted, fromEye)), light.a);
}
)glsl"
