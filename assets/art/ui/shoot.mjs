// Draws what the page defines in a headless browser: the large pictures as they are, the sprites on sheets for pack.py.
// shoot.mjs WORK_FOLDER [START OF A NAME]
import { writeFileSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

const { chromium } = await import(pathToFileURL(resolve(process.env.ART_WORK, 'node_modules/playwright-core/index.mjs')));
const here = dirname(fileURLToPath(import.meta.url)), [out, only = ''] = process.argv.slice(2);
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium', args: ['--no-sandbox', '--disable-gpu', '--disable-lcd-text', '--force-color-profile=srgb'] });
const page = await browser.newPage({ viewport: { width: 2600, height: 2560 } });
page.on('pageerror', e => { console.error(e); process.exitCode = 1; });
page.on('requestfailed', r => { console.error('missing', r.url()); process.exitCode = 1; });
await page.goto(pathToFileURL(resolve(here, 'art.html')) + '?' + encodeURIComponent(pathToFileURL(resolve(out, 'img'))));

const settled = () => page.evaluate(async () => {
  await document.fonts.ready;
  await Promise.all([...document.images].map(i => i.decode()));
  await new Promise(r => requestAnimationFrame(() => requestAnimationFrame(r)));
});
for (const name of await page.evaluate(() => Object.keys(PICTURES))) {
  if (!name.startsWith(only)) continue;
  const { w, h } = await page.evaluate(n => { const p = PICTURES[n](); stage.innerHTML = p.body; return { w: p.w, h: p.h }; }, name);
  await settled();
  await page.screenshot({ path: resolve(out, name.replace('.jpg', '.png')), omitBackground: true, clip: { x: 0, y: 0, width: w, height: h } });
}
for (const name of await page.evaluate(() => Object.keys(ATLASES))) {
  if (!name.startsWith(only)) continue;
  const sprites = await page.evaluate(n => layOut(ATLASES[n]), name);
  await settled();
  const height = Math.max(...sprites.map(s => s.y + s.h)) + 8;
  await page.setViewportSize({ width: 2600, height });
  await page.screenshot({ path: resolve(out, name + '-sheet.png'), omitBackground: true, clip: { x: 0, y: 0, width: 2600, height } });
  writeFileSync(resolve(out, name + '-sheet.json'), JSON.stringify(sprites));
}
await browser.close();
