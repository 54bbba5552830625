R"glsl(
in vec4 vertex;
in vec4 normal;  // w: see StaticCluster::fade
in vec4 colour;
#if defined(TEXTURED) || defined(RIBBON)
in vec2 uv0;  // for a ribbon, x is the offset from its centre line
#endif
#ifdef TEXTURED
uniform vec4 uvOffset;  // z: the side of a terrain ring
out vec2 uv;
#endif

#if defined(BONES)
#if BONES > 0 && !defined(CROWD)
in vec4 blendIndices;
in vec4 blendWeights;
#endif
in float uv7;                   // the instance's number
uniform sampler2D boneTexture;  // three texels per bone, 340 bones per row
uniform vec4 bones;             // the first instance's first bone, the bones per instance; the share of the pixels
#elif defined(SCATTERED)
in vec4 uv1;   // the instance's position and scale
in vec4 uv2;   // the ground's colour there, and how much of it the instance takes on
in vec2 uv3;   // yaw, in radians; its share of the pixels
#else
uniform mat4 world;
#endif
uniform mat4 viewProjection;
uniform vec3 eye;

#ifndef DEPTH_ONLY
out vec3 position;
out vec3 surfaceNormal;
out vec4 vertexColour;
out vec3 leafLampMetal;  // 1 where the surface is one
out float daylight;      // 1, but less in a tunnel
#ifdef BALLAST
out float ballast;  // 1 on a bed of stones, 0.5 on earth, -1 on a distant crown
#endif
#ifdef FOLIAGE
out vec4 foliage;  // where it lies in the crown, which doesn't follow the wind; 1 on a crown
#endif
#if defined(SCATTERED) || defined(CROSS_FADES)
flat out float share;
#endif
#if defined(CROSS_FADES) && !defined(BONES)
uniform vec4 nearShares[32];
#endif
#endif

#if defined(GROUND) && defined(TEXTURED)
out vec2 ring;
// With its distance from the eye a ring takes on the next one's shape, so that nothing jumps when the rings move on.
// The vertex colour holds that shape; see TerrainMesh.cpp.
void morphGround(vec3 p, vec3 n) {
  vec2 away = abs(p.xz - eye.xz) / uvOffset.z;
  ring = vec2(1.0 / uvOffset.z, smoothstep(0.28, 0.42, max(away.x, away.y)));
  vec4 coarse = (colour * 255.0 - 128.0) / 127.0;
  position.y = p.y + ring.y * coarse.a * uvOffset.z / 48.0;
  surfaceNormal = mix(n, coarse.xyz * vec3(1.0, 1.0, -1.0), ring.y);
  vertexColour = vec4(1.0);
}
#endif

#ifdef BONES
mat3x4 boneMatrix(float index) {
  int bone = int(bones.x + uv7 * bones.y + index + 0.5);
  ivec2 texel = ivec2(bone % 340 * 3, bone / 340);
  return mat3x4(texelFetch(boneTexture, texel, 0), texelFetch(boneTexture, texel + ivec2(1, 0), 0),
                texelFetch(boneTexture, texel + ivec2(2, 0), 0));
}
#endif

#ifdef CROWD
// The vertex buffer only numbers the corners. An instance's last bone names the four rows that hold its mesh, and its
// share of the pixels.
vec4 fetchedVertex, fetchedColour, blendIndices, blendWeights;
vec4 fetchedNormal;
void fetchVertex() {
  ivec2 texel = ivec2(vertex.x + 0.5, boneMatrix(bones.y - 1.0)[0].w + 0.5);
  fetchedVertex = texelFetch(boneTexture, texel, 0);
  fetchedNormal = texelFetch(boneTexture, texel + ivec2(0, 1), 0);
  fetchedColour = texelFetch(boneTexture, texel + ivec2(0, 2), 0);
  vec4 skin = texelFetch(boneTexture, texel + ivec2(0, 3), 0);  // a bone's index plus half its weight
  blendIndices = floor(skin);
  blendWeights = fract(skin) * 2.0;
}
#define vertex fetchedVertex
#define normal fetchedNormal
#define colour fetchedColour
#endif

