// Atlas "cards": small pictures for loading cards, hints and the calendar. Their clear edge keeps them smooth when they lie askew.
const picture = (name, w, h, body, { sky = ['#56B9F2', '#C9F0FB'], hill = ['#C4EC76', '#7CC84A'], paint = 'opacity=".7"' } = {}) =>
  sprite('cards', name, { w, h, body: svg(w, h, `<defs>${grad('cs-' + name, sky.map((c, i) => [i, c]))}${grad('ch-' + name, hill.map((c, i) => [i, c]))}<clipPath id="cc-${name}"><rect x="1" y="1" width="${w - 2}" height="${h - 2}" rx="27"/></clipPath></defs>
   <g clip-path="url(#cc-${name})"><rect width="${w}" height="${h}" fill="url(#cs-${name})"/>${rays(w * .8, h * .1, w, 12, '#FFFBE0', .14)}<path d="M0,${h * .62}Q${w * .3},${h * .46} ${w * .6},${h * .6}T${w},${h * .56}V${h}H0Z" fill="url(#ch-${name})"/>${strokes()}<g ${paint}>${[0, 1, 2, 3].map(i => `<use href="#paint" transform="translate(${i * 230 - 30} ${h * .64}) scale(.6 .26)"/>`).join('')}</g>${body}</g>`) });
const on = (n, x, y, z, flip = 0) => shade(x + z * .07, y - 3, z * .34, z * .07) + stand(n, x, y, z, { flip });
picture('photo_cow', 340, 240, on('tree', 286, 168, 140) + on('cow', 164, 228, 204) + on('garden-daisy', 40, 226, 46));
picture('photo_pig', 340, 240, on('garden-sunflower', 288, 186, 100) + on('garden-sunflower', 244, 172, 80) + on('pig', 150, 230, 190) + on('chick', 284, 226, 66));
picture('photo_sheep', 340, 240, pic('cloud', 20, 10, 100) + on('pine', 60, 160, 120) + on('sheep', 184, 230, 190, 1) + on('garden-blossom', 306, 224, 48));
picture('photo_horse', 340, 240, `<g transform="translate(0 -2) scale(.62)">${fence(40, 540, 260, 96)}</g>` + on('horse', 180, 232, 214));
picture('photo_duck', 340, 240, '<ellipse cx="180" cy="206" rx="200" ry="54" fill="#3FA9E6"/><ellipse cx="180" cy="212" rx="190" ry="46" fill="#6CCBF0"/>' + stand('duck', 160, 214, 160) + '<ellipse cx="164" cy="210" rx="66" ry="9" fill="#fff" opacity=".6"/>' + stand('garden-lotus', 286, 214, 70));
picture('photo_dog', 340, 240, stand('house', 90, 168, 170) + on('dog', 214, 230, 180) + on('garden-daisy', 312, 224, 44));
picture('photo_cat', 340, 240, on('tree', 60, 172, 150) + on('cat', 190, 230, 170, 1) + pic('garden-butterfly', 270, 50, 54));
picture('photo_rooster', 340, 240, `<g transform="translate(60 18) scale(.9)">${barn()}</g>` + on('rooster', 220, 232, 160, 1) + on('chick2', 96, 228, 76));

// what to put together for each bonus
const chips = (list, size, x0, y0, k) => list.map(([x, y]) => pic('chip-' + k, x0 + x * size, y0 + y * size, size - 4)).join('');
const gives = (x, y) => `<path d="M${x},${y}h44M${x + 24},${y - 20}l22,20l-22,20" fill="none" stroke="#8C4A24" stroke-width="15" stroke-linecap="round" stroke-linejoin="round"/>`;
const hint = (name, list, size, y, k, result) => sprite('cards', 'hint_' + name, { w: 460, h: 190, body: svg(460, 190, chips(list, size, 6, y, k) + gives(274, 95) + place(338, 36, 118, result)) });
hint('line', [[0, 0], [1, 0], [2, 0], [3, 0]], 62, 64, 'blue', line('plain', 90));
hint('area', [[1, 0], [2, 0], [3, 0], [1, 1], [1, 2]], 60, 6, 'red', bomb('plain'));
hint('seeker', [[1, 0], [2, 0], [1, 1], [2, 1]], 76, 20, 'green', `${WING}<g transform="matrix(-1 0 0 1 100 0)">${WING}</g>${pic('star', 16, 24, 68)}`);
hint('color_bomb', [[0, 0], [1, 0], [2, 0], [3, 0], [4, 0]], 51, 70, 'purple', pinwheel());
// toadstools go together, once all are small
const toadstool = '<path d="M24,86q-6,-16 4,-22M76,86q7,-12 1,-20" stroke="#2C6613" stroke-width="6" stroke-linecap="round" fill="none"/>' + pic('mushroom', 20, 34, 60, 56) +
  '<ellipse cx="50" cy="89" rx="34" ry="7" fill="#6E3617"/><ellipse cx="50" cy="87.5" rx="31" ry="5" fill="#A8683A"/>';
