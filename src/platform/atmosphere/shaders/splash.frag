R"glsl(
in vec3 position;
in vec3 quadCoord;
uniform vec3 eye;
uniform vec4 colour;
out vec4 result;

void main() {
  // A little crown: its rim opens and sinks.
  float up = quadCoord.y, rim = 0.35 + 0.55 * up;
  float crown = smoothstep(0.28, 0.0, abs(abs(quadCoord.x) - rim)) * (1.0 - up);
  float foot = smoothstep(0.3, 0.0, up) * smoothstep(1.0, 0.5, abs(quadCoord.x));
  float shape = max(crown, foot) * (1.0 - quadCoord.z);
  result = vec4(toneMapped(hazed(colour.rgb, position - eye)), shape * colour.a);
}
)glsl"
