#version 330
// The room's still picture put back with its depth: figures walk behind stones that cost nothing.
in vec2 uv;
uniform sampler2D picture;
uniform sampler2D depths;
uniform vec2 part;                    // of both that is in use
uniform vec4 area;                    // left, near edge, width, depth of the ground that is covered
uniform vec2 centre;                  // z of the view's centre when baked, and now
out vec4 pixel;
void main() {
  float z = area.y + uv.y * area.w;
  float still = texture(depths, uv * part).r + (centre.x - centre.y) * 0.00625;    // 0.5 * 0.5 / 40
  gl_FragDepth = min(still, 0.5 + (z - centre.y) * 0.00625);
  pixel = vec4(texture(picture, uv * part).rgb, 1.0);
}
