// Sprites: a name, the size of its box and what stands in it.
const ATLASES = {};
/** o: w, h, body, and what the game reads: pivotX, pivotY, left, bottom, right, top (nine-slice borders). */
const sprite = (atlas, name, o) => (ATLASES[atlas] ??= []).push({ name, ...o });
/** Puts all sprites of an atlas on the stage in rows, far enough apart that nothing runs over. */
function layOut(list) {
  let x = 8, y = 8, row = 0, html = '';
  const placed = [...list].sort((a, b) => b.h - a.h || (a.name < b.name ? -1 : 1)).map(({ body, ...s }) => {
    if (x + s.w > 2590) { x = 8; y += row + 8; row = 0; }
    html += `<div class="sprite" style="left:${x}px;top:${y}px;width:${s.w}px;height:${s.h}px;overflow:hidden">${body}</div>`;
    const at = { ...s, x, y };
    x += s.w + 8; row = Math.max(row, s.h);
    return at;
  });
  stage.innerHTML = html;
  return placed;
}
