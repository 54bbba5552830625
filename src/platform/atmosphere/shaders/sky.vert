R"glsl(
in vec4 vertex;  // a corner of a box around the eye
uniform vec3 eye;
uniform mat4 viewProjection;
out vec3 towards;

void main() {
  towards = vertex.xyz;
  gl_Position = (viewProjection * vec4(eye + vertex.xyz, 1.0)).xyww;  // behind everything
}
)glsl"
