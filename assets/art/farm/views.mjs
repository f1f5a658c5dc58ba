// Makes the pictures of views.js: views.mjs WORK_FOLDER PICTURES_FOLDER, after `render.mjs WORK_FOLDER snow`.
import { dirname, resolve } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

const { chromium } = await import(pathToFileURL(resolve(process.env.ART_WORK, 'node_modules/playwright-core/index.mjs')));
const here = dirname(fileURLToPath(import.meta.url)), [work, pictures] = process.argv.slice(2);
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium', args: ['--no-sandbox', '--force-color-profile=srgb', '--allow-file-access-from-files'] });
const page = await browser.newPage({ viewport: { width: 804, height: 640 } });
page.on('pageerror', e => { console.error(e); process.exitCode = 1; });
await page.goto(pathToFileURL(resolve(here, 'views.html')) + '?' + encodeURIComponent(pathToFileURL(resolve(work))));
for (const name of await page.evaluate(() => Object.keys(VIEWS))) {
  await page.evaluate(async n => {
    document.body.innerHTML = VIEWS[n]();
    const sheet = new Image();
    sheet.src = `${WORK}/adventure-parts.png`;
    await sheet.decode();
    await new Promise(done => requestAnimationFrame(() => requestAnimationFrame(done)));
  }, name);
  await page.locator('svg').first().screenshot({ path: resolve(pictures, name + '.jpg'), type: 'jpeg', quality: 90 });
}
await browser.close();
