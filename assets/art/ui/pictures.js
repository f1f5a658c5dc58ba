// The large single pictures. A background's middle 1080 x 1920 is the portrait screen; round it the land goes on,
// so that every window from 9:21 to 4:3 is filled.
const LAND = { x: -740, y: -300, w: 2560, h: 2520 }, LEFT = LAND.x, RIGHT = LAND.x + LAND.w, FOOT = LAND.y + LAND.h;
const land = body => ({ w: LAND.w, h: LAND.h, body: svg(LAND.w, LAND.h, body, `${LAND.x} ${LAND.y} ${LAND.w} ${LAND.h}`) });
const userY = (y0, y1) => `gradientUnits="userSpaceOnUse" x1="0" y1="${y0}" x2="0" y2="${y1}"`;
/** Ground below a smooth line through points "x,y x,y …", which must span the whole width. */
function ground(line, fill, more = '') {
  const p = line.split(' ').map(q => q.split(',').map(Number)), at = i => p[Math.max(0, Math.min(p.length - 1, i))];
  let d = 'M' + p[0];
  for (let i = 0; i + 1 < p.length; i++) {
    const [a, b, c, e] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
    d += `C${b[0] + (c[0] - a[0]) / 6},${b[1] + (c[1] - a[1]) / 6} ${c[0] - (e[0] - b[0]) / 6},${c[1] - (e[1] - b[1]) / 6} ${c}`;
  }
  return `<path d="${d}V${FOOT}H${LEFT}Z" fill="${fill}" ${more}/>`;
}

const MORNING = {
  sky: [[0, '#56B9F2'], [.6, '#A9E3FA'], [1, '#FFF3CF']], sun: ['#FFFBE0', '#FFF2B0', '#FFE38A'], ray: '#FFFBE0',
  far: [[0, '#A9DDB0'], [1, '#7CC58C']], mid: [[0, '#A6DE74'], [1, '#74C14C']], near: [[0, '#C4EC76'], [.25, '#95D653'], [1, '#5BAE37']],
  trees: ['tree', 'pine'], treeLook: 'opacity=".75"', sunAt: [820, -480],
};

const hills = (H, ...xy) => xy.map((v, i) => i & 1 ? v + H : v).join(' ').replace(/(\S+) (\S+)/g, '$1,$2');

/** Sky, sun, far hills and woods above the horizon H. */
function country(H, m = MORNING) {
  const [sx, dy] = m.sunAt, sy = H + dy;
  let s = `<defs>${grad('sky', m.sky, userY(0, H + 200))}${grad('far', m.far, userY(H - 200, H + 160))}${grad('mid', m.mid, userY(H - 80, H + 900))}${grad('near', m.near, userY(H + 30, 1920))}
   ${radial('sun', [[0, m.sun[0]], [.25, m.sun[1], .9], [1, m.sun[2], 0]])}</defs><rect x="${LEFT}" y="${LAND.y}" width="${LAND.w}" height="${LAND.h}" fill="url(#sky)"/>`;
  s += rays(sx, sy, 1700, 14, m.ray, .11) + `<circle cx="${sx}" cy="${sy}" r="420" fill="url(#sun)"/>`;
  s += ground(hills(H, -740, -100, -590, -168, -420, -122, -200, -160, 0, -60, 165, -142, 340, -110, 560, -182, 760, -122, 930, -152, 1080, -92, 1250, -162, 1430, -112, 1620, -162, 1820, -92), 'url(#far)');
  for (let i = -10; i < 26; i++) {
    const x = i * 74 - 10 + R() * 30, t = 90 + R() * 40;
    s += stand(m.trees[R() < .6 ? 0 : 1], x, H - 30 + Math.sin(i * .9) * 16, t, { ex: m.treeLook });
  }
  return s + ground(hills(H, -740, -60, -480, -10, -240, -40, 0, -30, 270, -68, 560, -20, 820, -2, 1080, -60, 1300, -84, 1540, -30, 1820, -60), 'url(#mid)');
}

const PICTURES = {};

