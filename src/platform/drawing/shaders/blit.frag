R"glsl(
in vec2 uv;
uniform sampler2D source;
out vec4 result;

float brightness(vec2 at) { return dot(texture(source, at).rgb, vec3(0.3, 0.6, 0.1)); }

void main() {
  vec3 colour = texture(source, uv).rgb;
#ifdef ANTIALIAS
  // A cheap FXAA: blurs along edges. Each corner is the mean of four texels, so a thin line counts as an edge too.
  vec2 texel = 1.0 / vec2(textureSize(source, 0)), corner = 0.5 * texel, other = vec2(corner.x, -corner.y);
  vec4 around = vec4(brightness(uv + corner), brightness(uv - corner), brightness(uv + other), brightness(uv - other));
  float own = dot(colour, vec3(0.3, 0.6, 0.1));
  vec2 diagonals = around.xz - around.yw;
  float contrast = max(length(diagonals), 2.0 * abs(own - dot(around, vec4(0.25))));
  if (contrast > 0.08) {
    vec2 along = vec2(diagonals.y - diagonals.x, diagonals.x + diagonals.y);
    along = (along + vec2(0.002, 0.001)) / (length(along) + 0.003) * texel;
    vec3 beside = texture(source, uv + along * 0.8).rgb + texture(source, uv - along * 0.8).rgb;
    colour = mix(colour, beside * 0.5, 0.7 * smoothstep(0.08, 0.2, contrast));
  }
#endif
  result = vec4(colour, 1.0);
}
)glsl"
