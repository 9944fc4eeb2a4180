#version 330
// Everything flat: contact shadows, rings, danger areas, shots, sparks, bars. One buffer, one draw a layer.
layout(location=0) in vec3 position;
layout(location=1) in vec4 shape;     // place in the quad x y, half size x y (units)
layout(location=2) in vec4 look;      // corner radius, soft rim, blend to the heart colour, ring width (0: filled)
layout(location=3) in vec4 edge;
layout(location=4) in vec4 heart;
uniform vec4 view;                    // centre x, centre z, 2 / visible width, 2 / visible height
out vec4 vShape;
flat out vec4 vLook;
out vec4 vEdge;
out vec4 vHeart;
void main() {
  vShape = shape; vLook = look; vEdge = edge; vHeart = heart;
  vec2 q = position.xz - view.xy;
  gl_Position = vec4(
    q.x * view.z,
    (q.y * 0.8660254 + position.y * 0.5) * view.w,
    (q.y * 0.5 - position.y * 0.8660254 - 0.04) / 40.0,
    1.0);
}
