R"glsl(
in vec3 towards;
uniform vec4 zenith;      // colour; how much of the sky fog hides
uniform vec4 sunAt;       // direction; how clearly it shows
uniform vec4 moonAt;
uniform vec4 cloudLight;  // colour where light falls on them; how many there are
uniform vec4 cloudShade;  // and elsewhere; how closed the grey above them is
uniform vec4 turned;      // how far the clouds have come round; stars; the moon's age
uniform sampler2D clouds;
out vec4 result;

const float half_turn = 3.14159265;

vec3 stars(vec3 direction) {
  vec3 at = direction * 55.0;
  vec3 cell = floor(at);
  vec3 chance = fract(sin(vec3(dot(cell, vec3(12.99, 78.23, 37.72)), dot(cell, vec3(39.35, 11.14, 83.16)),
                               dot(cell, vec3(73.16, 52.24, 9.15)))) * 4375.54);
  float away = length(at - cell - 0.25 - 0.5 * chance);
  float size = 0.05 + 0.13 * squared(squared(chance.y));
  float twinkle = 0.8 + 0.2 * sin(seconds.x * (2.0 + 3.0 * chance.z) + chance.x * 40.0);
  float star = smoothstep(size, 0.0, away) * twinkle * step(0.45, chance.x);
  return star * mix(vec3(1.0, 0.85, 0.7), vec3(0.75, 0.87, 1.0), chance.z);
}

vec3 moon(vec3 direction, vec3 sky) {
  const float radius = 0.024;
  vec3 right = normalize(cross(moonAt.xyz, vec3(0.0, 1.0, 0.0)));
  vec2 at = vec2(dot(direction, right), dot(direction, cross(right, moonAt.xyz))) / radius;
  float away = length(at);
  float front = step(0.0, dot(direction, moonAt.xyz));
  vec3 glow = vec3(0.10, 0.14, 0.22) * exp(-0.35 * away) * front;
  float age = turned.z * 2.0 * half_turn;
  vec3 surface = vec3(at, sqrt(max(1.0 - away * away, 0.0)));
  float lit = smoothstep(-0.06, 0.12, dot(surface, vec3(sin(age), 0.0, -cos(age))));
  float seas = 0.5 + 0.5 * sin(at.x * 4.3 + 1.4 * sin(at.y * 3.1)) * sin(at.y * 3.7 + at.x);
  vec3 face = vec3(1.35, 1.3, 1.15) * (0.78 + 0.22 * seas) * lit;
  return sky + (face * smoothstep(1.04, 0.97, away) * front + glow) * moonAt.w;
}

// Soft patches, for the grey of a closed sky and the veils of a fair one.
float patches(vec2 at) {
  at += 0.7 * sin(at.yx * 0.9 + vec2(0.0, 1.7));
  float sum = sin(at.x) * sin(at.y);
  at = at * 2.3 + 0.6 * sin(at.yx * 1.3);
  return sum + 0.45 * sin(at.x) * sin(at.y);
}

void main() {
  vec3 direction = normalize(towards);
  float height = max(direction.y, 0.0);
  float towardsSun = max(dot(direction, sunAt.xyz), 0.0);
  vec3 air = airTowards(direction);
  vec3 sky = mix(air, zenith.rgb, 1.0 - exp(-4.2 * height));

  if (turned.y > 0.01) sky += stars(direction) * turned.y * smoothstep(0.02, 0.3, height);
  if (moonAt.w > 0.01) sky = moon(direction, sky);
  float disc = smoothstep(0.99955, 0.99975, towardsSun);
  float halo = 0.8 * pow(towardsSun, 900.0) + 0.25 * pow(towardsSun, 90.0);
  sky += (sunColour.rgb * (disc * 4.0 + halo) + disc * vec3(2.0, 1.6, 0.8)) * sunAt.w;

  // High veils, and the grey ceiling that they grow into.
  vec2 above = direction.xz / (height + 0.16);
  float mottled = patches(above * vec2(1.1, 1.7) + turned.x * 9.0);
  float veil = cloudLight.w * 0.32 * smoothstep(0.1, 1.2, mottled);
  vec3 ceiling = mix(cloudShade.rgb, cloudLight.rgb, 0.45 + 0.28 * mottled);
  sky = mix(sky, mix(cloudLight.rgb, ceiling, cloudShade.w), max(veil, cloudShade.w) * smoothstep(0.0, 0.3, height));

  // Heaps of cloud along the horizon. Their picture goes around twice. Somewhere the count jumps by a whole turn, which
  // must not look like a change to the filter.
  vec2 at = vec2(atan(direction.x, -direction.z) / half_turn + turned.x, 1.0 - asin(height) * 4.0 / half_turn);
  vec2 toRight = dFdx(at), toUp = dFdy(at);
  vec4 cloud = textureGrad(clouds, at, toRight - round(toRight), toUp - round(toUp));
  float there = cloud.a * smoothstep(cloud.b, cloud.b + 0.1, cloudLight.w * 1.1) * (1.0 - 0.75 * cloudShade.w);
  vec2 facing = cloud.rg * 2.0 - 1.0;
  vec3 right = normalize(vec3(-direction.z, 0.0, direction.x));
  vec3 normal = right * facing.x + vec3(0.0, facing.y, 0.0) - direction * sqrt(max(1.0 - dot(facing, facing), 0.0));
  float lit = clamp(dot(normal, sunTowards.xyz) * 0.55 + 0.45, 0.0, 1.0);
  vec3 heap = mix(cloudShade.rgb, cloudLight.rgb, lit);
  heap += sunColour.rgb * sunAt.w * pow(towardsSun, 12.0) * (1.0 - cloud.a) * 0.8;  // the sun shines through the rims
  heap = mix(air, heap, 1.0 - 0.75 * exp(-9.0 * height));
  sky = mix(sky, heap, there);

  sky = mix(sky, air, zenith.w * (1.0 - 0.35 * height));
  float grain = fract(sin(dot(gl_FragCoord.xy, vec2(12.9898, 78.233))) * 43758.5453) - 0.5;
  result = vec4(shown(sky) + grain / 255.0, 1.0);  // so that no steps show in the wide blue
}
)glsl"
