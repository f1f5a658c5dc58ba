// Atlas "frames": what windows, lessons and dialogues are built of besides the pieces of "ui".
const piece = (name, w, h, m, css, o = {}) => NINE(name, w, h, m, css, { atlas: 'frames', ...o });
const fixed = (name, w, h, body, more = {}) => sprite('frames', name, { w, h, body: svg(w, h, body), ...more });

// ---- panel of a hard level, plates for titles, what grows out behind them
piece('panel_hard', 130, 260, 72, `border-radius:56px;background:${CREAM};box-shadow:inset 0 0 0 4px #FFFDF6,inset 0 -10px 0 4px #F3CF93,0 0 0 5px #54143C,0 0 0 20px #A83A78,0 -3px 0 20px #D36AA6,0 8px 0 20px #7C1E54,0 8px 0 25px #4A0E32,0 0 0 25px #4A0E32,0 30px 34px 14px rgba(64,28,10,.4)`, { edge: [134, 138, 134, 134] });
for (const [key, face, rim] of [['wood', '#FFD699,#E9A458', '#6E3617'], ['plum', '#C9458E,#8E2460', '#4A0E32'], ['sky', '#8FD6FF,#2E8FE0', '#124482']])
  piece('title_' + key, 130, 128, 22, `border-radius:43px;background:linear-gradient(${face});box-shadow:0 0 0 8px ${rim},0 11px 0 8px ${rim},0 20px 12px rgba(64,28,10,.3)`,
    { edge: [82, 72, 82, 72], inner: '<div style="position:absolute;left:38px;right:38px;top:6px;height:8px;border-radius:4px;background:rgba(255,255,255,.5)"></div>' });
const spray = leaf(-6, -34, 46, -38) + leaf(-4, 30, 44, 34) + leaf(0, 0, 54, 2) + berry(20, -24, 25) + berry(24, 22, 21);
fixed('brambles_right', 90, 130, `<g transform="translate(12 65) scale(.9)">${spray}</g>`, { pivotX: .13 });
fixed('brambles_left', 90, 130, `<g transform="translate(78 65) scale(-.9 .9)">${spray}</g>`, { pivotX: .87 });
piece('sign_sun', 110, 68, 16, 'border-radius:28px;background:linear-gradient(#FFE680,#FFC52E);box-shadow:inset 0 4px 0 #FFF6C8,0 0 0 7px #4A0E32,0 6px 0 7px #4A0E32', { edge: [48, 46, 48, 46] });
fixed('sign_rope', 24, 64, '<path d="M12,-8V72" stroke="#4A0E32" stroke-width="20"/><path d="M12,-8V72" stroke="#F2C477" stroke-width="10"/><path d="M8,2l8,6M8,16l8,6M8,30l8,6M8,44l8,6M8,58l8,6" stroke="#C08A3E" stroke-width="3" stroke-linecap="round"/>');

// ---- small plates: a price inside a button, time left, news, numbers
piece('pocket_berry', 96, 96, 0, 'border-radius:48px;background:rgba(122,15,55,.55);box-shadow:inset 0 5px 0 rgba(90,5,40,.45)', { edge: [47, 47, 47, 47] });
piece('pocket_leaf', 76, 76, 0, 'border-radius:38px;background:rgba(37,89,15,.5);box-shadow:inset 0 4px 0 rgba(24,66,8,.45)', { edge: [37, 37, 37, 37] });
piece('time', 90, 72, 12, 'border-radius:36px;background:linear-gradient(#8E2460,#6A1645);box-shadow:inset 0 4px 0 #B9508C,0 0 0 4px #54143C,0 6px 0 4px #3E0C2B', { edge: [50, 47, 50, 47] });
piece('tag_sun', 80, 64, 13, 'border-radius:22px;background:linear-gradient(#FFE680,#FFB92C);box-shadow:inset 0 4px 0 #FFF6C8,0 0 0 5px #54143C,0 6px 0 5px #3E0C2B', { edge: [38, 38, 38, 38] });
piece('tag_berry', 80, 64, 13, 'border-radius:22px;background:linear-gradient(#FF8FB2,#E42C69);box-shadow:inset 0 4px 0 #FFC4D6,0 0 0 5px #7A0F37,0 6px 0 5px #5C0828', { edge: [38, 38, 38, 38] });
piece('count', 72, 72, 12, 'border-radius:36px;background:#FFFBEF;box-shadow:0 0 0 4px #8C4A24,0 6px 6px rgba(64,28,10,.3)', { edge: [47, 47, 47, 47] });

