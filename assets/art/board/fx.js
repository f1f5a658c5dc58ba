// Light, particles and trails. Light is drawn for additive blending; "white" things are made to be tinted.
const fx=(name,w,h,body,px,py)=>add('fx',name,w,h,body,px,py);
const XDEF=`<defs>${glow('soft1',[0,'#fff'],[.25,'#fff',.72],[.55,'#fff',.26],[1,'#fff',0])}
${glow('core',[0,'#fff'],[.22,'#FFFBD0'],[.45,'#FFF3A8',.95],[.68,'#FFB52E',.55],[1,'#FF7A2E',0])}
${glow('ringl',[.68,'#fff',0],[.82,'#fff',.5],[.9,'#fff'],[.95,'#FFE98A',.6],[1,'#FFB52E',0])}
${glow('puff',[0,'#fff'],[.6,'#fff',.85],[1,'#fff',0])}
<linearGradient id="beam" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FF7A1C" stop-opacity="0"/><stop offset=".26" stop-color="#FFB52E" stop-opacity=".7"/><stop offset=".41" stop-color="#FFF3A8"/><stop offset=".5" stop-color="#fff"/><stop offset=".59" stop-color="#FFF3A8"/><stop offset=".74" stop-color="#FFB52E" stop-opacity=".7"/><stop offset="1" stop-color="#FF7A1C" stop-opacity="0"/></linearGradient>
<linearGradient id="beamw" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fff" stop-opacity="0"/><stop offset=".35" stop-color="#fff" stop-opacity=".5"/><stop offset=".5" stop-color="#fff"/><stop offset=".65" stop-color="#fff" stop-opacity=".5"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>
<linearGradient id="tail" x1="0" y1="0" x2="1" y2="0"><stop offset="0" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#fff"/></linearGradient>
${grad('shardw',['#FFFFFF','#D6D6D6'])}${grad('icel',['#FFFFFF','#A6E2FF'])}${grad('honeyl',['#FFE27A','#F5A01C'])}${grad('dropl',['#D8F6FF','#4DB8F0'])}</defs>`;
fx('glow',256,256,`<circle cx="128" cy="128" r="128" fill="url(#soft1)"/>`);
fx('core',320,320,`<circle cx="160" cy="160" r="160" fill="url(#core)"/>`);
fx('ring',384,384,`<circle cx="192" cy="192" r="192" fill="url(#ringl)"/>`);
fx('puff',96,96,`<circle cx="48" cy="48" r="48" fill="url(#puff)"/>`);
// 26 rays, long and short by turns
{let s='';const N=26,v=[1,.6,.8,.55,.92,.66,.74,.58];for(let i=0;i<N;i++){const a=(i+.16*((i*5)%3-1))*2*Math.PI/N,l=250*v[i%8],w=5+(i*7)%6,c=Math.cos(a),n=Math.sin(a);
 s+=`<path d="M${256+c*40-n*w},${256+n*40+c*w}L${256+c*l},${256+n*l}L${256+c*40+n*w},${256+n*40-c*w}Z" fill="${i%3?'#FFF6C0':'#fff'}"/>`}fx('burst',512,512,s)}
{let s='';for(let i=0;i<12;i++){const a=i*Math.PI/6,b=a+Math.PI/12;s+=`M256,256L${256+254*Math.cos(a)},${256+254*Math.sin(a)}L${256+254*Math.cos(b)},${256+254*Math.sin(b)}Z`}
 fx('sunrays',512,512,`<mask id="srm" maskUnits="userSpaceOnUse" x="0" y="0" width="512" height="512"><circle cx="256" cy="256" r="254" fill="url(#soft1)"/></mask><path d="${s}" fill="#fff" mask="url(#srm)"/>`)}
