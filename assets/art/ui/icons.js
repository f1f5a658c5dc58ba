// Goods, boosters and marks, 128 px boxes unless a window shows them larger. What the counters, the goals and the
// booster bar show is in atlas "ui", so that they draw with it; the rest is in "icons".
// `also` gives further names to the same picture.
let shelf = 'ui';
const icon = (name, body, { s = 128, also } = {}) => sprite(shelf, name, { w: s, h: s, also, body: typeof body == 'string' && !body.startsWith('<') ? `<img src="${IMG}/${body}.png" width="${s}" height="${s}">` : svg(s, s, body, '0 0 100 100') });
const number = (t, x, y, size, fill = '#fff', line = '#8A4A0C', w = 9) => `<text x="${x}" y="${y}" text-anchor="middle" font-family="Fredoka" font-weight="700" font-size="${size}" fill="${fill}" stroke="${line}" stroke-width="${w}" stroke-linejoin="round" style="paint-order:stroke">${t}</text>`;

// goods
icon('icon_gem', 'gem', { s: 176, also: ['item_coin'] });
icon('icon_heart', 'heart', { s: 176, also: ['item_heart'] });
icon('icon_heart_infinity', pic('heart', 0, 0, 100) + `<path d="M50,47Q40,33 31,34Q20,36 20,47Q20,58 31,60Q40,61 50,47Q60,33 69,34Q80,36 80,47Q80,58 69,60Q60,61 50,47" fill="none" stroke="#82093A" stroke-width="17"/><path d="M50,47Q40,33 31,34Q20,36 20,47Q20,58 31,60Q40,61 50,47Q60,33 69,34Q80,36 80,47Q80,58 69,60Q60,61 50,47" fill="none" stroke="#fff" stroke-width="8.5"/>`, { s: 176, also: ['item_infinity_heart'] });
icon('icon_star', 'star', { s: 176, also: ['item_star', 'resource_star'] });
icon('icon_gift', 'gift', { s: 176 });
icon('icon_coin', `<circle cx="50" cy="50" r="44" fill="#8A4A0C"/><circle cx="50" cy="48" r="40" fill="url(#gold)"/><circle cx="50" cy="49" r="30" fill="#E88A12"/><circle cx="50" cy="51" r="29" fill="#FFC12B"/><path d="M50,30L56,43L70,45L60,55L62,69L50,62L38,69L40,55L30,45L44,43Z" fill="#FFF3B0" stroke="#C87A0E" stroke-width="4" stroke-linejoin="round"/><path d="M18,38Q24,20 42,14" stroke="#fff" stroke-width="5" stroke-linecap="round" fill="none" opacity=".9"/>`);

