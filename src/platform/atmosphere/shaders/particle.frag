R"glsl(
in vec2 corner;
in vec3 place;
in vec3 beside;
in vec3 towardsEye;
in vec4 paint;
uniform vec3 eye;

out vec4 result;

void main() {
  float out2 = dot(corner, corner);  // 1 at the rim
  float alpha = paint.a;
  vec3 light = paint.rgb;
#ifdef SCRAP
  float sun = abs(dot(normalize(towardsEye), sunDirection.xyz)) * 0.7 + 0.3;
  light *= skyColour.rgb + sunColour.rgb * sun;
  if (out2 > 1.0) discard;
#elif defined(PUFF)
  if (out2 > 1.0) discard;
  // A ball of smoke, though it is flat: its sunny side is brighter.
  vec3 normal = normalize(beside + towardsEye * sqrt(1.0 - out2));
  float sun = dot(normal, sunDirection.xyz) * 0.45 + 0.5;
#ifndef ADDS
  light *= mix(groundColour.rgb, skyColour.rgb, normal.y * 0.5 + 0.5) + sunColour.rgb * sun * 0.7;
#endif
  alpha *= smoothstep(0.0, 0.65, 1.0 - out2);
#else
  alpha *= squared(max(1.0 - out2, 0.0));
  light *= 3.0;
#endif
  vec3 fromEye = place - eye;
  alpha *= smoothstep(0.3, 1.5, length(fromEye));  // none fills the whole view
#ifdef ADDS
  float clear = 1.0 - hazeReach.z * (1.0 - exp(-3.0 * squared(max(length(fromEye) - hazeReach.x, 0.0) * hazeReach.y)));
  result = vec4(shown(light) * alpha * clear, 1.0);
#else
  result = vec4(shown(hazed(light, fromEye)), alpha);
#endif
}
)glsl"
