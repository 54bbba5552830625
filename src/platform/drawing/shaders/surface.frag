R"glsl(
in vec3 place;
in vec3 facing;
in vec4 paint;
#ifdef PICTURE
in vec2 pictureAt;
uniform sampler2D picture;
#endif
#ifdef GLOW_PICTURE
uniform sampler2D glowPicture;
#endif
#ifdef GROUND
uniform sampler2D grain;  // red: blades and crumbs, green: pebbles, blue: soft clouds
#endif
uniform sampler2DShadow shadows;
uniform mat4 shadowOf[2];   // from the world to a shadow picture, the finer one first
uniform vec4 shadowDistance;   // how far shadows are drawn, 1 / the stretch in which they fade, a point's size in each
#ifdef LAMPS
uniform vec4 lampAt[8];     // place, range
uniform vec4 lampColour[8];
uniform vec4 lampAim[8];    // direction, cosine of the beam's half angle
uniform vec4 lamps;         // how many there are
#endif
uniform vec3 eye;
uniform vec4 tint;
uniform vec4 glow;
uniform vec4 surface;       // gloss

out vec4 result;

// How much of the sun reaches this place: 0 in full shadow.
float sunlit(vec3 normal, float distance) {
#ifdef UNSHADED
  return 1.0;
#else
  vec3 at = (shadowOf[0] * vec4(place + normal * shadowDistance.z, 1.0)).xyz;
  vec2 fromMiddle = abs(at.xy - vec2(0.25, 0.5)) * vec2(2.0, 1.0);
  if (max(fromMiddle.x, fromMiddle.y) > 0.49) at = (shadowOf[1] * vec4(place + normal * shadowDistance.w, 1.0)).xyz;
#ifdef SOFT
  vec2 point = vec2(0.25, 0.5) / float(textureSize(shadows, 0).y);
  float shade = 0.25 * (texture(shadows, vec3(at.xy + point, at.z)) + texture(shadows, vec3(at.xy - point, at.z)) +
                        texture(shadows, vec3(at.xy + point * vec2(1.0, -1.0), at.z)) +
                        texture(shadows, vec3(at.xy + point * vec2(-1.0, 1.0), at.z)));
#else
  float shade = texture(shadows, at);
#endif
  return mix(1.0, shade, clamp((shadowDistance.x - distance) * shadowDistance.y, 0.0, 1.0));
#endif
}

vec3 lampLight(vec3 normal) {
  vec3 sum = vec3(0.0);
#ifdef LAMPS
  for (int i = 0; i < int(lamps.x); ++i) {
    vec3 way = lampAt[i].xyz - place;
    float distance = length(way);
    vec3 towards = way / max(distance, 0.001);
    float far = squared(distance / lampAt[i].w);
    float near = max(1.0 - far, 0.0);
    near = near * near / (0.4 + 8.0 * far);
    float inBeam = smoothstep(lampAim[i].w, mix(lampAim[i].w, 1.0, 0.3), dot(-towards, lampAim[i].xyz));
    float facingIt = max(dot(normal, towards) * 0.8 + 0.2, 0.0);
    sum += lampColour[i].rgb * (near * inBeam * facingIt);
  }
#endif
  return sum;
}

#if defined(WEATHERED) && !defined(GLASS)
// What rain and snow leave on a surface.
void weathered(inout vec3 colour, inout float gloss, vec3 normal, float shade, float distance) {
  // While the light comes from straight above, what lies in shadow lies under a roof.
  float open = mix(1.0, shade, smoothstep(0.99, 0.999, sunDirection.y));
  vec2 at = place.xz * 2.0 + 0.8 * sin(place.zx * 1.8);
  float patches = sin(at.x * 0.75) * sin(at.y * 0.95) + 0.5 * sin(at.x * 2.3 + 1.0) * sin(at.y * 1.9);

  float line = snowLine.x + snowLine.y * sin(place.x * 0.026) * sin(place.z * 0.034 + 1.0);
  float snow = weather.y * clamp((place.y - line) * snowLine.z, 0.0, 1.0);
  snow = smoothstep(0.0, 0.3, snow * 1.3 - 0.35 + 0.25 * patches) * smoothstep(0.35, 0.75, normal.y) * open;
  colour = mix(colour, vec3(0.86, 0.9, 0.96), snow);

  float wet = weather.x * (1.0 - snow) * (0.35 + 0.65 * max(normal.y, 0.0)) * (0.25 + 0.75 * open);
  float puddle = smoothstep(0.97, 0.995, normal.y) * smoothstep(0.65, 0.95, patches + 0.3 * weather.x);
  puddle *= wet * open * smoothstep(35.0, 10.0, distance);
  colour *= 1.0 - 0.5 * wet - 0.2 * puddle;
  gloss = max(gloss * (1.0 - snow), 0.6 * wet + 1.3 * puddle);
}
#endif

