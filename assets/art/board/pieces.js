// Every picture of the match-3 board. Each entry of SPRITES is one sprite:
// {atlas, name, w, h, body, px, py} with the pivot (px, py) in pixels from the top left (default: the middle),
// or {atlas, name, alias} for a second name of the same picture.
const SPRITES=[];
const add=(atlas,name,w,h,body,px=w/2,py=h/2)=>SPRITES.push({atlas,name,w,h,body,px,py});
const alias=(name,of,atlas='board')=>SPRITES.push({atlas,name,alias:of});
// A piece lies in a 128 px square centred on its 112 px cell; its drawing fills 0..100 units = 110 px.
const SH='filter="url(#ds)"';
const piece=(name,body,sh=SH)=>add('board',name,128,128,`<g transform="translate(9 8) scale(1.1)" ${sh}>${body}</g>`);

// night blue with a golden star stands for bonuses without a colour: gold alone is lost on the cream cells
COL.plain={l:'#9DB2F5',b:'#4358B8',d:'#1A2250'};
const emb=(k,s,x=50,y=50)=>img(k=='plain'?'star':'chip-'+k,x-s/2,y-s/2,s);
const ALL=[...KEYS,'plain'];
const grad=(id,c,x2=0,y2=1)=>`<linearGradient id="${id}" x1="0" y1="0" x2="${x2}" y2="${y2}">${c.map((v,i)=>`<stop offset="${i/(c.length-1)}" stop-color="${v}"/>`).join('')}</linearGradient>`;
const glow=(id,...c)=>`<radialGradient id="${id}">${c.map(([o,v,a=1])=>`<stop offset="${o}" stop-color="${v}" stop-opacity="${a}"/>`).join('')}</radialGradient>`;
const DEFS2=`<defs>${grad('g-plain',['#9DB2F5','#4358B8','#2F3F92'])}
<radialGradient id="r-plain" cx=".35" cy=".28" r=".8"><stop offset="0" stop-color="#9DB2F5"/><stop offset=".5" stop-color="#4358B8"/><stop offset="1" stop-color="#1A2250"/></radialGradient>
<linearGradient id="ice2" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#F2FDFF" stop-opacity=".35"/><stop offset=".45" stop-color="#7FDcFF" stop-opacity=".12"/><stop offset="1" stop-color="#2FA4F0" stop-opacity=".3"/></linearGradient>
${grad('steel',['#F4F8FF','#B9C6DE','#8796B8'])}${grad('plum',['#D35A9E','#8E2460'])}${grad('plumL',['#F08CC0','#C03E88'])}
${grad('comb',['#FFE27A','#F5A01C'])}${grad('glass',['#FFFFFF','#CBEBFA'])}
${grad('grass',['#C9F27A','#5FB52D'])}${grad('pad',['#A9E86B','#4FA63A'])}${grad('stonew',['#E4DFEE','#A59DBB'])}${grad('water',['#63C4F4','#3FA9E6'])}
${grad('soil',['#9A5A34','#5E2E18'])}${grad('white',['#FFFFFF','#D9D9D9'])}${grad('berryb',['#FF8FB2','#E42C69'])}
${glow('jelly',[.5,'#F2FFB8',.16],[1,'#A9DE24',.8])}${glow('hot',[0,'#FFFFFF'],[.5,'#FFF3A8'],[1,'#FFB52E'])}
<filter id="ss" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="1.2"/></filter></defs>`;

// ---- chips and bonuses
function bomb2(k){const c=COL[k];let d='';for(let i=0;i<24;i++){const a=i*Math.PI/12-Math.PI/2,r=i%2?37:49;d+=`${i?'L':'M'}${50+r*Math.cos(a)},${50+r*Math.sin(a)}`}
 return `<path d="${d}Z" fill="#8A4A0C" stroke="#8A4A0C" stroke-width="5" stroke-linejoin="round"/><path d="${d}Z" fill="url(#gold)" stroke="#FFE98A" stroke-width="1.5" stroke-linejoin="round"/>
 <circle cx="50" cy="50" r="36" fill="${c.d}"/><circle cx="50" cy="50" r="33" fill="url(#r-${k})"/><circle cx="50" cy="50" r="24" fill="url(#hot)" stroke="${c.d}" stroke-width="2.5"/>${emb(k,40)}
 <path d="M24,42C27,33 32,28 38,25" stroke="#fff" stroke-width="5" stroke-linecap="round" fill="none" opacity=".9"/>`}
