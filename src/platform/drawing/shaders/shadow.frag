R"glsl(
in vec3 place;
#ifdef PICTURE
in vec2 pictureAt;
uniform sampler2D picture;
#endif

void main() {
#ifdef CUTOUT
  if (texture(picture, pictureAt).a < 0.5) discard;
#endif
}
)glsl"