// ---- cards: offers with a gold frame, what is given
for (const [key, face, light] of [['plum', '#B9408A,#7A1C56', '#E58ABF'], ['leaf', '#7CC84A,#2F8A3C', '#C8F29A'], ['sky', '#5DB9F4,#2A62C4', '#BDE6FF'], ['dusk', '#8A5CE0,#4A2A9C', '#C9AEFF']])
  piece('offer_' + key, 120, 220, 24, `border-radius:48px;background:linear-gradient(${face});box-shadow:inset 0 5px 0 ${light},0 0 0 6px #FFC933,0 0 0 11px #8A4A0C,0 10px 0 11px #8A4A0C`, { edge: [80, 84, 80, 82] });
piece('card_feast', 112, 112, 2, 'border-radius:44px;background:radial-gradient(#FFFBE0,#FFE07A 95%);box-shadow:inset 0 0 0 5px #F5B52E', { edge: [50, 50, 50, 50] });
piece('photo', 112, 130, 30, 'border-radius:40px;background:linear-gradient(#FFFDF4,#FFEBC4);box-shadow:inset 0 5px 0 #fff,0 0 0 5px #8C4A24,0 9px 0 5px #6E3617,0 20px 10px rgba(40,40,10,.3)', { edge: [76, 78, 76, 76] });

// ---- dialogues: a broad speech panel and the speaker's name on its edge
piece('speech', 130, 200, 44, 'border-radius:56px;background:linear-gradient(#FFFDF4,#FFF3D6);box-shadow:inset 0 6px 0 #fff,inset 0 -8px 0 #F3D9A6,0 0 0 8px #8C4A24,0 12px 0 8px #6E3617,0 26px 14px rgba(40,20,10,.35)', { edge: [104, 110, 104, 104] });
piece('speech_name', 100, 72, 16, 'border-radius:30px;background:linear-gradient(#C9458E,#8E2460);box-shadow:inset 0 4px 0 #E58ABF,0 0 0 6px #4A0E32,0 6px 0 6px #4A0E32', { edge: [50, 48, 50, 48] });

// ---- lives as sockets: the next heart fills from below
const HEART = 'M0,62C-70,14 -66,-52 -28,-54C-10,-55 0,-40 0,-34C0,-40 10,-55 28,-54C66,-52 70,14 0,62Z', heart = b => `<g transform="translate(75 72)">${b}</g>`;
fixed('heart_socket', 150, 144, heart(`<path d="${HEART}" fill="#E2BC82" stroke="#B9793F" stroke-width="9" stroke-linejoin="round"/><path d="M-40,-22Q-36,-42 -22,-42" fill="none" stroke="#B98A50" stroke-width="9" stroke-linecap="round" opacity=".6"/>`));
fixed('heart_fill', 150, 144, heart(`<path d="${HEART}" fill="url(#g-red)"/><path d="M-40,-18Q-37,-40 -20,-42" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round" opacity=".85"/>`));
fixed('heart_rim', 150, 144, heart(`<path d="${HEART}" fill="none" stroke="#820A32" stroke-width="9" stroke-linejoin="round"/>`));

