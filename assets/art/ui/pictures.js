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
  return `<path d="${d}V${FOOT + 60}H${p[0][0]}Z" fill="${fill}" ${more}/>`;
}

/** The strokes of the farm's painted grass (scenery.js) to `use` again and again, about MEADOW wide and high. */
const strokes = () => `<defs><filter id="dry"><feGaussianBlur stdDeviation="1.2"/></filter><g id="paint">${meadowPaint}</g></defs>`;
/** Paints the land below a line with them, wider and higher near by. */
function painted(line, look) {
  let paint = '';
  for (let y = 600, k = .75; y < FOOT; y += MEADOW * k, k *= 1.3)
    for (let x = LEFT - R() * MEADOW * k; x < RIGHT + MEADOW * k; x += MEADOW * 1.6 * k) {
      const [flip, dy] = [R() < .5 ? -1 : 1, R() * 60 * k];
      paint += `<use href="#paint" transform="translate(${(x + MEADOW * .8 * k).toFixed()} ${(y + dy).toFixed()}) scale(${1.6 * k * flip} ${k}) translate(${-MEADOW / 2} 0)"/>`;
    }
  return `${strokes()}<defs><clipPath id="painted">${ground(line)}</clipPath></defs><g clip-path="url(#painted)" ${look}>${paint}</g>`;
}
/** A flower or thing of the farm's garden, with its soft shadow to the right. */
const grown = (n, x, y, z, wide = .3, ex = '') => `<ellipse cx="${x + z * wide * .35}" cy="${y - z * wide * .25}" rx="${z * wide * 1.15}" ry="${z * wide * .4}" fill="url(#fall)"/>` + stand('garden-' + n, x, y, z, { ex });

const MORNING = {
  sky: [[0, '#56B9F2'], [.6, '#A9E3FA'], [1, '#FFF3CF']], sun: ['#FFFBE0', '#FFF2B0', '#FFE38A'], ray: '#FFFBE0',
  far: [[0, '#A9DDB0'], [1, '#7CC58C']], mid: [[0, '#A6DE74'], [1, '#74C14C']], near: [[0, '#C4EC76'], [.25, '#95D653'], [1, '#5BAE37']],
  trees: ['tree', 'pine'], treeLook: 'opacity=".75"', paint: 'opacity=".6"', light: '#B4EA66', dark: '#4E9F2E', tufts: ['#4E9F2E', '#B4E86C'], shade: '#173F10', sunAt: [820, -480],
};

const hills = (H, ...xy) => xy.map((v, i) => i & 1 ? v + H : v).join(' ').replace(/(\S+) (\S+)/g, '$1,$2');

