R"glsl(
in vec4 vertex;  // where in the square, and when; which corner
uniform vec3 eye;
uniform mat4 viewProjection;
uniform vec4 middle;  // of the square that moves with the eye; its size
uniform sampler2D cover;
uniform mat4 shadowOf[2];

out vec3 place;
out vec3 onDrop;  // across, up; how much of the splash's life is over

void main() {
  float time = seconds.x * 3.6 + vertex.z * 61.0;
  onDrop = vec3(mod(vertex.w, 2.0) * 2.0 - 1.0, floor(vertex.w * 0.5), fract(time));
  vec2 chance = fract(sin(floor(time) * vec2(12.99, 78.23) + vertex.z * 93.0) * 437.54);
  vec2 inSquare = fract(vertex.xy + chance - middle.xz / middle.w) - 0.5;
  place = vec3(middle.x + inSquare.x * middle.w, 0.0, middle.z + inSquare.y * middle.w);

  // The picture of shadows is taken from straight above: it knows how high the ground lies, or the roof.
  vec3 at = (shadowOf[1] * vec4(place, 1.0)).xyz;
  float depth = textureLod(cover, at.xy, 0.0).r;
  place.y = (depth - at.z) / shadowOf[1][1][2] + 0.005;

  vec3 fromEye = place - eye;
  float away = length(fromEye);
  float size = (0.015 + 0.025 * onDrop.z) * (0.7 + 0.6 * chance.x);
  if (depth > 0.999 || away > middle.w * 0.5) size = 0.0;
  vec3 right = normalize(vec3(-fromEye.z, 0.0, fromEye.x));
  place += right * (onDrop.x * size) + vec3(0.0, onDrop.y * size * 1.3, 0.0);
  gl_Position = viewProjection * vec4(place, 1.0);
}
)glsl"
