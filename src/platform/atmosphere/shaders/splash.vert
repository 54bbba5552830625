R"glsl(
in vec4 vertex;  // position in the area, and phase; the corner's index
uniform vec3 eye;
uniform mat4 viewProjection;
uniform vec4 centre;  // of the area ahead of the camera; its side
uniform sampler2D occlusionMap;
uniform mat4 shadowMatrix[2];

out vec3 position;
out vec3 quadCoord;  // across, up; age from 0 to 1

void main() {
  float time = seconds.x * 3.6 + vertex.z * 61.0;
  quadCoord = vec3(mod(vertex.w, 2.0) * 2.0 - 1.0, floor(vertex.w * 0.5), fract(time));
  vec2 random = fract(sin(floor(time) * vec2(12.99, 78.23) + vertex.z * 93.0) * 437.54);
  vec2 inSquare = fract(vertex.xy + random - (centre.xz + renderOrigin.xz) / centre.w) - 0.5;
  position = vec3(centre.x + inSquare.x * centre.w, 0.0, centre.z + inSquare.y * centre.w);

  // The vertical shadow map gives the height of the ground or roof.
  vec3 at = (shadowMatrix[1] * vec4(position, 1.0)).xyz;
  float depth = textureLod(occlusionMap, at.xy, 0.0).r;
  position.y = (depth - at.z) / shadowMatrix[1][1][2] + 0.005;

  vec3 fromEye = position - eye;
  float range = length(fromEye);
  float size = (0.015 + 0.025 * quadCoord.z) * (0.7 + 0.6 * random.x);
  if (depth > 0.999 || range > centre.w * 0.5) size = 0.0;
  vec3 right = normalize(vec3(-fromEye.z, 0.0, fromEye.x));
  position += right * (quadCoord.x * size) + vec3(0.0, quadCoord.y * size * 1.3, 0.0);
  gl_Position = viewProjection * vec4(position, 1.0);
}
)glsl"
