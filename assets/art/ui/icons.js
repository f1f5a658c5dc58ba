// Goods, boosters and marks, 128 px boxes unless a window shows them larger. What the counters, the goals and the
// booster bar show is in atlas "ui", so that they draw with it; the rest is in "icons".
// `also` gives further names to the same picture.
let shelf = 'ui';
const icon = (name, body, { s = 128, ...more } = {}) => sprite(shelf, name, { w: s, h: s, ...more, body: typeof body == 'string' && !body.startsWith('<') ? `<img src="${IMG}/${body}.png" width="${s}" height="${s}">` : svg(s, s, body, '0 0 100 100') });

// goods
icon('icon_gem', 'gem', { s: 176 });
icon('icon_heart', 'heart', { s: 176, also: ['item_heart'] });
icon('icon_heart_infinity', ENDLESS_HEART, { s: 176 });
icon('icon_star', 'star', { s: 176, also: ['resource_star'] });
icon('icon_gift', 'gift', { s: 176 });

// farm goods; the six foods are the six chips of the board
const HORSESHOE = `<path id="hs" d="M24,84Q10,52 20,32Q30,12 50,12Q70,12 80,32Q90,52 76,84" fill="none" stroke="#5A3410" stroke-width="29" stroke-linecap="round"/><path d="M24,84Q10,52 20,32Q30,12 50,12Q70,12 80,32Q90,52 76,84" fill="none" stroke="url(#gold)" stroke-width="20" stroke-linecap="round"/><path d="M17,66Q13,42 24,28Q34,14 50,13" fill="none" stroke="#FFF8C8" stroke-width="4" stroke-linecap="round" opacity=".85"/>${[[21, 74], [17, 54], [25, 32], [75, 32], [83, 54], [79, 74]].map(([x, y]) => `<circle cx="${x}" cy="${y}" r="3.6" fill="#8A4A0C"/>`).join('')}`;
const grain = (x, y, a) => `<g transform="translate(${x} ${y}) rotate(${a})"><path d="M0,2Q-11,-9 0,-25Q11,-9 0,2Z" fill="url(#gold)" stroke="#7A4A08" stroke-width="4" stroke-linejoin="round"/><path d="M-3,-7Q-4,-12 -1,-17" stroke="#FFFBD8" stroke-width="2.5" stroke-linecap="round" fill="none"/></g>`;
const SPIKE = `<g transform="rotate(14 50 60)"><path d="M50,97V40" stroke="#5A6414" stroke-width="9" stroke-linecap="round"/><path d="M50,96V40" stroke="#B4CC3A" stroke-width="4.5" stroke-linecap="round"/>${leaf(50, 92, 26, -42, '#9CCB3C')}${[74, 59, 44].map(y => grain(45, y, -38) + grain(55, y, 38)).join('')}${grain(50, 30, 0)}</g>`;
for (const [name, body, more] of [
  ['apple', 'chip-red'], ['chamomile', 'chip-pink'], ['drop', 'chip-blue'], ['carrot', 'chip-orange'], ['blueberry', 'chip-purple'], ['pea', 'chip-green'],
  ['comb', 'comb'], ['maracas', 'maracas'], ['ball', 'ball'], ['sponge', 'sponge'], ['bone', 'bone'], ['secateurs', 'secateurs'], ['toolbox', 'toolbox'],
  ['horseshoe', place(7, 8, 86, HORSESHOE)], ['fish', 'fish'], ['spike', SPIKE], ['ladybug', 'ladybug', { pixelsPerUnit: 230 }], ['snow_adventure_button', BUTTON]]) icon('resource_' + name, body, more);

icon('item_delete_chip', shovel());
icon('icon_lock', 'lock');

shelf = 'icons';
icon('icon_heart_broken', 'heart-broken', { s: 176 });

