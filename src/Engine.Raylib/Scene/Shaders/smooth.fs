#version 330
// Blends a pixel at an edge with its two neighbours along that edge.
uniform sampler2D picture;
out vec4 pixel;
float light(ivec2 at) { return dot(texelFetch(picture, at, 0).rgb, vec3(0.3, 0.6, 0.1)); }
void main() {
  ivec2 p = ivec2(gl_FragCoord.xy);
  vec2 slope = vec2(light(p + ivec2(1, 0)) - light(p - ivec2(1, 0)), light(p + ivec2(0, 1)) - light(p - ivec2(0, 1)));
  float steep = length(slope);
  vec2 size = vec2(textureSize(picture, 0)), at = gl_FragCoord.xy / size;
  vec2 along = vec2(-slope.y, slope.x) / max(steep, 0.001) * 0.75 / size;
  vec3 soft = 0.5 * (texture(picture, at + along).rgb + texture(picture, at - along).rgb);
  pixel = vec4(mix(texelFetch(picture, p, 0).rgb, soft, smoothstep(0.1, 0.25, steep)), 1.0);
}
