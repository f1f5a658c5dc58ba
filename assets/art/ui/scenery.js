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

// What people put beside a house, each after its trade. Wood, tin and cloth are rimmed in their own darkest tone.
const made = (name, size, width, height, body, o = {}) => growing(name, size, { w: size * 2, h: height + size * .5, ...o,
  body: (x, y) => `<defs>${grad('plank', [[0, '#F3BE7C'], [1, '#C97F3F']])}${grad('tin', [[0, '#FFFFFF'], [.45, '#D3E2F2'], [1, '#8FA6C6']], 'x1="0" y1="0" x2="1" y2="0"')}${grad('cloth', [[0, '#FFF6DF'], [1, '#E2C08C']])}${grad('stave', [[0, '#E39B56'], [.35, '#F6C383'], [1, '#A85F2E']], 'x1="0" y1="0" x2="1" y2="0"')}</defs>
   <g transform="translate(${x - width / 2} ${y - height + 4})" stroke-linejoin="round" stroke-linecap="round">${body}</g>` });
const BARK = 'stroke="#70391D" stroke-width="5"';
const crate = (w, y) => `<rect x="3" y="${y}" width="${w - 6}" height="56" rx="7" fill="url(#plank)" ${BARK}/><path d="M8,${y + 19}H${w - 8}M8,${y + 38}H${w - 8}" stroke="#8A4A26" stroke-width="4"/><path d="M16,${y + 4}V${y + 52}M${w - 16},${y + 4}V${y + 52}" stroke="#FFDDA6" stroke-width="11"/><path d="M9,${y + 5}H${w - 9}" stroke="#FFE9C2" stroke-width="3"/>`;
made('crate_apples', 120, 124, 92, [[2, 8], [42, 0], [80, 8], [22, 14], [62, 14]].map(([x, y]) => pic('chip-red', x - 2, y, 46)).join('') + crate(124, 36));
made('crate_greens', 120, 124, 98, pic('cabbage', 0, 0, 60) + pic('chip-orange', 38, 2, 56) + pic('cabbage', 66, 6, 56) + crate(124, 42));
made('barrel', 96, 88, 108, `<path d="M14,12Q-4,54 14,98Q44,112 74,98Q92,54 74,12Z" fill="url(#stave)" ${BARK}/><path d="M30,14Q20,54 30,102M58,14Q68,54 58,102" stroke="#8A4A26" stroke-width="3" fill="none"/><ellipse cx="44" cy="13" rx="30" ry="9" fill="#FFD9A0" ${BARK}/><path d="M8,34Q44,46 80,34M8,78Q44,90 80,78" stroke="#5E6C8C" stroke-width="9" fill="none"/><path d="M12,33Q30,39 44,39M12,77Q30,83 44,83" stroke="#B9C9E2" stroke-width="3" fill="none"/>`);
made('churn', 84, 74, 112, `<path d="M8,46Q8,36 22,30V16H52V30Q66,36 66,46V100Q37,114 8,100Z" fill="url(#tin)" stroke="#4A5F86" stroke-width="5"/><rect x="15" y="5" width="44" height="14" rx="7" fill="url(#tin)" stroke="#4A5F86" stroke-width="5"/><path d="M8,48Q37,58 66,48M8,90Q37,101 66,90" stroke="#6F87AE" stroke-width="4" fill="none"/><path d="M20,54V84" stroke="#fff" stroke-width="7"/>`);
made('sacks', 130, 150, 112, [[72, 22, .92], [2, 6, 1]].map(([x, y, s]) => `<g transform="translate(${x} ${y}) scale(${s})"><path d="M26,24Q4,44 5,78Q6,102 20,103H64Q80,102 80,78Q80,44 58,24Z" fill="url(#cloth)" stroke="#8F5E30" stroke-width="5"/><path d="M26,24Q18,8 24,5Q34,12 42,5Q50,12 60,5Q66,8 58,24Z" fill="#FFF6DF" stroke="#8F5E30" stroke-width="5"/><path d="M25,25H59" stroke="#D6493F" stroke-width="7"/><path d="M18,52Q14,66 16,84" stroke="#fff" stroke-width="6" fill="none"/><path d="M42,88V54M42,64l-10,-7M42,64l10,-7M42,76l-10,-7M42,76l10,-7" stroke="#D2952F" stroke-width="5" fill="none"/></g>`).join(''));
made('basket_bread', 130, 136, 118, `<g transform="rotate(-18 40 40)">${pic('baguette', -6, 0, 78)}</g>${pic('bread', 34, 4, 72)}<g transform="rotate(24 100 40)">${pic('baguette', 62, 4, 74)}</g><path d="M8,54H128L114,108Q68,120 22,108Z" fill="url(#plank)" ${BARK}/><path d="M16,72H120M20,90H116M40,58L46,112M68,58V114M96,58L90,112" stroke="#9A5A2C" stroke-width="4"/><rect x="3" y="46" width="130" height="15" rx="7" fill="#FFD9A0" ${BARK}/>`);
made('honey_pots', 120, 138, 96, pic('honey-pot', 56, 0, 82) + pic('honey-pot', 0, 14, 82));
made('hive', 130, 118, 140, `<path d="M16,126V138M102,126V138" stroke="#70391D" stroke-width="11"/><rect x="9" y="30" width="100" height="50" fill="#FFE07A" stroke="#94560F" stroke-width="5"/><rect x="9" y="80" width="100" height="48" fill="#FFB93C" stroke="#94560F" stroke-width="5"/><path d="M16,37H102M16,87H102" stroke="#FFF4C4" stroke-width="5"/><path d="M44,57H74" stroke="#94560F" stroke-width="7"/><rect x="36" y="106" width="46" height="11" rx="5" fill="#5A2E14"/><path d="M2,32L12,8H106L116,32Z" fill="#5CB8F4" stroke="#1F5C9C" stroke-width="5"/><path d="M16,14H101" stroke="#C8EEFF" stroke-width="5"/>`);
made('lamp', 80, 72, 216, `<path d="M36,72V208" stroke="#3C3560" stroke-width="15"/><path d="M34,76V204" stroke="#7C77AE" stroke-width="5"/><path d="M20,209H52" stroke="#3C3560" stroke-width="15"/><path d="M16,30H56L50,70H22Z" fill="#FFE58A" stroke="#3C3560" stroke-width="6"/><path d="M27,36L30,62" stroke="#fff" stroke-width="7"/><path d="M8,30Q36,-8 64,30Z" fill="#6A64A2" stroke="#3C3560" stroke-width="6"/><path d="M20,24Q28,12 38,11" stroke="#B6B2E2" stroke-width="4" fill="none"/>`, { wide: .24 });
made('well', 190, 190, 206, `<path d="M34,70V136M156,70V136" stroke="#70391D" stroke-width="17"/><path d="M34,70V136M156,70V136" stroke="#E9A965" stroke-width="8"/><path d="M34,92H156" stroke="#70391D" stroke-width="12"/><path d="M95,92V116" stroke="#8F5E30" stroke-width="4"/>${pic('bucket', 70, 104, 50)}<path d="M14,134V190Q95,216 176,190V134Z" fill="#C9CEDF" stroke="#565A7C" stroke-width="5"/><path d="M14,160Q95,184 176,160M52,146V172M104,150V178M146,146V170M30,168V192M78,178V203M128,177V201" stroke="#8388A8" stroke-width="4" fill="none"/><rect x="6" y="126" width="178" height="18" rx="9" fill="#EEF1FA" stroke="#565A7C" stroke-width="5"/><path d="M4,76L46,10H144L186,76Z" fill="#F0605A" stroke="#8C1F30" stroke-width="6"/><path d="M26,54H164M40,32H150M76,14L62,72M114,14L128,72" stroke="#B8333F" stroke-width="4"/><path d="M50,16H140" stroke="#FFB4A4" stroke-width="5"/>`);
made('cart', 200, 216, 156, `${pic('sunflower', 22, 0, 76)}${pic('hibiscus', 74, 8, 62)}${pic('sunflower', 108, 0, 76)}${pic('blossom', 48, 28, 52)}${pic('daisy', 98, 28, 52)}<path d="M170,92L210,74" stroke="#70391D" stroke-width="13"/><path d="M170,91L208,74" stroke="#E9A965" stroke-width="5"/><path d="M8,66H182L168,122H24Z" fill="url(#plank)" ${BARK}/><path d="M14,84H176M19,103H171" stroke="#8A4A26" stroke-width="4"/><path d="M12,69H178" stroke="#FFE9C2" stroke-width="4"/>${pic('wheel', 22, 82, 72)}${pic('wheel', 102, 82, 72)}`);
for (const [name, size, pictureName] of [['telescope', 190, 'telescope'], ['fountain', 230, 'fountain'], ['pot_plant', 110, 'pot-plant']])
  growing(name, size, { pic: pictureName, wide: .34 });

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
