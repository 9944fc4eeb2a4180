#version 330
// Dusk closes in from the four edges of the picture: four gradients in one call.
uniform vec2 strength;                // at the top and bottom, at the sides
out float vAlpha;
const vec4 RECTS[4] = vec4[](         // left, bottom, width, height as shares of the picture
  vec4(0, 0.857, 1, 0.143), vec4(0, 0, 1, 0.125), vec4(0, 0, 0.111, 1), vec4(0.889, 0, 0.111, 1));
const vec2 CORNERS[6] = vec2[](vec2(0, 0), vec2(1, 0), vec2(1, 1), vec2(0, 0), vec2(1, 1), vec2(0, 1));
void main() {
  int side = gl_VertexID / 6;
  vec2 c = CORNERS[gl_VertexID % 6];
  vec4 r = RECTS[side];
  float edge = side == 0 ? c.y : side == 1 ? 1.0 - c.y : side == 2 ? 1.0 - c.x : c.x;
  vAlpha = edge * (side < 2 ? strength.x : strength.y);
  gl_Position = vec4((r.xy + c * r.zw) * 2.0 - 1.0, 0.0, 1.0);
}