const WING=seeker('red').split('</g>')[0].split('<g')[0];
const wings=(s=1,y=0)=>`<g transform="translate(${50-50*s} ${y}) scale(${s})">${WING}<g transform="matrix(-1 0 0 1 100 0)">${WING}</g></g>`;
const winged=k=>wings()+emb(k,68,50,60);
function seekerBox(k){const c=COL[k];return wings(1,-6)+`<path d="M20,48H80V86Q80,95 70,95H30Q20,95 20,86Z" fill="${c.d}" stroke="${c.d}" stroke-width="6" stroke-linejoin="round"/><path d="M22,48H78V85Q78,92 70,92H30Q22,92 22,85Z" fill="url(#g-${k})"/>
 <rect x="12" y="32" width="76" height="21" rx="7" fill="${c.d}"/><rect x="15.500" y="35" width="69" height="14.500" rx="4.500" fill="${c.b}"/><rect x="18" y="36.500" width="64" height="4.500" rx="2.200" fill="#fff" opacity=".75"/>
 <circle cx="50" cy="69" r="20.500" fill="url(#pearl)" stroke="${c.d}" stroke-width="2.500"/>${emb(k,35,50,69)}`}
const clock=(x,y,r)=>`<circle cx="${x-r*.62}" cy="${y-r*.85}" r="${r*.4}" fill="url(#gold)" stroke="#8A4A0C" stroke-width="2.5"/><circle cx="${x+r*.62}" cy="${y-r*.85}" r="${r*.4}" fill="url(#gold)" stroke="#8A4A0C" stroke-width="2.5"/><circle cx="${x}" cy="${y}" r="${r}" fill="#8A4A0C"/><circle cx="${x}" cy="${y}" r="${r-2.8}" fill="url(#gold)"/><circle cx="${x}" cy="${y}" r="${r-6.5}" fill="#FFFBEF" stroke="#B56B12" stroke-width="1.500"/>`;
// a line bonus that goes all four ways
const CROSS='M50,3L66,20H57V43H80V34L97,50L80,66V57H57V80H66L50,97L34,80H43V57H20V66L3,50L20,34V43H43V20H34Z';
const cross=k=>{const c=COL[k];return `<path d="${CROSS}" fill="${c.d}" stroke="${c.d}" stroke-width="9" stroke-linejoin="round"/><path d="${CROSS}" fill="url(#g-${k})" stroke="${c.b}" stroke-width="2" stroke-linejoin="round"/><path d="M41,17L50,8M8,49L17,41M83,41L91,49M41,83L50,92" stroke="#fff" stroke-width="5" stroke-linecap="round" opacity=".9"/><circle cx="50" cy="50" r="25.500" fill="${c.d}"/><circle cx="50" cy="50" r="22.500" fill="url(#pearl)"/>${emb(k,42)}`};
for(const k of KEYS){piece('chip_'+k,chip(k,92))}
for(const k of ALL){const fix=s=>k=='plain'?s.replace(/chip-plain/g,'star'):s;
 piece('line_h_'+k,fix(line(k,0)));piece('line_v_'+k,fix(line(k,1)));piece('area_'+k,fix(area(k)));piece('area2_'+k,bomb2(k));piece('seeker_'+k,winged(k));alias('area_combo_'+k,'area2_'+k)}
piece('line_cross_plain',cross('plain'));
for(const k of KEYS){piece('seeker_box_'+k,seekerBox(k));piece('trigger_'+k,emb(k,84,46,46)+clock(72,70,26))}
piece('color_bomb',pinwheel(),'');
add('board','seeker_wing_left',58,78,`<g transform="translate(3 -4) scale(1.1)">${WING}</g>`,52,52);
add('board','seeker_wing_right',58,78,`<g transform="matrix(-1.1 0 0 1.1 55 -4)">${WING}</g>`,6,52);
const glassB='M36,24H64V36Q86,44 86,66Q86,95 50,95Q14,95 14,66Q14,44 36,36Z';
piece('bottle',`<path d="${glassB}" fill="#2B6FA6" stroke="#2B6FA6" stroke-width="7" stroke-linejoin="round"/><path d="${glassB}" fill="url(#glass)"/><path d="M18,66Q18,48 38,40" stroke="#fff" stroke-width="5" fill="none" stroke-linecap="round"/>
 <rect x="31" y="19" width="38" height="9" rx="4.500" fill="#DDF3FC" stroke="#2B6FA6" stroke-width="3"/><path d="M38,19V8Q38,5 41,5H59Q62,5 62,8V19Z" fill="url(#wood)" stroke="#74401C" stroke-width="3" stroke-linejoin="round"/>`);