PICTURES['loading_back.jpg'] = () => {
  seed(77);
  let s = country(900) + ground('-740,940 -460,900 -200,940 0,950 310,906 640,950 880,972 1080,932 1300,896 1540,930 1820,920', 'url(#near)');
  s += `<defs>${grad('lane', [[0, '#FFE9B8'], [1, '#EFC077']], userY(1006, 1960))}</defs>
   <path d="M676,1006Q548,1040 558,1130Q576,1230 420,1420Q300,1540 250,1920L215,${FOOT}H882L860,1920Q870,1500 800,1360Q736,1220 704,1130Q696,1070 784,1006Z" fill="#4F9E30" opacity=".35" transform="translate(0 -8)"/>
   <path d="M690,1010Q560,1040 570,1130Q590,1230 440,1420Q320,1540 270,1920L240,${FOOT}H860L840,1920Q850,1500 780,1360Q720,1220 690,1130Q680,1070 770,1010Z" fill="url(#lane)"/>`;
  for (let i = 0; i < 26; i++) {       // pebbles in the lane
    const y = 1180 + R() * 1000, t = Math.min(1, (y - 1130) / 620), x = 625 - 70 * t + (R() - .5) * (90 + 400 * t);
    s += `<ellipse cx="${x}" cy="${y}" rx="${6 + 9 * t + R() * 6}" ry="${3 + 4 * t + R() * 2}" fill="#DDAE66" opacity=".6"/>`;
  }
  for (let i = 0; i < 190; i++) {
    const y = 1130 + R() * 1070, x = LEFT + R() * LAND.w;
    if (x > 240 && x < 880) continue;
    s += tuft(x, y, 1 + (y - 1100) / 700, R() < .5 ? '#4E9F2E' : '#B4E86C');
  }
  for (let i = 0; i < 46; i++) {       // flowers at the lane's foot and far out in the meadow
    const y = 1400 + R() * 780, x = LEFT + R() * LAND.w;
    if (x > 150 && x < 930) continue;
    s += stand(['daisy', 'blossom', 'daisy', 'hibiscus'][i % 4], x, y, 34 + (y - 1300) / 16);
  }
  return land(s + `<defs>${grad('low', [[0, '#2F6E22', 0], [1, '#2F6E22', .16]], userY(1420, 1920))}</defs><rect x="${LEFT}" y="1420" width="${LAND.w}" height="${LAND.h}" fill="url(#low)"/>`);
};

/** A calm meadow behind the board; the places of the board itself stay plain. */
function matchBack(m, { between = '', trees, low }) {
  let s = country(560, m) + (m.clouds ?? [[-70, 0, 300], [690, 90, 260], [380, 160, 170], [-520, 40, 280], [1240, 20, 320]]).map(([x, y, z]) => pic('cloud', x, y, z, z, `opacity="${m.cloudLook ?? .88}"`)).join('');
  s += ground('-740,620 -480,590 -220,622 0,632 310,596 620,630 860,650 1080,612 1300,580 1540,612 1820,604', 'url(#near)') + between;
  s += ground('-740,1470 -460,1450 -200,1480 0,1490 340,1448 700,1480 900,1494 1080,1464 1320,1440 1560,1478 1820,1460', m.light ?? '#A9E25F', 'opacity=".45"');
  s += ground('-740,1770 -460,1748 -200,1776 0,1784 300,1752 620,1780 860,1796 1080,1768 1300,1744 1540,1776 1820,1760', m.dark ?? '#4E9F2E', 'opacity=".5"');
  for (const [n, x, y, z] of trees) s += shade(x + 8, y - 4, z * .3, z * .06, .25) + stand(n, x, y, z, { ex: m.nearLook ?? '' });
  const [tuftA, tuftB] = m.tufts ?? ['#5AAE36', '#B4E86C'];
  for (let i = 0; i < 110; i++) { const x = LEFT + R() * LAND.w, y = 1530 + R() * 660; s += tuft(x, y, 1 + R() * .6, R() < .5 ? tuftA : tuftB); }
  return land(s + low());
}
const flowerRows = (kinds, look = '') => () => {
  let s = '';
  for (let row = 0; row < 6; row++)
    for (let i = -10; i < 25; i++) {
      const x = 24 + i * 74 + (row & 1) * 37 + R() * 24 - 12, z = 50 + row * 5 + R() * 22;
      s += stand(kinds[(i + 40 + row) % kinds.length], x, 1846 + row * 62 + R() * 14, z, { ex: look });
    }
  return s;
};
const GROVE = [['tree', -690, 610, 230], ['tree', -560, 590, 180], ['tree', -410, 606, 215], ['pine', -290, 590, 170], ['tree', -130, 604, 190], ['tree', 190, 585, 150], ['tree', 30, 600, 210],
  ['tree', 900, 580, 150], ['tree', 1050, 600, 210], ['tree', 1230, 590, 170], ['pine', 1360, 600, 200], ['tree', 1500, 606, 220], ['tree', 1640, 590, 170], ['tree', 1770, 606, 220]];

PICTURES['match_back.jpg'] = () => { seed(78); return matchBack(MORNING, { trees: GROVE, low: flowerRows(['daisy', 'daisy', 'blossom', 'daisy']) }); };