/** Sky, sun, far hills and woods above the horizon H. */
function country(H, m = MORNING) {
  const [sx, dy] = m.sunAt, sy = H + dy;
  let s = `<defs>${grad('sky', m.sky, userY(0, H + 200))}${grad('far', m.far, userY(H - 200, H + 160))}${grad('mid', m.mid, userY(H - 80, H + 900))}${grad('near', m.near, userY(H + 30, 1920))}
   ${radial('sun', [[0, m.sun[0]], [.25, m.sun[1], .9], [1, m.sun[2], 0]])}
   ${radial('fall', [[0, m.shade, .5], [.6, m.shade, .3], [1, m.shade, 0]])}${m.tufts.map((c, i) => grad('tuft-' + i, rooted(c))).join('')}</defs><rect x="${LEFT}" y="${LAND.y}" width="${LAND.w}" height="${LAND.h}" fill="url(#sky)"/>`;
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
  const near = '-740,940 -460,900 -200,940 0,950 310,906 640,950 880,972 1080,932 1300,896 1540,930 1820,920';
  let s = country(900) + ground(near, 'url(#near)') + painted(near, MORNING.paint);
  // The lane goes on behind the hill; where there is a house, it stands at the lane's last bend.
  const lane = `M746,930C744,1010 560,1040 570,1130Q590,1230 440,1420Q320,1540 270,1920L240,${FOOT}H860L840,1920Q850,1500 780,1360Q720,1220 690,1130C676,1060 780,1030 784,930Z`;
  s += `<defs>${grad('low', [[0, '#2F6E22', 0], [1, '#2F6E22', .16]], userY(1420, 1920))}${grad('lane', [[0, '#FFE6B2'], [1, '#F3CB85']], userY(1006, 1960))}</defs><rect x="${LEFT}" y="1420" width="${LAND.w}" height="${LAND.h}" fill="url(#low)"/><g clip-path="url(#painted)">
    <path d="M736,930C734,1010 548,1030 558,1130Q576,1230 420,1420Q300,1540 250,1920L215,${FOOT}H882L860,1920Q870,1500 800,1360Q736,1220 704,1130C690,1060 792,1040 794,930Z" fill="#4F9E30" stroke="#4F9E30" stroke-width="14" opacity=".6" filter="url(#b8)"/>
    <path d="${lane}" fill="#D59A50" stroke="#D59A50" stroke-width="12" filter="url(#soft)"/><path d="${lane}" fill="url(#lane)" filter="url(#b8)"/></g>`;
  for (let i = 0; i < 26; i++) {       // pebbles in the lane
    const y = 1180 + R() * 1000, t = Math.min(1, (y - 1130) / 620), x = 625 - 70 * t + (R() - .5) * (60 + 380 * t);
    s += `<ellipse cx="${x}" cy="${y}" rx="${6 + 9 * t + R() * 6}" ry="${3 + 4 * t + R() * 2}" fill="#DDAE66" opacity=".6"/>`;
  }
  for (let i = 0; i < 110; i++) {
    const y = 1130 + R() * 1070, x = LEFT + R() * LAND.w;
    if (x > 240 && x < 880) continue;
    s += tuft(x, y, 1 + (y - 1100) / 700, `url(#tuft-${i % 2})`);
  }
  for (let i = 0; i < 46; i++) {       // flowers at the lane's foot and far out in the meadow
    const y = 1400 + R() * 780, x = LEFT + R() * LAND.w;
    if (x > 150 && x < 930) continue;
    s += grown(['daisy', 'blossom', 'daisy', 'hibiscus'][i % 4], x, y, 34 + (y - 1300) / 16);
  }
  // Out of the portrait's sight the farm goes on; the pickets continue those of the sprites. In very wide windows it is mirrored at its sides and once
  // more at 1257, before the sun would come again: a tree stands on each of these lines.
  for (const [n, x, y, z] of [['tree', LEFT, 1010, 280], ['tree', -560, 985, 200], ['pine', -430, 1000, 230], ['tree', -300, 1006, 260], ['tree', -130, 990, 210],
    ['tree', 1257, 1008, 270], ['tree', 1385, 990, 210], ['pine', 1490, 990, 220], ['tree', 1610, 1000, 230], ['tree', RIGHT, 1010, 280]]) s += shade(x + 8, y - 4, z * .32) + stand(n, x, y, z);
  for (const [a, b] of [[-780, -230], [1355, 1855]]) s += shade((a + b) / 2, 1134, (b - a) / 2, 14) + fence(a, b, 1126, 96);
  for (const x of [-640, -575, -420, -350, 1420, 1490, 1650, 1720]) s += grown('sunflower', x, 1196 + x % 17, 120);
  return land(s);
};