piece('bottle_fill',`<path d="M20,56Q20,52 24,49H76Q80,54 81,66Q81,90 50,90Q19,90 19,66Z" fill="url(#white)"/><path d="M24,49Q37,44 50,49T76,49Q50,57 24,49Z" fill="#fff"/><path d="M25,62Q26,74 34,81" stroke="#fff" stroke-width="5" fill="none" stroke-linecap="round"/>`,'');
for(const k of KEYS)add('board','bottle_label_'+k,56,56,`<circle cx="28" cy="28" r="26" fill="${COL[k].d}"/><circle cx="28" cy="28" r="23" fill="url(#pearl)"/>${img('chip-'+k,8,8,40)}`);
const ropeBind=`<path d="M6,60H94" stroke="#6E3617" stroke-width="14" stroke-linecap="round"/><path d="M6,60H94" stroke="#F2C477" stroke-width="9" stroke-linecap="round"/><path d="M6,60H94" stroke="#B9702F" stroke-width="9" stroke-dasharray="2 6"/><circle cx="50" cy="60" r="12" fill="#6E3617"/><circle cx="50" cy="60" r="9" fill="#F2C477"/><path d="M43,58q7,-6 14,0M43,64q7,-6 14,0" stroke="#B9702F" stroke-width="2.600" fill="none"/>`;
piece('moving_box',img('gift',3,3,94));piece('moving_box_2',img('gift',3,3,94)+ropeBind);
function sunDisc(t){let d='';for(let i=0;i<32;i++){const a=i*Math.PI/16,r=i%2?42:49;d+=`${i?'L':'M'}${50+r*Math.cos(a)},${50+r*Math.sin(a)}`}
 return `<path d="${d}Z" fill="#8C4A24" stroke="#8C4A24" stroke-width="4" stroke-linejoin="round"/><path d="${d}Z" fill="url(#gold)"/><circle cx="50" cy="50" r="37" fill="#8C4A24"/><circle cx="50" cy="50" r="34" fill="#FFF3C4"/><path d="M23,42Q28,26 44,21" stroke="#fff" stroke-width="5" fill="none" stroke-linecap="round"/>
 <text x="48.500" y="66" text-anchor="middle" font-family="Fredoka" font-weight="700" font-size="46" fill="#5A2E1A">${t}</text>`}
