// Atlas "ui": panels, buttons, counters, bars, marks and icons of every window.
// A stretchable piece keeps the same clear margin m on all four sides for its rim, lip and shadow,
// so a label centred in the sprite's rectangle is centred on the face.
const NINE = (name, w, h, m, css, { inner = '', edge, atlas = 'ui', ...o } = {}) => {
  const [l, b, r, t] = edge ?? [m + 24, m + 24, m + 24, m + 24];
  sprite(atlas, name, { w: w + 2 * m, h: h + 2 * m, left: l, bottom: b, right: r, top: t, body: `<div style="left:${m}px;top:${m}px;width:${w}px;height:${h}px;${css}">${inner}</div>`, ...o });
};

// ---- buttons: three-stop face, gloss on the upper quarter, lip below
const FACES = {
  berry: { face: '#FF8FB2,#F4487F 48%,#E42C69', lip: '#A5164C', rim: '#7A0F37', glow: 'rgba(64,14,30,.36)' },
  leaf: { face: '#B4EA6C,#74C93A 48%,#55AB27', lip: '#37801B', rim: '#25590F', glow: 'rgba(40,50,10,.34)' },
  sun: { face: '#FFF0A0,#FFC933 48%,#F59A1C', lip: '#C26A0C', rim: '#8A4A0C', glow: 'rgba(70,40,10,.34)' },
  wood: { face: '#FFD699,#F0B068 48%,#DD9450', lip: '#8C4A24', rim: '#6E3617', glow: 'rgba(64,28,10,.34)' },
  // without gloss: a second way out, and what can't be pressed now
  quiet: { face: '#FFFCF2,#FFE3AE', lip: '#6E3617', rim: '#8C4A24', glow: 'rgba(64,28,10,.28)', flat: 'inset 0 4px 0 #fff,inset 0 -6px 0 #F0C98A', sunk: 'inset 0 7px 0 #E9BF80' },
  off: { face: '#EBD6AC,#DCC08C', lip: '#9A7442', rim: '#B08A58', glow: 'rgba(64,48,20,.2)', flat: 'inset 0 5px 0 #CBA970' },
};
const button = (name, c, { w, h, r, m, lip, rim, pressed }) => {
  const sink = pressed ? lip - 4 : 0, l = pressed ? 4 : c == FACES.off ? 5 : lip, gloss = Math.round(h * .26);
  const light = c.flat ? pressed ? c.sunk : c.flat : `inset 0 5px 0 rgba(255,255,255,.55),inset 0 -6px 10px ${c.lip}59`;
  const body = c.flat ? `0 0 0 ${rim}px ${c.rim},0 ${l}px 0 ${rim}px ${c.lip}` : `0 ${l}px 0 ${c.lip},0 ${l}px 0 ${rim}px ${c.rim},0 0 0 ${rim}px ${c.rim}`;
  const shadow = pressed ? `0 ${l + 8}px 8px ${c.glow}` : `0 ${l + 12}px ${Math.round(m * .3)}px ${c.glow}`;
  NINE(name, w, h, m, `transform:translateY(${sink}px);border-radius:${r}px;background:linear-gradient(${c.face});
    box-shadow:${light},${body},${shadow}`,
    { inner: c.flat ? '' : `<div style="position:absolute;left:${r * .55}px;right:${r * .55}px;top:${Math.round(h * .08)}px;height:${gloss}px;border-radius:${gloss}px;background:linear-gradient(rgba(255,255,255,.55),rgba(255,255,255,.08))"></div>`,
      edge: [m + r + 12, m + Math.round(h * .45), m + r + 12, m + Math.round(h * .45)] });
};
for (const [key, c] of Object.entries(FACES))
  for (const pressed of key == 'off' ? [0] : [0, 1]) {
    const end = pressed ? '_pressed' : '';
    if (key != 'sun' && key != 'wood') button(`button_${key}${end}`, c, { w: 172, h: 150, r: 68, m: 40, lip: 14, rim: 6, pressed });
    if (!pressed || key == 'berry' || key == 'leaf') button(`button_small_${key}${end}`, c, { w: 124, h: 104, r: 46, m: 28, lip: 10, rim: 5, pressed });
  }

