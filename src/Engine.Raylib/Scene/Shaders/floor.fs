#version 330
// Runs once a room into a texture of the window's own density; in play the floor is one plain textured quad.
in vec2 uv;
uniform sampler2D cellKinds;          // the room's cells: r blocked, g water, b spikes; one texel a cell
uniform vec4 area;                    // left, bottom, width, depth covered by the texture (units)
uniform vec4 room;                    // columns, rows, first cell's left edge, bottom edge
uniform vec3 sand, slab, deep, fog, paint;
out vec4 pixel;
const float CELL = 1.1547005;
float hash(vec2 p) { p = fract(p * vec2(123.34, 456.21)); p += dot(p, p + 45.32); return fract(p.x * p.y); }
float noise(vec2 p) { vec2 i = floor(p), f = fract(p); f = f * f * (3.0 - 2.0 * f); return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + vec2(1, 1)), f.x), f.y); }
float fbm(vec2 p) { return noise(p) * 0.55 + noise(p * 2.1 + 7.0) * 0.3 + noise(p * 4.3 + 3.0) * 0.15; }
vec3 cells(vec2 c) { return (c.x < 0.0 || c.y < 0.0 || c.x >= room.x || c.y >= room.y) ? vec3(0.0) : texelFetch(cellKinds, ivec2(c), 0).rgb; }
float box(vec2 p, vec2 b, float r) { vec2 q = abs(p) - b + r; return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - r; }
// distance to the nearest cell of one sort, in cells (about 1 cell far)
float near(vec2 c, int k) { float d = 9.0; vec2 i = floor(c); for (int y = -1; y <= 1; y++) for (int x = -1; x <= 1; x++) { vec2 j = i + vec2(x, y); if (cells(j)[k] > 0.5) d = min(d, box(c - j - 0.5, vec2(0.5), 0.0)); } return d; }
float pool(vec2 c) { float s = 0.0; for (int y = -1; y <= 1; y++) for (int x = -1; x <= 1; x++) { vec2 j = floor(c) + vec2(x, y); if (cells(j).g > 0.5) { vec2 q = c - j - 0.5; s += exp(-3.2 * max(0.0, dot(q, q))); } } return s; }
void main() {
  vec2 w = area.xy + uv * area.zw;                    // logic x, z
  vec2 c = vec2((w.x - room.z), (w.y - room.w) / CELL);         // in cells
  vec2 m = vec2(w.x, w.y * 0.8660254);                          // as seen: round things stay round
  float n = fbm(m * 0.9);
  float edge = box(c - room.xy * 0.5, room.xy * 0.5, 0.0);      // below 0: inside the room
#ifdef LAND
  // the dry valley sinks into dusk; a cart road leads away from the far gate
  float far = smoothstep(0.5, 8.5, edge + (n - 0.5) * 2.0), patch1 = smoothstep(0.47, 0.50, fbm(m * vec2(0.30, 0.62) + 4.0)), patch2 = smoothstep(0.60, 0.63, fbm(m * vec2(0.42, 0.80) + 19.0));
  float side = abs(w.x - room.z - room.x * 0.5 + 0.5 * sin(w.y * 0.55)) + (n - 0.5) * 0.9, road = smoothstep(1.55, 1.40, side) * step(room.y, c.y), rut = smoothstep(0.16, 0.08, abs(side - 0.75)) * road;
  vec3 dry = sand * vec3(0.72, 0.60, 0.64) * (0.92 + 0.10 * patch1 + 0.10 * patch2); dry = mix(dry, sand * vec3(0.92, 0.80, 0.76), road * 0.8) * (1.0 - 0.16 * rut);
  vec3 col = mix(dry, fog, 0.10 + 0.68 * far); col *= 1.0 - 0.35 * smoothstep(0.55, 0.0, edge - 1.0) * vec3(1.0, 1.0, 0.7);
#else
  float fine = noise(m * 7.0);
  vec3 col = mix(sand, sand * vec3(0.93, 0.88, 0.84), smoothstep(0.35, 0.7, n));
  // worn slabs, two cells wide, laid in bond; sand has taken some of them
  vec2 s = c / vec2(2.0, 1.0); float rowi = floor(s.y); s.x += 0.5 * mod(rowi, 2.0); vec2 id = vec2(floor(s.x), rowi); vec2 f = (fract(s) - 0.5) * vec2(2.0, 1.0);
  float h = hash(id + 3.0), gone = step(0.62, h) + smoothstep(0.50, 0.62, fbm(m * 0.45 + 11.0));
  float d = box(f, vec2(0.95, 0.45), 0.14) + (fine - 0.5) * 0.035;
  float on = smoothstep(0.02, -0.01, d) * clamp(1.0 - gone, 0.0, 1.0);
  vec3 stone = slab * (0.95 + 0.09 * hash(id + 9.0));
  float bev = box(f - vec2(0.022, -0.022), vec2(0.95, 0.45), 0.14);
  stone *= 1.0 + 0.07 * smoothstep(-0.05, 0.0, bev) * step(f.x - f.y * 2.0, 0.0) - 0.09 * smoothstep(-0.055, 0.0, d) * step(0.0, f.x - f.y * 2.0);
  col = mix(col * (1.0 - 0.10 * smoothstep(0.09, 0.0, d) * clamp(1.0 - gone, 0.0, 1.0)), stone, on);
  // the valley's sign in the middle: a sun worn into the ground
  vec2 o = m - vec2(room.z + room.x * 0.5, (room.w + room.y * 0.5 * CELL) * 0.8660254); float r = length(o), an = atan(o.y, o.x);
  float sun = smoothstep(0.03, 0.0, abs(r - 1.05) - 0.07) + smoothstep(0.05, -0.02, abs(fract(an / 6.2831853 * 12.0) - 0.5) * 2.0 - (2.0 - r) * 1.15) * smoothstep(1.32, 1.35, r) * step(r, 2.0);
  col = mix(col, paint, clamp(sun, 0.0, 1.0) * (0.10 + 0.16 * smoothstep(0.35, 0.6, fine * 0.4 + n * 0.6)) * step(edge, 0.0));
  // pebbles
  vec2 pc = m * 1.7, pi = floor(pc), pf = fract(pc) - 0.5 - (vec2(hash(pi), hash(pi + 5.0)) - 0.5) * 0.6; float pr = 0.03 + 0.06 * hash(pi + 2.0);
  if (hash(pi + 8.0) > 0.86) { col *= 1.0 - 0.22 * smoothstep(pr + 0.05, pr - 0.02, length(pf - vec2(0.03, -0.04))); col = mix(col, slab * (1.06 - 0.25 * smoothstep(-pr, pr, pf.x - pf.y)), smoothstep(pr + 0.01, pr - 0.01, length(pf))); }
  // water: a pool cut into the ground, its upper left bank in shade
  float p0 = pool(c); if (p0 > 0.05) {
    float e = p0 + (fine - 0.5) * 0.05; float p1 = pool(c + vec2(-0.16, 0.16)), bank = smoothstep(0.36, 0.40, e), wet = smoothstep(0.50, 0.53, e);
    col = mix(col, slab * vec3(0.80, 0.74, 0.72), bank);
    vec3 wat = mix(deep * 1.45, deep, smoothstep(0.55, 1.05, p0)); wat = mix(deep * 0.55, wat, smoothstep(0.45, 0.62, p1));
    wat += vec3(0.10, 0.16, 0.16) * smoothstep(0.60, 0.56, e) * wet; col = mix(col, wat, wet);
  }
  // shade round stones and walls: tight contact, and a long soft shadow to the lower right
  float nb = near(c, 0); float sh = near(c + vec2(-0.26, 0.20), 0);
  col = mix(col, col * vec3(0.50, 0.47, 0.66), 0.55 * smoothstep(0.22, 0.0, nb) + 0.0);
  col = mix(col, col * vec3(0.60, 0.57, 0.76), smoothstep(0.16, -0.12, sh) * 0.85);
  float wl = min(c.x, room.y - c.y);                            // walls on the left and at the top throw shade inward
  if (edge < 0.0) { col = mix(col, col * vec3(0.60, 0.57, 0.76), smoothstep(0.55, 0.35, wl) * 0.85); col *= 1.0 - 0.16 * smoothstep(-1.6, 0.0, edge) * vec3(1.0, 1.0, 0.6); }
#endif
  pixel = vec4(col, 1.0);
}