for (const name of ['farmer', 'girl']) icon('face_' + name, 'face-' + name);
for (const name of ['sunhat', 'cap', 'scarf', 'sunglasses', 'glasses', 'top-hat', 'beads', 'bouquet', 'bow', 'crown', 'medal']) icon('accessory_' + name.replace('-', '_'), name, { also: name == 'bow' ? ['icon_bow'] : [] });

// marks and places of the menus
for (const name of ['book', 'cart', 'gear', 'basket', 'trophy', 'egg', 'hammer', 'bell', 'hourglass', 'clipboard', 'parcel', 'tools', 'map', 'signal', 'snowflake'])
  icon('icon_' + name.replace('-', '_'), name);
icon('icon_alarm', 'alarm');
icon('icon_sunflower', 'sunflower-icon');

// options, help, accounts, languages
for (const name of ['globe', 'scroll', 'door', 'phone']) icon('icon_' + name, name);
icon('icon_help', 'lifebuoy'); icon('icon_sound', 'speaker'); icon('icon_sleep', 'zzz'); icon('icon_download', 'inbox'); icon('icon_cloud', 'cloud');
const NOTE_LINE = 'M30,74V24L80,14V64', ends = (fill, rx, ry) => `<ellipse cx="23" cy="76" rx="${rx}" ry="${ry}" fill="${fill}"/><ellipse cx="72" cy="66" rx="${rx}" ry="${ry}" fill="${fill}"/>`;
icon('icon_music', `<path d="${NOTE_LINE}" fill="none" stroke="#3C0E82" stroke-width="20" stroke-linejoin="round" stroke-linecap="round"/>${ends('#3C0E82', 18, 15.5)}<path d="${NOTE_LINE}" fill="none" stroke="#7236F5" stroke-width="11" stroke-linejoin="round" stroke-linecap="round"/><path d="M30,26L80,16" stroke="#B898FF" stroke-width="5" stroke-linecap="round"/>${ends('url(#g-purple)', 13, 10.5)}`);
// joining friends: two speech bubbles, one with a heart
const CHAT = 'M12,10H62Q72,10 72,20V46Q72,56 62,56H36L22,70V56H12Q4,56 4,46V20Q4,10 12,10Z';
icon('icon_social', `<g transform="translate(94 32) scale(-.74 .78)"><path d="${CHAT}" fill="#124482" stroke="#124482" stroke-width="9" stroke-linejoin="round"/><path d="${CHAT}" fill="url(#g-blue)"/></g><g transform="translate(4 5) scale(.84)"><path d="${CHAT}" fill="#8C4A24" stroke="#8C4A24" stroke-width="9" stroke-linejoin="round"/><path d="${CHAT}" fill="#FFFBEF"/></g>${pic('heart', 16, 12, 40)}`);
const flag = (name, body) => icon('flag_' + name, `<clipPath id="fl"><circle cx="50" cy="50" r="41"/></clipPath><circle cx="50" cy="52" r="47" fill="#6E3617"/><circle cx="50" cy="50" r="47" fill="#8C4A24"/><circle cx="50" cy="50" r="43" fill="#FFFBEF"/><g clip-path="url(#fl)">${body}<path d="M0,0H100V100H0Z" fill="url(#fsh)"/></g><defs>${radial('fsh', [[0, '#fff', .35], [.5, '#fff', 0], [1, '#20104A', .28]], 'cx=".35" cy=".25" r=".85"')}</defs>`);
flag('en', '<path d="M0,0H100V100H0Z" fill="#2446A8"/><path d="M0,0L100,100M100,0L0,100" stroke="#fff" stroke-width="19"/><path d="M0,0L100,100M100,0L0,100" stroke="#E02A44" stroke-width="7"/><path d="M50,0V100M0,50H100" stroke="#fff" stroke-width="30"/><path d="M50,0V100M0,50H100" stroke="#E02A44" stroke-width="17"/>');
flag('de', '<path d="M0,0H100V37H0Z" fill="#33262E"/><path d="M0,36H100V65H0Z" fill="#E8283C"/><path d="M0,64H100V100H0Z" fill="#FFC933"/>');
