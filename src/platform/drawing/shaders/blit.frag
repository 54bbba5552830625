R"glsl(
in vec2 at;
uniform sampler2D picture;
out vec4 result;

float brightness(vec2 place) { return dot(texture(picture, place).rgb, vec3(0.3, 0.6, 0.1)); }

void main() {
  vec3 colour = texture(picture, at).rgb;
#ifdef SMOOTH
  // Where an edge runs through, its steps are blended along it.
  vec2 point = 1.0 / vec2(textureSize(picture, 0));
  float left = brightness(at - vec2(point.x, 0.0)), right = brightness(at + vec2(point.x, 0.0));
  float below = brightness(at - vec2(0.0, point.y)), above = brightness(at + vec2(0.0, point.y));
  vec2 slope = vec2(right - left, above - below);
  float steepness = length(slope);
  if (steepness > 0.08) {
    vec2 along = vec2(-slope.y, slope.x) / steepness * point;
    vec3 beside = texture(picture, at + along * 1.4).rgb + texture(picture, at - along * 1.4).rgb;
    colour = mix(colour, beside * 0.5, 0.65);
  }
#endif
  result = vec4(colour, 1.0);
}
)glsl"