for(const n of [1,2,3,5])piece('moves_'+n,sunDisc('+'+n));
const coin=(x,y,r,b)=>`<circle cx="${x}" cy="${y+r*.1}" r="${r}" fill="#8A4A0C"/><circle cx="${x}" cy="${y-r*.02}" r="${r*.92}" fill="url(#gold)"/><circle cx="${x}" cy="${y-r*.02}" r="${r*.68}" fill="#FFB81E" stroke="#C97A0A" stroke-width="${r*.06}"/>${b}<path d="M${x-r*.72},${y-r*.2}Q${x-r*.6},${y-r*.62} ${x-r*.2},${y-r*.76}" stroke="#fff" stroke-width="${r*.11}" fill="none" stroke-linecap="round" opacity=".9"/>`;
const cloverMark=(x,y,s)=>{const l=[[-6,-6],[6,-6],[-6,6],[6,6]].map(([a,b])=>`<circle cx="${a}" cy="${b}" r="6.400"/>`).join('');return `<g transform="translate(${x} ${y-2*s}) scale(${s})"><g fill="#B56B12" stroke="#B56B12" stroke-width="3.500">${l}<path d="M0,4Q2,14 8,17" fill="none" stroke-width="7" stroke-linecap="round"/></g><path d="M0,4Q2,14 8,17" fill="none" stroke="#FFF0A0" stroke-width="3.500" stroke-linecap="round"/><g fill="#FFF0A0">${l}<rect x="-5" y="-5" width="10" height="10"/></g><path d="M-4,-4L4,4M4,-4L-4,4" stroke="#E9A21E" stroke-width="1.800" stroke-linecap="round"/></g>`};
piece('coin_cheap',coin(50,50,36,cloverMark(50,49,1.25)));
piece('coin_expensive',`<g>${[80,68,56].map(y=>`<ellipse cx="50" cy="${y+4}" rx="42" ry="17" fill="#8A4A0C"/><ellipse cx="50" cy="${y}" rx="39.500" ry="14.500" fill="url(#gold)"/>`).join('')}</g>`+coin(50,36,31,img('star',31,16,38)));
const shoe='M25,84C4,54 10,12 50,12C90,12 96,54 75,84';
piece('chip_horseshoe',`<g transform="translate(8 9) scale(.84)"><path d="${shoe}" fill="none" stroke="#3B466E" stroke-width="30" stroke-linecap="round"/><path d="${shoe}" fill="none" stroke="#7C8DB8" stroke-width="22.500" stroke-linecap="round"/><path d="${shoe}" fill="none" stroke="url(#steel)" stroke-width="17" stroke-linecap="round" transform="translate(-1.2 -1.8)"/><path d="M21,76C8,50 16,20 50,17" fill="none" stroke="#F4F8FF" stroke-width="6" stroke-linecap="round"/>${[[23,74],[18,52],[26,30],[50,21],[74,30],[82,52],[77,74]].map(([x,y])=>`<circle cx="${x}" cy="${y}" r="3.600" fill="#3B466E"/>`).join('')}</g>`);
piece('chip_secateurs',img('secateurs',4,4,92));piece('chip_honey',img('honeypot',4,4,92));
for(const n of ['bone','comb','maracas','ball','sponge','heart'])piece('resource_'+n,img(n,4,4,92));
piece('resource_star',img('teddy',4,4,92)); // a star would look like the winged one beside it, and like those that pay for the farm
for(const[r,k]of [['apple','red'],['chamomile','pink'],['carrot','orange'],['pea','green'],['blueberry','purple'],['drop','blue']])alias('resource_'+r,'chip_'+k);
alias('resource_secateurs','chip_secateurs');alias('resource_horseshoe','chip_horseshoe');
const downArrow=(x,y,s)=>`<g transform="translate(${x} ${y}) scale(${s})"><path d="M-8,-16H8V0H19L0,20L-19,0H-8Z" fill="#2C6613" stroke="#2C6613" stroke-width="8" stroke-linejoin="round"/><path d="M-8,-16H8V0H19L0,20L-19,0H-8Z" fill="url(#grass)"/><path d="M-4,-12V2" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".8"/></g>`;
add('board','drop_item_arrow',48,52,downArrow(24,24,.95));

// ---- layers over a chip
const cut=(s,c)=>s.slice(c.length);
// the outlines of what it holds stay free: its light lies in a corner, snow and cracks at the rim
const snow=d=>`<path d="${d}" fill="#F4FCFF" stroke="#8FD0F2" stroke-width="2.500" stroke-linejoin="round"/>`;
const iceN=n=>`<rect x="2" y="2" width="96" height="96" rx="18" fill="url(#ice2)" stroke="#3487C9" stroke-width="4"/><rect x="5" y="5" width="90" height="90" rx="15" fill="none" stroke="#fff" stroke-width="2.500" opacity=".7"/><path d="M10,25L25,10M10,36L16,30" stroke="#fff" stroke-width="4.500" stroke-linecap="round"/>`+
 (n<2?`<path d="M78,4L75,14L86,22L82,32M86,22L96,25" stroke="#fff" stroke-width="4" fill="none" stroke-linejoin="round"/>`:snow('M2,88Q18,81 29,90Q42,83 52,91Q66,84 77,91Q90,85 98,89Q95,98 82,98H18Q5,98 2,88Z'))+
 (n<3?'':snow('M2,17Q2,2 18,2H82Q98,2 98,17Q92,22 86,15Q80,10 75,16Q70,23 65,15Q58,10 52,15Q46,21 41,15Q34,10 29,16Q24,24 17,16Q10,12 2,17Z'));
