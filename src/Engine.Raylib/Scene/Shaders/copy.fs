#version 330
in vec2 uv;
uniform sampler2D picture;
uniform vec2 part;                    // of the picture that is copied
out vec4 pixel;
void main() { pixel = texture(picture, uv * part); }
