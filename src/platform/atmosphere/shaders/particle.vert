R"glsl(
in vec4 vertex;  // a corner of a square
in vec4 uv1;     // place, size
in vec4 uv2;     // half of a streak's way; the turn
in vec4 uv3;     // colour
uniform mat4 viewProjection;
uniform vec3 eye;

out vec2 corner;
out vec3 place;
out vec3 beside;  // from the middle, in sizes
out vec3 towardsEye;
out vec4 paint;

void main() {
  corner = vertex.xy;
  paint = vec4(lightOf(uv3.rgb), uv3.a);
  towardsEye = normalize(eye - uv1.xyz);
  vec3 right = normalize(cross(vec3(0.0, 1.0, 0.001), towardsEye));
  vec3 up = cross(towardsEye, right);
#ifdef STREAK
  float far = length(uv2.xyz);
  up = far > 0.0001 ? uv2.xyz / far : up;
  right = normalize(cross(up, towardsEye));
  beside = right * corner.x + up * (corner.y * (1.0 + far / uv1.w));
#elif defined(SCRAP)
  // It tumbles: its plane turns too.
  float turn = uv2.w;
  towardsEye = normalize(vec3(sin(turn * 1.3), 0.6 + cos(turn), cos(turn * 0.7)));
  right = normalize(cross(towardsEye, vec3(0.3, 0.2, 0.9)));
  beside = right * corner.x + cross(right, towardsEye) * (corner.y * 0.65);
#else
  vec2 turned = mat2(cos(uv2.w), sin(uv2.w), -sin(uv2.w), cos(uv2.w)) * corner;
  beside = right * turned.x + up * turned.y;
#endif
  place = uv1.xyz + beside * uv1.w;
  gl_Position = viewProjection * vec4(place, 1.0);
}
)glsl"