for(const n of [1,2,3])piece('ice_'+n,iceN(n),'');
// always crossed: single slanted ropes in neighbouring cells would read as one long stick
const ropeN=n=>(n<2?'':rope('M10,11H90')+rope('M10,89H90'))+(n<3?'':rope('M11,10V90')+rope('M89,10V90'))+cut(ropes('red',2),chip('red',84));
for(const n of [1,2,3])piece('chain_'+n,ropeN(n));
// ivy that lets the chip be seen
function ivy(n){const V=d=>`<path d="${d}" fill="none" stroke="#1C4A1C" stroke-width="10" stroke-linecap="round"/><path d="${d}" fill="none" stroke="#7DBB45" stroke-width="5.500" stroke-linecap="round"/>`;
 let s=V('M10,90C4,60 4,34 12,12C36,4 62,6 88,10');if(n>1)s+=V('M12,90C38,97 66,96 90,90C97,62 96,36 90,12');
 const L=[[10,74,-40],[10,44,30],[14,16,-20],[42,9,40],[72,10,-25]];if(n>1)L.push([90,30,115],[92,60,60],[86,88,215],[56,94,160],[26,93,220]);
 return s+L.map(([x,y,a])=>leaf(x,y,17,a)).join('')}
piece('ivy_1',ivy(1));piece('ivy_2',ivy(2));
// gooseberry jelly, clear in the middle, so that a crop keeps its colour; as a goal it looks as on a cell, whatever lies behind it
function jelly(n,ground=''){const top=n>1?14:30,d=`M12,88Q8,86 9,76Q14,${top+22} 22,${top+8}Q26,${top} 36,${top}H64Q74,${top} 78,${top+8}Q86,${top+22} 91,76Q92,86 88,88Q82,95 76,88Q70,95 63,88Q56,95 50,88Q44,95 37,88Q30,95 24,88Q18,95 12,88Z`;
 return (ground&&`<path d="${d}" fill="${ground}"/>`)+`<path d="${d}" fill="url(#jelly)" stroke="#3F6B12" stroke-width="5" stroke-linejoin="round"/><path d="M20,70Q23,${top+26} 32,${top+12}" stroke="#fff" stroke-width="6" stroke-linecap="round" fill="none" opacity=".9"/><circle cx="74" cy="72" r="3.500" fill="#fff" opacity=".7"/><circle cx="68" cy="62" r="2.200" fill="#fff" opacity=".7"/>`+
 (n>2?`<path d="M26,24Q18,14 32,12Q34,2 50,4Q66,2 68,12Q82,14 74,24Q66,30 60,24Q50,32 40,24Q33,30 26,24Z" fill="#FFF8E6" stroke="#3F6B12" stroke-width="3"/>`+berry(50,8,7):'')}
for(const n of [1,2,3]){piece('jelly_'+n,jelly(n),'');piece('goal_jelly_'+n,jelly(n,'#FFF0CF'),'')}

