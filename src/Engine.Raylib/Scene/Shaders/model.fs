#version 330
// Compiled with FADE for those that dissolve and with VEIL for those seen through: a shader that can discard costs
// all others their early depth test.
in vec4 vNormal;
in vec3 vColour;
flat in vec4 vOver;
#ifdef FADE
in vec3 vBody;
flat in float vDissolved;
#endif
#ifdef VEIL
flat in float vOpacity;
#endif
out vec4 pixel;
uniform vec4 sun;                                   // the way toward it, and how bright it is
uniform vec3 shade;                                 // what it leaves of the colours on the other side
const vec3 EYE = vec3(0.0, 0.8660, -0.5);
void main() {
  vec3 n = normalize(vNormal.xyz);
  float d = dot(n, sun.xyz);
  // two soft steps: shade | body | light
  float body = smoothstep(-0.20, 0.08, d), high = smoothstep(0.80, 0.93, d);
  vec3 lit = vColour * mix(shade, vec3(1.0, 0.985, 0.95), body) + vColour * high * sun.w * vec3(0.17, 0.14, 0.07);
  // sky light on the rim that faces away from the sun
  lit += vec3(0.10, 0.19, 0.30) * smoothstep(0.55, 0.85, 1.0 - dot(n, EYE)) * (1.0 - body);
  vec3 c = mix(lit, vColour, min(vNormal.w, 1.0)) * vOver.w + vOver.rgb;
#ifdef FADE
  // breaks into embers; the foot of a part and its head go at different times
  vec3 s = vBody * 9.0;
  float f = 0.5 + 0.25 * (sin(s.x + 1.7 * sin(s.y * 0.7)) + sin(s.z * 1.3 + s.y + 1.3 * sin(s.x * 0.6)));
  float e = f * 0.8 + 0.2 - vDissolved * 1.25;
  if (e < 0.0) discard;
  c = mix(vec3(1.0, 0.72, 0.2), c, smoothstep(0.0, 0.14, e));
#endif
#ifdef VEIL
  pixel = vec4(c * vOpacity, vOpacity);
#else
  pixel = vec4(c, 1.0);
#endif
}
