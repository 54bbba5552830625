R"glsl(
in vec4 vertex;  // a direction on the dome; its azimuth in half turns
uniform vec3 eye;
uniform mat4 viewProjection;
uniform vec4 cloudsAndNight;
out vec3 towards;
out vec2 cloudAt;
#ifdef BACKDROP
out vec2 backdropAt;
#endif

void main() {
  towards = vertex.xyz;
  cloudAt = vec2(vertex.w + cloudsAndNight.x, 1.0 - asin(vertex.y) / 0.785398);  // the texture covers 45 degrees
#ifdef BACKDROP
  backdropAt = vec2(vertex.w, 1.0 - asin(vertex.y) / 0.392699);  // half as high
#endif
  gl_Position = (viewProjection * vec4(eye + vertex.xyz * 9.0, 1.0)).xyww;  // on the far plane
}
)glsl"