// ---- blockers
const steelBits=`<path d="M4,20Q4,5 20,5H36L4,37ZM96,20Q96,5 80,5H64L96,37ZM4,80Q4,96 20,96H36L4,64ZM96,80Q96,96 80,96H64L96,64Z" fill="url(#steel)" stroke="#3B466E" stroke-width="3" stroke-linejoin="round"/>${[[15,16],[85,16],[15,85],[85,85]].map(([x,y])=>`<circle cx="${x}" cy="${y}" r="3.800" fill="#fff" stroke="#3B466E" stroke-width="2"/>`).join('')}`;
const boards=n=>n<4?crate(n):crate(3)+steelBits+(n>4?`<rect x="2" y="40" width="96" height="19" rx="5" fill="url(#steel)" stroke="#3B466E" stroke-width="3"/><rect x="38" y="32" width="24" height="35" rx="7" fill="url(#gold)" stroke="#8A4A0C" stroke-width="3"/><circle cx="50" cy="46" r="4.500" fill="#5A2E1A"/><path d="M50,46V57" stroke="#5A2E1A" stroke-width="4.500" stroke-linecap="round"/>`:'');
for(const n of [1,2,3,4,5])piece('boards_'+n,boards(n));
const moss=`<path d="M13,40Q12,10 38,7L66,5Q90,6 93,38Q86,48 80,40Q73,54 65,42Q57,52 50,42Q40,56 33,42Q24,52 13,40Z" fill="#6DB93A" stroke="#2F6E22" stroke-width="3" stroke-linejoin="round"/><path d="M24,24Q28,15 40,14M62,18h12" stroke="#C5F08A" stroke-width="4" fill="none" stroke-linecap="round"/>${[[36,28],[70,28]].map(([x,y])=>[0,72,144,216,288].map(a=>`<circle cx="${x+5*Math.cos(a/57.3)}" cy="${y+5*Math.sin(a/57.3)}" r="3.800" fill="#fff" stroke="#8AA0D8" stroke-width=".8"/>`).join('')+`<circle cx="${x}" cy="${y}" r="3" fill="#FFC933"/>`).join('')}`;
piece('stone_1',stone(1));piece('stone_2',stone(2));piece('stone_3',stone(2)+moss);
for(const n of [1,2,3])piece('bush_'+n,bramble(n));
// surprise box: a round window shows what is inside
function surprise(n){let s=`<rect x="6" y="22" width="88" height="74" rx="14" fill="#54143C"/><rect x="10" y="26" width="80" height="65" rx="10" fill="url(#plum)"/>`;
 s+=n<2?`<g transform="rotate(-9 10 26)"><rect x="2" y="10" width="96" height="22" rx="9" fill="#54143C"/><rect x="6" y="13" width="88" height="14.500" rx="6" fill="url(#plumL)"/></g>`:`<rect x="2" y="14" width="96" height="24" rx="9" fill="#54143C"/><rect x="6" y="17.500" width="88" height="16" rx="6" fill="url(#plumL)"/><rect x="10" y="19" width="80" height="4.500" rx="2" fill="#fff" opacity=".55"/>`;
 if(n>2)s+=`<rect x="14" y="16" width="13" height="77" fill="url(#gold)" stroke="#8A4A0C" stroke-width="2.500"/><rect x="73" y="16" width="13" height="77" fill="url(#gold)" stroke="#8A4A0C" stroke-width="2.500"/>`;
 if(n>1)s+=`<path d="M50,16C40,0 22,0 24,9C25,17 40,18 50,16ZM50,16C60,0 78,0 76,9C75,17 60,18 50,16Z" fill="url(#gold)" stroke="#8A4A0C" stroke-width="3" stroke-linejoin="round"/><circle cx="50" cy="16" r="5.500" fill="#FFE98A" stroke="#8A4A0C" stroke-width="2.500"/>`;
 return s+`<circle cx="50" cy="64" r="27" fill="#54143C"/><circle cx="50" cy="64" r="23.500" fill="url(#pearl)"/>`}
for(const n of [1,2,3])piece('surprise_box_'+n,surprise(n));
// colour box: base + white part to be tinted; the chip's picture goes on its plate
const chest=`M8,40Q8,12 34,10H66Q92,12 92,40V84Q92,94 82,94H18Q8,94 8,84Z`;
const colorBox=n=>`<path d="${chest}" fill="#5A2E1A" stroke="#5A2E1A" stroke-width="7" stroke-linejoin="round"/>`+(n>1?'':'')
piece('color_box',colorBox(1));
piece('color_box_tint',`<path d="${chest}" fill="url(#white)"/><path d="M8,45H92" stroke="#9A9A9A" stroke-width="5"/><path d="M17,36Q18,20 36,18" stroke="#fff" stroke-width="6" fill="none" stroke-linecap="round"/>`,'');
piece('color_box_plate',`<circle cx="50" cy="55" r="29" fill="#5A2E1A"/><circle cx="50" cy="55" r="25.500" fill="url(#pearl)"/>`,'');
piece('color_box_strap',`${[15,72].map(x=>`<rect x="${x}" y="8" width="13" height="87" rx="3" fill="url(#gold)" stroke="#5A2E1A" stroke-width="3"/><circle cx="${x+6.5}" cy="18" r="2.600" fill="#8A4A0C"/><circle cx="${x+6.5}" cy="85" r="2.600" fill="#8A4A0C"/>`).join('')}`,'');
// honeycomb
function comb(n){let s=`<path d="M6,24Q6,6 24,6H76Q94,6 94,24V74Q93,86 85,86Q78,86 77,78Q70,74 67,80V88Q65,97 57,97Q49,97 48,88V82Q40,76 37,84Q34,92 26,91Q6,90 6,74Z" fill="#A85A08" stroke="#A85A08" stroke-width="5" stroke-linejoin="round"/><path d="M6,24Q6,6 24,6H76Q94,6 94,24V74Q93,86 85,86Q78,86 77,78Q70,74 67,80V88Q65,97 57,97Q49,97 48,88V82Q40,76 37,84Q34,92 26,91Q6,90 6,74Z" fill="url(#comb)"/>`;
 const hex=(x,y,r,f)=>{let d='';for(let i=0;i<6;i++){const a=i*Math.PI/3+Math.PI/6;d+=`${i?'L':'M'}${x+r*Math.cos(a)},${y+r*Math.sin(a)}`}return `<path d="${d}Z" fill="${f}" stroke="#C97A0A" stroke-width="3" stroke-linejoin="round"/>`};
 const H=n>1?[[27,25],[50,25],[73,25],[38.5,45],[61.5,45],[27,65],[50,65],[73,65]]:[[38.5,30],[61.5,30],[50,50]];
 H.forEach(([x,y],i)=>s+=hex(x,y,11.5,i%3==1?'#FFF0A0':'#E88A12'));return s+`<path d="M14,34Q14,15 30,13" stroke="#fff" stroke-width="5" fill="none" stroke-linecap="round" opacity=".9"/>`}
