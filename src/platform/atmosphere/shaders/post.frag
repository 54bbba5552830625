R"glsl(
in vec2 uv;
uniform sampler2D source;
uniform vec2 size;  // of the source, in pixels
uniform float _Transition;
out vec4 result;

float greyOf(vec3 colour) { return dot(colour, vec3(0.3, 0.59, 0.11)); }

#ifdef GREY
void main() {
  vec3 colour = texture(source, uv).rgb;
  result = vec4(mix(colour, vec3(greyOf(colour)), clamp(_Transition, 0.0, 1.0)), 1.0);
}
#endif

#ifdef BLUR
uniform float _Radius;

// Samples on a golden-angle spiral.
void main() {
  vec2 reach = (_Radius > 0.0 ? _Radius : 0.012) * vec2(size.y / size.x, 1.0);
  vec3 sum = texture(source, uv).rgb;
  for (int i = 1; i < 16; ++i) {
    float angle = float(i) * 2.4;
    sum += texture(source, uv + reach * sqrt(float(i) / 15.0) * vec2(cos(angle), sin(angle))).rgb;
  }
  result = vec4(sum / 16.0, 1.0);
}
#endif

#ifdef PIXELATION
void main() {
  float side = mix(1.0, size.y / 18.0, squared(clamp(_Transition, 0.0, 1.0)));
  vec2 centre = (floor((uv - 0.5) * size / side) + 0.5) * side / size + 0.5;
  result = vec4(texture(source, centre).rgb, 1.0);
}
#endif

#ifdef DISSOLVE
uniform vec4 _Color;

float hash(vec2 at) { return fract(sin(dot(at, vec2(12.9898, 78.233))) * 43758.5453); }

// Dissolves tile by tile, from the edges to the centre.
void main() {
  vec2 wide = vec2(size.x / size.y, 1.0);
  vec2 cell = floor(uv * wide * 40.0) / 40.0 - wide * 0.5;
  float when = 0.85 * (1.0 - length(cell) / length(wide * 0.5)) + 0.15 * hash(cell);
  float gone = smoothstep(when - 0.05, when + 0.05, _Transition * 1.1 - 0.05);
  result = vec4(mix(texture(source, uv).rgb, _Color.rgb, gone), 1.0);
}
#endif

#ifdef GRADING
uniform float _Vignette;
uniform float _Warmth;
uniform float _Contrast;
uniform float _Saturation;

void main() {
  vec3 colour = texture(source, uv).rgb;
  colour = mix(vec3(greyOf(colour)), colour, 1.0 + _Saturation);
  colour = mix(colour, colour * colour * (3.0 - 2.0 * colour), _Contrast);
  colour *= vec3(1.0 + 0.12 * _Warmth, 1.0 + 0.02 * _Warmth, 1.0 - 0.14 * _Warmth);
  vec2 offset2 = (uv - 0.5) * (uv - 0.5);
  colour *= 1.0 - _Vignette * smoothstep(0.12, 0.55, offset2.x + offset2.y);
  result = vec4(clamp(colour, 0.0, 1.0), 1.0);
}
#endif
)glsl"
