// `npm run bench` runs every benchmark, `npm run bench -- gst` the named ones.
import { readdirSync } from 'node:fs';

const names = process.argv.slice(2);
const files = readdirSync(new URL('./bench/', import.meta.url)).filter((file) => file.endsWith('.bench.ts'));
for (const file of files.sort()) {
  if (names.length === 0 || names.some((name) => file.startsWith(name))) await import(`./bench/${file}`);
}