// ---- loading bar
NINE('bar_loading', 120, 64, 40, 'border-radius:32px;background:#6E3617;box-shadow:inset 0 5px 0 #4E2710,0 0 0 6px #FFF3D6,0 0 0 12px #8C4A24,0 10px 0 12px #6E3617,0 22px 14px rgba(30,40,10,.36)', { edge: [76, 52, 76, 52] });
NINE('bar_fill_sun', 70, 50, 0, 'border-radius:25px;background:linear-gradient(#FFF0A0,#FFC933 50%,#F59A1C);box-shadow:inset 0 4px 0 rgba(255,255,255,.7)', { edge: [26, 24, 26, 24] });
NINE('bar_track', 90, 62, 0, 'border-radius:31px;background:#6E3617;box-shadow:inset 0 5px 0 #4E2710', { edge: [34, 30, 34, 30] });
NINE('bar_track_small', 56, 36, 0, 'border-radius:18px;background:#6E3617;box-shadow:inset 0 4px 0 #4E2710', { edge: [20, 17, 20, 17] });
NINE('bar_fill_small_leaf', 40, 26, 0, 'border-radius:13px;background:linear-gradient(#CDF58C,#7CCB3A 50%,#4FA32C);box-shadow:inset 0 3px 0 rgba(255,255,255,.65)', { edge: [14, 12, 14, 12] });

// ---- panels
const WOOD = (depth, blur) => `inset 0 0 0 4px #FFFDF6,inset 0 -10px 0 4px #F3CF93,0 0 0 5px #A65F2E,0 0 0 20px #D98E4A,0 -3px 0 20px #F3B871,0 8px 0 20px #B56B31,0 8px 0 25px #8C4A24,0 0 0 25px #8C4A24,0 ${depth}px ${blur}px 14px rgba(64,28,10,.4)`;
const CREAM = 'linear-gradient(#FFFBF0,#FFEFCF 70%,#FFE6B8)';
NINE('panel', 130, 260, 72, `border-radius:56px;background:${CREAM};box-shadow:${WOOD(30, 34)}`, { edge: [134, 138, 134, 134] });
NINE('panel_hud', 130, 160, 56, `border-radius:48px;background:${CREAM};box-shadow:${WOOD(20, 20)}`, { edge: [110, 112, 110, 110] });
NINE('panel_plain', 120, 200, 40, `border-radius:48px;background:${CREAM};box-shadow:inset 0 4px 0 #fff,inset 0 -7px 0 #F0C98A,0 0 0 6px #8C4A24,0 10px 0 6px #6E3617,0 22px 16px rgba(64,28,10,.34)`, { edge: [94, 100, 94, 94] });
NINE('card', 112, 112, 2, 'border-radius:44px;background:#FFF8E6;box-shadow:inset 0 7px 0 #F0CF96,inset 0 0 0 4px #F3D9A6', { edge: [50, 50, 50, 54] });
const row = (name, face, line, lip) => NINE(name, 110, 110, 10, `border-radius:44px;background:${face};box-shadow:inset 0 0 0 4px ${line},0 7px 0 ${lip}`, { edge: [56, 58, 56, 56] });
row('row', '#FFFBF0', '#F3D9A6', '#EBC68A'); row('row_done', '#EEF6CF', '#CFE39A', '#BFD58A'); row('row_off', '#EFE2C6', '#DCC9A0', '#CDB78E'); row('row_gold', '#FFF0B8', '#F5B62E', '#D98E1C');
NINE('plate_wood', 120, 100, 32, 'border-radius:34px;background:linear-gradient(#F6BE78,#DD9450);box-shadow:inset 0 5px 0 #FFE0AE,inset 0 -5px 0 #C27A3A,0 0 0 6px #8C4A24,0 9px 0 6px #6E3617,0 18px 12px rgba(64,28,10,.3)', { edge: [74, 72, 74, 72] });
const FIELD = 'border-radius:42px;background:#FFFDF6;box-shadow:inset 0 8px 0 #EFCB92,';
NINE('field_input', 100, 104, 14, FIELD + '0 0 0 5px #8C4A24', { edge: [60, 58, 60, 60] });
// a tab is open below: there it runs into the panel
NINE('tab_active', 120, 96, 8, 'border-radius:38px 38px 0 0;clip-path:inset(-8px -8px 0 -8px);background:#FFFBF0;box-shadow:inset 0 5px 0 #fff,0 0 0 5px #8C4A24', { edge: [50, 16, 50, 50] });
const SLOT = 'border-radius:46px;', OUT = 'inset 0 5px 0 #fff,inset 0 -7px 0 #F0C98A,0 0 0 6px #8C4A24,';
const slot = { edge: [88, 92, 88, 88] };
NINE('slot', 124, 124, 36, SLOT + `background:linear-gradient(#FFFCF2,#FFE7B8);box-shadow:${OUT}0 12px 0 6px #6E3617,0 22px 14px rgba(40,40,10,.35)`, slot);
NINE('slot_pressed', 124, 124, 36, SLOT + `transform:translateY(8px);background:linear-gradient(#FFF6DF,#FFE0A6);box-shadow:${OUT}0 4px 0 6px #6E3617,0 12px 8px rgba(40,40,10,.3)`, slot);
NINE('slot_selected', 124, 124, 36, SLOT + `background:radial-gradient(circle at 50% 42%,#FFFDF0 20%,#FFE88E);box-shadow:inset 0 5px 0 #fff,inset 0 -7px 0 #F2BE3E,0 0 0 5px #8C4A24,0 0 0 14px #FFC933,0 0 0 18px #B56A12,0 9px 0 18px #8A4A0C,0 0 14px 26px rgba(255,220,90,.75)`, slot);
NINE('slot_off', 124, 124, 36, SLOT + 'background:linear-gradient(#E7CFA4,#D5B680);box-shadow:inset 0 6px 0 #C39C62,0 0 0 6px #8C4A24,0 8px 0 6px #6E3617', slot);

