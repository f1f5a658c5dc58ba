// The farm from above: a ground plane under a perspective camera, with figures as upright cut-outs turned to it.
// World units: x to the right, y away from us, z up; about 90 px a unit in the middle of the picture.
const farmView = (() => {
  const pitch = 40 * Math.PI / 180, far = 40, focus = 960 / Math.tan(15 * Math.PI / 180), c = Math.cos(pitch), s = Math.sin(pitch);
  /** Gives [x, y, pixels a unit there] in the portrait screen. */
  return (x, y, z = 0) => { const k = focus / (far + y * c - z * s); return [540 + x * k, 960 - (y * s + z * c) * k, k]; };
})();
const onGround = (points, z = 0) => 'M' + points.map(([x, y]) => farmView(x, y, z).slice(0, 2).map(v => v.toFixed(1))).join('L') + 'Z';
const blob = (cx, cy, rx, ry, wobble) => [...Array(60)].map((_, i) => {
  const a = i * Math.PI / 30, r = 1 + wobble * Math.sin(a * 3 + cx) + wobble * .6 * Math.sin(a * 5 + cy);
  return [cx + rx * r * Math.cos(a), cy + ry * r * Math.sin(a)];
});
const roundField = (x0, y0, x1, y1, r) => [[x1 - r, y1 - r, 0], [x0 + r, y1 - r, 90], [x0 + r, y0 + r, 180], [x1 - r, y0 + r, 270]].flatMap(([cx, cy, from]) =>
  [...Array(9)].map((_, i) => { const t = (from + i * 90 / 8) * Math.PI / 180; return [cx + r * Math.cos(t), cy + r * Math.sin(t)]; }));
/** Outline of a road of width w along a smooth line; its two sides run to and fro. */
function road(points, w) {
  const line = [], at = i => points[Math.max(0, Math.min(points.length - 1, i))];
  for (let i = 0; i + 1 < points.length; i++) {
    const [a, b, c, d] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
    for (let t = 0; t < 1; t += .1)
      line.push([0, 1].map(k => .5 * (2 * b[k] + (c[k] - a[k]) * t + (2 * a[k] - 5 * b[k] + 4 * c[k] - d[k]) * t * t + (3 * b[k] - a[k] - 3 * c[k] + d[k]) * t ** 3)));
  }
  line.push(points.at(-1));
  const left = [], right = [];
  line.forEach(([x, y], i) => {
    const a = line[Math.max(0, i - 1)], b = line[Math.min(line.length - 1, i + 1)], l = Math.hypot(b[0] - a[0], b[1] - a[1]) || 1;
    const nx = -(b[1] - a[1]) / l * w / 2, ny = (b[0] - a[0]) / l * w / 2;
    left.push([x + nx, y + ny]); right.unshift([x - nx, y - ny]);
  });
  return left.concat(right);
}
let beds = 0;
/** Let into the grass: dark lip above, light floor below. */
function bed(points, fill, lip, edge = '#A9E25F') {
  const id = 'bed' + (++beds), d = onGround(points);
  return `<path d="${d}" fill="none" stroke="${edge}" stroke-width="13" stroke-linejoin="round" opacity=".75" transform="translate(0 3)"/><clipPath id="${id}"><path d="${d}"/></clipPath><path d="${d}" fill="${lip}"/><g clip-path="url(#${id})"><path d="${d}" fill="${fill}" transform="translate(3 12)"/></g>`;
}

