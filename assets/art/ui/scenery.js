// Atlas "scenery": what grows and lies about on the farm's ground, 120 pixels a unit. Each has its soft shadow to the right.
const growing = (name, size, { pic: n = name, wide = .3, turn = 0, lift = 0, body, w = size * 1.7, h = size * 1.4 } = {}) => {
  const x = w / 2, y = h - size * (.05 + wide * .45);
  const fall = `<ellipse cx="${x + size * wide * .3}" cy="${y}" rx="${size * wide * 1.15}" ry="${size * wide * .42}" fill="url(#fall)"/>`;
  sprite('scenery', name, { w: Math.round(w), h: Math.round(h), trim: true, pivotX: .5, pivotY: (h - y) / h,
    body: svg(Math.round(w), Math.round(h), `<defs>${radial('fall', [[0, '#173F10', .5], [.6, '#173F10', .3], [1, '#173F10', 0]])}</defs>${fall}${body ? body(x, y) : stand(n, x, y + size * (.03 - lift), size, { turn })}`) });
};
for (const [name, size] of [['daisy', 62], ['blossom', 60], ['hibiscus', 64], ['tulip', 70], ['sunflower', 138], ['cabbage', 84], ['sprout', 76], ['mushroom', 66]])
  growing(name, size);
growing('carrot', 84, { pic: 'chip-orange', turn: -28, lift: .12 });
for (const [name, size, wide] of [['rock', 100, .42], ['log', 120, .4], ['tractor', 214, .42]]) growing(name, size, { wide });
growing('hay_bale', 140, { wide: .4, body: (x, y) => `<g transform="translate(${x - 70} ${y - 96}) scale(1.4) translate(0 -28)"><rect x="4" y="26" width="92" height="70" rx="15" fill="#8A5A0C"/><rect x="8" y="30" width="84" height="61" rx="11" fill="#F0B02E"/><path d="M9,46Q9,30 22,30H78Q91,30 91,46V50H9Z" fill="#FFE07A"/><path d="M18,60h16M42,65h20M70,59h14M22,76h22M56,80h20M24,39h14M50,38h20" stroke="#C98A1E" stroke-width="3.5" stroke-linecap="round"/><path d="M32,28V93M68,28V93" stroke="#B4423E" stroke-width="6"/></g>` });
growing('bush', 150, { w: 230, h: 160, wide: .5, body: (x, y) => `<g transform="translate(${x - 84} ${y - 98}) scale(.7)">${bushBody(LOBES, [])}</g>` });
growing('bush_berries', 150, { w: 230, h: 160, wide: .5, body: (x, y) => `<g transform="translate(${x - 84} ${y - 98}) scale(.7)">${bushBody(LOBES, [[64, 96, 15], [98, 112, 14], [144, 90, 16], [182, 108, 14], [112, 62, 13]])}</g>` });

// Lying or floating: no shadow.
const lying = (name, w, h, body, o = {}) => sprite('scenery', name, { w, h, trim: true, body: svg(w, h, body), ...o });
lying('tuft_dark', 48, 40, tuft(24, 38, 1.5, '#5FB037'), { pivotY: .05 });
lying('tuft_light', 48, 40, tuft(24, 38, 1.5, '#C3F07C'), { pivotY: .05 });
lying('shade', 100, 100, `<defs>${radial('shade', [[0, '#173F10', .5], [.55, '#173F10', .32], [1, '#173F10', 0]])}</defs><circle cx="50" cy="50" r="50" fill="url(#shade)"/>`);
lying('lotus', 90, 90, pic('lotus', 0, 0, 90));
lying('pebble', 40, 24, '<ellipse cx="20" cy="12" rx="17" ry="9" fill="#DDB06A"/>');
lying('pebbles', 56, 28, '<ellipse cx="18" cy="14" rx="15" ry="9" fill="#DDB06A"/><ellipse cx="43" cy="15" rx="9" ry="6" fill="#DDB06A"/>');
lying('wave', 130, 26, '<path d="M8,14q28,-12 57,0t57,0" stroke="#fff" stroke-width="7" stroke-linecap="round" fill="none" opacity=".75"/>');
lying('ripple', 190, 64, '<ellipse cx="95" cy="32" rx="84" ry="25" fill="#fff" opacity=".45"/><path d="M20,32q75,40 150,0" stroke="#EAFBFF" stroke-width="7" stroke-linecap="round" fill="none"/>');
for (const name of ['butterfly', 'bee']) lying(name, 56, 56, pic(name, 0, 0, 56));

// A fence is drawn post by post, with rails from one to the next.
lying('post', 60, 124, `<defs>${radial('post-fall', [[0, '#173F10', .45], [.6, '#173F10', .25], [1, '#173F10', 0]])}</defs><ellipse cx="36" cy="112" rx="23" ry="8" fill="url(#post-fall)"/>
<path d="M15,112V30L28,10L41,30V112Z" fill="#A97B52" stroke="#A97B52" stroke-width="8" stroke-linejoin="round"/><path d="M15,110V30L28,12L41,30V110Z" fill="#FFFBEF" stroke="#FFFBEF" stroke-width="1.5" stroke-linejoin="round"/><path d="M36,109V32" stroke="#E8D0A8" stroke-width="6"/>`, { pivotX: 28 / 60, pivotY: 12 / 124 });
lying('rail', 60, 20, '<path d="M0,10H60" stroke="#A97B52" stroke-width="18"/><path d="M0,8.5H60" stroke="#FFEFD2" stroke-width="10"/>', { trim: false });
