// Atlas "care": what stands beside an animal that is cared for, 120 pixels a unit. The pivot is its foot.
const vessel = (name, body) => sprite('care', name, { w: 260, h: 300, trim: true, pivotX: .5, pivotY: .05, body: svg(260, 300, body) });
for (const food of ['apple', 'carrot', 'pea']) vessel('bucket_' + food, pic('pail_' + food, -5, 2, 270));
vessel('basket', stand('garden-basket', 130, 280, 246));
// What the player takes things from: a cream dish in a ring of sunlight. Its middle is the sprite's.
sprite('care', 'dish', { w: 332, h: 332, body: `<div style="position:absolute;left:36px;top:30px;width:260px;height:260px;border-radius:50%;background:linear-gradient(#FFFCF2,#FFE3AE);
  box-shadow:inset 0 7px 0 #fff,inset 0 -10px 0 #F0C98A,0 0 0 8px #8C4A24,0 0 0 20px #FFC933,0 0 0 25px #B56A12,0 11px 0 25px #8A4A0C"></div>` });
