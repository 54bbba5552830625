R"glsl(
in vec2 corner;
in vec3 light;
out vec4 result;

void main() {
  float r2 = dot(corner, corner);
  float falloff = squared(max(1.0 - r2, 0.0)) * (0.16 + 0.9 / (1.0 + 45.0 * r2));
  result = vec4(sqrt(light) * falloff, 1.0);
}
)glsl"