const gone = pic('cloud', 6, -6, 88) + sparkle(20, 22, 15, '#FFC933') + sparkle(82, 14, 12, '#FFC933') + sparkle(90, 86, 13, '#FFC933');
sprite('cards', 'hint_toadstools', { w: 460, h: 190, body: svg(460, 190, [0, 1, 2].map(i => place(i * 84 - 12, 28, 104, toadstool)).join('') + gives(274, 95) + place(338, 36, 118, gone)) });

// what else is good to know
const tip = (name, body, x, size, result) => sprite('cards', 'hint_' + name, { w: 460, h: 190, body: svg(460, 190, body + gives(x, 95) + place(x + 64, 95 - size / 2, size, result)) });
const down = (x, y) => `<path d="M${x},${y}v24M${x - 13},${y + 12}l13,14l13,-14" fill="none" stroke="#fff" stroke-width="17" stroke-linecap="round" stroke-linejoin="round"/><path d="M${x},${y}v24M${x - 13},${y + 12}l13,14l13,-14" fill="none" stroke="#E42C69" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/>`;
const column = (x, ...kinds) => kinds.map((k, i) => pic('chip-' + k, x, 6 + i * 60, 56)).join('');
sprite('cards', 'hint_low', { w: 460, h: 190, body: svg(460, 190, column(18, 'blue', 'orange', 'red') + column(78, 'green', 'blue', 'red') + column(138, 'orange', 'purple', 'red') +
  gives(222, 95) + [['blue', 'orange'], ['green', 'blue'], ['orange', 'purple']].map((two, i) => two.map((k, j) => pic('chip-' + k, 300 + i * 54, 66 + j * 60, 52)).join('') + down(326 + i * 54, 20)).join('')) });
const blast = rays(50, 50, 78, 14, '#FFC933', .45) + line('plain') + line('plain', 90);
tip('pair', place(8, 43, 104, line('plain', 90)) + place(120, 43, 104, bomb('plain')), 242, 108, blast);
tip('moves', place(24, 20, 150, `<circle cx="50" cy="50" r="47" fill="#6E3617"/><circle cx="50" cy="47" r="44" fill="url(#wood)"/><circle cx="50" cy="47" r="34" fill="#FFF8E6"/><text x="50" y="64" text-anchor="middle" font-family="Fredoka" font-weight="700" font-size="48" fill="#5A2E1A">3</text>`), 206, 176,
  pic('gem', 2, 8, 44) + pic('gem', 54, 8, 44) + pic('gem', 28, 46, 44));
tip('rock', place(16, 40, 110, bomb('plain')) + pic('board-stone_2', 136, 36, 122), 274, 122, pic('board-stone_1', 0, 0, 100));
tip('brambles', pic('board-bush_1', 34, 30, 130), 186, 190, pic('board-bush_1', 22, 0, 52) + pic('board-bush_1', 0, 46, 52) + pic('board-bush_1', 46, 46, 52));

// the calendar's picture: one for each of its sets
picture('calendar_1', 780, 230, on('tree', 690, 190, 170) + stand('house', 110, 178, 180) + on('garden-tulip', 220, 214, 76) + on('garden-tulip', 276, 220, 82) + on('rabbit', 384, 222, 130) + on('garden-daisy', 480, 218, 62) + on('garden-tulip', 540, 220, 80) + on('chick2', 612, 224, 80) + pic('garden-butterfly', 440, 40, 60));
picture('calendar_2', 780, 230, [60, 130, 200, 560, 630, 700].map((x, i) => on('garden-sunflower', x, 214 + i % 2 * 8, 124)).join('') + on('cow', 384, 226, 186) + pic('garden-bee', 220, 40, 50) + pic('garden-bee', 510, 50, 44));
picture('calendar_3', 780, 230, on('pine', 70, 190, 160) + on('tree', 180, 186, 170) + on('garden-mushroom', 270, 220, 80) + on('hedgehog', 392, 222, 130) + on('garden-mushroom', 500, 216, 64) + on('garden-hay_bale', 614, 222, 124) + on('pine', 716, 200, 170), { sky: ['#F59A6A', '#FFE6A8'], hill: ['#F5CF6A', '#C98F3C'], paint: 'style="filter:hue-rotate(-70deg)" opacity=".6"' });
const resting = (x, s, body) => shade(x + s / 2, 219, s * .34, s * .07) + place(x, 222 - s, s, body);
picture('calendar_4', 780, 230, [40, 120, 670, 745].map((x, i) => on('pine', x, 190 - i % 2 * 8, 150)).join('') + resting(186, 92, bomb('plain')) + on('rabbit', 340, 222, 126) + resting(398, 92, pinwheel()) + on('chick', 540, 224, 78) + resting(580, 78, line('plain', 90)), { sky: ['#3E4FB0', '#F79BB4'], hill: ['#A5C8E8', '#6E8FC9'], paint: 'display="none"' });
picture('calendar_5', 780, 230, `<g transform="translate(20 -6) scale(.98)">${barn()}</g>` + on('tree', 720, 190, 160) + on('horse', 410, 228, 196) + place(250, 120, 100, shovel()) + on('cat', 560, 224, 120, 1) + on('garden-daisy', 640, 220, 56), { sky: ['#F7B24A', '#FFF0B8'] });
