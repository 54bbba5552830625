R"glsl(#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp sampler2DShadow;

// The look that everything in the game shares: sun, sky light, lamps, haze, and how bright light becomes a colour of
// the screen. Colours are linear until shown() has seen them.

uniform vec4 sunDirection;    // the direction from which the light comes
uniform vec4 sunColour;
uniform vec4 skyColour;     // light from above
uniform vec4 groundColour;  // light thrown back from below
uniform vec4 hazeColour;
uniform vec4 hazeGlow;      // what the haze has more towards the sun
uniform vec4 hazeReach;     // where it begins; 1 / its depth; how much it takes at most; exposure
uniform vec4 weather;       // wetness, snow, wind; saturation
uniform vec4 snowLine;      // metres above which snow lies, how far that strays, 1 / over how many it grows
uniform vec4 seconds;       // since the start

float squared(float x) { return x * x; }

// The air itself, as one sees it in a direction.
vec3 airTowards(vec3 direction) {
  float towardsSun = max(dot(direction, sunDirection.xyz), 0.0);
  return hazeColour.rgb + hazeGlow.rgb * squared(squared(towardsSun));
}

// A colour as it looks through the air between it and the eye.
vec3 hazed(vec3 colour, vec3 fromEye) {
  float distance = length(fromEye);
  vec3 direction = fromEye / max(distance, 0.001);
  float deep = clamp((distance - hazeReach.x) * hazeReach.y, 0.0, 1.0);
  float amount = hazeReach.z * deep * deep * (3.0 - 2.0 * deep);
  return mix(colour, airTowards(direction), amount);
}

// Light as the screen shows it: bright parts bend softly into white, and colours keep some strength there.
vec3 shown(vec3 light) {
  light *= hazeReach.w;
  float grey = dot(light, vec3(0.2126, 0.7152, 0.0722));
  light = max(mix(vec3(grey), light, weather.w), 0.0);
  vec3 bent = (light * (2.51 * light + 0.03)) / (light * (2.43 * light + 0.59) + 0.14);
  // Bent one by one, orange turns to lemon; bent together, it keeps its hue.
  float most = max(max(light.r, light.g), max(light.b, 0.001));
  vec3 kept = light * (max(max(bent.r, bent.g), bent.b) / most);
  return sqrt(clamp(mix(bent, kept, 0.7), 0.0, 1.0));
}

// The way back, for colours from pictures.
vec3 lightOf(vec3 colour) { return colour * colour; }
)glsl"
