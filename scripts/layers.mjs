import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

/** Each folder may import itself and those before it; the service stands on the first two. */
const order = ['domain', 'data', 'core', 'platform', 'ui', 'features', 'screens', 'app'];
const reach = {
  ...Object.fromEntries(order.map((name, i) => [name, order.slice(0, i + 1)])),
  service: ['domain', 'data', 'service'],
};

const wrong = globSync(`{${Object.keys(reach)}}/**/*.{ts,tsx}`).flatMap((file) =>
  [...readFileSync(file, 'utf8').matchAll(/(?:from|import|import\() ?'(@|\.[./]*)\/([^']+)'/g)]
    .map(([, start, path]) => (start === '@' ? path : join(dirname(file), start, path)))
    .filter((path) => !reach[file.split(/[/\\]/)[0]].includes(path.split(/[/\\]/)[0]))
    .map((path) => `${file} must not import ${path}`),
);
if (wrong.length) console.error(wrong.join('\n'));
process.exit(wrong.length ? 1 : 0);