void transformVertex(out vec3 p, out vec3 n) {
#ifdef CROWD
  fetchVertex();
#endif
  vec3 facing = normalize(normal.xyz);  // OGRE passes signed bytes on unscaled
#if defined(CASTER)
  // The vertex buffer only numbers the corners. The instance's second bone tells where in the texture they lie.
  vec4 place = boneMatrix(1.0)[0];
  p = texelFetch(boneTexture, ivec2(vertex.x + place.x + 0.5, place.w + 0.5), 0) * boneMatrix(0.0);
  n = facing;
#elif defined(BONES)
#if BONES > 0
  mat3x4 rows = mat3x4(0.0);
  for (int i = 0; i < BONES; ++i) rows += boneMatrix(blendIndices[i]) * blendWeights[i];
#else
  mat3x4 rows = boneMatrix(0.0);
#endif
  p = vertex * rows;
  n = vec4(facing, 0.0) * rows;
#elif defined(IMPOSTOR)
  // A billboard that faces the eye, mirrored for every second instance. The mesh's normals suggest a round crown.
  vec3 toEye = normalize(eye - uv1.xyz);
  vec3 right = normalize(cross(vec3(0.0, 1.0, 0.001), toEye)) * (fract(uv3.x * 7.0) < 0.5 ? 1.0 : -1.0);
  vec3 up = normalize(vec3(0.0, 1.0, 0.0) - 0.8 * toEye * toEye.y);
  p = uv1.xyz + (right * vertex.x + up * vertex.y) * uv1.w;
  n = right * facing.x + vec3(0.0, facing.y, 0.0) + toEye * 0.55;
#elif defined(SCATTERED)
  mat2 yaw = mat2(cos(uv3.x), sin(uv3.x), -sin(uv3.x), cos(uv3.x));
  p = uv1.xyz + vec3(yaw * vertex.xz, vertex.y).xzy * uv1.w;
  n = vec3(yaw * facing.xz, facing.y).xzy;
#else
  p = (world * vertex).xyz;
  n = mat3(world) * facing;
#endif
}

#ifndef DEPTH_ONLY
uniform vec4 tunnelParts;      // their number
uniform vec4 tunnelPlace[10];  // centre; half the length
uniform vec4 tunnelReach[10];  // from the centre to the end, over the half length squared; how dark it is at both ends

float daylightAt(vec3 at) {
  const float halfWidth = 3.7, halfHeight = 3.3;  // world units
  float dark = 0.0;
  for (int i = 0; i < int(tunnelParts.x); ++i) {
    vec3 offset = at - tunnelPlace[i].xyz;
    vec2 reach = tunnelReach[i].xy;
    float along = dot(offset.xz, reach), aside = dot(offset.xz, vec2(-reach.y, reach.x)) * tunnelPlace[i].w;
    if (abs(along) < 1.03 && abs(aside) < halfWidth && abs(offset.y) < halfHeight)
      dark = max(dark, mix(tunnelReach[i].z, tunnelReach[i].w, clamp(0.5 * along + 0.5, 0.0, 1.0)));
  }
  return 1.0 - 0.68 * dark;
}
#endif

