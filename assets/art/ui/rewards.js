// Atlas "rewards": every booster and every kind of reward, each told apart by its outline alone. 208 px, drawn in a 100 x 100 box.
const number = (t, x, y, size, fill = '#fff', line = '#8A4A0C', w = 9) => `<text x="${x}" y="${y}" text-anchor="middle" font-family="Fredoka" font-weight="700" font-size="${size}" fill="${fill}" stroke="${line}" stroke-width="${w}" stroke-linejoin="round" style="paint-order:stroke">${t}</text>`;
const reward = (name, body, also) => sprite('rewards', name, { w: 208, h: 208, also, body: svg(208, 208, body, '-2 -2 104 104') });
const outlined = (d, rim, fill, w = 8) => `<path d="${d}" fill="${rim}" stroke="${rim}" stroke-width="${w}" stroke-linejoin="round"/><path d="${d}" fill="${fill}"/>`;
const starburst = (n, r0, r1, cx = 50, cy = 50) => 'M' + [...Array(2 * n)].map((_, i) => { const a = i * Math.PI / n - Math.PI / 2, r = i % 2 ? r0 : r1; return `${(cx + r * Math.cos(a)).toFixed(1)},${(cy + r * Math.sin(a)).toFixed(1)}`; }).join('L') + 'Z';

// more moves: a coin, a flower of them, a star that bursts
const MOVES = n => `<circle cx="50" cy="50" r="46" fill="#6E3617"/><circle cx="50" cy="48" r="42" fill="#8C4A24"/><circle cx="50" cy="48" r="38" fill="url(#gold)"/><path d="M20,36Q28,20 44,15" stroke="#fff" stroke-width="5" stroke-linecap="round" fill="none" opacity=".9"/>` + number('+' + n, 48, 66, 52);
const petals = (r, fill) => [...Array(10)].map((_, i) => `<circle cx="${50 + 33 * Math.cos(i * Math.PI / 5)}" cy="${50 + 33 * Math.sin(i * Math.PI / 5)}" r="${r}" fill="${fill}"/>`).join('');
reward('booster_moves', MOVES(5));
reward('booster_moves_15', petals(16, '#8A3A0C') + petals(11.5, '#FF9D2E') + '<circle cx="50" cy="50" r="34" fill="url(#gold)" stroke="#8A3A0C" stroke-width="3"/><path d="M27,40Q33,26 47,23" stroke="#fff" stroke-width="5" stroke-linecap="round" fill="none" opacity=".9"/>' + number('+15', 49, 64, 40));
reward('booster_moves_50', outlined(starburst(11, 38, 48), '#7A0F37', '#F4487F', 6) + '<circle cx="50" cy="50" r="33" fill="url(#gold)" stroke="#7A0F37" stroke-width="3"/><path d="M28,40Q34,27 46,24" stroke="#fff" stroke-width="5" stroke-linecap="round" fill="none" opacity=".9"/>' + number('+50', 49, 64, 40, '#fff', '#7A0F37'));

// used in the level
reward('booster_delete_chip', shovel(), ['item_delete_chip']);
reward('booster_swap_chips', pic('glove', 0, 0, 100), ['item_swap_chips']);
reward('booster_color_bomb', '<path d="M50,46V96" stroke="#6E3617" stroke-width="12" stroke-linecap="round"/><path d="M50,46V95" stroke="#E9A458" stroke-width="6.5" stroke-linecap="round"/>' + place(12, -3, 76, pinwheel()), ['item_color_bomb']);

// taken along: three at once, one in a pot, and what a second chance brings, by itself
const upright = k => `<g transform="rotate(90 50 50)">${line(k).replace(/<image[^>]*>/, '')}</g>${pic(emblem(k), 29, 29, 42)}`;
const PINWHEEL = place(4, 4, 92, pinwheel()), three = (a, b, c) => place(1, 1, 56, a) + place(43, 3, 56, b) + place(19, 37, 63, c);
for (const [kind, one, trio] of [['line', line('plain'), three(upright('plain'), line('plain'), line('plain'))], ['aoe', bomb('plain'), three(bomb('plain'), bomb('plain'), bomb('plain'))], ['color', PINWHEEL, three(PINWHEEL, PINWHEEL, PINWHEEL)]]) {
  reward(`booster_passive_${kind}_bombs`, trio, [`item_passive_${kind}_bombs`]);
  reward(`booster_escalation_${kind}_bomb`, kind == 'color' ? place(4, 4, 92, pinwheel()) : one);
}

