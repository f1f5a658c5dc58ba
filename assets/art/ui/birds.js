// Atlas "birds": the small birds of the farm, looking right, each with its near wing apart. 120 pixels a unit.
for (const [name, { top, back, breast, beak = '#FF9B21' }] of Object.entries({
  blue: { top: '#7CCBFF', back: '#2F7FE0', breast: '#FFF3DC' },
  robin: { top: '#C58A58', back: '#8A5230', breast: '#FF8A4A' },
  yellow: { top: '#FFE680', back: '#F0B020', breast: '#FFFBEA' },
})) {
  const defs = `<defs>${grad('bird-' + name, [[0, top], [1, back]])}${grad('wing-' + name, [[0, top], [.35, back], [1, back]])}
    ${radial('breast-' + name, [[0, breast], [.75, breast], [1, breast, .0]], 'cx=".5" cy=".55" r=".55"')}
    ${radial('shine', [[0, '#fff', .6], [1, '#fff', 0]])}</defs>`;
  sprite('birds', name, { w: 124, h: 112, trim: true, pivotX: 64 / 124, pivotY: 6 / 112, body: svg(124, 112, `${defs}
    <path d="M58,88L56,105M56,105h9M56,105l-6,1M70,88L71,105M71,105h9M71,105l-6,1" stroke="#B8641C" stroke-width="4" stroke-linecap="round" fill="none"/>
    <path d="M34,62Q16,56 4,62Q2,68 9,71Q4,75 10,79Q24,84 40,78Z" fill="${back}"/>
    <path d="M30,66C30,46 46,46 56,36C62,12 104,10 106,42C107,58 100,66 96,74C88,92 48,96 36,80Q30,74 30,66Z" fill="url(#bird-${name})"/>
    <path d="M101,52C102,66 88,90 64,90C46,90 42,80 48,74C60,80 80,62 86,54Q94,46 101,52Z" fill="url(#breast-${name})"/>
    <path d="M104,34Q118,38 121,43Q114,49 103,49Z" fill="${beak}"/><path d="M105,42Q113,42 120,43" stroke="#C4610E" stroke-width="2" fill="none"/>
    <ellipse cx="78" cy="27" rx="14" ry="8" fill="url(#shine)" transform="rotate(-18 78 27)"/>
    <circle cx="90" cy="38" r="6.4" fill="#2B1A12"/><circle cx="92" cy="35.6" r="2.3" fill="#fff"/>
    <ellipse cx="84" cy="50" rx="6" ry="4" fill="#FF7F8E" opacity=".45"/>`) });
  // Its joint is at the shoulder.
  sprite('birds', name + '_wing', { w: 74, h: 48, trim: true, pivotX: 58 / 74, pivotY: 30 / 48, body: svg(74, 48, `${defs}
    <path d="M66,14C72,30 50,44 30,42Q16,42 4,34Q6,30 13,30Q6,26 8,22Q26,24 40,12Q56,0 66,14Z" fill="url(#wing-${name})"/>
    <path d="M14,30Q34,34 48,24M24,38Q42,38 54,28" stroke="#fff" stroke-width="2.6" stroke-linecap="round" opacity=".4" fill="none"/>`) });
}
