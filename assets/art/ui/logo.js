/** "Bramblewick": letters on an arch, cream to gold, thick plum body, bramble running through. Drawn round 0,0. */
function logo() {
  const word = [...'Bramblewick'], advance = [118, 76, 98, 152, 112, 56, 104, 142, 52, 92, 108], size = 192;
  const total = advance.reduce((a, b) => a + b, 0);
  let x = -total / 2;
  const letters = word.map((c, i) => {
    const middle = x + advance[i] / 2, t = middle / (total / 2);
    x += advance[i];
    return [c, middle, t * t * 64 - (i == 0 || i == 10 ? 4 : 0), t * 8.5, size * (i == 0 ? 1.18 : 1)];
  });
  const text = (fill, stroke, width, dy) => letters.map(([c, m, y, r, f]) => `<text transform="translate(${m} ${y + dy}) rotate(${r})" text-anchor="middle" font-family="Fredoka" font-weight="700" font-size="${f}" fill="${fill}" ${stroke ? `stroke="${stroke}" stroke-width="${width}" stroke-linejoin="round"` : ''}>${c}</text>`).join('');
  let g = `<g filter="url(#b20)" opacity=".45">${text('#3A1030', '#3A1030', 50, 44)}</g>`;
  for (let d = 26; d > 0; d -= 4) g += text('#54143C', '#54143C', 52, d);
  g += text('#8E2460', '#8E2460', 56, 0) + `<g filter="url(#close)">${text('#FFFDF2', '#FFFDF2', 37, 0)}</g>` + text('#E88A12', '#E88A12', 4, 5) + text('url(#letters)', '', 0, 0);
  const vine = 'M-500,96C-380,150 -250,20 -90,62S150,96 260,66S430,60 506,110';
  g += `<g transform="translate(0 26)"><path d="${vine}" fill="none" stroke="#2F5A1C" stroke-width="19" stroke-linecap="round"/><path d="${vine}" fill="none" stroke="#79BF3A" stroke-width="11" stroke-linecap="round"/><path d="${vine}" fill="none" stroke="#CFF08A" stroke-width="3" stroke-linecap="round" transform="translate(0 -3)"/>`;
  for (const [a, b, r, t] of [[-470, 104, 40, 140], [-400, 112, 38, -40], [-300, 76, 36, 60], [-190, 44, 36, -60], [-60, 66, 38, 50], [70, 84, 36, -40], [200, 80, 38, 60], [300, 62, 36, -50], [400, 66, 38, 55], [480, 94, 42, -30], [500, 110, 40, 40]]) g += leaf(a, b, r, t);
  g += berry(-436, 116, 27) + berry(-388, 132, 21) + berry(6, 92, 24) + berry(440, 100, 27) + berry(394, 98, 20) + '</g>';
  return `<defs>${grad('letters', [[.1, '#FFF7B8'], [.55, '#FFD23E'], [1, '#FF9D1E']])}</defs>${g}`;
}
PICTURES['logo.png'] = () => ({ w: 1060, h: 420, body: svg(1060, 420, `<g transform="translate(530 214) scale(.845)">${logo()}</g>`) });

// The first card: the studio's lantern over its name.
PICTURES['logo_studio.png'] = () => {
  const name = (fill, stroke, width, dy) => `<text x="400" y="${400 + dy}" text-anchor="middle" font-family="Fredoka" font-weight="700" font-size="150" letter-spacing="2" fill="${fill}" stroke="${stroke}" stroke-width="${width}" stroke-linejoin="round">Lodestar</text>`;
  return { w: 800, h: 500, body: svg(800, 500, `<defs>${grad('ls', [[0, '#FFF7B8'], [.55, '#FFD23E'], [1, '#FF9D1E']])}${grad('night', [[0, '#6FB4FF'], [1, '#3A55C8']])}</defs>
   ${rays(400, 150, 190, 12, '#FFE9A0', .42)}<g transform="translate(400 146) scale(.94)">
   ${[0, 45].map(a => `<path d="${a ? 'M0,-66L15,-15L66,0L15,15L0,66L-15,15L-66,0L-15,-15Z' : 'M0,-126L24,-24L126,0L24,24L0,126L-24,24L-126,0L-24,-24Z'}" transform="rotate(${a}) " fill="#54143C" stroke="#54143C" stroke-width="34" stroke-linejoin="round"/>`).join('')}
   <path d="M0,-66L15,-15L66,0L15,15L0,66L-15,15L-66,0L-15,-15Z" transform="rotate(45)" fill="#FF9D1E" stroke="#FF9D1E" stroke-width="14" stroke-linejoin="round"/>
   <path d="M0,-126L24,-24L126,0L24,24L0,126L-24,24L-126,0L-24,-24Z" fill="url(#ls)" stroke="url(#ls)" stroke-width="14" stroke-linejoin="round"/>
   <path d="M0,-126L0,0L-24,-24ZM126,0L0,0L24,-24ZM0,126L0,0L24,24ZM-126,0L0,0L-24,24Z" fill="#fff" opacity=".38"/></g>
   ${[20, 16, 12, 8, 4].map(d => name('#54143C', '#54143C', 34, d)).join('')}${name('#8E2460', '#8E2460', 36, 0)}<g filter="url(#close)">${name('#FFFDF2', '#FFFDF2', 20, 0)}</g>${name('#E88A12', '#E88A12', 3, 4)}${name('url(#ls)', 'none', 0, 0)}`) };
};

// The icon of the app: the pig looks out of its brambles.
PICTURES['icon.png'] = () => ({ w: 256, h: 256, body: svg(256, 256, `<defs>${grad('isky', [[0, '#56B9F2'], [1, '#C4F0FA']])}${grad('ig', [[0, '#B7EA6A'], [1, '#5BAE37']])}<clipPath id="ic"><rect width="256" height="256" rx="56"/></clipPath></defs>
 <g clip-path="url(#ic)"><rect width="256" height="256" fill="url(#isky)"/>${rays(128, 120, 230, 12, '#FFFBE0', .32)}<path d="M0,178Q128,132 256,178V256H0Z" fill="url(#ig)"/>
 ${pic('face-pig', 28, 24, 200)}<g transform="translate(0 4)"><path d="M-10,222Q60,176 128,214T266,206" fill="none" stroke="#2F5A1C" stroke-width="22" stroke-linecap="round"/><path d="M-10,222Q60,176 128,214T266,206" fill="none" stroke="#79BF3A" stroke-width="13" stroke-linecap="round"/><path d="M-10,218Q60,172 128,210T266,202" fill="none" stroke="#CFF08A" stroke-width="3"/>
 ${leaf(66, 196, 40, -70)}${leaf(104, 208, 36, 60)}${leaf(186, 212, 38, -60)}${leaf(228, 206, 36, 70)}${berry(40, 218, 27)}${berry(152, 226, 25)}${berry(214, 224, 21)}</g></g>
 <rect x="5" y="5" width="246" height="246" rx="51" fill="none" stroke="#8E2460" stroke-width="10"/><rect x="12" y="12" width="232" height="232" rx="45" fill="none" stroke="#fff" stroke-width="4" opacity=".6"/>`) });
