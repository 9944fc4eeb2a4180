#version 330
// Every model: one vertex buffer a kind, one instanced draw a kind.
layout(location=0) in vec3 position;
layout(location=1) in vec3 normal;
layout(location=2) in vec4 colour;
layout(location=3) in vec4 info;      // joint, outline width in hundredths (0: body), glow 0..255, spare
uniform vec4 poses[960];              // an instance: state, tint, wash, then 3 rows a joint
uniform int stride;
uniform vec4 view;                    // centre x, centre z, 2 / visible width, 2 / visible height
uniform vec3 flashColour;
out vec4 vNormal;                     // and glow; 2: outline
out vec3 vColour;
flat out vec4 vOver;                  // what flash and wash add, and what they leave of the colour below
#ifdef FADE
out vec3 vBody;
flat out float vDissolved;
#endif
#ifdef VEIL
flat out float vOpacity;
#endif
const float RISE = 1.3;               // heights are drawn larger, or the steep view would flatten figures
void main() {
  int first = gl_InstanceID * stride, c = first + 3 + int(info.x) * 3;
  vec4 a = poses[c], b = poses[c + 1], d = poses[c + 2];
  vec4 state = poses[first];          // flash, dissolved, outline in units, nearer
  vec4 tint = poses[first + 1], wash = poses[first + 2];
  vec4 p = vec4(position, 1.0);
  vec3 w = vec3(dot(a, p), dot(b, p), dot(d, p));
  vec3 n = normalize(vec3(dot(a.xyz, normal), dot(b.xyz, normal), dot(d.xyz, normal)));
  w += n * (info.y * 0.01 * state.z);
  w.y *= RISE;
  bool outline = info.y > 0.0;
  vNormal = vec4(n, outline ? 2.0 : info.z / 255.0);
  vColour = colour.rgb * tint.rgb;
  // the outline stays dark in a flash: the shape is kept
  float flash = outline ? 0.0 : state.x * 0.88, cover = min(outline ? wash.a * 0.4 : wash.a, 1.0);
  vOver = vec4(wash.rgb * cover * (1.0 - flash) + flashColour * flash, (1.0 - cover) * (1.0 - flash));
#ifdef FADE
  vBody = position;
  vDissolved = state.y;
#endif
#ifdef VEIL
  vOpacity = tint.a;
#endif
  vec2 q = w.xz - view.xy;
  // the world's axes go straight to the screen: pitch 60 degrees, no camera object, nothing mirrored
  gl_Position = vec4(
    q.x * view.z,
    (q.y * 0.8660254 + w.y * 0.5) * view.w,
    (q.y * 0.5 - w.y * 0.8660254 - state.w) / 40.0,
    1.0);
}
