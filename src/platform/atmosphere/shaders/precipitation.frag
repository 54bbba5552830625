R"glsl(
in vec3 place;
in vec3 onDrop;
uniform vec3 eye;
uniform vec4 colour;
out vec4 result;

void main() {
#ifdef SNOW
  float shape = smoothstep(1.0, 0.35, length(onDrop.xy));
#else
  float shape = (1.0 - onDrop.x * onDrop.x) * (1.0 - onDrop.y * onDrop.y);
#endif
  result = vec4(shown(hazed(colour.rgb, place - eye)), shape * onDrop.z);
}
)glsl"
