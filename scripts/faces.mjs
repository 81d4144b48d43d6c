// Keeps the `index.ts` of each top folder up to date, which lists every export of the folder. Written by hand, it would
// cause a merge conflict whenever two people add a file. New names are added. If a name is gone, the command fails,
// because other code may use it: export the name from its new place, or remove it with `--drop NAME…`. `--check` writes
// nothing.
import { spawnSync } from 'node:child_process';
import { existsSync, globSync, readFileSync, writeFileSync } from 'node:fs';

const floors = ['domain', 'data', 'core', 'printing', 'ui', 'features', 'screens'];
/** Files that are not listed: test code, and the texts, which `core/messages/messages.ts` exports as a whole. */
const left = /\.test\.|(^|\/)testing(\/|\.)|messages\/(en|hi)\/|\/index\.ts$|\.web\./;
const declared =
  /^export (?:declare )?(?:(abstract class|class|const|let|function\*?|async function|enum)|(interface|type)) (\w+)/gm;
const listed = /^export (type )?\{([^}]*)\}(?: from '[^']+')?;/gm;

/** The exported names of a file, and whether each is only a type. `own` has those that the file itself defines. */
function exportsOf(file) {
  const text = readFileSync(file, 'utf8');
  const names = new Map();
  const add = (name, isType) => names.set(name, isType && (names.get(name) ?? true));
  for (const [, value, , name] of text.matchAll(declared)) add(name, !value);
  const own = new Set(names.keys());
  for (const [, allTypes, list] of text.matchAll(listed)) {
    for (const [, type, name] of list.matchAll(/(type )?(?:\w+ as )?(\w+)\s*(?:,|$)/g))
      add(name, Boolean(allTypes || type));
  }
  return { names, own };
}

function faceOf(floor) {
  const homes = new Map();
  let face = '';
  const files = globSync(`${floor}/**/*.{ts,tsx}`).map((file) => file.replaceAll('\\', '/'));
  for (const file of files.filter((name) => !left.test(name)).sort()) {
    const { names, own } = exportsOf(file);
    const listedHere = [];
    for (const [name, isType] of [...names].sort(([a], [b]) => (a < b ? -1 : 1))) {
      const home = homes.get(name);
      // A name may be exported by its own file and again by another. If two files define it, one of the two would be
      // lost.
      if (home?.own && own.has(name)) throw new Error(`${name} means two things: see ${home.file} and ${file}.`);
      if (!home) listedHere.push(isType ? `type ${name}` : name);
      if (!home || own.has(name)) homes.set(name, { file, own: own.has(name) });
    }
    const path = `.${file.slice(floor.length).replace(/\.tsx?$/, '')}`;
    if (listedHere.length > 0) face += `export { ${listedHere.join(', ')} } from '${path}';\n`;
  }
  return face;
}

const format = (text, path) =>
  spawnSync('biome', ['check', '--write', `--stdin-file-path=${path}`], { input: text, encoding: 'utf8' }).stdout;

/** Each name in an `index.ts`, with its kind and its file. The layout of the text does not matter. */
function entriesOf(face) {
  const entries = new Map();
  for (const [, allTypes, list, path] of face.matchAll(/^export (type )?\{([^}]*)\} from '([^']+)';/gm)) {
    for (const [, type, name] of list.matchAll(/(type )?(\w+)\s*(?:,|$)/g))
      entries.set(name, `${allTypes || type ? 'type' : 'value'} ${path}`);
  }
  return entries;
}

const [mode, ...rest] = process.argv.slice(2);
const dropped = new Set(mode === '--drop' ? rest : []);
const faults = [];

for (const floor of floors) {
  const path = `${floor}/index.ts`;
  const face = faceOf(floor);
  const now = entriesOf(face);
  const before = entriesOf(existsSync(path) ? readFileSync(path, 'utf8') : '');
  const gone = [...before.keys()].filter((name) => !now.has(name) && !dropped.has(name));
  const added = [...now.keys()].filter((name) => !before.has(name));
  if (gone.length > 0) {
    faults.push(
      `${path} promises ${gone.join(', ')}, which ${floor}/ no longer exports. Pass on what others may use from its new home, ` +
        `as features/shared/passedOn.ts does. What nobody was promised goes with: npm run faces -- --drop ${gone.join(' ')}`,
    );
  } else if (before.size !== now.size || [...now].some(([name, entry]) => before.get(name) !== entry)) {
    if (mode === '--check') faults.push(`${path} is out of date: run "npm run faces" and commit it.`);
    else writeFileSync(path, format(face, path));
    if (mode !== '--check' && added.length > 0) console.log(`${path} now names ${added.join(', ')}`);
  }
}
if (faults.length > 0) console.error(faults.join('\n'));
process.exitCode = faults.length > 0 ? 1 : 0;