// ---- counters, discs, badges
NINE('counter', 90, 76, 24, 'border-radius:38px;background:linear-gradient(#FFF3D6,#FFFBEF);box-shadow:inset 0 5px 0 #EFCB92,0 0 0 5px #8C4A24,0 7px 0 5px #6E3617,0 14px 8px rgba(64,28,10,.28)', { edge: [66, 58, 66, 60] });
const disc = (name, d, m, css, inner = '') => sprite('ui', name, { w: d + 2 * m, h: d + 2 * m, body: `<div style="left:${m}px;top:${m}px;width:${d}px;height:${d}px;border-radius:50%;${css}">${inner}</div>` });
for (const [n, d, m] of [['round', 120, 28]]) {
  disc(n, d, m, 'background:linear-gradient(#FFFCF2,#FFE3AE);box-shadow:inset 0 4px 0 #fff,inset 0 -5px 0 #F0C98A,0 0 0 5px #8C4A24,0 9px 0 5px #6E3617,0 18px 10px rgba(64,28,10,.32)');
  disc(n + '_pressed', d, m, 'transform:translateY(6px);background:linear-gradient(#FFF6DF,#FFDDA0);box-shadow:inset 0 4px 0 #fff,inset 0 -5px 0 #F0C98A,0 0 0 5px #8C4A24,0 3px 0 5px #6E3617,0 10px 6px rgba(64,28,10,.3)');
}
const LEAF = 'background:linear-gradient(#B4EA6C,#5FB52D);';
disc('round_leaf', 110, 20, LEAF + 'box-shadow:inset 0 4px 0 rgba(255,255,255,.6),0 0 0 6px #2C6613,0 8px 0 6px #2C6613');
disc('disc_moves', 220, 40, 'background:radial-gradient(circle at 40% 28%,#FFF7D2,#FFD65C 62%,#F7B02C);box-shadow:inset 0 5px 0 #FFFBE6,0 0 0 7px #8C4A24,0 11px 0 7px #6E3617,0 24px 14px rgba(64,28,10,.34)');
disc('disc_moves_low', 220, 40, 'background:radial-gradient(circle at 40% 28%,#FFE3DA,#FF8A7E 62%,#E8415A);box-shadow:inset 0 5px 0 #FFF0EA,0 0 0 7px #8E1A30,0 11px 0 7px #6B1226,0 24px 14px rgba(64,28,10,.34)');
disc('disc_meadow', 156, 2, 'background:radial-gradient(circle at 40% 30%,#DDF6A8,#A5DB62);box-shadow:inset 0 6px 0 #86BE48');
NINE('badge', 54, 54, 14, 'border-radius:27px;background:#FFFBEF;box-shadow:0 0 0 4px #8C4A24,0 6px 6px rgba(64,28,10,.3)', { edge: [40, 40, 40, 40] });
disc('dot_alert', 34, 10, 'background:#EC3A74;box-shadow:0 0 0 5px #fff,0 0 0 8px #A5164C');
const PLUS = t => `<div style="position:absolute;left:14px;top:25px;width:30px;height:9px;border-radius:5px;background:#fff"></div><div style="position:absolute;left:25px;top:14px;width:9px;height:30px;border-radius:5px;background:#fff"></div>`;
disc('plus', 58, 12, LEAF + 'box-shadow:inset 0 3px 0 rgba(255,255,255,.6),0 0 0 4px #2C6613,0 5px 0 4px #2C6613', PLUS());
const tick = (d, rim) => [LEAF + `box-shadow:inset 0 ${d > 80 ? 4 : 3}px 0 rgba(255,255,255,.6),0 0 0 ${rim}px #2C6613,0 ${rim + 1}px 0 ${rim}px #2C6613`,
  `<svg width="${d}" height="${d}" viewBox="0 0 110 110" style="position:absolute"><path d="M32,57L49,74L80,38" fill="none" stroke="#fff" stroke-width="17" stroke-linejoin="round" stroke-linecap="round"/></svg>`];
