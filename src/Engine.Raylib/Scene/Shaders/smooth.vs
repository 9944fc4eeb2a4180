#version 330
// One triangle over the whole window, as deep as the ground and a little above it.
uniform vec4 view;                    // centre x, centre z, 2 / visible width, 2 / visible height
const float ABOVE = 0.08;
void main() {
  vec2 corner = vec2(gl_VertexID % 2, gl_VertexID / 2) * 4.0 - 1.0;
  gl_Position = vec4(corner, (corner.y / view.w / 0.8660254 * 0.5 - ABOVE) / 40.0, 1.0);
}
