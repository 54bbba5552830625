R"glsl(
in vec3 place;
in vec3 onDrop;
uniform vec3 eye;
uniform vec4 colour;
out vec4 result;

void main() {
  // A little crown: its rim opens and sinks.
  float up = onDrop.y, rim = 0.35 + 0.55 * up;
  float crown = smoothstep(0.28, 0.0, abs(abs(onDrop.x) - rim)) * (1.0 - up);
  float foot = smoothstep(0.3, 0.0, up) * smoothstep(1.0, 0.5, abs(onDrop.x));
  float shape = max(crown, foot) * (1.0 - onDrop.z);
  result = vec4(shown(hazed(colour.rgb, place - eye)), shape * colour.a);
}
)glsl"