// farm goods; the six foods are the six chips of the board
const BUTTON = `<circle cx="50" cy="50" r="44" fill="#10498F"/><circle cx="50" cy="48" r="40" fill="url(#r-blue)"/><circle cx="50" cy="50" r="30" fill="#1E6CC8" opacity=".55"/><circle cx="50" cy="52" r="28" fill="#5DB4FF"/><g stroke="#fff" stroke-width="5" stroke-linecap="round">${[0, 60, 120].map(a => `<g transform="rotate(${a} 50 52)"><path d="M50,31V73M43,34L50,41L57,34M43,70L50,63L57,70" fill="none"/></g>`).join('')}</g><path d="M18,38Q24,20 42,14" stroke="#fff" stroke-width="5" stroke-linecap="round" fill="none" opacity=".85"/>`;
const HORSESHOE = `<path id="hs" d="M24,84Q10,52 20,32Q30,12 50,12Q70,12 80,32Q90,52 76,84" fill="none" stroke="#5A3410" stroke-width="29" stroke-linecap="round"/><path d="M24,84Q10,52 20,32Q30,12 50,12Q70,12 80,32Q90,52 76,84" fill="none" stroke="url(#gold)" stroke-width="20" stroke-linecap="round"/><path d="M17,66Q13,42 24,28Q34,14 50,13" fill="none" stroke="#FFF8C8" stroke-width="4" stroke-linecap="round" opacity=".85"/>${[[21, 74], [17, 54], [25, 32], [75, 32], [83, 54], [79, 74]].map(([x, y]) => `<circle cx="${x}" cy="${y}" r="3.6" fill="#8A4A0C"/>`).join('')}`;
const grain = (x, y, a) => `<g transform="translate(${x} ${y}) rotate(${a})"><path d="M0,2Q-11,-9 0,-25Q11,-9 0,2Z" fill="url(#gold)" stroke="#7A4A08" stroke-width="4" stroke-linejoin="round"/><path d="M-3,-7Q-4,-12 -1,-17" stroke="#FFFBD8" stroke-width="2.5" stroke-linecap="round" fill="none"/></g>`;
const SPIKE = `<g transform="rotate(14 50 60)"><path d="M50,97V40" stroke="#5A6414" stroke-width="9" stroke-linecap="round"/><path d="M50,96V40" stroke="#B4CC3A" stroke-width="4.5" stroke-linecap="round"/>${leaf(50, 92, 26, -42, '#9CCB3C')}${[74, 59, 44].map(y => grain(45, y, -38) + grain(55, y, 38)).join('')}${grain(50, 30, 0)}</g>`;
for (const [name, body, also] of [
  ['apple', 'chip-red'], ['chamomile', 'chip-pink'], ['drop', 'chip-blue'], ['carrot', 'chip-orange'], ['blueberry', 'chip-purple'], ['pea', 'chip-green'],
  ['comb', 'comb'], ['maracas', 'maracas'], ['ball', 'ball'], ['sponge', 'sponge'], ['bone', 'bone'], ['secateurs', 'secateurs'], ['toolbox', 'toolbox'],
  ['horseshoe', place(7, 8, 86, HORSESHOE)], ['fish', 'fish'], ['spike', SPIKE], ['ladybug', 'ladybug'], ['snow_adventure_button', BUTTON, ['item_button']]]) icon('resource_' + name, body, { also });

// boosters
const moves = n => `<circle cx="50" cy="50" r="46" fill="#6E3617"/><circle cx="50" cy="48" r="42" fill="#8C4A24"/><circle cx="50" cy="48" r="38" fill="url(#gold)"/><path d="M20,36Q28,20 44,15" stroke="#fff" stroke-width="5" stroke-linecap="round" fill="none" opacity=".9"/>` + number('+' + n, 48, n > 9 ? 63 : 66, n > 9 ? 42 : 52);
icon('booster_moves', moves(5)); icon('booster_moves_15', moves(15)); icon('booster_moves_50', moves(50));
icon('booster_delete_chip', shovel(), { also: ['item_delete_chip'] });
icon('booster_swap_chips', 'glove', { also: ['item_swap_chips'] });
icon('booster_color_bomb', place(4, 4, 92, pinwheel()), { also: ['item_color_bomb', 'booster_passive_single_color_bomb', 'booster_escalation_color_bomb'] });
icon('icon_wand', 'wand'); icon('icon_lock', 'lock');

shelf = 'icons';
icon('icon_heart_broken', 'heart-broken', { s: 176 });
icon('booster_passive_single_line_bomb', place(4, 4, 92, line('orange')), { also: ['booster_escalation_line_bomb'] });
icon('booster_passive_single_aoe_bomb', bomb('red'), { also: ['booster_escalation_aoe_bomb'] });
icon('booster_passive_line_bombs', place(36, 2, 58, line('blue')) + place(2, 24, 58, line('pink')) + place(40, 42, 57, line('orange')), { also: ['item_passive_line_bombs'] });
icon('booster_passive_aoe_bombs', place(36, -1, 60, bomb('blue')) + place(0, 22, 60, bomb('green')) + place(38, 40, 60, bomb('red')), { also: ['item_passive_aoe_bombs'] });
icon('booster_passive_color_bombs', place(38, 3, 56, pinwheel()) + place(3, 20, 56, pinwheel()) + place(40, 40, 56, pinwheel()), { also: ['item_passive_color_bombs'] });