fx('beam',64,146,`<rect width="64" height="146" fill="url(#beam)"/>`);fx('beam_white',64,64,`<rect width="64" height="64" fill="url(#beamw)"/>`);
fx('streak',160,12,`<path d="M2,6Q100,2 152,2Q158,6 152,10Q100,10 2,6Z" fill="#fff"/>`);
fx('trail',256,48,`<path d="M2,24L230,3Q252,7 252,24Q252,41 230,45Z" fill="url(#tail)"/>`,256,24);
const AH='M58,38L14,2L20,26L2,24V52L20,50L14,74Z';
for(const k of ALL)fx('arrowhead_'+k,112,112,`<g transform="translate(12 12) scale(1.35 1.16)"><path d="${AH}" fill="${COL[k].d}" stroke="${COL[k].d}" stroke-width="13" stroke-linejoin="round"/><path d="${AH}" fill="url(#g-${k})" stroke="#fff" stroke-width="4.500" stroke-linejoin="round"/></g>`);
fx('sparkle',80,80,sparkle(40,40,38));fx('sparkle_gold',80,80,sparkle(40,40,38,'#FFB52E')+sparkle(40,40,30,'#FFF3A8')+sparkle(40,40,18));
fx('dot',24,24,`<circle cx="12" cy="12" r="11" fill="#fff"/>`);
fx('flare',256,64,`<ellipse cx="128" cy="32" rx="128" ry="7" fill="url(#soft1)"/><ellipse cx="128" cy="32" rx="40" ry="32" fill="url(#soft1)"/>`);
// juicy shards: one light spot, dark rim
const SHARD=['M-13,3Q-12,-11 3,-13Q14,-10 12,4Q6,14 -6,12Z','M-14,-2Q-6,-14 6,-10Q16,-4 13,4Q2,2 -4,10Q-12,10 -14,-2Z','M0,-15Q10,-4 11,4Q10,14 0,14Q-10,14 -11,4Q-10,-4 0,-15Z'];
const shardA=(d,f,r,l='#fff')=>`<g transform="translate(20 20)"><path d="${d}" fill="${f}" stroke="${r}" stroke-width="3.600" stroke-linejoin="round"/><circle cx="-3.500" cy="-3" r="3" fill="${l}" opacity=".92"/></g>`;
SHARD.forEach((d,i)=>{for(const k of KEYS)fx(`shard_${k}_${i+1}`,40,40,shardA(d,`url(#g-${k})`,COL[k].d));fx('shard_white_'+(i+1),40,40,shardA(d,'url(#shardw)','#8C8C8C'))});
fx('leaf_1',52,36,leaf(5,18,34,0));fx('leaf_2',52,36,leaf(5,18,34,0,'#B4E86C'));fx('leaf_3',52,36,leaf(5,18,34,0,'#FFC24A').replace(/#1C5A20/g,'#8A4A0C').replace(/#C9F08A/g,'#FFF0A0'));
const bit=(name,w,h,d,f,r,hi)=>fx(name,w,h,`<path d="${d}" fill="${f}" stroke="${r}" stroke-width="3.600" stroke-linejoin="round"/><path d="${hi}" stroke="#fff" stroke-width="2.800" stroke-linecap="round" fill="none" opacity=".75"/>`);
bit('splinter_1',60,28,'M4,9L44,4L56,13L46,23L7,21Z','url(#wood2)','#74401C','M12,13L40,9');bit('splinter_2',48,24,'M4,12L18,4L44,9L38,19L10,20Z','url(#wood)','#74401C','M16,10L34,11');bit('splinter_3',36,30,'M5,6L28,4L32,16L20,26L6,20Z','url(#wood2)','#74401C','M11,11L23,10');
bit('rock_1',44,40,'M6,16L18,4L36,8L40,26L26,36L8,30Z','url(#stonew)','#4C4560','M13,16L20,10');bit('rock_2',34,30,'M5,10L20,4L30,14L24,26L8,24Z','url(#stonew)','#4C4560','M11,12L18,9');bit('rock_3',28,26,'M4,14L14,4L24,10L20,22L8,22Z','url(#stonew)','#4C4560','M10,13L14,9');
bit('ice_bit_1',36,52,'M18,3L32,20L22,48L6,30Z','url(#icel)','#3487C9','M14,28L18,12');bit('ice_bit_2',40,34,'M4,14L24,4L36,18L16,30Z','url(#icel)','#3487C9','M12,15L22,10');bit('ice_bit_3',28,30,'M14,3L25,14L16,27L4,16Z','url(#icel)','#3487C9','M10,15L14,9');
bit('honey_bit_1',32,42,'M16,3Q28,20 28,28Q27,39 16,39Q5,39 4,28Q4,20 16,3Z','url(#honeyl)','#A85A08','M10,28Q10,22 14,17');bit('honey_bit_2',34,34,'M17,4L29,10V24L17,30L5,24V10Z','url(#honeyl)','#A85A08','M11,19V13L17,10');
bit('splash_1',32,44,'M16,3Q28,20 28,29Q27,40 16,40Q5,40 4,29Q4,20 16,3Z','url(#dropl)','#1F6FA8','M10,29Q10,23 14,18');bit('splash_2',24,24,'M12,3Q21,4 21,12Q20,21 12,21Q3,20 3,12Q4,4 12,3Z','url(#dropl)','#1F6FA8','M8,12Q8,8 11,7');
bit('straw_1',52,20,'M4,12L46,4L48,10L6,17Z','#FFD861','#B57A14','M12,12L36,8');bit('straw_2',40,22,'M4,5Q22,4 36,14L33,18Q20,10 4,11Z','#FFE58A','#B57A14','M10,8L20,9');
bit('soil_1',40,34,'M5,18Q6,6 18,5Q32,4 35,16Q35,28 20,29Q7,29 5,18Z','url(#soil)','#3A1808','M12,14Q15,10 20,10');bit('soil_2',26,24,'M4,12Q5,4 13,4Q22,5 22,13Q20,20 12,20Q4,19 4,12Z','url(#soil)','#3A1808','M9,11L13,8');
bit('petal_1',36,28,'M4,14Q12,2 26,5Q34,12 30,20Q18,27 4,14Z','url(#g-pink)','#8C1464','M13,12Q18,8 24,10');bit('petal_2',36,28,'M4,14Q12,2 26,5Q34,12 30,20Q18,27 4,14Z','#FFF8FF','#7A78B8','M13,12Q18,8 24,10');
bit('jelly_bit',34,32,'M6,8Q8,4 14,4H22Q28,5 29,10L30,22Q28,28 20,28H12Q5,27 4,21Z','#C2EA4A','#3F6B12','M10,16V11L15,9');
const cloud=(c,r,o)=>`<g opacity="${o}"><path d="M22,72Q6,70 8,56Q8,44 22,44Q22,24 44,24Q56,10 74,20Q94,18 98,38Q116,42 112,58Q110,72 94,72Z" fill="${r}" stroke="${r}" stroke-width="8" stroke-linejoin="round"/><path d="M22,72Q6,70 8,56Q8,44 22,44Q22,24 44,24Q56,10 74,20Q94,18 98,38Q116,42 112,58Q110,72 94,72Z" fill="${c}"/><path d="M22,54Q24,48 32,48M46,36Q50,28 60,28" stroke="#fff" stroke-width="6" stroke-linecap="round" fill="none"/></g>`;
fx('dust',120,88,cloud('#FFE9C4','#C99A62',1));fx('smoke',120,88,cloud('#F4F1FA','#A7A0C4',1));
fx('wind',256,72,`<path d="M9,40H176Q206,40 206,20Q204,6 190,8Q178,12 184,22M40,56H214Q238,58 236,44" fill="none" stroke="#8FC4E8" stroke-width="13" stroke-linecap="round" opacity=".8"/><path d="M9,40H176Q206,40 206,20Q204,6 190,8Q178,12 184,22M40,56H214Q238,58 236,44" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round"/>`);
const feather=`<path d="M6,50Q10,22 34,8Q50,0 58,6Q60,26 44,42Q28,54 12,52Z" fill="url(#feather)" stroke="#3D4F8C" stroke-width="3.600" stroke-linejoin="round"/><path d="M4,58Q22,34 50,12M22,38L20,26M32,29L32,16M26,34L38,36M36,25L48,26" fill="none" stroke="#7F97D0" stroke-width="2.800" stroke-linecap="round"/>`;
fx('feather',64,62,feather);
fx('heart',64,64,img('heart',2,2,60));fx('star',64,64,img('star',2,2,60));
KEYS.forEach((k,i)=>{const c=COL[k];fx('confetti_'+k,36,28,i%2?`<path d="M5,8Q12,2 18,9T31,9L31,19Q24,25 18,18T5,18Z" fill="${c.b}" stroke="${c.d}" stroke-width="2.600" stroke-linejoin="round"/><path d="M9,9Q13,7 16,11" stroke="#fff" stroke-width="2.500" fill="none" stroke-linecap="round" opacity=".8"/>`:`<path d="M6,7L29,4L31,20L8,24Z" fill="${c.b}" stroke="${c.d}" stroke-width="2.600" stroke-linejoin="round"/><path d="M10,10L20,8.500" stroke="#fff" stroke-width="2.500" stroke-linecap="round" opacity=".8"/>`)});