disc('tick', 110, 16, ...tick(110, 6)); disc('tick_small', 56, 12, ...tick(56, 4));
disc('cross_small', 56, 12, 'background:linear-gradient(#FF8A7E,#D93A50);box-shadow:inset 0 3px 0 rgba(255,255,255,.5),0 0 0 4px #6B1226,0 5px 0 4px #6B1226', '<svg width="56" height="56" viewBox="0 0 56 56" style="position:absolute"><path d="M18,18L38,38M38,18L18,38" stroke="#fff" stroke-width="9" stroke-linecap="round"/></svg>');

// ---- switch, slider, scroll
// the side that the knob leaves free says on or off by its mark too
const pill = (name, face, inset, rim, mark) => sprite('ui', name, { w: 196, h: 112, body: `<div style="left:10px;top:10px;width:176px;height:92px;border-radius:46px;background:linear-gradient(${face});box-shadow:inset 0 7px 0 ${inset},0 0 0 5px ${rim}"></div><svg width="196" height="112"><path d="${mark[0]}" fill="none" stroke="${mark[1]}" stroke-width="12" stroke-linecap="round" stroke-linejoin="round"/></svg>` });
pill('switch_on', '#57A528,#86D145', '#3B7D1A', '#2C6613', ['M41,58L54,72L78,43', '#fff']);
pill('switch_off', '#C9A470,#E3C695', '#A9814C', '#8C4A24', ['M125,43L152,70M152,43L125,70', '#8C4A24']);
disc('switch_knob', 86, 12, 'background:linear-gradient(#FFFFFF,#FFE9BF);box-shadow:inset 0 4px 0 #fff,inset 0 -4px 0 #F0C98A,0 0 0 5px #8C4A24,0 6px 0 5px #6E3617');
NINE('scroll_knob', 16, 40, 0, 'border-radius:8px;background:#B56B31', { edge: [7, 9, 7, 9] });

// ---- speech and hints; a tail overlaps the lower edge of its bubble by 10
NINE('bubble', 120, 120, 24, 'border-radius:50px;background:#FFFBEF;box-shadow:inset 0 6px 0 #fff,0 0 0 7px #8C4A24,0 14px 10px rgba(40,50,20,.35)', { edge: [78, 78, 78, 78] });
// the turned corner of a card; lies over the bubble's lower edge, or turned over another one
sprite('ui', 'bubble_tail', { w: 80, h: 52, pivotY: 1, body: svg(80, 52, '<path d="M4,-6L33,37Q40,46 47,37L76,-6Z" fill="#FFFBEF"/><path d="M8,0L33,37Q40,46 47,37L72,0" fill="none" stroke="#8C4A24" stroke-width="7" stroke-linejoin="round"/>') });
sprite('ui', 'bubble_thing', { w: 156, h: 180, pivotY: .09, body: svg(156, 180, '<g transform="translate(78 196)"><path d="M-66,-126Q-66,-186 0,-186Q66,-186 66,-126Q66,-72 18,-66L0,-34L-18,-66Q-66,-72 -66,-126Z" fill="#283214" opacity=".3" filter="url(#soft)" transform="translate(0 7)"/><path d="M-66,-126Q-66,-186 0,-186Q66,-186 66,-126Q66,-72 18,-66L0,-34L-18,-66Q-66,-72 -66,-126Z" fill="#FFFBEF" stroke="#8C4A24" stroke-width="7" stroke-linejoin="round"/><path d="M-52,-134Q-50,-172 -4,-174" stroke="#fff" stroke-width="7" fill="none" stroke-linecap="round"/></g>') });