#ifdef DEPTH_ONLY
void main() {
  vec3 p, n;
  transformVertex(p, n);
  gl_Position = viewProjection * vec4(p, 1.0);
}
#else
void main() {
  vec3 p, n;
  transformVertex(p, n);
  position = p;
  surfaceNormal = n;
  vertexColour = vec4(toLinear(colour.rgb), colour.a);
#if defined(CODED_ALPHA)
  // See vertexAlpha in GpuMaterialsInternal.h.
  leafLampMetal = vec3(colour.a < 0.1, colour.a > 0.1 && colour.a < 0.6, abs(colour.a - 0.85) < 0.05);
  if (abs(colour.a - 0.7) < 0.07) leafLampMetal.y = (colour.a - 0.64) * 2.5;  // a floodlit wall
#ifdef BALLAST
  ballast = abs(colour.a - 0.92) < 0.012 ? 1.0 : abs(colour.a - 0.95) < 0.012 ? 0.5 : 0.0;
  if (abs(colour.a - 0.08) < 0.04) ballast = -1.0;
  if (abs(colour.a - 0.98) < 0.012) {
    // Thinner than a pixel, a wire would be drawn as dots.
    vec3 upwards = vec3(viewProjection[0][1], viewProjection[1][1], viewProjection[2][1]);
    float widened = max(distance(p, eye) * seconds.y / length(upwards) - 0.007, 0.0);
    // Seen against the ground, not the sky; snow is nearly as bright.
    float below = smoothstep(-0.02, 0.02, (eye.y - p.y) / distance(p, eye)) * (1.0 - weather.y);
    position += n * widened;
    float faint = seconds.z * widened / (widened + 0.007);
    vertexColour.rgb = mix(vertexColour.rgb, mix(vec3(0.45, 0.5, 0.56), vec3(0.3, 0.28, 0.22), below), 0.85 * faint);
    surfaceNormal = mix(n, normalize(eye - p), faint);  // one shade across its width, or its steps would be dashes
  }
#endif
  vertexColour.a = 1.0;
  if (abs(colour.a - 0.25) < 0.1) {
    // A night window appears as a dark pane, and brightens.
    vertexColour.rgb *= mix(0.02, 1.0, lampGlow.x);
    if (lampGlow.x == 0.0) position = vec3(0.0);
  }
#elif defined(LEAF) || defined(IMPOSTOR)
  leafLampMetal = vec3(1.0, 0.0, 0.0);
  vertexColour.a = 1.0;
#else
  leafLampMetal = vec3(0.0);
#endif
  if (leafLampMetal.x > 0.0) vertexColour.rgb = olive(vertexColour.rgb) * leafTint.rgb;

#ifdef SCATTERED
  // No two plants are quite the same green.
  float variation = fract(uv3.x * 3.7) - 0.5;
  vertexColour.rgb *= 1.0 + vec3(0.55, 0.3, 0.1) * variation * leafLampMetal.x;
  // Grass is darker than the ground at its foot and lighter at its tips, and is lit like the ground.
  vec3 ground = olive(toLinear(uv2.rgb)) * mix(1.6 - leafLampMetal.x, 1.65 + 0.6 * variation, min(vertex.y * 8.0, 1.0));
  vertexColour.rgb = mix(vertexColour.rgb, ground, uv2.a);
  if (uv2.a > 0.0) surfaceNormal = mix(surfaceNormal, vec3(0.0, 1.0, 0.0), 0.35 + 0.65 * leafLampMetal.x);
  share = uv3.y;
#elif defined(CROSS_FADES)
#if defined(CROWD)
  share = boneMatrix(bones.y - 1.0)[1].w;
#elif defined(BONES)
  share = bones.z;
#else
  int fade = int(abs(normal.w) + 0.5);
  share = fade == 0 ? 1.0 : nearShares[fade / 4][fade % 4] - float(normal.w < 0.0);
#endif
#endif
#if defined(GROUND) && defined(TEXTURED)
  morphGround(p, n);
#endif

#ifdef RIBBON
  // Turns its flat side to the eye; the normal holds the line's direction.
  position += normalize(cross(surfaceNormal, position - eye)) * uv0.x;
#endif

#ifdef FOLIAGE
#ifdef SCATTERED
  foliage.xyz = p - uv1.xyz + 7.0 * uv3.x;  // no two trees alike
#elif defined(BONES)
  mat3x4 place = boneMatrix(0.0);  // its leaves travel with a tree on a train
  foliage.xyz = p - vec3(place[0].w, place[1].w, place[2].w);
#else
  foliage.xyz = p + renderOrigin.xyz;
#endif
  foliage.w = float(abs(colour.a - 0.08) < 0.04);
#endif
#ifdef SWAYS
  // Neighbouring leaves move alike, in gusts that travel over the land.
  vec3 at = position + renderOrigin.xyz;
  float gust = sin(seconds.x * 1.3 + at.x * 0.62 + at.z * 0.46) + 0.5 * sin(seconds.x * 3.1 + at.x * 3.4 + at.y * 2.0);
#ifdef SCATTERED
  gust *= min(vertex.y * 4.0, 1.0);  // the foot stays put
#endif
  position.xz += weather.z * 0.025 * gust * leafLampMetal.x;
#endif

  daylight = daylightAt(position);
#ifdef TEXTURED
  uv = uv0 + uvOffset.xy;
#endif
  gl_Position = viewProjection * vec4(position, 1.0);
}
#endif
)glsl"
