#version 330
in float vAlpha;
uniform vec3 colour;
out vec4 pixel;
void main() { pixel = vec4(colour * vAlpha, vAlpha); }