// ---- plain shapes to tint
sprite('ui', 'white', { w: 8, h: 8, left: 3, bottom: 3, right: 3, top: 3, body: '<div style="inset:0;background:#fff"></div>' });
for (const r of [8, 32, 48]) NINE('rect_' + r, 2 * r + 8, 2 * r + 8, 0, `border-radius:${r}px;background:#fff`, { edge: [r + 2, r + 2, r + 2, r + 2] });
disc('circle', 128, 1, 'background:#fff');
disc('ring', 126, 2, 'border:12px solid #fff');
sprite('ui', 'gradient_down', { w: 8, h: 128, body: '<div style="inset:0;background:linear-gradient(#fff,rgba(255,255,255,0))"></div>' });
NINE('shadow_soft', 60, 60, 40, 'border-radius:30px;background:#fff;filter:blur(14px)', { edge: [66, 66, 66, 66] });
NINE('frame_round', 100, 100, 2, 'border-radius:36px;border:10px solid #fff', { edge: [42, 42, 42, 42] });

// ---- light
const light = (name, s, body, more = {}) => sprite('ui', name, { w: s, h: s, body: `<svg width="${s}" height="${s}" viewBox="-50 -50 100 100">${body}</svg>`, ...more });
light('glow', 160, `<defs>${radial('gl', [[0, '#fff', 1], [.2, '#fff', .72], [.5, '#fff', .26], [.8, '#fff', .05], [1, '#fff', 0]])}</defs><circle r="50" fill="url(#gl)"/>`);
light('sparkle', 72, sparkle(0, 0, 48));
for (const [name, w, h, d] of [['confetti_ribbon', 44, 40, '<path d="M4,16Q16,4 24,16T40,22L38,32Q24,38 20,26T6,26Z" fill="#fff"/>'], ['confetti_square', 24, 18, '<rect x="1" y="1" width="22" height="16" rx="4" fill="#fff"/>'], ['confetti_disc', 20, 20, '<circle cx="10" cy="10" r="9" fill="#fff"/>']])
  sprite('ui', name, { w, h, body: svg(w, h, d) });

// ---- glyphs: white, to tint; #8C4A24 on cream faces
const G = (d, more = '') => `<path d="${d}" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round" stroke-linejoin="round" ${more}/>`, F = d => `<path d="${d}" fill="#fff" stroke="#fff" stroke-width="5" stroke-linejoin="round"/>`;
for (const [name, body] of Object.entries({
  close: G('M14,14L50,50M50,14L14,50', 'style="stroke-width:14"'), pause: '<rect x="12" y="9" width="15" height="46" rx="7" fill="#fff"/><rect x="37" y="9" width="15" height="46" rx="7" fill="#fff"/>', plus: G('M32,12V52M12,32H52', 'style="stroke-width:13"'),
  tick: G('M11,34L25,48L53,16', 'style="stroke-width:13"'), right: G('M24,10L46,32L24,54', 'style="stroke-width:13"'), down: G('M10,22L32,44L54,22', 'style="stroke-width:13"'), info: G('M32,28V52', 'style="stroke-width:12"') + '<circle cx="32" cy="12" r="7" fill="#fff"/>',
  home: F('M32,9L57,32H49V54H38V39H26V54H15V32H7Z'), retry: G('M51,34A20,20 0 1 1 44,17', 'style="stroke-width:9"') + F('M38,7L54,20L36,28Z'), pencil: F('M10,54L14,40L42,12L52,22L24,50Z'), trash: F('M15,22H49L46,56H18Z') + G('M10,14H54M26,9H38', 'style="stroke-width:7"'),
  clock: '<circle cx="32" cy="32" r="22" fill="none" stroke="#fff" stroke-width="8"/>' + G('M32,20V33L41,39', 'style="stroke-width:7"'), move: G('M32,8V56M8,32H56M25,15L32,8L39,15M25,49L32,56L39,49M15,25L8,32L15,39M49,25L56,32L49,39', 'style="stroke-width:6"'),
  camera: '<path fill-rule="evenodd" d="M12,18H20L25,10H39L44,18H52Q58,18 58,24V48Q58,54 52,54H12Q6,54 6,48V24Q6,18 12,18ZM32,24A12,12 0 1 0 32,48A12,12 0 1 0 32,24Z" fill="#fff"/><circle cx="32" cy="36" r="6" fill="#fff"/>',
  infinity: G('M32,32Q22,18 14,20Q6,23 6,32Q6,41 14,44Q22,46 32,32Q42,18 50,20Q58,23 58,32Q58,41 50,44Q42,46 32,32', 'style="stroke-width:9"'),
})) sprite('ui', 'glyph_' + name, { w: 64, h: 64, body: `<svg width="64" height="64">${body}</svg>` });
