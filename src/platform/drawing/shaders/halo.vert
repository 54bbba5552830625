R"glsl(
in vec4 vertex;  // a corner of the quad
in vec4 uv1;     // position, radius
in vec4 uv2;     // linear colour
uniform mat4 viewProjection;
uniform vec3 eye;
out vec2 corner;
out vec3 light;

void main() {
  vec3 toEye = eye - uv1.xyz;
  float distance = length(toEye);
  toEye /= max(distance, 0.001);
  // Damp air widens the glow. A distant halo keeps a few pixels, and dims instead of shrinking.
  float radius = uv1.w * (1.0 + 0.5 * weather.x);
  float drawn = max(radius, distance * 0.011);
  // At night lamps shine through more haze than what they light; by day they fade with it.
  float haze = hazeAmount(distance * mix(1.0, 0.6, lampGlow.w));
  light = uv2.rgb * mix(1.0, radius / drawn, 0.45) * (1.0 - haze) * smoothstep(0.5, 3.0, distance);

  vec3 right = normalize(cross(vec3(0.0, 1.0, 0.001), toEye));
  corner = vertex.xy;
  // Pulled towards the eye, so that the lamp's own housing doesn't cut it.
  vec3 centre = uv1.xyz + toEye * min(0.6 * uv1.w + 0.003 * distance, 0.5 * distance);
  gl_Position = viewProjection * vec4(centre + (right * corner.x + cross(toEye, right) * corner.y) * drawn, 1.0);
}
)glsl"
