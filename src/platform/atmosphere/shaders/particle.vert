R"glsl(
in vec4 vertex;  // a corner of a square
in vec4 uv1;     // position, size
in vec4 uv2;     // half of a streak's vector, rotation in radians
in vec4 uv3;     // colour
uniform mat4 viewProjection;
uniform vec3 eye;

out vec2 corner;
out vec3 position;
out vec3 offset;  // from the centre, in units of the size
out vec3 towardsEye;
out vec4 vertexColour;

void main() {
  corner = vertex.xy;
  vertexColour = vec4(toLinear(uv3.rgb), uv3.a);
  towardsEye = normalize(eye - uv1.xyz);
  vec3 right = normalize(cross(vec3(0.0, 1.0, 0.001), towardsEye));
  vec3 up = cross(towardsEye, right);
#ifdef STREAK
  float far = length(uv2.xyz);
  up = far > 0.0001 ? uv2.xyz / far : up;
  right = normalize(cross(up, towardsEye));
  offset = right * corner.x + up * (corner.y * (1.0 + far / uv1.w));
#elif defined(SCRAP)
  // It tumbles, so its plane rotates too.
  float turn = uv2.w;
  towardsEye = normalize(vec3(sin(turn * 1.3), 0.6 + cos(turn), cos(turn * 0.7)));
  right = normalize(cross(towardsEye, vec3(0.3, 0.2, 0.9)));
  offset = right * corner.x + cross(right, towardsEye) * (corner.y * 0.65);
#else
  vec2 rotated = mat2(cos(uv2.w), sin(uv2.w), -sin(uv2.w), cos(uv2.w)) * corner;
  offset = right * rotated.x + up * rotated.y;
#endif
  position = uv1.xyz + offset * uv1.w;
  gl_Position = viewProjection * vec4(position, 1.0);
}
)glsl"
