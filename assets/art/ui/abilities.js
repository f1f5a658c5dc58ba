// Atlas "abilities": what animals and boosters show in a level. Drawn to the board's measure: a cell is 112 px.
const act = (name, w, h, body, more = {}) => sprite('abilities', name, { w, h, trim: true, body: svg(w, h, body), ...more });
const art = (name, size, body, more) => act(name, size, size, place(size * .05, size * .05, size * .9, body), more);
const rimmed = (d, fill, rim, w = 4) => `<path d="${d}" fill="${fill}" stroke="${rim}" stroke-width="${w}" stroke-linejoin="round"/>`;
const gloss = (d, w = 4, o = .8) => `<path d="${d}" fill="none" stroke="#fff" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round" opacity="${o}"/>`;

// ---- where an animal comes up: it rises between the two halves of a flowering bush
const hedge = (name, w, h) => pic('garden-hedge_' + name, -w * .03, h - w * 1.06, w * 1.06);
const flowers = list => list.map(([n, x, y, z]) => pic('garden-' + n, x - z / 2, y - z / 2, z)).join('');
act('bush_back', 376, 200, hedge('back', 376, 200));
act('bush_front', 380, 116, hedge('front', 380, 116) + flowers([['daisy', 118, 66, 50], ['blossom', 190, 70, 50], ['daisy', 262, 68, 50]]));

// ---- the five helpers, 340 px, and their closed eyes (same box, same pivot)
const hero = (name, face, behind, before, blink) => {
  const at = `${(340 - 250) / 2}`;
  act('hero_' + name, 340, 340, behind + (face ?? pic('face-' + name, at, 46, 250)) + before, { trim: false });
  if (blink) act(`hero_${name}_blink`, 340, 340, pic(`face-${name}-blink`, at, 46, 250));
};
const LENS = (x, y) => `<circle cx="${x}" cy="${y}" r="34" fill="#5A2E1A"/><circle cx="${x}" cy="${y}" r="29" fill="url(#gold)"/><circle cx="${x}" cy="${y}" r="21" fill="#124482"/><circle cx="${x}" cy="${y}" r="18.500" fill="url(#r-blue)"/>${gloss(`M${x - 11},${y - 1}Q${x - 9},${y - 10} ${x},${y - 12}`, 5)}`;
hero('pig', undefined, '', rimmed('M78,106Q90,52 170,50Q250,52 262,106Q216,86 170,86Q124,86 78,106Z', 'url(#g-red)', '#7A0E22', 8) + gloss('M104,80Q128,64 158,62', 7, .6) + '<path d="M88,112Q170,86 252,112" fill="none" stroke="#5A2E1A" stroke-width="24" stroke-linecap="round"/><path d="M88,112Q170,86 252,112" fill="none" stroke="#A5683F" stroke-width="13" stroke-linecap="round"/>' + LENS(133, 100) + LENS(207, 100), true);
const bigWing = '<g transform="translate(4 58) scale(2.3)">' + WING + '</g>';
hero('sheep', undefined, `${bigWing}<g transform="matrix(-1 0 0 1 340 0)">${bigWing}</g>`, '');
hero('chicken', undefined, '', `<g transform="translate(40 232)">${[0, 1, 2].map(r => `<path d="M${8 + r * 4},${24 + r * 22}Q130,${64 + r * 22} ${252 - r * 4},${24 + r * 22}" fill="none" stroke="#7A4A0C" stroke-width="32" stroke-linecap="round"/>`).join('')}${[0, 1, 2].map(r => `<path d="M${8 + r * 4},${24 + r * 22}Q130,${64 + r * 22} ${252 - r * 4},${24 + r * 22}" fill="none" stroke="${['#FFE07A', '#F0B02E', '#D9942A'][r]}" stroke-width="21" stroke-linecap="round"/>`).join('')}
 <path d="M10,18L-8,4M30,34L14,52M80,46L70,26M130,54L146,36M190,44L206,60M236,28L254,10M60,62L86,74M160,74L190,66" stroke="#FFF0A8" stroke-width="6" stroke-linecap="round"/></g>`, true);
