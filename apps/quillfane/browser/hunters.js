// The page on which players choose one of the hunters saved in this browser, or create one, and start a hunt. The program
// provides the choices, checks the player's answer, and takes over. Both communicate through `quillfaneHunt`, at the end.

const { language, say } = page;
function make(tag, what = {}, ...inside) {
  const { style = {}, ...rest } = what;
  const made = Object.assign(document.createElement(tag), rest);
  for (const [name, value] of Object.entries(style)) made.style.setProperty(name, value);
  made.append(...inside);
  return made;
}
const button = (text, act, look = '') => make('button', { type: 'button', textContent: text, onclick: act, className: look });

// --- the game's texts, available once it is loaded ---

const read = file => JSON.parse(FS.readFile(`/content/${file}`, { encoding: 'utf8' }));
const words = {};
function readWords() {
  for (const file of FS.readdir('/content/text').filter(name => name.endsWith('.json'))) Object.assign(words, read(`text/${file}`));
}
function t(key, ...given) {
  return words[key][language].replace(/%[sd]/g, () => given.shift());
}

// --- the hunters ---

let enter;      // sends the player's choice to the program
let cards;      // how the classes are described
let classNames; // in English; most have the same name in both languages
let hunters;    // the last one is the entry for a new hunter
let chosen;

const invitation = new URLSearchParams(location.search).get('party') ?? '';
const newHunterEntry = { isNew: true, name: '', class_id: 'core.class.reaver', look: [0, 0], party: invitation };
const className = id => words[`class_${id.split('.').pop()}`]?.[language] ?? classNames[id];

function choose(hunter) {
  chosen = hunter;
  say('');
  draw();
  document.querySelector('main').scrollTop = 0;
}
function draw() {
  const focused = document.activeElement.textContent;
  drawCourtyard();
  drawList();
  drawChoice();
  if (focused) [...document.querySelectorAll('main button')].find(({ textContent }) => textContent === focused)?.focus();
}

// The chosen hunter is in the middle, and the others are around.
const middle = [320, 186];
const around = [[276, 158], [364, 158], [252, 192], [388, 192], [320, 146], [284, 218], [356, 218]];

function drawCourtyard() {
  const others = hunters.filter(hunter => hunter !== chosen && !hunter.isNew).slice(0, around.length);
  byId('haven').replaceChildren(...[chosen, ...others].map((hunter, i) => {
    const [x, y] = i ? around[i - 1] : middle;
    const row = 4 * cards.findIndex(card => card.id === hunter.class_id), column = 3 * hunter.look[0] + hunter.look[1];
    return make('button', {
      type: 'button', className: `hunter ${hunter === chosen ? 'chosen' : ''}`, tabIndex: -1, onclick: () => choose(hunter),
      style: { '--x': x, '--y': y, '--row': row, '--column': column, 'z-index': y },
    }, make('i'), make('b', { textContent: hunter.name }));
  }));
}

function drawList() {
  byId('hunters').replaceChildren(...hunters.map(hunter => {
    const row = button('', () => choose(hunter), hunter === chosen ? 'chosen' : '');
    row.append(make('b', { textContent: hunter.isNew ? t('launch_new_hunter') : hunter.name }));
    if (!hunter.isNew) row.append(make('span', { textContent: t('cp_class_level', className(hunter.class_id), hunter.level) }));
    return row;
  }));
  byId('who').textContent = hunters.length > 1 ? '' : t('menu_who');
}

// --- what the player can do ---

function drawChoice() {
  const news = byId('news'); // errors are shown beside the fields that correct them
  byId('choice').replaceChildren(...(chosen.isNew ? newHunter() : savedHunter()));
  byId('choice').querySelector('.main').after(news);
  byId('choice').hidden = false;
}

function savedHunter() {
  const buttons = [button(t(chosen.resume ? 'launch_resume' : 'hv_go_hunting'), () => ask(chosen.resume ? 'resume' : 'new'), 'main')];
  if (chosen.resume) buttons.push(button(t('launch_new'), () => ask('new')));
  const there = () => ask('seed');
  return [
    make('h2', { textContent: chosen.name }),
    make('p', { textContent: t('cp_class_level', className(chosen.class_id), chosen.level) }),
    ...buttons,
    make('div', { className: 'row' }, worldField(there), button(t('launch_seed'), there)),
    ...cloth(),
    partyField(),
  ];
}