// animals that help; what each of them does is its ability
const eye = (x, y, rx = 4, ry = 6) => `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="#2A1626"/><circle cx="${x + rx * .25}" cy="${y - ry * .4}" r="${rx * .38}" fill="#fff"/>`;
const PLATYPUS = `<circle cx="50" cy="42" r="38" fill="#43211A"/><radialGradient id="pf" cx=".38" cy=".25" r=".85"><stop offset="0" stop-color="#C98A62"/><stop offset=".6" stop-color="#8E5638"/><stop offset="1" stop-color="#5E3324"/></radialGradient><linearGradient id="pb" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FFC45A"/><stop offset="1" stop-color="#E8811E"/></linearGradient><circle cx="50" cy="41" r="34.500" fill="url(#pf)"/>
 <path d="M50,52Q66,46 80,56Q96,66 90,80Q80,94 50,94Q20,94 10,80Q4,66 20,56Q34,46 50,52Z" fill="#7A3A0C" stroke="#7A3A0C" stroke-width="5" stroke-linejoin="round"/><path d="M50,54Q66,48 79,58Q93,67 88,78Q79,90 50,90Q21,90 12,78Q7,67 21,58Q34,48 50,54Z" fill="url(#pb)"/><path d="M16,78Q50,88 84,78" fill="none" stroke="#B8590E" stroke-width="4" stroke-linecap="round"/><path d="M24,62Q34,55 44,59" fill="none" stroke="#FFF0B8" stroke-width="5" stroke-linecap="round"/><ellipse cx="43" cy="66" rx="3" ry="2" fill="#8A4A0C"/><ellipse cx="57" cy="66" rx="3" ry="2" fill="#8A4A0C"/>
 <ellipse cx="35" cy="37" rx="5" ry="8" fill="#2A1210"/><ellipse cx="65" cy="37" rx="5" ry="8" fill="#2A1210"/><circle cx="36.500" cy="33.500" r="2" fill="#fff"/><circle cx="66.500" cy="33.500" r="2" fill="#fff"/>`;
const LEMUR = `<defs>${radial('lf', [[0, '#D9D4E8'], [.6, '#A49CBC'], [1, '#6E6488']], 'cx=".4" cy=".22" r=".85"')}</defs>${[0, 1].map(m => `<g ${m ? 'transform="matrix(-1 0 0 1 100 0)"' : ''}><path d="M32,34Q4,30 7,6Q30,2 44,24Z" fill="#F4F0FA" stroke="#3E3454" stroke-width="5" stroke-linejoin="round"/><path d="M29,28Q16,24 15,14Q26,13 36,24Z" fill="#C9A8C0"/></g>`).join('')}
 <path d="M50,14Q90,14 89,50Q88,70 72,80Q62,96 50,96Q38,96 28,80Q12,70 11,50Q10,14 50,14Z" fill="url(#lf)" stroke="#3E3454" stroke-width="5"/><path d="M50,36Q60,26 72,32Q86,40 82,58Q76,74 66,80Q60,91 50,91Q40,91 34,80Q24,74 18,58Q14,40 28,32Q40,26 50,36Z" fill="#FFFCF6"/>
 ${[0, 1].map(m => `<g ${m ? 'transform="matrix(-1 0 0 1 100 0)"' : ''}><path d="M32,36Q46,36 45,52Q42,66 31,66Q20,62 21,49Q23,37 32,36Z" fill="#33293F"/><circle cx="33" cy="51" r="9" fill="#FFA21E"/><circle cx="34" cy="51" r="5" fill="#1E1220"/><circle cx="${m ? 31 : 36}" cy="48.500" r="2" fill="#fff"/></g>`).join('')}
 <path d="M50,62Q61,66 59,76Q56,84 50,84Q44,84 41,76Q39,66 50,62Z" fill="#4A3E58"/><path d="M45,69Q50,65 55,69Q53,75 50,75Q47,75 45,69Z" fill="#1E1220"/>`;
