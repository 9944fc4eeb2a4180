#version 330
// The interface: sprites, letters and pictures as quads.
layout(location=0) in vec2 position;  // pixels from the upper left corner
layout(location=1) in vec2 uv;
layout(location=2) in vec4 colour;
layout(location=3) in vec4 effect;    // grey, flash, shine
uniform vec2 area;                    // width and height in pixels
out vec2 vUv;
out vec4 vColour;
out vec3 vEffect;
void main() {
  vUv = uv;
  vColour = vec4(colour.rgb * colour.a, colour.a);
  vEffect = effect.xyz;
  gl_Position = vec4(position.x / area.x * 2.0 - 1.0, 1.0 - position.y / area.y * 2.0, 0.0, 1.0);
}
