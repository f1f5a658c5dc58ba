// Atlas "birds": the small birds of the farm, clay models of ../farm/garden.js, each with its near wing apart. 120 pixels a unit.
for (const name of ['blue', 'robin', 'yellow']) {
  sprite('birds', name, { w: 124, h: 112, trim: true, pivotX: 64 / 124, pivotY: 6 / 112, body: svg(124, 112, pic('garden-bird_' + name, -2, -19, 128)) });
  // Its joint is at the shoulder.
  sprite('birds', name + '_wing', { w: 74, h: 48, trim: true, pivotX: 58 / 74, pivotY: 30 / 48, body: svg(74, 48, pic(`garden-bird_${name}_wing`, 1, -26, 70)) });
}