/** Clouds that no window's upper edge cuts: two for upright ones, so high that all others leave them out, and two that wide ones show whole. */
const CLOUDS = [[-400, -338, 200], [850, -338, 200], [-520, 205, 150], [1290, 195, 170]];
/** A calm meadow behind the board; the places of the board itself stay plain. */
function matchBack(m, { between = '', trees, low }) {
  let s = country(560, m) + CLOUDS.map(([x, y, z]) => pic('cloud', x, y, z, z, `opacity="${m.cloudLook ?? .88}"`)).join('');
  const near = '-740,620 -480,590 -220,622 0,632 310,596 620,630 860,650 1080,612 1300,580 1540,612 1820,604';
  s += `<defs>${grad('rise', [[0, m.light, .62], [1, m.light, 0]], userY(1440, 1790))}${grad('dip', [[0, m.dark, .34], [.5, m.dark, .55]], userY(1740, 2220))}</defs>` + ground(near, 'url(#near)') + between;
  s += ground('-740,1470 -460,1450 -200,1480 0,1490 340,1448 700,1480 900,1494 1080,1464 1320,1440 1560,1478 1820,1460', 'url(#rise)');
  s += ground('-740,1770 -460,1748 -200,1776 0,1784 300,1752 620,1780 860,1796 1080,1768 1300,1744 1540,1776 1820,1760', 'url(#dip)') + (m.paint ? painted(near, m.paint) : '');
  for (const [n, x, y, z] of trees) s += shade(x + 8, y - 4, z * .3, z * .06, .25, m.shade) + stand(n, x, y, z, { ex: m.nearLook ?? '' });
  for (let i = 0; i < 110; i++) { const x = LEFT + R() * LAND.w, y = 1530 + R() * 660; s += tuft(x, y, 1 + R() * .6, `url(#tuft-${i % 2})`); }
  return land(s + low());
}
/** Places of loose groups, from back to front: [x, y, group]. They go on for windows wider and higher than the usual. */
function groups(spread = 1) {
  const places = [];
  for (let row = 0, group = 0; row < 4; row++)
    for (let i = -2; i < 4; i++, group++) {
      const x = i * 560 + (row & 1) * 280 + R() * 140 - 510, y = 1872 + row * 86 + R() * 24;
      for (let k = 0, n = 2 + group % 3; k < n; k++) {
        const dx = (x + k * 58 - n * 29 + R() * 20) * spread, dy = (k & 1) * 34 + R() * 16;
        if (Math.abs(dx) > 750) places.push([540 + dx, y + dy, group]);  // a flower behind a dog seems to grow out of his head
      }
    }
  return places.sort((a, b) => a[1] - b[1]);
}
/** Between the lowest boards and the two dogs' heads, in upright windows of all heights. */
const ABOVE_DOGS = [[10, 1674, 0], [66, 1694, 0], [122, 1678, 0], [956, 1692, 1], [1012, 1674, 1], [1068, 1690, 1]];
const flowerBed = (kinds, look) => () => [...ABOVE_DOGS, ...groups()].map(([x, y, group]) => grown(kinds[group % kinds.length], x, y, 58 + (y - 1872) / 14 + R() * 18, .3, look)).join('');
const GROVE = [['tree', -690, 610, 230], ['tree', -560, 590, 180], ['tree', -410, 606, 215], ['pine', -290, 590, 170], ['tree', -130, 604, 190], ['tree', 190, 585, 150], ['tree', 30, 600, 210],
  ['tree', 900, 580, 150], ['tree', 1050, 600, 210], ['tree', 1230, 590, 170], ['pine', 1360, 600, 200], ['tree', 1500, 606, 220], ['tree', 1640, 590, 170], ['tree', 1770, 606, 220]];

const morning = m => { seed(78); return matchBack(m, { trees: GROVE, low: flowerBed(['daisy', 'blossom', 'daisy']) }); };
PICTURES['match_back.jpg'] = () => morning(MORNING);

// Orchard: apple trees in a warm noon.
const ORCHARD = { ...MORNING, sky: [[0, '#4FB9E8'], [.6, '#B4EBEE'], [1, '#FFF0C0']], far: [[0, '#BFE6A0'], [1, '#93CF78']], mid: [[0, '#BFE56E'], [1, '#86C846']],
  near: [[0, '#DDF08A'], [.25, '#AEDB55'], [1, '#6DB23A']], sunAt: [250, -420], trees: ['tree_apple', 'tree_apple'] };
PICTURES['match_back_2.jpg'] = () => {
  seed(79);
  return matchBack(ORCHARD, {
    trees: GROVE.map(([, ...at]) => ['tree_apple', ...at]),
    low: () => [[-620, 1760, 170], [-300, 1690, 150], [1400, 1690, 150], [1720, 1770, 170]].map(at => grown('crate_apples', ...at, .4)).join('') + flowerBed(['daisy', 'hibiscus', 'daisy', 'daisy'])(),
  });
};

// Pond: cool morning, water with lilies before the meadow.
const POND = { ...MORNING, sky: [[0, '#5FC3EE'], [.6, '#B8ECF4'], [1, '#F4FBE0']], far: [[0, '#A4DCC4'], [1, '#78C2A4']], mid: [[0, '#9CDC8C'], [1, '#66BB66']],
  near: [[0, '#B8EA86'], [.25, '#86D268'], [1, '#4FA84A']], sunAt: [540, -430], trees: ['pine', 'tree'] };