// ---- faces in a frame: the ring lies over a face on its ground, both 152 across inside
for (const [key, a, b, rim] of [['leaf', '#C4F07E', '#4FA32C', '#25590F']])
  fixed('avatar_frame_' + key, 200, 200, `<defs>${grad('av-' + key, [[0, a], [1, b]])}</defs><path fill-rule="evenodd" d="M100,4A94,94 0 1 0 100,192A94,94 0 1 0 100,4ZM100,26A72,72 0 1 1 100,170A72,72 0 1 1 100,26Z" fill="${rim}" transform="translate(0 5)"/><path fill-rule="evenodd" d="M100,4A94,94 0 1 0 100,192A94,94 0 1 0 100,4ZM100,26A72,72 0 1 1 100,170A72,72 0 1 1 100,26Z" fill="${rim}"/><circle cx="100" cy="98" r="83" fill="none" stroke="url(#av-${key})" stroke-width="13"/><path d="M31,63Q46,32 80,19" fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round" opacity=".85"/>`);
fixed('avatar_ground', 200, 200, `<defs>${radial('ag', [[0, '#E8FAFF'], [1, '#8CD2F5']], 'cx=".4" cy=".3" r=".8"')}<clipPath id="ac"><circle cx="100" cy="98" r="78"/></clipPath></defs><circle cx="100" cy="98" r="78" fill="url(#ag)"/><path d="M0,140Q100,104 200,140V200H0Z" fill="#9BDB58" clip-path="url(#ac)"/>`);

// ---- lessons: arrows point right at 0 degrees; white with a berry rim, so that they stand out from everything
const arrow = d => `<path d="${d}" fill="none" stroke="#7A0F37" stroke-width="44" stroke-linecap="round" stroke-linejoin="round" transform="translate(0 5)"/><path d="${d}" fill="none" stroke="#7A0F37" stroke-width="44" stroke-linecap="round" stroke-linejoin="round"/><path d="${d}" fill="none" stroke="#fff" stroke-width="24" stroke-linecap="round" stroke-linejoin="round"/>`;
fixed('arrow', 180, 150, arrow('M28,74H148M100,28L148,74L100,120'));
fixed('arrow_large', 300, 250, `<path d="M24,92H148V34L278,124L148,214V156H24Z" fill="#7A0F37" stroke="#7A0F37" stroke-width="38" stroke-linejoin="round" transform="translate(0 8)"/><path d="M24,92H148V34L278,124L148,214V156H24Z" fill="#7A0F37" stroke="#7A0F37" stroke-width="38" stroke-linejoin="round"/><path d="M24,92H148V34L278,124L148,214V156H24Z" fill="#fff" stroke="#fff" stroke-width="18" stroke-linejoin="round"/><path d="M30,150H142M158,196L262,128" stroke="#FFD0DE" stroke-width="10" stroke-linecap="round"/>`);
fixed('arrow_swap', 220, 130, arrow('M32,62H188M68,28L32,62L68,96M152,28L188,62L152,96'));
fixed('arrow_45', 170, 170, arrow('M34,34L134,134M134,68V134H68'));
fixed('arrow_long', 130, 200, arrow('M64,170V36M28,74L64,34L100,74'), { top: 110, bottom: 34 });
// its left at the fingertip, drawn out at will
const TRAIL = [[0, '#FF8A1C', 0], [.2, '#FF8A1C', .9], [.36, '#FFB52E', 1], [.5, '#FFFBE0', 1], [.64, '#FFB52E', 1], [.8, '#FF8A1C', .9], [1, '#FF8A1C', 0]];
fixed('touch_trail', 96, 64, `<defs><linearGradient id="tt-c" x2="0" y2="1">${TRAIL.map(([at, colour, opacity]) => `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`).join('')}</linearGradient>
  <linearGradient id="tt-m"><stop stop-color="#000"/><stop offset=".2" stop-color="#fff"/><stop offset=".65" stop-color="#fff"/><stop offset="1" stop-color="#000"/></linearGradient><mask id="tt-h"><rect width="96" height="64" fill="url(#tt-m)"/></mask></defs><rect width="96" height="64" fill="url(#tt-c)" mask="url(#tt-h)"/>`);