const PLATYPUS = `<circle cx="50" cy="42" r="38" fill="#43211A"/><radialGradient id="pf" cx=".38" cy=".25" r=".85"><stop offset="0" stop-color="#C98A62"/><stop offset=".6" stop-color="#8E5638"/><stop offset="1" stop-color="#5E3324"/></radialGradient><linearGradient id="pb" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FFC45A"/><stop offset="1" stop-color="#E8811E"/></linearGradient><circle cx="50" cy="41" r="34.500" fill="url(#pf)"/>
 <path d="M50,52Q66,46 80,56Q96,66 90,80Q80,94 50,94Q20,94 10,80Q4,66 20,56Q34,46 50,52Z" fill="#7A3A0C" stroke="#7A3A0C" stroke-width="5" stroke-linejoin="round"/><path d="M50,54Q66,48 79,58Q93,67 88,78Q79,90 50,90Q21,90 12,78Q7,67 21,58Q34,48 50,54Z" fill="url(#pb)"/><path d="M16,78Q50,88 84,78" fill="none" stroke="#B8590E" stroke-width="4" stroke-linecap="round"/><path d="M24,62Q34,55 44,59" fill="none" stroke="#FFF0B8" stroke-width="5" stroke-linecap="round"/><ellipse cx="43" cy="66" rx="3" ry="2" fill="#8A4A0C"/><ellipse cx="57" cy="66" rx="3" ry="2" fill="#8A4A0C"/>
 <ellipse cx="35" cy="37" rx="5" ry="8" fill="#2A1210"/><ellipse cx="65" cy="37" rx="5" ry="8" fill="#2A1210"/><circle cx="36.500" cy="33.500" r="2" fill="#fff"/><circle cx="66.500" cy="33.500" r="2" fill="#fff"/>`;
const LEMUR = pic('face-lemur', 0, 0, 100);
for (const [name, body] of [['sheep', 'face-sheep'], ['horse', 'face-horse'], ['chicken', 'face-chicken'], ['pig', 'face-pig'], ['cow', 'face-cow'], ['parrot', 'face-parrot'], ['lemur', LEMUR], ['duckbill', place(6, 6, 88, PLATYPUS)], ['lizard', 'face-lizard'], ['turtle', 'face-turtle']])
  icon('booster_animal_' + name, body);
icon('icon_dog', 'face-dog'); icon('icon_cat', 'face-cat');

for (const name of ['farmer', 'girl', 'boy', 'grandma', 'grandpa', 'man', 'woman']) icon('face_' + name, 'face-' + name);
for (const name of ['sunhat', 'cap', 'scarf', 'sunglasses', 'glasses', 'top-hat', 'beads', 'bouquet', 'bow', 'bell', 'crown', 'medal']) icon('accessory_' + name.replace('-', '_'), name, { also: ['bow', 'bell', 'crown', 'medal'].includes(name) ? ['icon_' + name] : [] });

// marks and places of the menus
for (const name of ['lock-open', 'book', 'cart', 'gear', 'basket', 'bath', 'trophy', 'milk', 'egg', 'hammer', 'bulb', 'letter', 'hourglass', 'camera', 'clipboard', 'calendar', 'target', 'party', 'parcel', 'tools', 'map', 'handshake', 'purse', 'signal', 'key', 'palette', 'moon', 'truck', 'snowflake'])
  icon('icon_' + name.replace('-', '_'), name);
icon('icon_alarm', 'alarm', { also: ['item_animal_booster_cooldown_clock'] });
icon('icon_sunflower', 'sunflower-icon');
sprite('ui', 'finger', { w: 176, h: 176, pivotX: .37, pivotY: .93, body: `<img src="${IMG}/finger.png" width="176" height="176">` });
