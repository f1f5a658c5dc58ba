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
  g += text('#8E2460', '#8E2460', 52, 0) + text('#FFFDF2', '#FFFDF2', 32, 0) + text('#E88A12', '#E88A12', 4, 5) + text('url(#letters)', '', 0, 0);
  const vine = 'M-500,96C-380,150 -250,20 -90,62S150,96 260,66S430,60 506,110';
  g += `<g transform="translate(0 26)"><path d="${vine}" fill="none" stroke="#2F5A1C" stroke-width="19" stroke-linecap="round"/><path d="${vine}" fill="none" stroke="#79BF3A" stroke-width="11" stroke-linecap="round"/><path d="${vine}" fill="none" stroke="#CFF08A" stroke-width="3" stroke-linecap="round" transform="translate(0 -3)"/>`;
  for (const [a, b, r, t] of [[-470, 104, 40, 140], [-400, 112, 38, -40], [-300, 76, 36, 60], [-190, 44, 36, -60], [-60, 66, 38, 50], [70, 84, 36, -40], [200, 80, 38, 60], [300, 62, 36, -50], [400, 66, 38, 55], [480, 94, 42, -30], [500, 110, 40, 40]]) g += leaf(a, b, r, t);
  g += berry(-436, 116, 27) + berry(-388, 132, 21) + berry(6, 92, 24) + berry(440, 100, 27) + berry(394, 98, 20) + '</g>';
  return `<defs>${grad('letters', [[.1, '#FFF7B8'], [.55, '#FFD23E'], [1, '#FF9D1E']])}</defs>${g}`;
}
PICTURES['logo.png'] = () => ({ w: 1060, h: 420, body: svg(1060, 420, `<g transform="translate(530 214) scale(.845)">${logo()}</g>`) });
