// Atlas "care": what stands beside an animal that is cared for, 120 pixels a unit. The pivot is its foot.
const inBucket = (image, x, y, size, turn) => `<g transform="translate(${x} ${y}) rotate(${turn})">${pic(image, -size / 2, -size / 2, size)}</g>`;
const vessel = (name, body) => sprite('care', name, { w: 260, h: 300, trim: true, pivotX: .5, pivotY: .05, body: svg(260, 300, body) });
for (const [food, image, turn] of [['apple', 'chip-red', 0], ['carrot', 'chip-orange', -45], ['pea', 'chip-green', 0]])
  vessel('bucket_' + food, inBucket(image, 72, 92, 112, turn - 18) + inBucket(image, 188, 88, 112, turn + 24) + inBucket(image, 130, 70, 122, turn + 4) + pic('bucket', 10, 56, 240));
vessel('basket', pic('basket', 10, 56, 240));
// What the player takes things from: a cream dish in a ring of sunlight. Its middle is the sprite's.
sprite('care', 'dish', { w: 332, h: 332, body: `<div style="position:absolute;left:36px;top:30px;width:260px;height:260px;border-radius:50%;background:linear-gradient(#FFFCF2,#FFE3AE);
  box-shadow:inset 0 7px 0 #fff,inset 0 -10px 0 #F0C98A,0 0 0 8px #8C4A24,0 0 0 20px #FFC933,0 0 0 25px #B56A12,0 11px 0 25px #8A4A0C"></div>` });
