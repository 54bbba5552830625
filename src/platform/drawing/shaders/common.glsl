R"glsl(#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp sampler2DShadow;

// What all shaders share: sun, sky light, haze and tone mapping. Colours are linear until toneMapped(). Positions are
// in render space, with z mirrored; adding renderOrigin gives the world position.
uniform vec4 renderOrigin;
uniform vec4 sunDirection;  // towards the sun
uniform vec4 sunColour;
uniform vec4 skyColour;     // ambient light from above
uniform vec4 groundColour;  // ambient light from below
uniform vec4 hazeColour;
uniform vec4 hazeGlow;   // added to the haze towards the sun; how much of a mountain always shows
uniform vec4 hazeAloft;  // high above the horizon: its colour, which is the sky's there; its density
uniform vec4 hazeRange;  // start, 1 / depth, maximum opacity; exposure
uniform vec4 weather;    // wetness, snow, wind; saturation
uniform vec4 snowLine;   // altitude, its variation, 1 / blending height
uniform vec4 seconds;    // game time; the least width of a wire / the picture's height; how faint that makes it
uniform vec4 leafTint;   // of the season
uniform vec4 lampGlow;   // how far lamps are on, 0 to 1; their emission at that level, and at 1; how dark the night is

float squared(float x) { return x * x; }

// How much of a lamp's light arrives. `beam` is its direction and the cosine of its cone's half angle, -2 for a point
// light.
float lampStrength(vec3 fromLamp, float range, vec4 beam) {
  float distance = length(fromLamp), d2 = squared(distance / range);
  float attenuation = squared(max(1.0 - d2, 0.0)) / (0.4 + 8.0 * d2);
  if (beam.w <= -1.0) return attenuation;
  // A soft flood with a bright core, which carries far along the line.
  float inward = (dot(fromLamp / max(distance, 0.001), beam.xyz) - beam.w) / (1.0 - beam.w);
  return attenuation * smoothstep(0.0, 0.75, inward) *
         (0.28 + 2.2 * smoothstep(0.8, 1.0, inward) * smoothstep(0.0, 0.1, d2));
}

vec3 hazeTowards(vec3 direction) {
  float towardsSun = max(dot(direction, sunDirection.xyz), 0.0);
  return hazeColour.rgb + hazeGlow.rgb * squared(squared(towardsSun));
}

float hazeAmount(float distance) { return hazeRange.z * smoothstep(0.0, 1.0, (distance - hazeRange.x) * hazeRange.y); }

// 1 on the horizon and below it, 0 overhead.
float lowness(vec3 direction) { return squared(squared(1.0 - max(direction.y, 0.0))); }

// What is far away fades into the sky behind it, so that no hill is paler than a dark one.
vec3 hazed(vec3 colour, vec3 fromEye) {
  float distance = length(fromEye);
  vec3 direction = fromEye / max(distance, 0.001);
  float low = lowness(direction);
  vec3 air = mix(hazeAloft.rgb, hazeTowards(direction), low);
  // Haze lies on the land. Whoever looks down through it from high above sees the land's colours.
  distance *= 1.0 + 0.5 * max(direction.y * 1.6, -1.0) * step(direction.y, 0.0);
  // A mountain that is gone would still cut its outline out of the clouds behind it.
  float most = 1.0 - hazeGlow.w * smoothstep(0.03, 0.1, direction.y);
  return mix(colour, air, most * hazeAmount(distance * mix(hazeAloft.w, 1.0, low * low)));
}

// Plants as they look in warm light: a muted green rather than emerald, so that a train's livery outshines every field.
vec3 olive(vec3 green) {
  float lead = clamp(1.0 - max(green.r, green.b) / max(green.g, 0.001), 0.0, 1.0);  // how far green leads, 0 to 1
  float grey = dot(green, vec3(0.2126, 0.7152, 0.0722));
  return mix(green, grey * vec3(0.72, 0.9, 0.46), min(1.1 * lead, 0.9));
}

// Exposure, saturation, a filmic curve and gamma 2; then the darker tones are deepened, for contrast.
vec3 toneMapped(vec3 light) {
  light *= hazeRange.w;
  float grey = dot(light, vec3(0.2126, 0.7152, 0.0722));
  light = max(mix(vec3(grey), light, weather.w), 0.0);
  vec3 perChannel = (light * (2.51 * light + 0.03)) / (light * (2.43 * light + 0.59) + 0.14);
  // The curve per channel shifts bright orange to yellow; scaling all channels alike keeps the hue.
  float brightest = max(max(light.r, light.g), max(light.b, 0.001));
  vec3 sameHue = light * (max(max(perChannel.r, perChannel.g), perChannel.b) / brightest);
  vec3 seen = sqrt(clamp(mix(perChannel, sameHue, 0.7), 0.0, 1.0));
  return seen * (1.0 - 0.36 * (1.0 - seen) * (1.0 - seen));
}

// For colours from textures.
vec3 toLinear(vec3 colour) { return colour * colour; }
)glsl"
