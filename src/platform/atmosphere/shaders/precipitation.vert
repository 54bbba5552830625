R"glsl(
in vec4 vertex;  // where in the box, from 0 to 1; which corner of the drop
uniform vec3 eye;
uniform mat4 viewProjection;
uniform vec4 middle;     // of the box that moves with the eye; its size
uniform vec4 travelled;  // how far the drops have come through it, in boxes; radius
uniform vec4 streak;     // what a drop crosses while one sees it; how dense the drops look
#ifdef SHELTERED
uniform sampler2DShadow cover;
uniform mat4 shadowOf[2];
#endif

out vec3 place;
out vec3 onDrop;  // across, along; density

// Under a roof nothing falls.
float open(vec3 place) {
#ifdef SHELTERED
  vec3 at = (shadowOf[1] * vec4(place, 1.0)).xyz;
  vec2 fromMiddle = abs(at.xy - vec2(0.75, 0.5)) * vec2(2.0, 1.0);
  if (max(fromMiddle.x, fromMiddle.y) < 0.49) return textureLod(cover, at, 0.0);
#endif
  return 1.0;
}

void main() {
  vec3 inBox = fract(vertex.xyz + travelled.xyz) - 0.5;
  place = middle.xyz + inBox * middle.w;
#ifdef SNOW
  float swing = vertex.x * 40.0 + seconds.x * (0.7 + vertex.y);
  place += vec3(sin(swing), 0.0, cos(swing * 0.8)) * 0.18;
#endif
  vec3 fromEye = place - eye;
  float away = length(fromEye);
  vec3 rim = abs(inBox) * 2.0;
  float density = streak.w * open(place) * smoothstep(0.2, 1.0, away) *
                  smoothstep(1.0, 0.75, max(rim.x, max(rim.y, rim.z)));
  // Never thinner than the screen's points: what is too fine gets paler instead.
  float radius = travelled.w * (0.6 + 0.8 * fract(vertex.x * 57.0));
  float drawn = max(radius, away * 0.0012);
  onDrop = vec3(mod(vertex.w, 2.0) * 2.0 - 1.0, floor(vertex.w * 0.5) * 2.0 - 1.0, density * radius / drawn);

  vec3 along = streak.xyz * 0.5;
  vec3 across = normalize(cross(fromEye, along));
#ifdef SNOW
  along += normalize(cross(across, fromEye)) * drawn;
#endif
  place += across * (onDrop.x * drawn) + along * onDrop.y;
  gl_Position = viewProjection * vec4(place, 1.0);
}
)glsl"
