#version 330
in vec2 vUv;
in vec4 vColour;
in vec3 vEffect;
uniform sampler2D picture;            // alpha multiplied in
out vec4 result;
void main() {
  vec4 c = texture(picture, vUv);
  c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), vEffect.x);
  c.rgb = mix(c.rgb, vec3(c.a), vEffect.y);
  c.rgb = min(c.rgb * (1.0 + vEffect.z), c.a);
  result = c * vColour;
}
