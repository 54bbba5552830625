R"glsl(
in vec2 corner;
flat in vec3 shape;
out vec4 result;

void main() {
  vec2 intoFade = max(abs(corner) - (1.0 - shape.xy), 0.0) / shape.xy;
  float shadow = shape.z * (1.0 - smoothstep(0.0, 1.0, length(intoFade)));
  result = vec4(1.0 - shadow * vec3(1.0, 0.95, 0.82), 1.0);  // shade is lit by the sky, so slightly blue
}
)glsl"
