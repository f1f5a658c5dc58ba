// The pictures in the adventure's windows, put together from the parts that render.mjs drew. The page's query: where these are.
const WORK = decodeURIComponent(location.search.slice(1));
const load = file => {
  const request = new XMLHttpRequest();
  request.open('GET', `${WORK}/${file}`, false);
  request.send();
  return JSON.parse(request.responseText);
};
const rig = load('adventure-figures.json'), sprites = Object.fromEntries(load('adventure-parts.json').sprites.map(s => [s.name, s]));

let seed = 77;
const chance = () => {
  seed = Math.imul(seed ^ (seed >>> 15), 1 | seed) + 0x6d2b79f5 | 0;
  return ((seed ^ (seed >>> 14)) >>> 0) / 4294967296;
};
const many = (count, one) => [...Array(count)].map((_, i) => one(i)).join('');

/** One sprite with its pivot at x, y. */
const sprite = (name, x = 0, y = 0) => {
  const s = sprites[name];
  return `<svg x="${x - s.pivotX * s.w}" y="${y - (1 - s.pivotY) * s.h}" width="${s.w}" height="${s.h}" viewBox="${s.x} ${s.y} ${s.w} ${s.h}"><use href="#sheet"/></svg>`;
};
/** A thing with its moving parts; size: pixels a farm unit. */
const prop = (name, x, y, size, mirrored) => {
  const k = size / rig.pixelsPerUnit[name], parts = Object.entries(rig.slots[name] ?? {});
  return `<g transform="translate(${x} ${y}) scale(${mirrored ? -k : k} ${k})">${sprite(name)}${parts.map(([part, at]) => sprite(`${name}_${part}`, at[0], -at[1])).join('')}</g>`;
};
/** One of the five puppies with its shadow; hop: pixels above the snow. */
function puppy(number, x, y, size, poseName, mirrored, hop = 0) {
  const name = `puppy_${number}`, figure = rig.figures.find(f => f.name === name), pose = POSES[poseName], k = size / figure.pixelsPerUnit;
  const parts = Object.fromEntries(figure.parts.map(p => [p.name, p]));
  const place = p => `${p.parent ? place(parts[p.parent]) : ''} translate(${p.x} ${-p.y}) rotate(${pose.turn?.[p.name] ?? 0})`;
  const seen = ({ name: part, hidden }) => {
    if (pose.hide && RegExp(pose.hide).test(part)) return false;
    if (part === 'eyes' || part === 'eyes_shut') return (part === 'eyes_shut') === (pose.eyes === 'shut');
    if (part === 'mouth' || part === 'mouth_open') return (part === 'mouth_open') === (pose.mouth === 'open');
    return !hidden || pose.show?.includes(part);
  };
  return `<ellipse cx="${x + size * .15}" cy="${y + hop}" rx="${size * .62}" ry="${size * .15}" fill="url(#shade)"/>
    <g transform="translate(${x} ${y}) scale(${mirrored ? -k : k} ${k})">${figure.parts.filter(seen).map(p => `<g transform="${place(p)}">${sprite(`${name}_${p.name}`)}</g>`).join('')}</g>`;
}
const hill = (line, fill = 'url(#hill)') => `<path d="${line}V1300H100Z" fill="${fill}"/>`;
const flakes = (top, height) => many(26, () => `<circle cx="${138 + chance() * 804}" cy="${top + chance() * height}" r="${3 + chance() * 5}" fill="#fff" opacity=".9"/>`);
const confetti = (top, height) => many(46, i => {
  const x = 138 + chance() * 804, y = top + chance() * height, colour = ['#F0354A', '#FFC933', '#3E9BFF', '#63B931', '#B46CF0', '#FF8A1C'][i % 6];
  return `<rect x="${x}" y="${y}" width="${12 + chance() * 10}" height="${8 + chance() * 6}" rx="3" fill="${colour}" transform="rotate(${chance() * 90} ${x} ${y})"/>`;
});
const rays = (x, y) => many(16, i => {
  const at = a => `${x + Math.cos(a) * 900},${y + Math.sin(a) * 900}`, a = i * Math.PI / 8;
  return `<path d="M${x},${y}L${at(a)}L${at(a + Math.PI / 16)}Z" fill="#fff" opacity=".2"/>`;
});

