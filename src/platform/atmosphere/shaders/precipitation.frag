R"glsl(
in vec3 position;
in vec3 quadCoord;
in vec3 light;
uniform vec3 eye;
// Two per dry box: its centre and half height; its x and z axes on the ground, each divided by the half extent.
uniform vec4 shelters[12];
out vec4 result;

// Tested per fragment: at speed a streak is long enough to reach through a windscreen.
bool isSheltered() {
  for (int i = 0; i < 12; i += 2) {
    vec3 from = position - shelters[i].xyz;
    vec2 across = abs(vec2(dot(from.xz, shelters[i + 1].xy), dot(from.xz, shelters[i + 1].zw)));
    if (abs(from.y) < shelters[i].w && max(across.x, across.y) < 1.0) return true;
  }
  return false;
}

void main() {
  if (isSheltered()) discard;
#ifdef SNOW
  float shape = smoothstep(1.0, 0.35, length(quadCoord.xy));
#else
  float shape = (1.0 - quadCoord.x * quadCoord.x) * (1.0 - quadCoord.y * quadCoord.y);
#endif
  result = vec4(toneMapped(hazed(light, position - eye)), shape * quadCoord.z);
}
)glsl"
