R"glsl(
in vec4 vertex;  // a direction on the dome; its azimuth in half turns
uniform vec3 eye;
uniform mat4 viewProjection;
uniform vec4 cloudsAndNight;
uniform vec4 cloudLayout;  // see arranged()
out vec3 towards;
out vec3 cloudAt;  // in their texture; how much cloudier it is there than all around
#ifdef BACKDROP
out vec2 backdropAt;
#endif

void main() {
  towards = vertex.xyz;
  // The texture covers 45 degrees, and goes round twice. Banks and gaps, which don't, keep that from being seen.
  float turn = vertex.w * 3.14159 + cloudLayout.w;
  float bank = 0.6 * sin(turn) + 0.4 * sin(2.0 * turn + 5.0 * cloudLayout.w);
  cloudAt.x = cloudLayout.x * (vertex.w + 0.07 * cloudLayout.z * sin(turn)) + cloudLayout.w + cloudsAndNight.x;
  cloudAt.y = 1.0 - asin(vertex.y) * cloudLayout.y / 0.785398;
  cloudAt.z = 0.45 * cloudLayout.z * bank;
#ifdef BACKDROP
  backdropAt = vec2(vertex.w, 1.0 - asin(vertex.y) / 0.392699);  // half as high
#endif
  gl_Position = (viewProjection * vec4(eye + vertex.xyz * 9.0, 1.0)).xyww;  // on the far plane
}
)glsl"
