R"glsl(
in vec2 corner;
in vec3 position;
in vec3 offset;
in vec3 towardsEye;
in vec4 vertexColour;
uniform vec3 eye;

out vec4 result;

void main() {
  float r2 = dot(corner, corner);  // 1 at the rim
  float alpha = vertexColour.a;
  vec3 light = vertexColour.rgb;
#ifdef SCRAP
  float sun = abs(dot(normalize(towardsEye), sunDirection.xyz)) * 0.7 + 0.3;
  light *= skyColour.rgb + sunColour.rgb * sun;
  if (r2 > 1.0) discard;
#elif defined(PUFF)
  if (r2 > 1.0) discard;
  // Shaded as a sphere.
  vec3 normal = normalize(offset + towardsEye * sqrt(1.0 - r2));
  float sun = dot(normal, sunDirection.xyz) * 0.45 + 0.5;
#ifndef ADDITIVE
  light *= mix(groundColour.rgb, skyColour.rgb, normal.y * 0.5 + 0.5) + sunColour.rgb * sun * 0.7;
#endif
  alpha *= smoothstep(0.0, 0.65, 1.0 - r2);
#else
  alpha *= squared(max(1.0 - r2, 0.0));
  light *= 3.0;
#endif
  vec3 fromEye = position - eye;
  alpha *= smoothstep(0.3, 1.5, length(fromEye));  // fades out close to the camera
#ifdef ADDITIVE
  float clear = 1.0 - hazeAmount(length(fromEye));
  result = vec4(toneMapped(light) * alpha * clear, 1.0);
#else
  result = vec4(toneMapped(hazed(light, fromEye)), alpha);
#endif
}
)glsl"
