#version 330
// Blends a pixel with its neighbours where they differ much: steps along an edge become softer, and all else stays sharp.
uniform sampler2D picture;
out vec4 pixel;
vec3 at(int x, int y) { return texelFetch(picture, ivec2(gl_FragCoord.xy) + ivec2(x, y), 0).rgb; }
void main() {
  vec3 middle = at(0, 0), left = at(-1, 0), right = at(1, 0), low = at(0, -1), high = at(0, 1);
  vec3 least = min(min(min(left, right), min(low, high)), middle), most = max(max(max(left, right), max(low, high)), middle);
  float edge = smoothstep(0.1, 0.3, dot(most - least, vec3(0.3, 0.6, 0.1)));
  pixel = vec4(mix(middle, (left + right + low + high) * 0.25, 0.5 * edge), 1.0);
}