PICTURES['match_back_3.jpg'] = () => {
  seed(80);
  const shore = dy => [[-800, 1560], [-480, 1530], [-200, 1552], [60, 1530], [330, 1552], [620, 1528], [880, 1550], [1120, 1530], [1400, 1556], [1880, 1530]].map(([x, y]) => x + ',' + (y + dy)).join(' ');
  const water = () => {
    let s = `<defs>${grad('water', [[0, '#8CE6F7'], [.4, '#4DB8EC'], [1, '#2F8FD6']], userY(1560, 2220))}</defs>` +
      ground(shore(-24), '#3F8E3A', 'opacity=".5" filter="url(#b8)"') + ground(shore(-16), '#F3D99A', 'filter="url(#soft)"') + ground(shore(2), '#C99A56', 'filter="url(#b8)"') + ground(shore(8), 'url(#water)', 'filter="url(#soft)"');
    for (let i = 0; i < 70; i++) { const x = LEFT + R() * LAND.w, y = 1620 + R() * 560, w = 22 + R() * 40; s += `<path d="M${x},${y}q${w / 2},-9 ${w},0t${w},0" stroke="#fff" stroke-width="5" stroke-linecap="round" fill="none" opacity="${.25 + R() * .35}"/>`; }
    for (const [x, y] of groups(1.3)) {
      const z = 78 + R() * 24 + (y - 1872) / 14;
      s += `<ellipse cx="${x}" cy="${y - z * .06}" rx="${z * .56}" ry="${z * .2}" fill="#1B6AA8" opacity=".45"/>` + (R() < .6 ? stand('garden-lotus', x, y, z)
        : `<ellipse cx="${x}" cy="${y - z * .2}" rx="${z * .5}" ry="${z * .26}" fill="#1C6A34"/><path d="M${x},${y - z * .22}L${x + z * .46},${y - z * .3}A${z * .46},${z * .22} 0 1 1 ${x + z * .3},${y - z * .39}Z" fill="#5FC24A"/>`);
    }
    for (const [i, x] of [-640, -330, -30, 1110, 1420, 1740].entries()) s += grown('reeds', x, 1596, 150 + i % 3 * 22, .3);
    return s;
  };
  return matchBack(POND, { trees: GROVE, low: water });
};

// Evening field: low sun, gold and violet, bales in the stubble.
const EVENING = { ...MORNING, sky: [[0, '#6A5AC8'], [.42, '#E88AB4'], [.75, '#FFB98A'], [1, '#FFE6A8']], sun: ['#FFFDE8', '#FFE9A0', '#FFB56A'], ray: '#FFE0A8',
  far: [[0, '#C88AB8'], [1, '#A86CA0']], mid: [[0, '#D9A86A'], [1, '#B8904E']], near: [[0, '#FFDB7A'], [.25, '#EDB650'], [1, '#B98236']], light: '#FFD56A', dark: '#9A6A34', tufts: ['#B07A30', '#FFE08A'],
  treeLook: 'style="filter:hue-rotate(-22deg) brightness(.74) saturate(.8)" opacity=".8"', nearLook: 'style="filter:hue-rotate(-18deg) brightness(.86) saturate(.9)"', cloudLook: .62, shade: '#5A3410', paint: 'style="filter:hue-rotate(-70deg)" opacity=".6"', sunAt: [540, -170] };
PICTURES['match_back_4.jpg'] = () => {
  seed(81);
  const rows = () => {         // stubble furrows run to the horizon
    let s = '';
    for (let i = -26; i < 27; i++) s += `<path d="M${540 + i * 42},650L${540 + i * 150},${FOOT}" stroke="#C98F3C" stroke-width="10" opacity=".28"/>`;
    return s;
  };
  return matchBack(EVENING, {
    between: rows(), trees: GROVE.filter((_, i) => i % 3 != 1),
    low: () => [[-600, 900, 130], [-330, 1100, 160], [-560, 1500, 200], [1330, 930, 130], [1640, 1130, 165], [1420, 1520, 200], [60, 690, 74], [1010, 700, 74]].map(at => grown('hay_bale', ...at, .42, 'style="filter:brightness(.92)"')).join('') + flowerBed(['sunflower', 'daisy'], 'style="filter:brightness(.95)"')(),
  });
};