/** The drawn bramble bush, in a 100 x 100 box. */
const brambleBush = (() => {
  const vine = d => `<path d="${d}" fill="none" stroke="#4A1C2C" stroke-width="13" stroke-linecap="round"/><path d="${d}" fill="none" stroke="#B4606F" stroke-width="7.5" stroke-linecap="round"/><path d="${d}" fill="none" stroke="#EBAAAC" stroke-width="2" stroke-linecap="round" transform="translate(-1 -1.8)"/>`;
  const thorn = (x, y, a) => `<path d="M-4.5,0L0,-11L4.5,0Z" transform="translate(${x} ${y}) rotate(${a})" fill="#FFD9C0" stroke="#4A1C2C" stroke-width="2.4" stroke-linejoin="round"/>`;
  const lobes = (r, fill) => [...Array(8)].map((_, i) => { const a = i * Math.PI / 4 + .3; return `<circle cx="${50 + 29 * Math.cos(a)}" cy="${51 + 29 * Math.sin(a)}" r="${r}" fill="${fill}"/>`; }).join('');
  return lobes(19.8, '#174F22') + lobes(17, 'url(#leafb)') + '<circle cx="50" cy="51" r="29" fill="#3B8C2A"/>' +
    vine('M14,70C20,36 62,20 86,36') + thorn(30, 40, -38) + thorn(64, 27, 2) + vine('M20,26C30,62 62,84 88,70') + thorn(30, 52, -120) + thorn(70, 78, 170) + berry(32, 60, 13) + berry(69, 56, 13) + berry(51, 47, 15);
})();

/** Everything that stands, drawn from the far end to the near one. */
class Standing {
  all = [];
  add(y, body) { this.all.push([y, body]); }
  shadow(x, y, r, strong = 1) {
    const [px, py, k] = farmView(x + r * .28, y - r * .05);
    return `<ellipse cx="${px}" cy="${py}" rx="${r * k * 1.15}" ry="${r * k * .5}" fill="url(#ground-shadow)" opacity="${strong}"/>`;
  }
  /** A figure h units high; wide is its shadow's share of that. */
  figure(name, x, y, h, { flip = 0, turn = 0, wide = .34 } = {}) {
    const [px, py, k] = farmView(x, y), size = h * k;
    this.add(y, this.shadow(x, y, h * wide) + stand(name, px, py + size * .02, size, { flip, turn }));
  }
  /** Something drawn in a 100 x 100 box whose foot lies at `foot` of it. */
  drawn(body, x, y, size, foot, shadow) {
    const [px, py, k] = farmView(x, y);
    this.add(y, this.shadow(x, y, shadow, 1.15) + place(px - size * k / 2, py - size * k * foot, size * k, body));
  }
  fence(x0, y0, x1, y1, gap = () => false) {
    const n = Math.round(Math.hypot(x1 - x0, y1 - y0) / (x0 == x1 ? 1.4 : .42)), at = i => [x0 + (x1 - x0) * i / n, y0 + (y1 - y0) * i / n];
    for (let i = 0; i <= n; i++) {
      if (gap(i / n)) continue;
      const [x, y] = at(i), [px, py, k] = farmView(x, y), h = .82 * k, w = .125 * k;
      let rails = '';
      if (i < n && !gap((i + 1) / n)) for (const z of [.26, .52]) {
        const a = farmView(x, y, z), b = farmView(...at(i + 1), z);
        rails += `<path d="M${a[0]},${a[1] + 3}L${b[0]},${b[1] + 3}" stroke="#A97B52" stroke-width="15" stroke-linecap="round"/><path d="M${a[0]},${a[1]}L${b[0]},${b[1]}" stroke="#FFEFD2" stroke-width="10" stroke-linecap="round"/>`;
      }
      const d = `M${px - w},${py}V${py - h * .8}L${px},${py - h}L${px + w},${py - h * .8}V${py}Z`;
      this.add(y, `<ellipse cx="${px + 14}" cy="${py + 1}" rx="26" ry="8" fill="#2B6318" opacity=".25"/>${rails}<path d="${d}" fill="#A97B52" stroke="#A97B52" stroke-width="8" stroke-linejoin="round"/><path d="${d}" fill="#FFFBEF" stroke="#FFFBEF" stroke-width="2" stroke-linejoin="round"/><path d="M${px + w * .6},${py - 2}V${py - h * .78}" stroke="#E8D0A8" stroke-width="5"/>`);
    }
  }
  draw(from, to) { return this.all.filter(([y]) => y >= from && y < to).sort((a, b) => b[0] - a[0]).map(([, body]) => body).join(''); }
}