for (const [name, body] of Object.entries({ parrot: 'parrot', lemur: LEMUR, duckbill: place(6, 6, 88, PLATYPUS), lizard: 'lizard', turtle: 'turtle' }))
  reward('booster_animal_' + name, body.startsWith('<') ? body : pic('face-' + body, 0, 0, 100));

// abilities: blast round the pig's landing; a seeker for two; three moves; crossing lines; one colour goes
const cell = (x, y, s, fill) => `<rect x="${x}" y="${y}" width="${s}" height="${s}" rx="6" fill="${fill}" stroke="#8C4A24" stroke-width="3"/>`;
reward('ability_pig', [0, 1, 2].flatMap(i => [0, 1, 2].map(j => cell(5 + i * 31, 5 + j * 31, 28, (i + j) % 2 ? '#FFF0CF' : '#F9D9A0'))).join('') + outlined(starburst(9, 24, 39), '#7A0F37', '#FF5A8E', 6) + outlined(starburst(9, 13, 23), '#FFC933', '#FFF6B8', 3));
const WING = '<path d="M46,60C34,62 18,64 6,52C10,52 12,51 13,50C5,46 0,38 1,26C5,29 8,30 10,30C6,22 8,12 14,6C22,22 44,26 48,48Z" fill="url(#feather)" stroke="#3D4F8C" stroke-width="3.600" stroke-linejoin="round"/><path d="M13,50C20,52 28,52 34,50M10,30C16,37 24,41 32,42" fill="none" stroke="#9DB8E8" stroke-width="3" stroke-linecap="round"/>';
const aim = (x, y, r) => `<circle cx="${x}" cy="${y}" r="${r}" fill="none" stroke="#7A0F37" stroke-width="9"/><circle cx="${x}" cy="${y}" r="${r}" fill="none" stroke="#FF5A8E" stroke-width="4.500"/><circle cx="${x}" cy="${y}" r="4.500" fill="#EC3A74" stroke="#7A0F37" stroke-width="2.500"/>`;
reward('ability_sheep', '<path d="M50,36L66,26M52,62L66,72" stroke="#7A0F37" stroke-width="7" stroke-linecap="round" stroke-dasharray="1 11"/>' + aim(81, 19, 12) + aim(81, 80, 12) + `<g transform="translate(-1 17) scale(.66)">${WING}<g transform="matrix(-1 0 0 1 100 0)">${WING}</g>${pic('star', 16, 24, 68)}</g>`);
reward('ability_chicken', `${pic('egg', 0, 0, 100)}${number('+3', 50, 68, 46)}`);
const CROSS = 'M50,3L66,20H57V43H80V34L97,50L80,66V57H57V80H66L50,97L34,80H43V57H20V66L3,50L20,34V43H43V20H34Z';
reward('ability_horse', `${outlined(CROSS, '#8A4A0C', 'url(#gold)', 9)}<path d="M41,17L50,8M8,49L17,41M83,41L91,49M41,83L50,92" stroke="#fff" stroke-width="5" stroke-linecap="round" opacity=".9"/><circle cx="50" cy="50" r="25" fill="#8A4A0C"/><circle cx="50" cy="50" r="22" fill="url(#pearl)"/>${pic('star', 29, 28, 42)}`);
reward('ability_cow', place(0, 2, 44, pic('chip-green', 0, 0, 100)) + place(56, 2, 44, pic('chip-green', 0, 0, 100)) + place(0, 56, 44, pic('chip-green', 0, 0, 100)) + place(56, 56, 44, pic('chip-green', 0, 0, 100)) + outlined(starburst(8, 14, 27), '#8A4A0C', '#FFE35A', 6) + outlined(starburst(8, 7, 14), '#fff', '#fff', 1));

// the remaining kinds of reward
reward('item_coin', pic('gem', 0, 0, 100)); reward('item_star', pic('star', 0, 0, 100)); reward('item_heart', pic('heart', 0, 0, 100));
reward('item_infinity_heart', ENDLESS_HEART); reward('item_animal_booster_cooldown_clock', pic('clock', 0, 0, 100));
