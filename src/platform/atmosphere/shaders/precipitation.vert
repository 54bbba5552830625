R"glsl(
in vec4 vertex;  // position in the box, 0 to 1; the corner's index
uniform vec3 eye;
uniform mat4 viewProjection;
uniform vec4 centre;     // of the box; its side
uniform vec4 offsetAndRadius;  // how far the drops have fallen, in box sides; their radius
uniform float nearest;   // to the eye
uniform vec4 streak;     // a drop's movement during the exposure; opacity
#ifdef SHELTERED
uniform sampler2DShadow occlusionMap;
uniform mat4 shadowMatrix[2];
#endif

uniform vec4 colour;
uniform vec4 lightPosition[8];  // as in surface.frag
uniform vec4 lightColour[8];
uniform vec4 lightDirection[8];
uniform vec4 lightCount;

out vec3 position;
out vec3 quadCoord;  // across, along; opacity
out vec3 light;

// Drops sparkle in the beam of a head lamp.
vec3 lampLight(vec3 position) {
  vec3 sum = vec3(0.0);
  for (int i = 0; i < int(lightCount.x); ++i)
    sum += lightColour[i].rgb * lampStrength(position - lightPosition[i].xyz, lightPosition[i].w, lightDirection[i]);
  return sum;
}

// 0 under a roof.
float open(vec3 position) {
#ifdef SHELTERED
  vec3 at = (shadowMatrix[1] * vec4(position, 1.0)).xyz;
  vec2 fromMiddle = abs(at.xy - vec2(0.75, 0.5)) * vec2(2.0, 1.0);
  if (max(fromMiddle.x, fromMiddle.y) < 0.49) return textureLod(occlusionMap, at, 0.0);
#endif
  return 1.0;
}

void main() {
  vec3 inBox = fract(vertex.xyz + offsetAndRadius.xyz) - 0.5;
  position = centre.xyz + inBox * centre.w;
#ifdef SNOW
  float swing = vertex.x * 40.0 + seconds.x * (0.7 + vertex.y);
  position += vec3(sin(swing), 0.0, cos(swing * 0.8)) * 0.18;
#endif
  vec3 fromEye = position - eye;
  float range = length(fromEye);
  vec3 rim = abs(inBox) * 2.0;
  float density = streak.w * open(position) * smoothstep(nearest, nearest + 0.8, range) *
                  smoothstep(1.0, 0.75, max(rim.x, max(rim.y, rim.z)));
  // A drop is at least a pixel wide; thinner ones become fainter instead.
  float radius = offsetAndRadius.w * (0.6 + 0.8 * fract(vertex.x * 57.0));
  float drawn = max(radius, range * 0.0012);
  quadCoord = vec3(mod(vertex.w, 2.0) * 2.0 - 1.0, floor(vertex.w * 0.5) * 2.0 - 1.0, density * radius / drawn);

  light = colour.rgb + colour.a * lampLight(position);
  vec3 along = streak.xyz * 0.5;
  vec3 across = normalize(cross(fromEye, along));
#ifdef SNOW
  along += normalize(cross(across, fromEye)) * drawn;
#endif
  position += across * (quadCoord.x * drawn) + along * quadCoord.y;
  gl_Position = viewProjection * vec4(position, 1.0);
}
)glsl"