fixed('touch_ring', 180, 180, '<circle cx="90" cy="90" r="76" fill="none" stroke="#fff" stroke-width="14"/><circle cx="90" cy="90" r="52" fill="#fff" opacity=".35"/>');
const HAND = s => pic('finger', 0, 0, 200, 200, s);
fixed('hand', 230, 230, `<g filter="url(#soft)" opacity=".35" transform="translate(18 26)"><g style="filter:brightness(0)">${HAND('')}</g></g><g transform="translate(10 4)">${HAND('')}</g>`, { pivotX: .405, pivotY: .93 });
fixed('hand_press', 230, 230, `<g filter="url(#soft)" opacity=".45" transform="translate(20 22) scale(.94)"><g style="filter:brightness(0)">${HAND('')}</g></g><g transform="translate(16 14) scale(.94)">${HAND('')}</g>`, { pivotX: .405, pivotY: .89 });

// ---- the dusk of a lesson and the bright places in it: same colour, so the pieces join without a seam
const DUSK = 'rgba(34,36,104,.66)', CELL = 112, ROUND = 60;
sprite('frames', 'dusk', { w: 8, h: 8, left: 3, bottom: 3, right: 3, top: 3, body: `<div style="inset:0;background:${DUSK}"></div>` });
const sunRim = d => `<path d="${d}" fill="none" stroke="#FFD23E" stroke-width="30" opacity=".5" filter="url(#b8)"/><path d="${d}" fill="none" stroke="#8A4A0C" stroke-width="18" stroke-linejoin="round"/><path d="${d}" fill="none" stroke="#FFE98A" stroke-width="10" stroke-linejoin="round"/>`;
const hole = (name, w, h, d, more) => fixed(name, w, h, `<path d="M0,0H${w}V${h}H0Z${d}" fill="${DUSK}" fill-rule="evenodd"/><clipPath id="in"><path d="M0,0H${w}V${h}H0Z"/></clipPath><g clip-path="url(#in)">${sunRim(d)}</g>`, more);
/** Outline of cells given as rows of x and dots, every corner rounded. */
function around(rows, r) {
  const has = (y, x) => rows[y]?.[x] == 'x', next = new Map();
  rows.forEach((row, y) => [...row].forEach((c, x) => {
    if (c != 'x') return;
    if (!has(y - 1, x)) next.set(`${x},${y}`, [x + 1, y]);
    if (!has(y, x + 1)) next.set(`${x + 1},${y}`, [x + 1, y + 1]);
    if (!has(y + 1, x)) next.set(`${x + 1},${y + 1}`, [x, y + 1]);
    if (!has(y, x - 1)) next.set(`${x},${y + 1}`, [x, y]);
  }));
  const start = [...next.keys()][0], line = [];
  for (let at = start; at != start || !line.length; at = next.get(at).join()) line.push(at.split(',').map(Number));
  const n = line.length, corners = line.filter((p, i) => { const a = line[(i + n - 1) % n], b = line[(i + 1) % n]; return a[0] != b[0] && a[1] != b[1]; });
  return corners.map((p, i) => {
    const near = q => p.map((v, k) => v * CELL + ROUND + Math.sign(q[k] - v) * r), at = p.map(v => v * CELL + ROUND);
    return `${i ? 'L' : 'M'}${near(corners[(i + corners.length - 1) % corners.length])}Q${at} ${near(corners[(i + 1) % corners.length])}`;
  }).join('') + 'Z';
}
for (const [name, ...rows] of [['l', 'x..', 'x..', 'xxx']])
  hole('light_' + name, rows[0].length * CELL + 2 * ROUND, rows.length * CELL + 2 * ROUND, around(rows, 22));
hole('light_cells', 232, 232, around(['x'], 22), { left: 100, right: 100, bottom: 100, top: 100 });
hole('light_circle', 400, 400, 'M200,56A144,144 0 1 1 200,344A144,144 0 1 1 200,56Z');
fixed('vignette', 256, 256, `<defs>${radial('vi', [[0, '#fff', 0], [.55, '#fff', 0], [.8, '#fff', .35], [1, '#fff', 1]], 'r=".72"')}</defs><rect width="256" height="256" fill="url(#vi)"/>`);
