// Updates the `index.ts` of each folder in `folders`: the list of all names that the folder exports.
// `--check` writes nothing, and fails if a list is out of date.
// If a listed name is no longer exported, export it again, or remove it from the list with `--drop NAME…`.
import { spawnSync } from 'node:child_process';
import { existsSync, globSync, readFileSync, writeFileSync } from 'node:fs';

const folders = ['domain', 'data', 'core', 'printing', 'ui', 'features', 'screens'];
/**
 * Files that are not listed: test code, the `index.ts` files, browser variants (`.web.`), and the texts, which
 * `core/messages/messages.ts` exports as a whole.
 */
const unlisted = /\.test\.|(^|\/)testing(\/|\.)|messages\/(en|hi)\/|\/index\.ts$|\.web\./;
const declarations =
  /^export (?:declare )?(?:(abstract class|class|const|let|function\*?|async function|enum)|(interface|type)) (\w+)/gm;
const exportLists = /^export (type )?\{([^}]*)\}(?: from '[^']+')?;/gm;

/** The exported names of a file, and whether each is only a type. `own` has those that the file itself defines. */
function exportsOf(file) {
  const text = readFileSync(file, 'utf8');
  const names = new Map();
  const add = (name, isType) => names.set(name, isType && (names.get(name) ?? true));
  for (const [, value, , name] of text.matchAll(declarations)) add(name, !value);
  const own = new Set(names.keys());
  for (const [, allTypes, list] of text.matchAll(exportLists)) {
    for (const [, type, name] of list.matchAll(/(type )?(?:\w+ as )?(\w+)\s*(?:,|$)/g))
      add(name, Boolean(allTypes || type));
  }
  return { names, own };
}

function indexTextOf(folder) {
  const exporters = new Map();
  let indexText = '';
  const files = globSync(`${folder}/**/*.{ts,tsx}`).map((file) => file.replaceAll('\\', '/'));
  for (const file of files.filter((name) => !unlisted.test(name)).sort()) {
    const { names, own } = exportsOf(file);
    const listedHere = [];
    for (const [name, isType] of [...names].sort(([a], [b]) => (a < b ? -1 : 1))) {
      const exporter = exporters.get(name);
      // If two files define the same name, the `index.ts` could list only one of the two.
      if (exporter?.own && own.has(name))
        throw new Error(`Two files export ${name}: ${exporter.file} and ${file}. Rename one of the two.`);
      if (!exporter) listedHere.push(isType ? `type ${name}` : name);
      if (!exporter || own.has(name)) exporters.set(name, { file, own: own.has(name) });
    }
    const path = `.${file.slice(folder.length).replace(/\.tsx?$/, '')}`;
    if (listedHere.length > 0) indexText += `export { ${listedHere.join(', ')} } from '${path}';\n`;
  }
  return indexText;
}

/** Throws if biome fails. Its empty output would otherwise replace the file. */
function format(text, path) {
  const options = { input: text, encoding: 'utf8' };
  const { stdout, stderr, error } = spawnSync('biome', ['check', '--write', `--stdin-file-path=${path}`], options);
  if (!stdout) throw new Error(`${path} could not be formatted: ${error?.message ?? stderr}`);
  return stdout;
}

/** Reads an `index.ts`. Returns each listed name with its kind and file, e.g. "value ./money/decimal". */
function entriesOf(indexText) {
  const entries = new Map();
  for (const [, allTypes, list, path] of indexText.matchAll(/^export (type )?\{([^}]*)\} from '([^']+)';/gm)) {
    for (const [, type, name] of list.matchAll(/(type )?(\w+)\s*(?:,|$)/g))
      entries.set(name, `${allTypes || type ? 'type' : 'value'} ${path}`);
  }
  return entries;
}

const [mode, ...rest] = process.argv.slice(2);
const dropped = new Set(mode === '--drop' ? rest : []);
const faults = [];

for (const folder of folders) {
  const path = `${folder}/index.ts`;
  const indexText = indexTextOf(folder);
  const entries = entriesOf(indexText);
  const storedEntries = entriesOf(existsSync(path) ? readFileSync(path, 'utf8') : '');
  const missing = [...storedEntries.keys()].filter((name) => !entries.has(name) && !dropped.has(name));
  const added = [...entries.keys()].filter((name) => !storedEntries.has(name));
  if (missing.length > 0) {
    faults.push(
      `${path} lists names that no file in ${folder}/ exports any more: ${missing.join(', ')}. If a name has moved to another ` +
        `folder and is still used, export it from there, as features/shared/passedOn.ts does. Remove the others from the ` +
        `list: npm run faces -- --drop ${missing.join(' ')}`,
    );
  } else if (
    storedEntries.size !== entries.size ||
    [...entries].some(([name, entry]) => storedEntries.get(name) !== entry)
  ) {
    if (mode === '--check') faults.push(`${path} is out of date: run "npm run faces" and commit it.`);
    else writeFileSync(path, format(indexText, path));
    if (mode !== '--check' && added.length > 0) console.log(`Added to ${path}: ${added.join(', ')}`);
  }
}
if (faults.length > 0) console.error(faults.join('\n'));
process.exitCode = faults.length > 0 ? 1 : 0;
