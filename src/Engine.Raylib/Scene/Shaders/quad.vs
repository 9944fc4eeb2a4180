#version 330
// A rectangle of the picture without any vertex buffer.
uniform vec4 rect;                    // left, bottom, width, height in clip space
out vec2 uv;                          // from the lower left corner
const vec2 CORNERS[6] = vec2[](vec2(0, 0), vec2(1, 0), vec2(1, 1), vec2(0, 0), vec2(1, 1), vec2(0, 1));
void main() {
  uv = CORNERS[gl_VertexID];
  gl_Position = vec4(rect.xy + uv * rect.zw, 0.0, 1.0);
}
