R"glsl(
in vec3 towards;
in vec3 cloudAt;
uniform vec4 zenith;      // colour; fog
uniform vec4 sunAt;       // direction; visibility
uniform vec4 moonAt;
uniform vec4 cloudLight;  // lit colour; cumulus cover
uniform vec4 cloudShade;  // shaded colour; overcast
uniform vec4 cloudsAndNight;      // cloud rotation in half turns, star visibility, the moon's age
uniform vec4 cloudLayout;         // see arranged()
uniform sampler2D clouds;
#ifdef BACKDROP
in vec2 backdropAt;
uniform sampler2D backdrop;
uniform vec4 tint;
#endif
out vec4 result;

#ifdef NIGHT
vec3 stars(vec3 direction) {
  vec3 at = direction * 55.0;
  vec3 cell = floor(at);
  vec3 random = fract(sin(vec3(dot(cell, vec3(12.99, 78.23, 37.72)), dot(cell, vec3(39.35, 11.14, 83.16)),
                               dot(cell, vec3(73.16, 52.24, 9.15)))) * 4375.54);
  float range = length(at - cell - 0.25 - 0.5 * random);
  float size = 0.05 + 0.13 * squared(squared(random.y));
  float twinkle = 0.8 + 0.2 * sin(seconds.x * (2.0 + 3.0 * random.z) + random.x * 40.0);
  float star = smoothstep(size, 0.0, range) * twinkle * step(0.45, random.x);
  return star * mix(vec3(1.0, 0.85, 0.7), vec3(0.75, 0.87, 1.0), random.z);
}

vec3 moon(vec3 direction) {
  const float radius = 0.024;
  vec3 right = normalize(cross(moonAt.xyz, vec3(0.0, 1.0, 0.0)));
  vec2 at = vec2(dot(direction, right), dot(direction, cross(right, moonAt.xyz))) / radius;
  float range = length(at);
  float age = cloudsAndNight.z * 6.28319;
  vec3 surface = vec3(at, sqrt(max(1.0 - range * range, 0.0)));
  float lit = smoothstep(-0.06, 0.12, dot(surface, vec3(sin(age), 0.0, -cos(age))));
  float seas = 0.5 + 0.5 * sin(at.x * 4.3 + 1.4 * sin(at.y * 3.1)) * sin(at.y * 3.7 + at.x);
  vec3 face = vec3(1.35, 1.3, 1.15) * (0.78 + 0.22 * seas) * lit;
  vec3 glow = vec3(0.10, 0.14, 0.22) * exp(-0.35 * range);
  return (face * smoothstep(1.04, 0.97, range) + glow) * step(0.0, dot(direction, moonAt.xyz));
}
#endif

// A cheap approximation of a sine wave between 0 and 1.
vec2 waves(vec2 x) {
  x = abs(fract(x) * 2.0 - 1.0);
  return x * x * (3.0 - 2.0 * x);
}

// Soft noise from -1 to 1, for the overcast and for cirrus.
float patches(vec2 at) {
  at += 0.25 * waves(at.yx * 0.83 + 0.3);
  vec2 wide = waves(at) * 2.0 - 1.0, narrow = waves(at * 2.3 + 0.2 * wide) * 2.0 - 1.0;
  return 0.7 * wide.x * wide.y + 0.3 * narrow.x * narrow.y;
}

// Decodes a normal from the red and green of a cloud or backdrop texture.
vec3 facing(vec2 colour, vec3 direction) {
  vec2 at = colour * 2.0 - 1.0;
  return vec3(-direction.z, 0.0, direction.x) * at.x + vec3(0.0, at.y, 0.0) -
         direction * sqrt(max(1.0 - dot(at, at), 0.0));
}

void main() {
  vec3 direction = normalize(towards);
  float height = max(direction.y, 0.0);
  float low = lowness(direction);
  vec3 air = hazeTowards(direction);
  vec3 sky = mix(zenith.rgb, air, low);

#ifdef NIGHT
  sky += stars(direction) * cloudsAndNight.y * smoothstep(0.02, 0.3, height) + moon(direction) * moonAt.w;
#endif
  float towardsSun = max(dot(direction, sunAt.xyz), 0.0);
  float close = squared(squared(squared(towardsSun)));
  float closer = squared(squared(squared(close)));
  float closest = squared(squared(squared(closer)));
  float disc = smoothstep(0.76, 0.87, closest);
  sky += (sunColour.rgb * (disc * 4.0 + 0.7 * closest + 0.25 * closer) + disc * vec3(2.0, 1.6, 0.8)) * sunAt.w;

  // Cirrus, which thickens into the overcast.
  float mottled = patches(direction.xz / (height + 0.16) * vec2(0.17, 0.27) + cloudsAndNight.x);
  float veil = cloudLight.w * 0.4 * smoothstep(0.0, 0.8, mottled);
  vec3 ceiling = mix(cloudShade.rgb, cloudLight.rgb, 0.45 + 0.45 * mottled * cloudShade.w);
  sky = mix(sky, ceiling, max(veil, cloudShade.w) * smoothstep(0.0, 0.3, height));

  // Cumulus along the horizon.
  vec4 cloud = texture(clouds, cloudAt.xy);
  // Lit by its broad masses: every bump for itself would look like plaster. At a rim the masses are half air.
  vec4 mass = texture(clouds, cloudAt.xy, 3.0);
  cloud.rg = mix(cloud.rg, mass.rg / max(mass.a, 0.5), 0.75 * smoothstep(0.6, 1.0, mass.a));
  cloud.r = 0.5 + (cloud.r - 0.5) * cloudLayout.x;
  float cover = cloudLight.w * (1.1 + cloudAt.z);
  float there = cloud.a * smoothstep(cloud.b, cloud.b + 0.1, cover) * (1.0 - 0.75 * cloudShade.w);
  // A low sun shines on a cloud's whole front. Its base stays dark all the same, or the cloud looks cut out of paper.
  vec3 lightFrom = normalize(sunDirection.xyz + vec3(0.0, 1.2, 0.0));
  float lit = smoothstep(0.0, 1.0, dot(facing(cloud.rg, direction), lightFrom) * 0.7 + 0.3);
  vec3 heap = mix(cloudShade.rgb, cloudLight.rgb, lit);
  heap += sunColour.rgb * (sunAt.w * close * (1.0 - cloud.a) * 1.2);  // the sun shines through the rims
  sky = mix(sky, mix(heap, air, 0.75 * squared(low)), there);

#ifdef BACKDROP
  vec4 far = texture(backdrop, backdropAt);
  float sunny = max(dot(facing(far.rg, direction), sunDirection.xyz), 0.0);
  vec3 slope = mix(vec3(0.10, 0.15, 0.11), vec3(0.86, 0.9, 0.96), max(far.b, 0.8 * weather.y)) * tint.rgb;
  slope *= skyColour.rgb * 0.8 + sunColour.rgb * sunny;
  sky = mix(sky, mix(slope, air, 0.25 + 0.6 * squared(squared(low))), far.a);
#endif
  sky = mix(sky, air, zenith.w * (1.0 - 0.35 * height));
  // Dither against banding.
  float grain = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584)))) - 0.5;
  result = vec4(toneMapped(sky) + grain / 255.0, 1.0);
}
)glsl"
