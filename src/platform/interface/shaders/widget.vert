R"glsl(#version 300 es
in vec4 vertex;
in vec2 uv0;  // in the texture or the glyph page
in vec2 uv1;  // offset from the widget's centre, in its units
in vec4 uv2;  // half width, half height, corner radius, blur width
in vec4 colour;
in vec4 secondary_colour;
in vec4 uv3;  // kind, border, coloured
in vec4 uv4;  // grey, pixelation, dissolved, shine

#ifdef IN_WORLD
uniform mat4 worldViewProjection;
#else
uniform vec4 screenSize;
#endif

out vec2 uv;
out vec2 onPlate;
out vec4 paint;
out vec4 edgePaint;
flat out vec4 plate;
flat out vec4 kinds;
flat out vec4 effects;

void main() {
#ifdef IN_WORLD
  gl_Position = worldViewProjection * vec4(vertex.xy, -vertex.z, 1.0);
#else
  gl_Position = vec4(2.0 * vertex.xy / screenSize.xy - 1.0, 0.0, 1.0);
#endif
  uv = uv0;
  onPlate = uv1;
  plate = uv2;
  paint = colour;
  edgePaint = secondary_colour;
  kinds = uv3 * 255.0;
  effects = uv4;
}
)glsl"