const ROSETTE = `<path d="M24,60L14,96L32,88L42,100L48,66ZM76,60L86,96L68,88L58,100L52,66Z" fill="#C2185B" stroke="#7A0F37" stroke-width="5" stroke-linejoin="round"/>${outlined(starburst(14, 32, 38, 50, 40), '#7A0F37', '#F4487F', 6)}<circle cx="50" cy="40" r="25" fill="url(#gold)" stroke="#8A4A0C" stroke-width="3"/>${place(33, 23, 34, HORSESHOE)}`;
hero('horse', undefined, '', place(176, 206, 122, ROSETTE), true);
const BELL = `<rect x="40" y="2" width="20" height="20" rx="8" fill="none" stroke="#8A4A0C" stroke-width="8"/><circle cx="50" cy="88" r="10" fill="#8A4A0C"/>${rimmed('M50,16Q74,16 76,44Q77,62 90,74Q92,84 82,84H18Q8,84 10,74Q23,62 24,44Q26,16 50,16Z', 'url(#gold)', '#8A4A0C', 6)}<path d="M17,73H83" stroke="#C2700C" stroke-width="5" stroke-linecap="round"/>${gloss('M34,34Q33,50 28,60', 6)}`;
hero('cow', undefined, '', `<path d="M114,266Q170,304 226,266" fill="none" stroke="#7A0E22" stroke-width="26" stroke-linecap="round"/><path d="M114,266Q170,304 226,266" fill="none" stroke="#F0283F" stroke-width="15" stroke-linecap="round"/>` + place(126, 252, 88, BELL), true);

// ---- pig: lands with a blast of mud, leaves its print
const splat = (r, n, seedAt, valley = .58) => { seed(seedAt); let d = ''; const p = [...Array(n)].map((_, i) => { const a = i * 2 * Math.PI / n, q = i % 2 ? r * valley : r * (.82 + R() * .18); return [q * Math.cos(a), q * Math.sin(a)]; });
  p.forEach(([x, y], i) => { const [u, v] = p[(i + 1) % n]; d += `${i ? '' : `M${(x + p[n - 1][0]) / 2},${(y + p[n - 1][1]) / 2}`}Q${x},${y} ${(x + u) / 2},${(y + v) / 2}`; }); return d + 'Z'; };
act('mud_blast', 460, 460, `<defs>${radial('mud', [[0, '#C98A5A'], [.6, '#9A5A34'], [1, '#6E3A20']])}</defs><g transform="translate(230 230)">${rimmed(splat(224, 26, 5), 'url(#mud)', '#4A2210', 9)}<path d="${splat(150, 22, 9)}" fill="#FF8FB2" opacity=".9"/><path d="${splat(100, 20, 11)}" fill="#FFF3A8"/></g>`);
for (const [i, d] of ['M6,30Q4,10 26,6Q50,2 52,24Q54,46 34,50Q10,52 6,30Z', 'M6,18Q14,2 32,8Q46,14 38,30Q28,42 14,36Q2,30 6,18Z', 'M22,4Q40,28 38,40Q34,54 22,54Q8,54 6,40Q6,26 22,4Z'].entries())
  act('mud_' + (i + 1), 60, 60, rimmed(d, '#A5663C', '#4A2210', 4) + gloss('M14,22Q18,14 26,13', 4, .7));
act('snout_print', 150, 120, `<g opacity=".75"><ellipse cx="75" cy="60" rx="66" ry="50" fill="#7A4426"/><ellipse cx="75" cy="64" rx="58" ry="42" fill="#A5663C"/><ellipse cx="54" cy="62" rx="12" ry="18" fill="#6E3A20"/><ellipse cx="96" cy="62" rx="12" ry="18" fill="#6E3A20"/></g>`);

// ---- sheep: wings and wool; a ring marks each place that a seeker flies to
const wool = circles => `<g fill="#8A7CB4">${circles.map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r + 4}"/>`).join('')}</g><g fill="#F4F0FF">${circles.map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}"/>`).join('')}</g>` + gloss(`M${circles[0][0] - 9},${circles[0][1] - 2}q2,-9 11,-9`, 5, 1);
act('wool_1', 92, 76, wool([[32, 32, 20], [58, 30, 20], [24, 48, 16], [46, 50, 20], [68, 48, 16]]));
act('wool_2', 70, 60, wool([[28, 26, 16], [46, 28, 15], [22, 38, 13], [42, 40, 14]]));
act('wool_3', 46, 44, wool([[20, 20, 11], [28, 24, 11]]));
act('aim', 136, 136, `<g transform="translate(68 68)">${[['#7A0F37', 20], ['#FF5A8E', 10]].map(([c, w]) => `<circle r="44" fill="none" stroke="${c}" stroke-width="${w}" stroke-dasharray="46 23.1" stroke-dashoffset="23" stroke-linecap="butt"/>`).join('')}<circle r="44" fill="none" stroke="#fff" stroke-width="4" stroke-dasharray="46 23.1" stroke-dashoffset="23"/><circle r="8" fill="#FF5A8E" stroke="#7A0F37" stroke-width="5"/></g>`);