piece('honey_1',comb(1));piece('honey_2',comb(2));
// toadstool: weak one is a bitten little button, strong one a family
piece('amanita_2',`<image href="img/mushroom.png" x="56" y="50" width="42" height="42"/><image href="img/mushroom.png" x="0" y="54" width="38" height="38"/>`+img('mushroom',9,0,82));
piece('amanita_1',`<g transform="translate(50 92) scale(1 .82) translate(-50 -92)">${img('mushroom',21,30,58)}</g><path d="M30,50l9,-7M34,58l9,-7" stroke="#fff" stroke-width="3" stroke-linecap="round" opacity="0"/>`+`<ellipse cx="50" cy="88" rx="34" ry="7" fill="#6E3617"/><ellipse cx="50" cy="86.500" rx="31" ry="5" fill="#A8683A"/><path d="M24,86q-6,-16 4,-22M76,86q7,-12 1,-20" stroke="#2C6613" stroke-width="6" stroke-linecap="round" fill="none"/><path d="M24,86q-6,-16 4,-22M76,86q7,-12 1,-20" stroke="#8FD04A" stroke-width="3" stroke-linecap="round" fill="none"/>`);
function grass(n){const B=[];const h=[0,34,52,74][n];for(let i=0;i<9;i++){const x=8+i*10.500;B.push([x,h*(.8+.25*((i*7%5)/4)),(i*5%7-3)*2.2])}
 const blade=(x,H,l,w)=>`M${x-w},97Q${x-w*.6},${97-H*.55} ${x+l},${97-H}Q${x+w*.9},${97-H*.5} ${x+w},97Z`;
 const d=B.map(([x,H,l])=>blade(x,H,l,7.500)).join('');return `<path d="${d}" fill="#2C6613" stroke="#2C6613" stroke-width="6" stroke-linejoin="round"/><path d="${d}" fill="url(#grass)"/>`+B.map(([x,H,l])=>`<path d="M${x-1},93Q${x},${97-H*.5} ${x+l},${97-H*.85}" stroke="#F0FFC0" stroke-width="1.800" fill="none" stroke-linecap="round" opacity=".7"/>`).join('')+
 (n>2?[[24,30],[70,24]].map(([x,y])=>[0,72,144,216,288].map(a=>`<circle cx="${x+8*Math.cos(a/57.3)}" cy="${y+8*Math.sin(a/57.3)}" r="6" fill="#fff" stroke="#5A5492" stroke-width="1.500"/>`).join('')+`<circle cx="${x}" cy="${y}" r="5" fill="#FFC933" stroke="#B56B12" stroke-width="1.500"/>`).join(''):'')}
