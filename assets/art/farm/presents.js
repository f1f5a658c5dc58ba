// What windows give: boxes whose lid comes off, and seed packets, whole and torn open. ui/goods.js puts the seals on.
const PRESENTS = {};
const present = (name, parts, rim, view = {}) => {
  PRESENTS[name] = () => ({ name, rim, px: 190, yaw: -24, pitch: 16, box: { x0: -1.4, y0: -0.7, x1: 1.4, y1: 2.2 }, parts, ...view });
  PRESENTS[name].steps = [0];
};
for (const [key, paper, ribbon, top, rim] of [
  ['sun', '#FFC02E', '#E8336E', '#FFD452', '#8A4A0C'],
  ['berry', '#F2467E', '#FFC933', '#FF6C9A', '#7A0F37'],
]) {
  const [, ...lid] = gift(0.56, 0.92, paper, ribbon, top);
  present(`gift_${key}_lid`, lid, rim);
  present(`gift_${key}_box`, given(0.56, 0.92, paper, ribbon, top).slice(0, 1), rim);
}
for (const [key, { b, d }] of Object.entries({
  red: { b: '#F0283F', d: '#7A0E22' },
  orange: { b: '#FF8A1C', d: '#96400A' },
  pink: { b: '#F04BB0', d: '#8C1464' },
  blue: { b: '#3E9BFF', d: '#1246A0' },
  green: { b: '#19AE74', d: '#085432' },
  purple: { b: '#7236F5', d: '#3C0E82' },
})) {
  const paper = '#FFF1D2', view = { px: 140, yaw: -16, pitch: 6 };
  const pouch = [B([0, 0.68, 0], [0.46, 0.68, 0.05], 0.045, paper), E([0, 0.54, 0], [0.44, 0.52, 0.17], paper, { k: 0.12 })];
  const bands = [P([0, 0.02, 0], [2, 0.2, 2], b, { s: 0.02 }), P([0, 1.24, 0], [2, 0.26, 2], b, { s: 0.02 })];
  const teeth = [...Array(8)].map((_, i) => B([-0.49 + i * 0.14, 1.36, 0], [0.05, 0.05, 0.4], 0.004, paper, { rot: [0, 0, 45], cut: 1, k: 0.01 }));
  const crimp = [C([-0.6, 1.2, 0.06], [0.6, 1.2, 0.06], 0.022, 0.022, d, { cut: 1, k: 0.02 }), ...teeth];
  present('packet_' + key, [{ name: 'packet', b: [...pouch, ...bands, ...crimp] }], d, view);
  const torn = [...Array(6)].map((_, i) => B([-0.5 + i * 0.2, 0.98 + (i % 2) * 0.05, 0], [0.13, 0.13, 0.5], 0.01, paper, { rot: [0, 0, 45], cut: 1, k: 0.01 }));
  present(`packet_${key}_torn`, [{ name: 'packet', b: [...pouch, bands[0], B([0, 1.3, 0], [0.8, 0.34, 0.6], 0.01, paper, { cut: 1, k: 0.01 }), ...torn] }], d, view);
}
const plank = (p, size, c) => B(p, size, 0.035, c, { k: 0.004 });
present(
  'crate',
  [
    {
      name: 'crate',
      b: [
        B([0, 0.46, 0], [0.74, 0.42, 0.5], 0.02, '#5E3418'),
        B([0, 0.8, 0], [0.68, 0.3, 0.44], 0.02, '#3E1F0E', { cut: 1, k: 0.004 }),
        ...[0.17, 0.46, 0.75].flatMap((y, i) => [plank([0, y, 0.52], [0.78, 0.125, 0.05], ['#E3A35E', '#F0B46E', '#E8AA64'][i]), plank([0.76, y, 0], [0.05, 0.125, 0.5], '#D4924E')]),
        ...[-0.68, 0.68].map(x => plank([x, 0.46, 0.58], [0.11, 0.46, 0.05], '#F8C888')),
        ...[-0.68, 0.68].flatMap(x => [0.14, 0.78].map(y => E([x, y, 0.635], [0.035, 0.035, 0.02], '#8C4A24', { k: 0.002 }))),
      ],
    },
  ],
  '#6E3617',
  { px: 120, yaw: -20, pitch: 0 },
);
// What animals are fed from, in close-ups; empty, the bank fills it. Each food looks like its chip.
const pail = full => [
  {
    name: 'pail',
    b: [
      K([0, 0.52, 0], 0.52, 0.5, 0.66, 0.05, '#3E9BFF'),
      O([0, 0.2, 0], 0.53, 0.03, '#3E9BFF', { k: 0.04 }),
      O([0, 1.02, 0], 0.66, 0.085, '#7CC6FF', { k: 0.01 }),
      K([0, 0.9, 0], 0.7, 0.5, 0.6, 0.02, '#2C76C8', { cut: 1, k: 0.01 }),
    ],
  },
  ...full.map(([x, y, z, lean, b, rim], i) => ({ name: 'food' + i, hold: 'pail', rim, seam: 0.3, at: [x, y, z], rot: [0, 0, lean], b })),
  {
    name: 'bail',
    hold: 'pail',
    rim: '#4A4668',
    seam: 0.3,
    rot: [0, 20, 0],
    b: [O([0, 0.88, 0], 0.8, 0.055, '#E6E4F4', { rot: [38, 0, 0] }), B([0, 1.68, 0], [2, 0.8, 2], 0.01, '#E6E4F4', { cut: 1, k: 0.01 }), ...[-0.78, 0.78].map(x => E([x, 0.88, 0], [0.08, 0.09, 0.09], '#FFC93A', { k: 0.01 }))],
  },
];
const apple = [
  E([0, 0, 0], [0.38, 0.35, 0.34], '#F0283F'),
  E([0, 0.36, 0.12], [0.1, 0.08, 0.3], '#B8142E', { cut: 1, k: 0.08 }),
  P([0.16, 0.1, 0.28], [0.13, 0.12, 0.16], '#FF8478', { s: 0.7 }),
  E([-0.12, 0.37, 0.06], [0.21, 0.11, 0.08], '#9ADE3C', { rot: [0, 0, -24], k: 0.006 }),
];
const carrot = [
  C([0, -0.7, 0], [0, 0, 0], 0.07, 0.27, '#FF9A2E'),
  ...[[-0.14, -0.02], [0.16, -0.2]].map(([x, y]) => C([x - 0.1, y, 0.26], [x + 0.1, y - 0.01, 0.26], 0.026, 0.026, '#E5740F', { k: 0.01 })),
  ...[[-0.17, 0.36], [0.17, 0.36], [0, 0.5]].map(([x, y], i) => E([x, y, 0.04 * i], [0.15, 0.16, 0.12], ['#8FD836', '#7CCB30', '#A4E64C'][i], { k: 0.012 })),
];
const clover = [
  ...[45, 135, 225, 315].flatMap(a => [-1, 1].map(q => {
    const at = (r, turn) => [r * Math.cos(rad(a + turn * q)), r * Math.sin(rad(a + turn * q)), 0];
    return C(at(0.08, 14), at(0.36, 15), 0.03, 0.125, '#46E09A', { k: q > 0 ? 0.03 : 0.004 });
  })),
  C([0, 0, -0.08], [0.03, -0.6, -0.1], 0.045, 0.045, '#1FA36A', { k: 0.01 }),
];
const look = { px: 138, yaw: 0 };
present('pail', pail([]), '#123E86', look);
for (const [food, b, rim, places] of [
  ['apple', apple, '#7A0E22', [[-0.36, 1.2, -0.14, 14], [0.36, 1.2, -0.14, -16], [0, 1.3, 0.14, 0]]],
  ['carrot', carrot, '#96400A', [[-0.4, 1.26, -0.1, 20], [0.4, 1.26, -0.1, -20], [0, 1.34, 0.16, 0]]],
  ['pea', clover, '#085432', [[-0.4, 1.34, -0.1, 18], [0.4, 1.34, -0.1, -18], [0, 1.46, 0.16, 0]]],
]) present('pail_' + food, pail(places.map(at => [...at, b, rim])), '#123E86', look);
// The bank fills this, too.
present('bath', [
  { name: 'feet', rim: '#8A4A0C', b: [-0.5, 0.5].map(x => C([x, 0.3, 0.2], [x * 1.2, 0.07, 0.26], 0.13, 0.1, '#FFC93A')) },
  { name: 'tap', rim: '#8A4A0C', b: [...chain([[0.98, 0.9, 0], [0.98, 1.66, 0], [0.84, 1.84, 0], [0.6, 1.8, 0], [0.54, 1.62, 0]], [0.075], '#FFC93A'), E([0.54, 1.56, 0], [0.17, 0.09, 0.17], '#FFD95C', { k: 0.02 })] },
  {
    name: 'bath',
    seam: 0.5,
    b: [
      E([0, 1.0, 0], [0.96, 0.88, 0.6], '#F1ECFF'),
      B([0, 1.6, 0], [2, 0.6, 2], 0.01, '#FFFFFF', { cut: 1, k: 0.01 }),
      E([0, 1.06, 0], [0.88, 0.76, 0.52], '#B9C6F0', { cut: 1, k: 0.01 }),
      ...[...Array(24)].map((_, i) => {
        const at = a => [Math.cos(rad(a)) * 0.96, 1, Math.sin(rad(a)) * 0.6];
        return C(at(i * 15), at(i * 15 + 15), 0.085, 0.085, '#FFFFFF', { k: 0.001 });
      }),
    ],
  },
], '#4A4C8E', look);
