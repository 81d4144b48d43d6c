// Writes the public face of each floor, `index.ts`, which names every export; `--check` only says whether it is up to date.
// By hand, two people who add a file each would meet in it every day.
import { spawnSync } from 'node:child_process';
import { globSync, readFileSync, writeFileSync } from 'node:fs';

const floors = ['domain', 'data', 'core', 'printing', 'ui', 'features', 'screens'];
/** Test code, and the texts, which `core/messages/messages.ts` gives whole. */
const left = /\.test\.|(^|\/)testing(\/|\.)|messages\/(en|hi)\/|\/index\.ts$|\.web\./;
const declared =
  /^export (?:declare )?(?:(abstract class|class|const|let|function\*?|async function|enum)|(interface|type)) (\w+)/gm;
const listed = /^export (type )?\{([^}]*)\}(?: from '[^']+')?;/gm;

/** Each name of a file, and whether it is only a type. */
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
      // Passed on from where it is defined, a name stands twice; defined twice, one of the two would be lost.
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

const stale = floors.filter((floor) => {
  const path = `${floor}/index.ts`;
  const text = faceOf(floor);
  if (text === '') return false;
  const face = format(text, path);
  let present = '';
  try {
    present = readFileSync(path, 'utf8');
  } catch {}
  if (present === face) return false;
  if (!process.argv.includes('--check')) writeFileSync(path, face);
  return true;
});
if (process.argv.includes('--check') && stale.length > 0) {
  console.error(`The public face of ${stale.join(', ')} is out of date: run "npm run faces".`);
  process.exit(1);
}
