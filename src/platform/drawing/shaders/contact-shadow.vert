R"glsl(
in vec4 vertex;  // a corner of the quad
in vec4 uv1;     // centre, strength
in vec4 uv2;     // half x axis, the fraction of it that fades
in vec4 uv3;     // the same for z
uniform mat4 viewProjection;
uniform vec3 eye;
out vec2 corner;
flat out vec3 shape;  // the fading fractions, strength

void main() {
  corner = vertex.xy;
  vec3 fromEye = uv1.xyz + uv2.xyz * corner.x + uv3.xyz * corner.y - eye;
  float distance = length(uv1.xyz - eye);
  shape = vec3(uv2.w, uv3.w, uv1.w * (1.0 - hazeAmount(distance)));
  // Pulled along the line of sight, which leaves it in place on the screen but clear of uneven ground. Seen from high
  // above it would come to lie on cars and bushes.
  float pull = min(0.015, 0.1 / max(eye.y - uv1.y, 0.001));
  gl_Position = viewProjection * vec4(eye + fromEye * (1.0 - pull), 1.0);
}
)glsl"