const address = { inputMode: 'url', autocapitalize: 'none' };
const partyField = () => make('div', { className: 'row' },
  field('party', join, { placeholder: 'wss://…', title: t('party_join_hint'), ...address }), button(t('party_title'), join));

// Restarts the program with the address of the party in its arguments. An invitation is the address of this page with
// "?party=wss://..." at its end.
function join() {
  const { name, class_id, look, party } = chosen;
  if (!name.trim()) return say(t('launch_name_invalid'), true);
  const told = ['--browser-server', party, '--refuge', name, class_id, '--hunter-look', ...look];
  location.search = new URLSearchParams(told.map(argument => ['arg', argument]));
}

function newHunter() {
  const create = () => ask('create');
  const card = cards.find(card => card.id === chosen.class_id), inLanguage = language === 'pt' ? '_pt' : '';
  return [
    field('name', create, { placeholder: t('menu_hunter_name'), maxLength: 24 }),
    make('div', { className: 'classes' }, ...cards.map(({ id }) =>
      button(className(id), () => change({ class_id: id }), id === chosen.class_id ? 'chosen' : ''))),
    make('p', { className: 'about' }, make('b', { textContent: card[`kit${inLanguage}`], style: { color: `#${card.accent}` } }),
      make('br'), card[`desc${inLanguage}`]),
    button(t('starter_open'), create, 'main'),
    ...(invitation ? [partyField()] : []),
    ...cloth(),
    worldField(create),
  ];
}

function field(part, enter, what) {
  const input = make('input', {
    value: chosen[part] ?? '', autocomplete: 'off', spellcheck: false, ...what,
    oninput: () => chosen[part] = input.value,
    onkeydown: ({ key }) => {
      if (key === 'Enter') enter();
    },
  });
  input.setAttribute('autocorrect', 'off');
  return input;
}
const worldField = enter => field('seed', enter, {
  placeholder: t('hunt_seed_label'), title: t('hunt_seed_random'), inputMode: 'numeric',
});

function cloth() {
  const row = (label, names, part) => make('div', { className: 'row' }, make('label', { textContent: t(label) }),
    ...names.map((name, i) => button(t(name), () => {
      const look = [...chosen.look];
      look[part] = i;
      change({ look });
    }, chosen.look[part] === i ? 'chosen' : '')));
  return [
    row('cp_cloth_dye', ['cp_dye_original', 'cp_dye_burgundy', 'cp_dye_amber'], 0),
    row('cp_trail_cape', ['cp_cape_none', 'cp_cape_short', 'cp_cape_travel'], 1),
  ];
}

function change(what) {
  Object.assign(chosen, what);
  draw();
}

function ask(mode) {
  say('');
  page.remember('hunter', chosen.name.trim());
  enter(mode, chosen.name, chosen.class_id, chosen.seed ?? '', ...chosen.look);
}

// --- the page and the program ---

window.quillfaneHunt = {
  choose(offer, ask) {
    const { hunters: saved, classes, persistent } = JSON.parse(offer);
    readWords();
    cards = read('data/class_cards.json');
    classNames = classes;
    enter = ask;
    hunters = [...saved.map(hunter => ({ ...hunter, party: invitation })), newHunterEntry];
    byId('bar').hidden = true;
    document.querySelector('footer').hidden = false;
    byId('language').textContent = t('lang_toggle');
    byId('title').textContent = t('launch_title');
    choose(hunters.find(hunter => !hunter.isNew && hunter.name === page.memory.hunter) ?? hunters[0]);
    say(persistent ? '' : t('launch_nothing_kept'), !persistent);
  },
  reject(error, mode) {
    const isWorld = mode === 'seed' || mode === 'create';
    const reasons = { nameInvalid: 'launch_name_invalid', nameTaken: 'hunter_name_taken' };
    say(t(reasons[error] ?? (isWorld ? 'hunt_seed_invalid' : 'launch_unavailable')), true);
  },
  chooseBuild: () => page.showGame(),
  cancelBuild: () => page.showGame(false),
  ready: () => page.showGame(),
  fail: () => page.stopped(),
};

page.playing = () => {};  // this page stays until the player has chosen a hunter
if (language === 'pt') Module.arguments.push('--lang-pt');
byId('language').onclick = () => {
  page.remember('language', language === 'pt' ? 'en' : 'pt');
  location.reload();
};
