'use strict';

// A lamp turns its four neighbours with it. The board is mended when all of them glow.
const words = {
  en: { rule: 'A lamp turns its neighbours too. Light them all!', buy: 'Skip: {0}', ad: 'Watch an ad', free: 'Skip' },
  vi: { rule: 'Bật một đèn, các đèn bên cạnh cũng đổi. Thắp sáng tất cả!', buy: 'Bỏ qua: {0}', ad: 'Xem quảng cáo', free: 'Bỏ qua' },
};
const $ = id => document.getElementById(id);
let init, size, lit, paused = false, over = false;

/**
 * Stamps each message with the session. Before init arrives the session is undefined, and
 * JSON.stringify leaves it out.
 */
const post = (action, data = {}) => window.miniPost(action, JSON.stringify({ session: init?.session, ...data }));

/**
 * Lists the cells that a press on this one turns, itself included. Checking the column keeps a
 * lamp at the right edge from reaching into the next row: with size 3, cell 2 gives 2, 1 and 5,
 * but not 3.
 */
function neighbours(cell) {
  const x = cell % size, y = Math.floor(cell / size);
  return [[x, y], [x - 1, y], [x + 1, y], [x, y - 1], [x, y + 1]]
    .filter(([a, b]) => a >= 0 && b >= 0 && a < size && b < size).map(([a, b]) => b * size + a);
}

function press(cell) {
  if (paused || over) return;
  neighbours(cell).forEach(at => lit[at] = !lit[at]);
  post('sfx', { name: 'tap' });
  post('buzz', { ms: 12 });
  draw();
  if (lit.every(Boolean)) win('fixed');
}

function win(result) {
  // Set at once, so that presses, buying and ads are refused during the 700 ms before 'done' is
  // posted.
  over = true;
  post('sfx', { name: 'win' });
  post('buzz', { pattern: [0, 30, 60, 60] });
  setTimeout(() => post('done', { result }), 700);
}

function draw() {
  // Child number and cell number must agree; begin appends the lamps in that order.
  [...$('board').children].forEach((lamp, at) => lamp.classList.toggle('on', lit[at]));
}

// Few enough lamps to try every set of presses, the smallest first.
function solution() {
  // Bit n stands for lamp n. A press is an XOR, so order doesn't matter and no cell needs pressing
  // twice. On a 2 by 2 board the cells turn 7, 11, 13 and 14; if only lamp 1 is dark, missing is
  // 2, and cells 0, 1 and 3 mend it: 7 ^ 11 ^ 14 = 2.
  const turns = [...Array(size * size).keys()].map(cell => neighbours(cell).reduce((bits, at) => bits | 1 << at, 0));
  const missing = lit.reduce((bits, on, at) => on ? bits : bits | 1 << at, 0);
  let best = null;
  // Sets come in numeric order, so the count picks the fewest presses, and the first of equals
  // stays. The shifts are 32-bit, which allows boards up to 5 by 5.
  for (let set = 0; set < 1 << turns.length; set++) {
    let sum = 0, count = 0;
    for (let cell = 0; cell < turns.length; cell++) if (set >> cell & 1) { sum ^= turns[cell]; count++; }
    if (sum === missing && (!best || count < best.length)) best = turns.map((_, cell) => cell).filter(cell => set >> cell & 1);
  }
  // Null when no set works, an empty list when nothing is dark.
  return best;
}

async function solve() {
  for (const cell of solution() ?? []) {
    const lamp = $('board').children[cell];
    lamp.classList.add('asked');
    await new Promise(done => setTimeout(done, 260));
    lamp.classList.remove('asked');
    press(cell);
  }
}

function offer(skip) {
  const say = words[init.lang] ?? words.en;
  $('buy').hidden = !skip?.cash;
  $('buy').textContent = say.buy.replace('{0}', init.price);
  $('ad').hidden = !skip?.ad;
  $('ad').textContent = skip?.adFree ? say.free : say.ad;
}

function begin(message) {
  init = message;
  const { puzzle, lang, title, safe } = init;
  size = puzzle.size;
  lit = [...puzzle.lit].map(mark => mark === '1');
  document.documentElement.lang = lang;
  document.body.style.setProperty('--top', `${safe.top * 100}vh`);
  document.body.style.setProperty('--bottom', `${safe.bottom * 100}vh`);
  $('title').textContent = title;
  $('rule').textContent = (words[lang] ?? words.en).rule;
  $('board').style.gridTemplateColumns = `repeat(${size}, auto)`;
  $('board').style.setProperty('--cell', `min(${Math.floor(62 / size)}vw, ${Math.floor(40 / size)}vh)`);
  lit.forEach((_, cell) => {
    const lamp = document.createElement('button');
    lamp.className = 'lamp';
    lamp.onclick = () => press(cell);
    $('board').append(lamp);
  });
  draw();
  offer(init.skip);
  requestAnimationFrame(() => post('started'));
}

window.MiniBridge = {
  receive(message) {
    switch (message.type) {
      case 'init': begin(message); break;
      case 'pause': case 'resume': document.body.classList.toggle('paused', paused = message.type === 'pause'); break;
      case 'skip': offer(message); break;
      case 'bought': if (message.ok) win('bought'); break;
      case 'adDone': $('ad').disabled = false; if (message.ok) win('bought'); break;
      case 'auto': solve(); break;
    }
  },
};
$('buy').onclick = () => paused || over || post('buy');
$('ad').onclick = () => { if (!paused && !over) { $('ad').disabled = true; post('ad'); } };
addEventListener('error', fault => post('error', { reason: fault.message }));
// Goes last, when receive and the button handlers are in place.
post('ready', { skips: 1 });
