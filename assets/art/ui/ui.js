// Atlas "ui": panels, buttons, counters, bars, marks and icons of every window.
// A stretchable piece keeps the same clear margin m on all four sides for its rim, lip and shadow,
// so a label centred in the sprite's rectangle is centred on the face.
const NINE = (name, w, h, m, css, { inner = '', edge, ...o } = {}) => {
  const [l, b, r, t] = edge ?? [m + 24, m + 24, m + 24, m + 24];
  sprite('ui', name, { w: w + 2 * m, h: h + 2 * m, left: l, bottom: b, right: r, top: t, body: `<div style="left:${m}px;top:${m}px;width:${w}px;height:${h}px;${css}">${inner}</div>`, ...o });
};

// ---- buttons: three-stop face, gloss on the upper quarter, lip below
const FACES = {
  berry: { face: '#FF8FB2,#F4487F 48%,#E42C69', lip: '#A5164C', rim: '#7A0F37', glow: 'rgba(64,14,30,.36)' },
  leaf: { face: '#B4EA6C,#74C93A 48%,#55AB27', lip: '#37801B', rim: '#25590F', glow: 'rgba(40,50,10,.34)' },
  sun: { face: '#FFF0A0,#FFC933 48%,#F59A1C', lip: '#C26A0C', rim: '#8A4A0C', glow: 'rgba(70,40,10,.34)' },
  sky: { face: '#A9E6FF,#4FB4F4 48%,#2E8FE0', lip: '#1D62B0', rim: '#124482', glow: 'rgba(14,40,80,.34)' },
  wood: { face: '#FFD699,#F0B068 48%,#DD9450', lip: '#8C4A24', rim: '#6E3617', glow: 'rgba(64,28,10,.34)' },
  off: { face: '#EEE0C4,#DCC9A4 48%,#CDB78E', lip: '#A08A62', rim: '#85704C', glow: 'rgba(64,48,20,.24)' },
};
const button = (name, c, { w, h, r, m, lip, rim, pressed }) => {
  const sink = pressed ? lip - 4 : 0, l = pressed ? 4 : lip, gloss = Math.round(h * .26);
  const shadow = pressed ? `0 ${l + 8}px 8px ${c.glow}` : `0 ${l + 12}px ${Math.round(m * .3)}px ${c.glow}`;
  NINE(name, w, h, m, `transform:translateY(${sink}px);border-radius:${r}px;background:linear-gradient(${c.face});
    box-shadow:inset 0 5px 0 rgba(255,255,255,.55),inset 0 -6px 10px ${c.lip}59,0 ${l}px 0 ${c.lip},0 ${l}px 0 ${rim}px ${c.rim},0 0 0 ${rim}px ${c.rim},${shadow}`,
    { inner: `<div style="position:absolute;left:${r * .55}px;right:${r * .55}px;top:${Math.round(h * .08)}px;height:${gloss}px;border-radius:${gloss}px;background:linear-gradient(rgba(255,255,255,.55),rgba(255,255,255,.08))"></div>`,
      edge: [m + r + 12, m + Math.round(h * .45), m + r + 12, m + Math.round(h * .45)] });
};
for (const [key, c] of Object.entries(FACES))
  for (const pressed of key == 'off' ? [0] : [0, 1]) {
    const end = pressed ? '_pressed' : '';
    button(`button_${key}${end}`, c, { w: 170, h: 150, r: 68, m: 40, lip: 14, rim: 6, pressed });
    button(`button_small_${key}${end}`, c, { w: 124, h: 104, r: 46, m: 28, lip: 10, rim: 5, pressed });
  }

// ---- loading bar
NINE('bar_loading', 120, 64, 40, 'border-radius:32px;background:#6E3617;box-shadow:inset 0 5px 0 #4E2710,0 0 0 6px #FFF3D6,0 0 0 12px #8C4A24,0 10px 0 12px #6E3617,0 22px 14px rgba(30,40,10,.36)', { edge: [76, 52, 76, 52] });
NINE('bar_fill_sun', 70, 50, 0, 'border-radius:25px;background:linear-gradient(#FFF0A0,#FFC933 50%,#F59A1C);box-shadow:inset 0 4px 0 rgba(255,255,255,.7)', { edge: [26, 24, 26, 24] });
