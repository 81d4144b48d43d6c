import { existsSync } from 'node:fs';
import { registerHooks } from 'node:module';
import { fileURLToPath } from 'node:url';

const root = new URL('../', import.meta.url);

/** Lets Node run the project's TypeScript as written: '@/' is the project root and '.ts' may be left out. */
registerHooks({
  resolve(specifier, context, next) {
    const path = specifier.startsWith('@/') ? specifier.slice(2) : specifier.startsWith('.') ? specifier : null;
    const file = path && new URL(`${path}.ts`, path === specifier ? context.parentURL : root);
    return next(file && existsSync(fileURLToPath(file)) ? file.href : specifier, context);
  },
});
