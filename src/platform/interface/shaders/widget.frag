R"glsl(#version 300 es
#define FIELD_REACH 4.0  // as GlyphPages.h has it
precision highp float;

in vec2 uv;
in vec2 onPlate;
in vec4 paint;
in vec4 edgePaint;
flat in vec4 plate;
flat in vec4 kinds;
flat in vec4 effects;

uniform sampler2D atlas;
uniform sampler2D letters;

out vec4 fragColour;  // premultiplied alpha

// The values of PaintKind.
const int plain = 0, atlasPage = 1, whole = 2, letter = 3, letterField = 4;

// Signed distance from the plate's edge, negative inside.
float outside(vec2 point) {
  vec2 corner = abs(point) - plate.xy + plate.z;
  return min(max(corner.x, corner.y), 0.0) + length(max(corner, 0.0)) - plate.z;
}

// Samples the texture, pixelated if requested.
vec4 texel() {
  vec2 at = uv, across = dFdx(at), along = dFdy(at);
  if (effects.y > 0.0) {
    float square = 2.0 * max(plate.x, plate.y) / mix(90.0, 9.0, effects.y);
    vec2 middle = clamp((floor(onPlate / square) + 0.5) * square, -plate.xy, plate.xy);
    mat2 onScreen = inverse(mat2(dFdx(onPlate), dFdy(onPlate)));
    at += mat2(across, along) * onScreen * (middle - onPlate);
    float wide = 0.5 * length(onScreen * vec2(square, 0.0));
    across *= wide;
    along *= wide;
  }
  return textureGrad(atlas, at, across, along);
}

float chance(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }
float clouds(vec2 at) {
  vec2 cell = floor(at), in_cell = smoothstep(0.0, 1.0, fract(at));
  return mix(mix(chance(cell), chance(cell + vec2(1, 0)), in_cell.x),
             mix(chance(cell + vec2(0, 1)), chance(cell + vec2(1, 1)), in_cell.x), in_cell.y);
}

void main() {
  int kind = int(kinds.x + 0.5);
  vec4 colour = vec4(paint.rgb * paint.a, paint.a);
  if (kind == letter) {
    colour *= texture(letters, uv).r;
  } else if (kind == letterField) {
    vec2 page = vec2(textureSize(letters, 0));
    float step = sqrt(0.5) * length(vec2(length(dFdx(uv) * page), length(dFdy(uv) * page)));
    colour *= clamp((texture(letters, uv).r - 0.5) * max(2.0 * FIELD_REACH / step, 1.0) + 0.5, 0.0, 1.0);
  } else if (kind == atlasPage) {
    colour *= texel();
  } else if (kind == whole) {
    vec4 straight = texel();
    colour *= vec4(straight.rgb * straight.a, straight.a);
  }

  colour.rgb = mix(colour.rgb, edgePaint.rgb * colour.a, kinds.z / 255.0);

  if (kind < letter) {
    float beyond = outside(onPlate);
    float pixel = sqrt(0.5) * length(vec2(length(dFdx(onPlate)), length(dFdy(onPlate))));
    float blur = max(plate.w, pixel);
    float cover = clamp(0.5 - beyond / blur, 0.0, 1.0);
    cover = cover * cover * (3.0 - 2.0 * cover);
    float rim = kinds.y / 8.0;
    if (rim > 0.0) {
      float edge = edgePaint.a * clamp(0.5 + (beyond + rim) / pixel, 0.0, 1.0);
      colour = vec4(edgePaint.rgb * edge, edge) + colour * (1.0 - edge);
    }
    colour *= cover;
    if (effects.z > 0.0) {
      vec2 place = 12.0 * onPlate / max(plate.x, plate.y);
      float stays = 0.6 * clouds(place) + 0.4 * clouds(2.7 * place) + 0.1 - 1.2 * effects.z;
      float glow = 1.0 - smoothstep(0.0, 0.12, stays);
      colour = mix(colour, edgePaint * vec4(vec3(colour.a), colour.a), glow) * smoothstep(-0.01, 0.01, stays);
    }
    if (effects.w > 0.0) {
      vec2 share = onPlate / plate.xy;
      float place = mix(-1.7, 1.7, (effects.w * 255.0 - 1.0) / 254.0);
      float gleam = 1.0 - smoothstep(0.0, 0.4, abs(share.x + 0.3 * share.y - place));
      colour.rgb += colour.a * 0.5 * gleam * (1.0 - 0.5 * colour.rgb);
    }
  }
  colour.rgb = mix(colour.rgb, vec3(dot(colour.rgb, vec3(0.3, 0.59, 0.11))), effects.x);
  fragColour = colour;
}
)glsl"
