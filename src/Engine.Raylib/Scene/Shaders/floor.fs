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
// What a region's ground is paved with: how far a place lies outside the nearest piece, in cells, and which piece that is.
// KEPT is the share that is left; RAYS and RAY(r) shape the sign in the middle: how many, and their width at each radius.
#if defined PLATES                    // iron, riveted
#define KEPT 0.93
#define RAYS 8.0
#define RAY(r) 0.55 * step(r, 1.7)
float piece(vec2 c, out vec2 id) { vec2 s = (c - room.xy * 0.5) / 2.0 + 0.5; id = floor(s); return box((fract(s) - 0.5) * 2.0, vec2(0.97), 0.10); }
vec3 detail(vec3 colour, vec2 c, float d, vec2 id) {
  vec2 f = (fract((c - room.xy * 0.5) / 2.0 + 0.5) - 0.5) * 2.0, rivet = abs(f) - 0.80;
  vec2 t = fract(c * 3.0) - 0.5; t = mod(floor(c.x * 3.0) + floor(c.y * 3.0), 2.0) > 0.5 ? t : vec2(-t.x, t.y);
  float tread = smoothstep(0.10, 0.04, abs(t.x - t.y)) * step(abs(t.x + t.y), 0.5) * step(hash(id + 6.0), 0.55) * step(d, -0.3);
  colour *= 1.0 + 0.045 * tread;
  return colour * (1.0 - 0.20 * smoothstep(0.075, 0.055, length(rivet + vec2(-0.015, 0.015))) + 0.24 * smoothstep(0.055, 0.035, length(rivet)));
}
#elif defined BOARDS                  // long planks on wet ground
#define KEPT 0.78
#define RAYS 5.0
#define RAY(r) sqrt(max(0.0, 1.0 - pow((r - 1.66) / 0.34, 2.0))) * 0.8
float piece(vec2 c, out vec2 id) { vec2 s = c / vec2(4.0, 0.75); float row = floor(s.y); s.x += hash(vec2(row, 4.0)); id = vec2(floor(s.x), row); return box((fract(s) - 0.5) * vec2(4.0, 0.75), vec2(1.95, 0.325), 0.06); }
vec3 detail(vec3 colour, vec2 c, float d, vec2 id) {
  float x = abs(fract(c.x / 4.0 + hash(vec2(id.y, 4.0))) - 0.5) * 4.0, y = (fract(c.y / 0.75) - 0.5) * 0.75;
  colour *= 0.97 + 0.07 * noise(vec2(c.x * 0.9 + id.y * 7.0, c.y * 11.0));
  return colour * (1.0 - 0.25 * smoothstep(0.05, 0.03, length(vec2(x - 1.78, abs(y) - 0.18))));
}
#elif defined GRASS                   // a lawn with bare patches, tufts and fallen petals
#define KEPT 1.0
#define RAYS 6.0
#define RAY(r) sqrt(max(0.0, 1.0 - pow((r - 1.66) / 0.34, 2.0)))
float piece(vec2 c, out vec2 id) { id = vec2(0.0); return 0.42 - 1.1 * fbm(c * 0.5 + 31.0); }
vec3 detail(vec3 colour, vec2 c, float d, vec2 id) {
  colour *= 0.97 + 0.05 * step(0.5, noise(c * 0.9 + 17.0)) + 0.03 * step(0.5, fract(c.y * 0.5));
  vec2 g = floor(c * 1.25), f = (fract(c * 1.25) - 0.5 - (vec2(hash(g), hash(g + 5.0)) - 0.5) * 0.5) / 1.25; float h = hash(g + 8.0);
  float blades = 0.0; for (int i = -1; i <= 1; i++) blades = max(blades, smoothstep(0.022, 0.008, abs(f.x - float(i) * (0.05 + f.y * 0.45)) + 0.05 * f.y) * step(0.0, f.y) * step(f.y, i == 0 ? 0.22 : 0.16));
  if (h > 0.62) return colour * (1.0 - 0.14 * blades);
  return h < 0.10 ? mix(colour, mix(paint, vec3(1.0, 0.96, 0.9), 0.72), smoothstep(0.062, 0.045, length(f * vec2(1.0, 1.5)))) : colour;
}
#elif defined COBBLES                 // small round stones
#define KEPT 0.93
#define RAYS 4.0
#define RAY(r) (2.0 - r) * 1.5
float piece(vec2 c, out vec2 id) {
  vec2 s = c / vec2(0.72, 0.5); float row = floor(s.y); s.x += 0.5 * mod(row, 2.0) + 0.18 * hash(vec2(row, 2.0)); id = vec2(floor(s.x), row);
  return box((fract(s) - 0.5) * vec2(0.72, 0.5), vec2(0.325, 0.22) - 0.03 * hash(id + 1.0), 0.17);
}
vec3 detail(vec3 colour, vec2 c, float d, vec2 id) { return colour * (0.985 + 0.05 * hash(id + 5.0)); }
#elif defined TILES                   // large ones, on their corner and of two colours
#define KEPT 0.94
#define RAYS 8.0
#define RAY(r) (2.0 - r) * 1.15
float piece(vec2 c, out vec2 id) { vec2 p = c - room.xy * 0.5, s = vec2(p.x + p.y, p.x - p.y) / 2.6 + 0.5; id = floor(s); return box((fract(s) - 0.5) * 1.84, vec2(0.895), 0.04); }
vec3 detail(vec3 colour, vec2 c, float d, vec2 id) { return mod(id.x + id.y, 2.0) < 0.5 ? colour : mix(colour, paint, 0.10) * 0.93; }
#elif defined CRUST                   // salt that has dried into plates
#define KEPT 0.95
#define RAYS 6.0
#define RAY(r) (0.16 + 0.5 * step(abs(r - 1.72), 0.06))
float piece(vec2 c, out vec2 id) {
  vec2 p = c * 0.62, i = floor(p), first = vec2(9.0), q; float d = 9.0;
  for (int y = -1; y <= 1; y++) for (int x = -1; x <= 1; x++) { vec2 j = i + vec2(x, y), v = j + 0.5 + (vec2(hash(j), hash(j + 5.0)) - 0.5) * 0.7 - p; if (dot(v, v) < dot(first, first)) { first = v; id = j; } }
  for (int y = -2; y <= 2; y++) for (int x = -2; x <= 2; x++) { vec2 j = i + vec2(x, y), v = j + 0.5 + (vec2(hash(j), hash(j + 5.0)) - 0.5) * 0.7 - p; if (j != id) d = min(d, dot((first + v) * 0.5, normalize(v - first))); }
  return 0.05 - d / 0.62;
}
vec3 detail(vec3 colour, vec2 c, float d, vec2 id) { return mix(colour * 0.97, vec3(1.0), 0.5 * smoothstep(-0.20, -0.10, d)); }
#elif defined PARQUET                 // three short boards this way, three that way
#define KEPT 0.9
#define RAYS 4.0
#define RAY(r) (0.30 + 0.25 * (r - 1.35))
float piece(vec2 c, out vec2 id) {
  vec2 s = (c - room.xy * 0.5) / 1.8 + 0.5, i = floor(s), f = fract(s); if (mod(i.x + i.y, 2.0) > 0.5) f = f.yx;
  float board = floor(f.y * 3.0); id = i * 3.0 + vec2(board, 0.0); return box((vec2(f.x, (fract(f.y * 3.0)) / 3.0) - vec2(0.5, 0.16667)) * 1.8, vec2(0.875, 0.275), 0.04);
}
vec3 detail(vec3 colour, vec2 c, float d, vec2 id) {
  vec2 s = (c - room.xy * 0.5) / 1.8 + 0.5; vec2 along = mod(floor(s.x) + floor(s.y), 2.0) > 0.5 ? c.yx : c;
  return colour * (0.96 + 0.06 * hash(id + 5.0)) * (0.98 + 0.05 * noise(along * vec2(1.2, 12.0)));
}
#else                                 // worn slabs, two cells wide, laid in bond
#define KEPT 0.62
#define RAYS 12.0
#define RAY(r) (2.0 - r) * 1.15
float piece(vec2 c, out vec2 id) { vec2 s = c / vec2(2.0, 1.0); float row = floor(s.y); s.x += 0.5 * mod(row, 2.0); id = vec2(floor(s.x), row); return box((fract(s) - 0.5) * vec2(2.0, 1.0), vec2(0.95, 0.45), 0.14); }
vec3 detail(vec3 colour, vec2 c, float d, vec2 id) { return colour; }
#endif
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
  vec3 col = mix(sand, sand * (sand.r > sand.b ? vec3(0.93, 0.88, 0.84) : vec3(0.87, 0.89, 0.95)), smoothstep(0.35, 0.7, n));
  // the region's paving: lit at the upper left edge, dark at the lower right one; sand has taken some pieces
  vec2 id, above; float outside = piece(c, id), d = outside + (fine - 0.5) * 0.035, slope = piece(c + vec2(-0.05, 0.05), above) - outside;
  float kept = step(hash(id + 3.0), KEPT) * (1.0 - smoothstep(0.50, 0.62, fbm(m * 0.45 + 11.0)));
  vec3 stone = detail(slab * (0.95 + 0.09 * hash(id + 9.0)), c, d, id);
  stone *= 1.0 + smoothstep(-0.07, 0.0, d) * (slope > 0.0 ? 0.07 : -0.09) * smoothstep(0.0, 0.03, abs(slope));
  col = mix(col * (1.0 - 0.10 * smoothstep(0.09, 0.0, d) * kept), stone, smoothstep(0.02, -0.01, d) * kept);
  // the region's sign in the middle, worn into the ground: a ring and what stands out from it
  vec2 o = m - vec2(room.z + room.x * 0.5, (room.w + room.y * 0.5 * CELL) * 0.8660254); float r = length(o), an = atan(o.y, o.x);
  float ray = abs(fract(an / 6.2831853 * RAYS) - 0.5) * 2.0;
  float sign = smoothstep(0.03, 0.0, abs(r - 1.05) - 0.07) + smoothstep(0.05, -0.02, ray - RAY(r)) * smoothstep(1.32, 1.35, r) * step(r, 2.0);
  col = mix(col, paint, clamp(sign, 0.0, 1.0) * (0.10 + 0.16 * smoothstep(0.35, 0.6, fine * 0.4 + n * 0.6)) * step(edge, 0.0));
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