void main() {
  vec4 base = paint * tint;
#ifdef PICTURE
  vec4 printed = texture(picture, pictureAt);
#ifdef GROUND
  // The picture of the land is coarse: grass and pebbles show nearby, and clouds keep them from looking tiled.
  vec2 fine = texture(grain, place.xz * 0.74).rg;
  float clouds = texture(grain, place.xz * 0.046).b + texture(grain, place.zx * 0.0082).b - 1.0;
  base.rgb *= lightOf(printed.rgb) * (1.0 + 1.3 * (mix(fine.r, fine.g, printed.a) - 0.5)) * (1.0 + 0.35 * clouds);
#else
  base *= vec4(lightOf(printed.rgb), printed.a);
#endif
#endif
  vec3 fromEye = place - eye;
  float distance = length(fromEye);
#ifdef FLAT
  vec3 light = base.rgb;
#else
  vec3 normal = normalize(facing);
  vec3 view = fromEye / max(distance, 0.001);
#ifdef TWO_SIDED
  if (dot(normal, view) > 0.0) normal = -normal;
#endif
  float upwards = normal.y * 0.5 + 0.5;
  float gloss = surface.x;

#ifdef WATER
  vec2 wave = vec2(sin(place.x * 3.8 + place.z * 1.4 + seconds.x * 1.3), sin(place.z * 4.6 - place.x * 1.6 + seconds.x));
  wave += 0.6 * sin(place.zx * vec2(10.2, 8.6) + seconds.x * vec2(2.1, 2.6));
  normal = normalize(normal + vec3(wave.x, 0.0, wave.y) * (0.02 + 0.03 * weather.z));
#endif
  float shade = sunlit(normal, distance);
#if defined(WEATHERED) && !defined(GLASS)
  weathered(base.rgb, gloss, normal, shade, distance);
#endif

  float towardsSun = dot(normal, sunDirection.xyz);
  // Leaves let light through.
#ifdef SWAYS
  towardsSun = towardsSun * 0.6 + 0.4;
#elif defined(MAY_BE_LEAF)
  towardsSun = mix(towardsSun * 0.6 + 0.4, towardsSun, paint.a);
#endif
  float sun = max(towardsSun, 0.0) * shade;
  vec3 light = base.rgb * (mix(groundColour.rgb, skyColour.rgb, upwards) + sunColour.rgb * sun + lampLight(normal));

  // What a smooth surface mirrors: the sky, paler towards the horizon, and the sun.
  vec3 mirrored = reflect(view, normal);
  float edge = squared(squared(1.0 - max(dot(-view, normal), 0.0)));
  vec3 sky = mix(hazeColour.rgb, skyColour.rgb, clamp(mirrored.y * 1.5, 0.0, 1.0));
  sky = mix(groundColour.rgb, sky, smoothstep(-0.15, 0.1, mirrored.y));
  float glint = squared(squared(squared(max(dot(mirrored, sunDirection.xyz), 0.0))));
  glint = squared(squared(squared(glint))) * sun;
  float shine = gloss * (0.04 + 0.6 * edge);
  light = mix(light, sky, shine) + sunColour.rgb * glint * gloss * 0.5;
#ifdef GLASS
  base.a = clamp(base.a + shine + glint, 0.0, 1.0);
#endif
#endif
  vec3 shed = (paint * tint).rgb * glow.rgb;
#ifdef GLOW_PICTURE
  shed *= lightOf(texture(glowPicture, pictureAt).rgb);
#endif
  light += shed;
  result = vec4(shown(hazed(light, fromEye)), base.a);
}
)glsl"