const HAY = '<rect x="4" y="26" width="92" height="58" rx="15" fill="#8A5A0C"/><rect x="8" y="30" width="84" height="50" rx="11" fill="#F0B02E"/><path d="M9,44Q9,30 22,30H78Q91,30 91,44V46H9Z" fill="#FFE07A"/><path d="M18,56h16M42,60h20M70,55h14M22,68h22M56,71h20M24,38h14M50,37h20" stroke="#C98A1E" stroke-width="3.5" stroke-linecap="round"/><path d="M32,28V82M68,28V82" stroke="#B4423E" stroke-width="6"/>';
const FARM_DEFS = `<defs>${radial('ground-shadow', [[0, '#173F10', .55], [.6, '#173F10', .32], [1, '#173F10', 0]])}
 ${grad('grass', [[0, '#8ACB6A'], [.3, '#93D44F'], [1, '#74C13C']], userY(0, 1920))}${grad('pond', [[0, '#3FA9E6'], [1, '#7FE0F5']])}${grad('way', [[0, '#F8DDA2'], [1, '#F3CB85']])}
 ${radial('noon', [[0, '#FFF6BE', .2], [.45, '#FFF6BE', .03], [1, '#2A3E80', .16]], 'gradientUnits="userSpaceOnUse" cx="216" cy="192" r="1900"')}${grad('haze', [[0, '#D8F5C8', .75], [1, '#D8F5C8', 0]], userY(0, 430))}</defs>`;

/** Rows of plants in a bed; a row is [name, height, distance, turn]. */
function garden(things, x0, x1, top, rows) {
  let s = '';
  rows.forEach(([name, h, step, turn = 0], r) => {
    const y = top - r * 1.05, a = farmView(x0, y), b = farmView(x1, y);
    s += `<path d="M${a[0]},${a[1] + 6}H${b[0]}" stroke="#7C4522" stroke-width="52" stroke-linecap="round"/><path d="M${a[0]},${a[1] - 2}H${b[0]}" stroke="#BE7C48" stroke-width="42" stroke-linecap="round"/><path d="M${a[0] + 4},${a[1] - 14}H${b[0] - 4}" stroke="#DDA06A" stroke-width="8" stroke-linecap="round" opacity=".7"/>`;
    for (let x = x0 + .15; x < x1; x += step) things.figure(name, x, y - .04, h, { turn, wide: .3 });
  });
  return s;
}

