import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const SCRIPTS = '/_expo/static/js/web/';
/** Matches the lists in the bundler's output. Each contains the script files of one dynamic import. */
const lists = /\["\/_expo.*?"\]/g;

/** Joins the scripts of the first page into one file. On a slow connection, some 200 separate files would take long. */
export function joinFirstPage(folder) {
  const read = (path) => readFileSync(join(folder, path), 'utf8');
  function write(name, code) {
    const path = `${SCRIPTS}${name}-${createHash('md5').update(code).digest('hex')}.js`;
    writeFileSync(join(folder, path), code);
    return path;
  }
  /**
   * Whether a file belongs to the first page: a layout, the sign-in page or the home page. The home page's file is
   * called `index`, like those of many other pages, so it is recognised by its content.
   */
  const isFirst = (path) =>
    /\/(_layout|login)-/.test(path) || (path.includes('/index-') && read(path).includes('DashboardScreen'));

  const entryFile = readdirSync(join(folder, SCRIPTS)).find((name) => /^entry-.*\.js$/.test(name));
  const entry = read(SCRIPTS + entryFile);
  const pages = (entry.match(lists) ?? []).map((list) => JSON.parse(list));
  const first = new Set(pages.filter((paths) => paths.some(isFirst)).flat());
  if (first.size === 0) throw new Error('The bundler names the files of a page in another way than before.');

  // Marks the files of the first page as loaded, so that other pages do not request them again.
  const markLoaded = `for (const path of ${JSON.stringify([...first])}) __expo_chunk_completion__.add(location.origin + path);`;
  const firstPath = write('first', [...[...first].map(read), markLoaded].join('\n'));
  const withoutFirst = (list) => JSON.stringify(JSON.parse(list).filter((path) => !first.has(path)));
  const entryPath = write('entry', entry.replace(lists, withoutFirst));
  for (const path of [...first, SCRIPTS + entryFile]) rmSync(join(folder, path));

  const script = (path) => `<script src="${path}" defer></script>`;
  const page = read('index.html');
  writeFileSync(
    join(folder, 'index.html'),
    page.replace(script(SCRIPTS + entryFile), `${script(firstPath)}${script(entryPath)}`),
  );
}
