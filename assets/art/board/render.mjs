// Draws the sprites of pieces.js and fx.js in headless Chromium and packs them into atlases.
// render.mjs BUILD_FOLDER: leaves NAME.raw.png and NAME.json there; finish.py makes the atlas of them.
import fs from 'node:fs';
import path from 'node:path';
import {pathToFileURL,fileURLToPath} from 'node:url';
const {chromium}=await import(pathToFileURL(path.join(process.env.ART_WORK,'node_modules/playwright-core/index.mjs')).href);
const out=path.resolve(process.argv[2]),here=path.dirname(fileURLToPath(import.meta.url)),PAD=4,SIZE=2048;
const scripts=['kit.js','pieces.js','field.js','fx.js'].filter(f=>fs.existsSync(path.join(here,f)));
const fonts=pathToFileURL(path.join(here,'../../resources/fonts')).href;
fs.writeFileSync(path.join(out,'page.html'),`<!doctype html><meta charset="utf-8"><style>@font-face{font-family:Fredoka;font-weight:700;src:url(${fonts}/Fredoka_700Bold.ttf)}
html,body{margin:0;background:transparent}svg{display:block}</style><body><p style="font:700 9px Fredoka;position:absolute;opacity:0">0</p>${scripts.map(f=>`<script src="${pathToFileURL(path.join(here,f)).href}"></script>`).join('')}`);
const browser=await chromium.launch({executablePath:process.env.CHROMIUM||'/usr/bin/chromium',args:['--no-sandbox','--allow-file-access-from-files','--force-color-profile=srgb','--disable-lcd-text','--disable-gpu']});
const page=await browser.newPage({viewport:{width:SIZE,height:SIZE}});
page.on('pageerror',e=>{console.error(String(e));process.exit(1)});
await page.goto(pathToFileURL(path.join(out,'page.html')).href);
const sprites=await page.evaluate(()=>SPRITES.map(({body,...s})=>s));
const seen=new Set();
for(const s of sprites){const k=s.atlas+'/'+s.name;if(seen.has(k))throw Error('two sprites are named '+k);seen.add(k)}
for(const atlas of new Set(sprites.map(s=>s.atlas))){
 // shelves, tallest first
 const own=sprites.filter(s=>s.atlas==atlas&&!s.alias).sort((a,b)=>b.h-a.h||b.w-a.w||(a.name<b.name?-1:1));
 let x=0,y=0,row=0;
 for(const s of own){const w=s.w+2*PAD,h=s.h+2*PAD;if(x+w>SIZE){x=0;y+=row;row=0}s.x=x+PAD;s.y=y+PAD;x+=w;row=Math.max(row,h)}
 const height=Math.ceil((y+row)/64)*64;
 if(height>SIZE)throw Error(`atlas ${atlas} is ${height} high`);
 await page.evaluate(({atlas,pos,w,h})=>{document.querySelectorAll('svg').forEach(e=>e.remove());const by=Object.fromEntries(SPRITES.filter(s=>s.atlas==atlas).map(s=>[s.name,s]));
  document.body.insertAdjacentHTML('beforeend',`<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}">${DEFS}${DEFS2}${FDEF}${XDEF}${pos.map(([n,x,y])=>{const s=by[n];return `<svg x="${x}" y="${y}" width="${s.w}" height="${s.h}" overflow="hidden">${s.body}</svg>`}).join('')}</svg>`);
  return Promise.all([document.fonts.ready,...[...document.querySelectorAll('image')].map(i=>i.decode())])},{atlas,pos:own.map(s=>[s.name,s.x,s.y]),w:SIZE,h:height});
 await page.waitForTimeout(200);
 await page.screenshot({path:path.join(out,atlas+'.raw.png'),omitBackground:true,clip:{x:0,y:0,width:SIZE,height}});
 const by=Object.fromEntries(own.map(s=>[s.name,s])),round=v=>+v.toFixed(4);
 const list=sprites.filter(s=>s.atlas==atlas).map(s=>{const o=s.alias?by[s.alias]:s;if(!o)throw Error(`${s.name} is another name of ${s.alias}, which is missing`);
  const r={name:s.name,x:o.x,y:o.y,w:o.w,h:o.h},px=round(o.px/o.w),py=round(1-o.py/o.h);if(px!=.5)r.pivotX=px;if(py!=.5)r.pivotY=py;Object.assign(r,o.nine||{});return r}).sort((a,b)=>a.name<b.name?-1:1);
 fs.writeFileSync(path.join(out,atlas+'.json'),'{"sprites":[\n'+list.map(s=>JSON.stringify(s)).join(',\n')+'\n]}\n');
 console.log(`${atlas}: ${own.length} pictures, ${list.length} names, ${SIZE} x ${height}`);
}
await browser.close();
