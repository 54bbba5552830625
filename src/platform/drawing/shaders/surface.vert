R"glsl(
in vec4 vertex;
in vec3 normal;
in vec4 colour;
#ifdef RIBBON
in vec2 uv0;  // how far to the side of the line, in metres
#endif
#ifdef PICTURE
in vec2 uv0;
uniform vec4 pictureOffset;
out vec2 pictureAt;
#endif
#ifdef BONES
in vec4 blendIndices;
in vec4 blendWeights;
in float uv7;              // the number of the figure in this call
uniform sampler2D figures;  // all figures' bones: three points each
uniform vec4 bones;         // the first figure's first one, and how many each has
#else
uniform mat4 world;
#endif
#ifdef STREWN
in vec4 uv1;  // where this one of many stands, and its size
in vec4 uv2;  // the ground's colour there, and how much of it this one takes over
#endif
uniform mat4 viewProjection;
uniform vec3 eye;

#ifndef SHADOW
out vec3 place;
out vec3 facing;
out vec4 paint;
#endif

void main() {
#ifdef SHADOW
  vec3 place;
#endif
#ifdef BONES
  vec4 rows[3] = vec4[3](vec4(0.0), vec4(0.0), vec4(0.0));
  for (int i = 0; i < BONES; ++i) {
    int bone = int(bones.x + uv7 * bones.y + blendIndices[i] + 0.5);
    ivec2 at = ivec2(bone % 340 * 3, bone / 340);
    for (int row = 0; row < 3; ++row) rows[row] += texelFetch(figures, at + ivec2(row, 0), 0) * blendWeights[i];
  }
  place = vec3(dot(rows[0], vertex), dot(rows[1], vertex), dot(rows[2], vertex));
  vec3 turned = vec3(dot(rows[0].xyz, normal), dot(rows[1].xyz, normal), dot(rows[2].xyz, normal));
#elif defined(STREWN)
  float turn = uv1.x * 5.0 + uv1.z * 7.0;
  mat2 about = mat2(cos(turn), sin(turn), -sin(turn), cos(turn));
  place = vertex.xyz * uv1.w;
  place.xz = about * place.xz;
  place += uv1.xyz;
  vec3 turned = vec3(about * normal.xz, normal.y).xzy;
#else
  place = (world * vertex).xyz;
  vec3 turned = mat3(world) * normal;
#endif
#ifdef RIBBON
  // It turns its broad side to the eye; the normal holds the line's direction.
  place += normalize(cross(turned, place - eye)) * uv0.x;
#endif
#ifdef SWAYS
  // Leaves near one another move alike; gusts run over the land.
  float gust = sin(seconds.x * 1.3 + place.x * 0.62 + place.z * 0.46) + 0.5 * sin(seconds.x * 3.1 + place.x * 3.4 + place.y * 2.0);
#ifdef STREWN
  gust *= min(vertex.y * 4.0, 1.0);  // what is small stands firm at its foot
#endif
  place.xz += weather.z * 0.025 * gust;
#endif
  // Far from the world's origin, numbers are coarse. Taken from the eye, near places keep their distance.
  gl_Position = viewProjection * vec4(place - eye, 0.0) + viewProjection * vec4(eye, 1.0);
#ifdef PICTURE
  pictureAt = uv0 + pictureOffset.xy;
#endif
#ifndef SHADOW
  facing = turned;
  paint = vec4(colour.rgb * colour.rgb, colour.a);
#ifdef STREWN
  paint.rgb = mix(paint.rgb, lightOf(uv2.rgb) * (0.85 + 2.6 * vertex.y), uv2.a);
  if (uv2.a > 0.0) facing = vec3(0.0, 1.0, 0.0);  // lit like the ground that it stands on
#endif
#endif
}
)glsl"