// The home screen's ground. What lives there (animals, butterflies) and can be pressed (board, sign) are sprites.
PICTURES['home_back.jpg'] = () => {
  seed(77);
  const things = new Standing(), between = (a, b) => a + R() * (b - a);
  let g = `<rect x="${LEFT}" y="${LAND.y}" width="${LAND.w}" height="${LAND.h}" fill="url(#grass)"/>`;
  for (let i = -16; i < 16; i++) for (let j = -12; j < 24; j++)
    if ((i + j) & 1) g += `<path d="${onGround([[i, j], [i + 1, j], [i + 1, j + 1], [i, j + 1]].map(p => p.map(v => v * 1.6)))}" fill="#C6F27A" opacity=".17"/>`;

  // lanes
  const lane = road([[.5, -19], [.35, -9], [.9, -5], [.55, -1.5], [1.3, 2.5], [1.05, 5.6], [.9, 6.9], [.9, 7.95]], 1.75);
  const ways = [lane, road([[-20, 9.4], [-11, 8.9], [-4.6, 8.4], [-2.5, 7.55], [.4, 7.9], [3, 8.2], [5, 8.9], [11, 8.4], [20, 9]], 1.5)].map(p => onGround(p));
  for (const look of ['fill="#C99A55" stroke="#5FAE35" stroke-width="18" opacity=".9"', 'fill="#CFA05C" stroke="#CFA05C" stroke-width="6"', 'fill="url(#way)" transform="translate(0 7)"'])
    for (const d of ways) g += `<path d="${d}" stroke-linejoin="round" ${look}/>`;
  const across = (i, t) => [0, 1].map(k => lane[i][k] * t + lane[lane.length - 1 - i][k] * (1 - t));
  for (let i = 0; i < 34; i++) {
    const [x, y] = farmView(...across(3 + (R() * (lane.length / 2 - 8) | 0), between(.2, .8)));
    g += `<ellipse cx="${x}" cy="${y}" rx="${between(6, 15)}" ry="${between(4, 8)}" fill="#DDB06A" opacity=".8"/>`;
  }

  // paddock of sunnier grass, pond, kitchen garden
  const [px0, py0, px1, py1] = [-5.2, -.95, -.55, 6.1];
  g += `<path d="${onGround(roundField(px0 - .1, py0 - .1, px1 + .1, py1 + .1, .6))}" fill="#B9EA68"/><path d="${onGround(blob(-2.9, 2, 1.6, 1.5, .1))}" fill="#CFF382" opacity=".8"/>`;
  g += bed(blob(-3.1, -5, 1.95, 1.75, .07), 'url(#pond)', '#2474AE', '#F3D99A');
  for (const [x, y, r] of [[-3.7, -4.3, 45], [-2.5, -5.4, 54], [-3.5, -5.9, 36]]) { const p = farmView(x, y); g += `<path d="M${p[0] - r},${p[1]}q${r / 2},-12 ${r},0t${r},0" stroke="#fff" stroke-width="6" stroke-linecap="round" fill="none" opacity=".7"/>`; }
  { const p = farmView(-2.2, -5.9); things.add(-5.9, stand('lotus', p[0], p[1], 70)); }
  const soil = (...at) => bed(roundField(...at, .45), '#A8683A', '#6B3A1C');
  g += soil(2.05, -7.2, 5.6, -2.7) + garden(things, 2.4, 5.3, -3.35, [['sunflower', 1.15, .66], ['cabbage', .68, .66], ['chip-orange', .66, .66, -28], ['sprout', .68, .66]]);

  // overgrown land that waits, behind its brambles
  g += `<path d="${onGround(roundField(2.35, -1.35, 8.6, 6.6, .7))}" fill="#5E9A5A"/><path d="${onGround(roundField(2.9, -.8, 8.1, 6, .7))}" fill="#4C8657"/>`;
  for (let i = 0; i < 34; i++) { const p = farmView(between(2.9, 7.9), between(-.6, 5.8)); g += tuft(p[0], p[1], 1.2, '#3B7250'); }
  const hedge = (x, y, h) => things.drawn(brambleBush, x, y, h, .93, h * .5);
  for (let x = 2.5; x < 8.8; x += .95) { hedge(x, -1.3 + R() * .14, between(1.25, 1.45)); hedge(x, 6.5, between(1.2, 1.4)); }
  for (let y = -.3; y < 6.2; y += 1.12) { hedge(2.4 + R() * .16, y, between(1.25, 1.47)); hedge(8.5 + R() * .16, y, between(1.25, 1.47)); }
  for (const [n, x, y, h] of [['pine', 3.5, 5.2, 2.2], ['pine', 4.9, 4.9, 2.2], ['pine', 5.6, 2.6, 2.2], ['pine', 7.2, 4.4, 2.4], ['log', 4.9, 1.1, 1], ['mushroom', 3.6, 3.4, .7], ['rock', 3.4, 1.9, .8], ['mushroom', 5.4, .3, .6], ['pine', 7.3, 1.2, 2.1], ['rock', 6.6, .2, .8]]) things.figure(n, x, y, h);

  // out of the portrait's sight: wheat and an orchard to the left, sunflowers and hives' meadow to the right. Wide windows
  // see the picture mirrored beside itself, so nothing may be cut at its edges but what goes on there.
  g += soil(-20, -1.6, -7.2, 5.6) + garden(things, -19.6, -7.5, 4.9, Array(6).fill(['wheat', .95, .56]));
  g += soil(7.2, -8.2, 14.6, -3.6) + garden(things, 7.6, 14.2, -4.3, [['sunflower', 1.15, .66], ['chip-red', .62, .66], ['cabbage', .68, .66], ['sunflower', 1.15, .66]]);
  for (let x = -14.2; x < -6.6; x += 2.2) for (const y of [-4.2, -7, -9.8]) {
    const p = farmView(x + (y == -7 ? 1 : 0), y), k = p[2] * 2.4;
    if (p[0] < LEFT + k * .5) continue;
    things.figure('tree', x + (y == -7 ? 1 : 0), y, 2.4);
    things.add(y - .01, [[-.13, -.74], [.1, -.79], [.02, -.58], [-.22, -.45], [.23, -.5]].map(([a, b]) => pic('chip-red', p[0] + (a - .07) * k, p[1] + (b - .07) * k, k * .14)).join(''));
  }
  for (const [x, y, h] of [[9.8, 5.4, 2.7], [11.6, 3.6, 2.6], [10.2, 1.4, 2.5], [12.8, .4, 2.6], [11, -1.6, 2.4], [13.6, 5.8, 2.8]]) things.figure('tree', x, y, h);

  for (let i = 0; i < 260; i++) {
    const x = between(-15, 15), y = between(-15, 18), p = farmView(x, y);
    const busy = x > -.9 && x < 2.1 && y < 9 || y > 7 && y < 10 || x > 1.9 && x < 5.8 && y > -7.6 && y < -2.4 || x > 2 && x < 9 && y > -1.8 && y < 7 || x > -5.6 && x < -1 && y > -7.2 && y < -3 || x < -7 && y > -2 && y < 6 || x > 7 && y > -8.6 && y < -3.3;
    if (!busy) g += tuft(p[0], p[1], p[2] / 90, R() < .5 ? '#5FB037' : '#C3F07C');
  }

  things.fence(px0, py1, px1, py1); things.fence(px0, py0, px1, py0); things.fence(px1, py0, px1, py1, t => t > .3 && t < .55); things.fence(px0, py0, px0, py1);
  { const p = farmView(3.05, 9.9), s = p[2] * 4.6 / 200; things.add(9.9, things.shadow(3.05, 9.9, 2.3, 1.15) + `<g transform="translate(${p[0] - 100 * s} ${p[1] - 140 * s}) scale(${s})">${barn()}</g>`); }
  things.figure('house', -2.95, 9.4, 4.1, { wide: .46 }); things.figure('tractor', 5.45, 8.7, 1.6, { wide: .42 });
  for (const [x, y] of [[1.15, 9.35], [-2.35, -9], [-7.6, 7.2], [-9, 7.3], [9.1, -10.4], [10.3, -10.9]]) things.drawn(HAY, x, y, 1.25, .82, .6);

  // woods at the back and a few trees along the sides
  for (let i = 0; i < 130; i++) things.figure(R() < .62 ? 'tree' : 'pine', between(-20, 20), between(12.6, 27), between(2.5, 3.4));
  for (const [x, y, h] of [[-5.5, 8.2, 2.7], [-5.9, 11, 3], [.35, 11.6, 2.6], [6, 10.8, 3], [-5.2, -2.5, 2.1], [-4.9, -8.2, 2.2], [4.9, -8.7, 2.1], [-8.6, 11.4, 3], [-11, 12, 2.8], [-14, 11.2, 3], [9, 11.6, 2.9], [12, 11, 3], [14.6, 11.8, 2.8], [6.2, -12.4, 2.3], [-6.2, -12.2, 2.3]]) things.figure('tree', x, y, h);
  for (const [x, y] of [[-1, -6.7], [-4.95, -6.6], [1.75, -8.3], [-1.6, -8], [3.3, -8.4], [-4.6, 7.3], [-1, 7]]) things.figure(R() < .5 ? 'daisy' : 'blossom', x, y, .5, { wide: .3 });
  for (let i = 0; i < 16; i++) {      // flowers along the lane
    const k = 8 + i * 2, p = i % 2 ? lane[k] : lane[lane.length - 1 - k];
    if (p[1] < -1.5 && p[1] > -9) things.figure(['daisy', 'blossom', 'daisy', 'hibiscus'][i % 4], p[0] + (i % 2 ? -.3 : .3), p[1], between(.42, .56), { wide: .3 });
  }
  for (let i = 0; i < 40; i++) { const x = between(-14, 14), y = between(-14.5, -10.5); if (Math.abs(x) > 6.4) things.figure(['daisy', 'blossom', 'daisy', 'hibiscus'][i % 4], x, y, between(.42, .6), { wide: .3 }); }

  const all = `x="${LEFT}" y="${LAND.y}" width="${LAND.w}" height="${LAND.h}"`;
  return land(FARM_DEFS + g + things.draw(11.7, 99) + `<rect ${all} fill="url(#haze)"/>` + things.draw(-99, 11.7) + `<rect ${all} fill="url(#noon)"/>`);
};
