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

function exportsOf(file) {
  const text = readFileSync(file, 'utf8');
  const names = new Map();
  const add = (name, isType) => names.set(name, isType && (names.get(name) ?? true));
  for (const [, value, , name] of text.matchAll(declared)) add(name, !value);
  for (const [, allTypes, list] of text.matchAll(listed)) {
    for (const entry of list
      .split(',')
      .map((one) => one.trim())
      .filter(Boolean)) {
      add(
        entry
          .replace(/^type /, '')
          .split(' as ')
          .at(-1),
        Boolean(allTypes) || entry.startsWith('type '),
      );
    }
  }
  return names;
}

function faceOf(floor) {
  const home = new Map();
  const lines = globSync(`${floor}/**/*.{ts,tsx}`)
    .map((file) => file.replaceAll('\\', '/'))
    .filter((file) => !left.test(file))
    .sort()
    .map((file) => {
      const names = [...exportsOf(file)].filter(([name]) => !home.has(name)).sort(([a], [b]) => (a < b ? -1 : 1));
      for (const [name] of names) home.set(name, file);
      const path = `.${file.slice(floor.length).replace(/\.tsx?$/, '')}`;
      return names.length === 0
        ? ''
        : `export { ${names.map(([name, type]) => (type ? `type ${name}` : name)).join(', ')} } from '${path}';`;
    });
  return `${lines.filter(Boolean).join('\n')}\n`;
}

const format = (text, path) =>
  spawnSync('biome', ['check', '--write', `--stdin-file-path=${path}`], { input: text, encoding: 'utf8' }).stdout;

const stale = floors.filter((floor) => {
  const path = `${floor}/index.ts`;
  const text = faceOf(floor);
  if (text.trim() === '') return false;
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
