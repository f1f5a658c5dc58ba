// Atlas "windows": large pieces of single windows: the win screen and the task board.
const big = (name, w, h, body, more = {}) => sprite('windows', name, { w, h, body: svg(w, h, body), ...more });

big('star_full', 400, 400, pic('star', 5, 5, 390));

const ROOF = 'M14,520L150,318Q160,304 180,304H900Q920,304 930,318L1066,520Q1072,546 1044,548H36Q8,546 14,520Z';
big('board_roof', 1030, 256, `<defs>${grad('rf', [[0, '#FF8A7E'], [1, '#D93A50']])}</defs><g transform="translate(2 -282) scale(.95)"><path d="${ROOF}" fill="#6B1226" stroke="#6B1226" stroke-width="14" stroke-linejoin="round" transform="translate(0 9)"/><path d="${ROOF}" fill="url(#rf)" stroke="#6B1226" stroke-width="9" stroke-linejoin="round"/>
${[0, 1, 2, 3].map(r => [...Array(9 + r)].map((_, i) => { const y = 322 + r * 56, w = (790 + r * 74) / (9 + r), x = 540 - (790 + r * 74) / 2 + i * w; return `<path d="M${x + 5},${y}v26q${w / 2 - 5},34 ${w - 10},0v-26" fill="none" stroke="#B92A44" stroke-width="6" stroke-linecap="round" opacity=".55"/>`; }).join('')).join('')}
<path d="M176,318H904" stroke="#FFC4B8" stroke-width="9" stroke-linecap="round"/></g>`);
big('board_post', 80, 260, '<path d="M40,-40V218" stroke="#5A2A12" stroke-width="76" stroke-linecap="round"/><path d="M40,-40V212" stroke="#D98E4A" stroke-width="56" stroke-linecap="round"/><path d="M26,-10V204" stroke="#F7C684" stroke-width="12" stroke-linecap="round"/>', { pivotY: 1 });

// White light to turn slowly behind what is won.
big('rays', 720, 720, '<g transform="translate(360 360) scale(7.2)">' + (() => { const n = 14; let d = ''; for (let i = 0; i < n; i++) { const a = i * 2 * Math.PI / n, b = a + Math.PI / n; d += `M0,0L${50 * Math.cos(a)},${50 * Math.sin(a)}L${50 * Math.cos(b)},${50 * Math.sin(b)}Z`; } return `<defs>${radial('ry', [[0, '#fff', .95], [.35, '#fff', .55], [.7, '#fff', .16], [1, '#fff', 0]], 'gradientUnits="userSpaceOnUse" cx="0" cy="0" r="49"')}</defs><path d="${d}" fill="url(#ry)"/>`; })() + '</g>');

// Ribbons, straight; the ends stay, the band stretches
for (const [key, a, b, dark, rim] of [['plum', '#C9458E', '#8E2460', '#6A1645', '#4A0E32'], ['berry', '#FF8A7E', '#D93A50', '#9C1F38', '#6B1226'], ['sky', '#7CCBFA', '#2E8FE0', '#1D62B0', '#124482']])
  sprite('windows', 'ribbon_' + key, { w: 300, h: 176, left: 146, right: 146, body: svg(300, 176, `<defs>${grad('rb-' + key, [[0, a], [1, b]])}</defs>
   ${[0, 1].map(m => `<path d="M10,44H100V134L66,158H10L44,101Z" fill="${dark}" stroke="${rim}" stroke-width="10" stroke-linejoin="round" ${m ? 'transform="matrix(-1 0 0 1 300 0)"' : ''}/>`).join('')}
   <rect x="62" y="12" width="176" height="136" rx="12" fill="${rim}"/><rect x="66" y="10" width="168" height="124" rx="9" fill="url(#rb-${key})" stroke="#FFD98A" stroke-width="6"/><rect x="76" y="18" width="148" height="10" rx="5" fill="#fff" opacity=".25"/>`) });