// The winter adventure: a valley of snow between mountains, in the pink of the morning.
const WINTER = { ...MORNING, sky: [[0, '#5E9BEA'], [.55, '#B9D9FB'], [1, '#FFE3E0']], sun: ['#FFFDF2', '#FFEBD2', '#FFD0C8'], ray: '#FFF3E6',
  far: [[0, '#DCE8FF'], [1, '#B4CBF2']], mid: [[0, '#EAF2FF'], [1, '#C3D8F7']], near: [[0, '#FFFFFF'], [.3, '#E9F2FF'], [1, '#B9D0F4']],
  light: '#FFFFFF', dark: '#A3C0EE', tufts: ['#A9C4EE', '#FFFFFF'], trees: ['snow_fir_1', 'snow_fir_2'], treeLook: 'opacity=".55"', cloudLook: .96, shade: '#3557AE', paint: undefined, sunAt: [800, -440] };
PICTURES['match_back_snow.jpg'] = () => {
  seed(82);
  const firs = GROVE.map(([, x, y, z], i) => [i % 3 ? 'snow_fir_1' : 'snow_fir_2', x, y, z * 1.15]);
  const mountains = [[-640, 640], [-250, 520], [120, 560], [520, 700], [900, 540], [1290, 620], [1700, 560]].map(([x, z], i) => stand(i & 1 ? 'snow_peak_2' : 'snow_peak_1', x, 560, z, { flip: i % 3 == 1 })).join('');
  const back = matchBack(WINTER, {
    trees: [...firs, ['snow_lodge_1', -470, 760, 260], ['snow_lodge_1', 1560, 760, 260], ['snow_snowman', -250, 900, 130], ['snow_rock', 1330, 900, 120], ['snow_fir_lit', -600, 1200, 420], ['snow_fir_lit', 1700, 1200, 420]],
    low: () => {
      let s = '';
      for (let i = 0; i < 46; i++) {       // soft hollows in the snow
        const x = LEFT + R() * LAND.w, y = 1500 + R() * 680, w = 50 + R() * 90;
        s += `<ellipse cx="${x}" cy="${y}" rx="${w}" ry="${w * .2}" fill="#8FB0E6" opacity=".28"/><ellipse cx="${x - 5}" cy="${y + 7}" rx="${w}" ry="${w * .19}" fill="#fff" opacity=".6"/>`;
      }
      for (let row = 0; row < 6; row++)
        for (let i = -5; i < 13; i++) {
          const x = 30 + i * 172 + (row & 1) * 86 + R() * 40 - 20, y = 1868 + row * 62 + R() * 14, z = 92 + row * 9 + R() * 34;
          const what = ['fir_2', 'fir_1', 'rock', 'fir_1', 'fir_2', 'fir_1', 'snowman', 'fir_2', 'fir_1', 'rock', 'fir_2'][(i + 40 + row * 4) % 11];
          const size = what == 'rock' ? z * .6 : z;
          if (Math.abs(x - 540) < 780) continue;  // a clearing: the two dogs are larger than any fir
          s += shade(x + size * .16, y - 3, size * .36, size * .08, .35, '#3557AE') + stand('snow_' + what, x, y, size);
        }
      for (let i = 0; i < 150; i++) s += `<circle cx="${LEFT + R() * LAND.w}" cy="${LAND.y + R() * LAND.h}" r="${3 + R() * 6}" fill="#fff" opacity="${.5 + R() * .45}"/>`;
      return s;
    },
  });
  const far = back.body.indexOf('<path', back.body.indexOf('url(#sun)'));  // before the first hills
  return { ...back, body: `${back.body.slice(0, far)}<g opacity=".5">${mountains}</g>${back.body.slice(far)}` };
};

// Behind a won level: the meadow far out of focus under violet dusk. Rays and confetti are sprites.
PICTURES['victory_back.jpg'] = () => {
  const meadow = morning({ ...MORNING, paint: undefined }).body.replace(/^<svg[^>]*>|<\/svg>$/g, '');
  return land(`<rect x="${LEFT}" y="${LAND.y}" width="${LAND.w}" height="${LAND.h}" fill="#6FB4D8"/><g style="filter:blur(12px)">${meadow}</g><defs>${grad('dusk', [[0, '#5A35B0'], [1, '#A2358A']], userY(0, 1920))}</defs><rect x="${LEFT}" y="${LAND.y}" width="${LAND.w}" height="${LAND.h}" fill="url(#dusk)" opacity=".93"/>`);
};
