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
