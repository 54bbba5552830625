R"glsl(
in vec2 at;
uniform sampler2D picture;
out vec4 result;

void main() { result = vec4(texture(picture, at).rgb, 1.0); }
)glsl"