// ---- chicken: the egg breaks, three moves fly to the counter
const EGG = 'M50,4C72,4 88,36 88,60C88,84 72,97 50,97C28,97 12,84 12,60C12,36 28,4 50,4Z', CRACK = 'M10,54L24,44L36,58L50,44L64,58L76,44L90,54';
const eggDefs = `<defs>${radial('eggs', [[0, '#FFFDF2'], [.6, '#FFE9C2'], [1, '#E8B47A']], 'gradientUnits="userSpaceOnUse" cx="38" cy="34" r="66"')}</defs>`, dots = '<g fill="#F0A868" opacity=".6"><circle cx="64" cy="30" r="4"/><circle cx="30" cy="66" r="5"/><circle cx="72" cy="70" r="5"/><circle cx="50" cy="82" r="3.5"/></g>';
const shell = rimmed(EGG, 'url(#eggs)', '#8A4A1C', 5) + dots + gloss('M26,44Q30,26 42,16', 5, .95);
art('egg', 150, eggDefs + shell);
art('egg_cracked', 150, eggDefs + shell + `<path d="${CRACK}" fill="none" stroke="#8A4A1C" stroke-width="4" stroke-linejoin="round"/>`);
art('egg_top', 150, `${eggDefs}<clipPath id="et"><path d="${CRACK}V-20H10Z"/></clipPath><g clip-path="url(#et)">${shell}</g><path d="${CRACK}" fill="none" stroke="#8A4A1C" stroke-width="5" stroke-linejoin="round"/>`);
art('egg_bottom', 150, `${eggDefs}<clipPath id="eb"><path d="${CRACK}V120H10Z"/></clipPath><path d="M14,56Q50,30 86,56Q50,72 14,56Z" fill="#C98A4A"/><g clip-path="url(#eb)">${shell}</g><path d="${CRACK}" fill="none" stroke="#8A4A1C" stroke-width="5" stroke-linejoin="round"/>`);
art('moves_3', 150, MOVES(3));

// ---- horse: a gift that makes lines cross
art('horseshoe', 150, place(7, 8, 86, HORSESHOE));
act('lines_cross', 460, 460, `<defs>${grad('lc', [[0, '#FFC933', 0], [.3, '#FFE35A', .85], [.5, '#fff'], [.7, '#FFE35A', .85], [1, '#FFC933', 0]])}${radial('lcm', [[0, '#fff'], [.6, '#fff', .8], [1, '#fff', 0]])}</defs><mask id="fade"><rect width="460" height="460" fill="url(#lcm)"/></mask><g mask="url(#fade)"><rect x="0" y="190" width="460" height="80" fill="url(#lc)"/><rect x="0" y="190" width="460" height="80" fill="url(#lc)" transform="rotate(90 230 230)"/></g>`, { trim: false });

// ---- cow: her bell rings, milk splashes where the chips were
art('bell', 170, BELL, { pivotY: .93 });
act('bell_wave', 150, 190, ['M30,40Q78,95 30,150', 'M66,22Q124,95 66,168'].map((d, i) => `<path d="${d}" fill="none" stroke="#8A4A0C" stroke-width="${20 - i * 2}" stroke-linecap="round"/><path d="${d}" fill="none" stroke="#FFE35A" stroke-width="${10 - i}" stroke-linecap="round"/>`).join(''));
const milk = (name, w, d, more = '') => act(name, w, w, rimmed(d, '#FFFFFF', '#6A86C0', 5) + more);
act('milk_splash', 170, 170, `<g transform="translate(85 85)">${rimmed(splat(80, 14, 21, .66), '#FFFFFF', '#6A86C0', 6)}<path d="${splat(50, 12, 23, .7)}" fill="#DCE9FF"/></g>`);
milk('milk_1', 56, 'M28,5Q46,28 46,36Q44,50 28,50Q12,50 10,36Q10,28 28,5Z', gloss('M19,36Q19,30 23,25', 4, .1) + '<path d="M36,38Q34,44 28,45" stroke="#C4D6F8" stroke-width="4" fill="none" stroke-linecap="round"/>');
milk('milk_2', 40, 'M20,6Q33,7 34,20Q32,33 20,34Q7,32 6,20Q7,7 20,6Z');

// ---- boosters: gloves that carry two chips past each other, and the basket from which a level's start is served
act('glove', 190, 190, pic('glove', 5, 5, 180));
act('swap_arrows', 250, 190, [0, 1].map(m => `<g ${m ? 'transform="rotate(180 125 95)"' : ''}>${[['#3A1080', 32], ['#B98AFF', 17]].map(([c, w]) => `<path d="M44,66Q125,-12 204,58M206,20V60H166" fill="none" stroke="${c}" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round"/>`).join('')}<path d="M62,46Q120,4 180,34" fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round" opacity=".8"/></g>`).join(''));
act('feast_basket', 260, 260, `${pic('garden-basket', 5, 5, 250)}${place(86, 142, 88, ROSETTE)}`);