/** Coordinates are those of a screen of 1080 x 1920, from which the window's picture is cut. */
const view = (top, height, body, sky = ['#4FB4F5', '#BFE8FF']) => `<svg xmlns="http://www.w3.org/2000/svg" width="804" height="${height}" viewBox="138 ${top} 804 ${height}"><defs>
  <image id="sheet" href="${WORK}/adventure-parts.png"/>
  <linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${sky[0]}"/><stop offset=".6" stop-color="${sky[1]}"/><stop offset="1" stop-color="#FFF3DC"/></linearGradient>
  <linearGradient id="hill" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fff"/><stop offset="1" stop-color="#C4DAF8"/></linearGradient>
  <radialGradient id="shade"><stop offset="0" stop-color="#3557AE" stop-opacity=".62"/><stop offset=".6" stop-color="#3557AE" stop-opacity=".34"/><stop offset="1" stop-color="#3F5FAE" stop-opacity="0"/></radialGradient></defs>
  <rect x="138" y="${top}" width="804" height="${height}" fill="url(#sky)"/>${rays(540, top + height * .4)}${body}</svg>`;

const VIEWS = {
  climb_start: () => view(510, 560, prop('peak_1', 300, 850, 118) + prop('peak_2', 800, 850, 124, true) + hill('M100,842Q330,782 560,826T1000,812')
    + '<path d="M492,846C470,900 660,920 600,980S420,1040 440,1090H760C770,1030 720,990 700,960S590,900 572,846Z" fill="#A6CAF8"/>'
    + prop('lodge_3', 560, 846, 92) + prop('fir_1', 230, 880, 92) + prop('fir_2', 322, 862, 80) + prop('fir_1', 856, 884, 100) + prop('fir_2', 768, 866, 78)
    + prop('airship', 330, 700, 60)
    + puppy(5, 250, 1012, 112, 'idle') + puppy(2, 826, 1016, 112, 'happy', true) + puppy(1, 388, 1040, 122, 'jump', false, 26) + puppy(4, 690, 1040, 122, 'jump', true, 26)
    + puppy(3, 540, 1056, 132, 'happy') + flakes(510, 400)),
  // Puppies and numbers move over it: templates/events/RollBack.
  climb_back: () => view(566, 500, prop('peak_2', 330, 800, 100) + prop('fir_1', 880, 700, 80) + prop('fir_2', 800, 724, 70)
    + hill('M100,786C260,752 420,772 560,784S860,690 1000,690', '#DCE9FC') + hill('M100,960C330,950 470,900 620,800S860,690 1000,690')
    + '<path d="M250,985C420,960 560,880 660,810S820,738 900,736" fill="none" stroke="#A6CAF8" stroke-width="70" stroke-linecap="round"/>'
    + prop('pointer_now', 812, 790, 104) + prop('pointer_done', 268, 1000, 112) + flakes(566, 300)),
  climb_top: () => view(530, 600, hill('M100,900Q400,850 1000,890') + prop('lodge_3', 540, 930, 128) + prop('fir_lit', 220, 960, 110) + prop('fir_lit', 862, 960, 110) + confetti(530, 420)
    + puppy(1, 232, 1078, 128, 'jump', false, 30) + puppy(4, 846, 1078, 128, 'jump', true, 30) + puppy(2, 372, 1104, 128, 'happy') + puppy(5, 706, 1104, 128, 'happy', true)
    + puppy(3, 540, 1045, 128, 'happy') + prop('gift_3', 540, 1130, 94), ['#FFB648', '#FFE39A']),
};
