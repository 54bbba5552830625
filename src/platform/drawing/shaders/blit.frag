R"glsl(
in vec2 uv;
uniform sampler2D source;
out vec4 result;

float brightness(vec2 at) { return dot(texture(source, at).rgb, vec3(0.3, 0.6, 0.1)); }

void main() {
  vec3 colour = texture(source, uv).rgb;
#ifdef ANTIALIAS
  // A cheap FXAA: blurs along edges.
  vec2 texel = 1.0 / vec2(textureSize(source, 0));
  float left = brightness(uv - vec2(texel.x, 0.0)), right = brightness(uv + vec2(texel.x, 0.0));
  float below = brightness(uv - vec2(0.0, texel.y)), above = brightness(uv + vec2(0.0, texel.y));
  vec2 gradient = vec2(right - left, above - below);
  float contrast = length(gradient);
  if (contrast > 0.08) {
    vec2 along = vec2(-gradient.y, gradient.x) / contrast * texel;
    vec3 beside = texture(source, uv + along * 1.4).rgb + texture(source, uv - along * 1.4).rgb;
    colour = mix(colour, beside * 0.5, 0.65);
  }
#endif
  result = vec4(colour, 1.0);
}
)glsl"
