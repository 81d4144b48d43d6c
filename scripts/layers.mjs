// Checks the direction of imports: each top folder may import only from the folders in its row.
import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

const allowedImports = {
  domain: [],
  data: ['domain'],
  core: ['domain', 'data'],
  platform: ['domain', 'core'],
  printing: ['domain'],
  ui: ['domain', 'core'],
  features: ['domain', 'data', 'core', 'printing', 'ui'],
  screens: ['domain', 'core', 'ui', 'features'],
  app: ['domain', 'data', 'core', 'platform', 'printing', 'ui', 'features', 'screens'],
  // The service's assistant has to know the names of the app's screens.
  service: ['domain', 'data', 'printing', 'core/messages', 'core/navigation'],
};
/** A test may import the test helpers of any folder, i.e. files with "testing" in their path. */
const isTestShop = (file, path) => /\.test\.tsx?$/.test(file) && /\btesting\b/.test(path);

const faults = globSync(`{${Object.keys(allowedImports)}}/**/*.{ts,tsx}`).flatMap((file) => {
  const [folder] = file.split(/[/\\]/);
  return [...readFileSync(file, 'utf8').matchAll(/(?:from|import|import\() ?'(@|\.[./]*)\/([^']+)'/g)]
    .map(([, start, path]) => (start === '@' ? path : join(dirname(file), start, path)))
    .filter(
      (path) =>
        ![folder, ...allowedImports[folder]].some((allowed) =>
          `${path.replaceAll('\\', '/')}/`.startsWith(`${allowed}/`),
        ) && !isTestShop(file, path),
    )
    .map((path) => `${file} must not import ${path}`);
});
if (faults.length > 0) console.error(faults.join('\n'));
process.exit(faults.length > 0 ? 1 : 0);
