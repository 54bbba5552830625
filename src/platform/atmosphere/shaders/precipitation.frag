R"glsl(
in vec3 position;
in vec3 quadCoord;
uniform vec3 eye;
uniform vec4 colour;
out vec4 result;

void main() {
#ifdef SNOW
  float shape = smoothstep(1.0, 0.35, length(quadCoord.xy));
#else
  float shape = (1.0 - quadCoord.x * quadCoord.x) * (1.0 - quadCoord.y * quadCoord.y);
#endif
  result = vec4(toneMapped(hazed(colour.rgb, position - eye)), shape * quadCoord.z);
}
)glsl"