for(const n of [1,2,3])piece('grass_'+n,grass(n));
const padPath=(r,cx=50,cy=50)=>`M${cx},${cy}L${cx+r*.62},${cy-r*.78}A${r},${r} 0 1 1 ${cx+r*.2},${cy-r*.98}Z`;
const pad=(r,cx=50,cy=50)=>`<path d="${padPath(r,cx,cy)}" fill="#1E5A24" stroke="#1E5A24" stroke-width="6" stroke-linejoin="round"/><path d="${padPath(r,cx,cy)}" fill="url(#pad)"/><path d="${[100,150,200,250,20].map(a=>`M${cx},${cy}L${cx+r*.75*Math.cos(a/57.3)},${cy+r*.75*Math.sin(a/57.3)}`).join('')}" stroke="#D2F59A" stroke-width="2.400" stroke-linecap="round" opacity=".75"/>`;
piece('lily_2',img('lotus',3,3,94));
piece('lily_1',pad(42)+`<path d="M50,18Q66,40 62,58Q58,70 50,70Q42,70 38,58Q34,40 50,18Z" fill="url(#g-pink)" stroke="#8C1464" stroke-width="4" stroke-linejoin="round"/><path d="M50,26Q40,46 46,66M50,26Q60,46 54,66" stroke="#8C1464" stroke-width="2.500" fill="none"/><path d="M42,44Q43,36 47,31" stroke="#fff" stroke-width="3.500" stroke-linecap="round" fill="none"/>`);

// ---- under the chip
// Straw mats, quiet enough for chips to lie on: loose, woven, bound with ropes.
const weave=(ground,straw,edge,step)=>{let s=`<rect x="3" y="3" width="94" height="94" rx="16" fill="${edge}"/><rect x="6" y="5" width="88" height="87" rx="13" fill="${ground}"/>`;
 for(let i=0;i<4;i++)for(let j=0;j<4;j++)if((i+2*j)%step==0)s+=`<path d="${(i+j)%2?`M${12+i*20},${17+j*20}h15M${12+i*20},${23+j*20}h15`:`M${16+i*20},${12+j*20}v15M${23+i*20},${12+j*20}v15`}" stroke="${straw}" stroke-width="3.400" stroke-linecap="round"/>`;
 // Ends of straw stick out: no mat of paper.
 const ends='M14,8l-7,-7M30,6l3,-7M70,6l-3,-7M88,9l7,-7M93,30l7,-3M93,70l7,4M86,90l8,8M66,92l3,7M32,92l-4,7M12,90l-8,8M7,68l-7,4M7,32l-7,-4';
 return `<path d="${ends}" stroke="${edge}" stroke-width="6" stroke-linecap="round"/>`+s+`<path d="${ends}" stroke="${ground}" stroke-width="3" stroke-linecap="round"/>`};
const hayN=n=>n<2?weave('#FFD95E','#EFB535','#B9781A',2):weave('#EFAF35','#CB8419','#7E4A0E',1)+(n<3?'':`<path d="M3,30H97M3,70H97" stroke="#6E3617" stroke-width="9"/><path d="M3,30H97M3,70H97" stroke="#F2C477" stroke-width="5"/><path d="M3,30H97M3,70H97" stroke="#B9702F" stroke-width="5" stroke-dasharray="2 5"/>`);
for(const n of [1,2,3])piece('hay_'+n,hayN(n),'');
for(const n of [1,2])piece('honey_tile_'+n,n>1?`<path d="M20,4H80Q97,6 96,24Q92,38 96,52Q99,68 94,82Q90,97 74,95Q60,92 48,96Q32,99 18,95Q2,92 5,76Q9,60 4,46Q1,30 5,18Q8,5 20,4Z" fill="url(#comb)" stroke="#C07A10" stroke-width="4"/><path d="M16,30Q15,16 30,15" stroke="#fff" stroke-width="6" fill="none" stroke-linecap="round"/><circle cx="74" cy="76" r="6" fill="#FFF0A0"/><circle cx="62" cy="82" r="3.500" fill="#FFF0A0"/>`
 :`<path d="M30,14Q52,6 58,20Q62,34 76,34Q92,38 86,54Q78,66 84,78Q82,92 66,86Q54,78 42,86Q24,92 20,76Q20,62 12,52Q8,36 22,34Q24,22 30,14Z" fill="url(#comb)" stroke="#C07A10" stroke-width="4"/><path d="M26,44Q26,36 34,32" stroke="#fff" stroke-width="5" fill="none" stroke-linecap="round"/>`,'');
// cells with the wood between them; the field's corner is finished by the outline
const cell=(top,face)=>`<rect width="112" height="112" fill="#B9793F"/><rect x="2" y="2" width="108" height="108" rx="17" fill="${top}"/><rect x="2" y="7" width="108" height="103" rx="16" fill="${face}"/>`;
add('board','cell_light',112,112,cell('#E2BC82','#FFF0CF'));add('board','cell_dark',112,112,cell('#D9AE70','#F9E2B4'));
