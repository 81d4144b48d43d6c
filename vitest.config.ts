import { availableParallelism } from 'node:os';
import { defineConfig } from 'vitest/config';

const stub = (name: string) => new URL(`./ui/testing/${name}`, import.meta.url).pathname;

export default defineConfig({
  resolve: { tsconfigPaths: true },
  test: {
    silent: 'passed-only',
    projects: [
      {
        extends: true,
        test: {
          name: 'node',
          include: ['{domain,data,core,platform,printing,features,service}/**/*.test.ts'],
          isolate: false,
          // On a machine that builds and browses beside them, the long walks take several times as long.
          testTimeout: 30_000,
          // As the service's store sets it: here another test may load the driver first.
          env: { SQLITE_USE_URI: '1' },
        },
      },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['e2e/**/*.test.ts'],
          // A browser keeps two to three cores busy. More of them at once only slow each other into their time limits.
          maxWorkers: Math.max(1, Math.round(availableParallelism() / 2.5)),
          sequence: { groupOrder: 1 },
          testTimeout: 240_000,
          hookTimeout: 60_000,
          // What is polled for on a page gets as long as any other step in the browser, not a single second.
          expect: { poll: { timeout: 60_000 } },
          // In rare cases Chromium itself crashes, e.g. while it ends a shared worker because the page is reloaded. Only
          // then a test gets a second attempt.
          retry: { count: 1, condition: /\b(Page|Target) crashed\b/ },
        },
      },
      {
        extends: true,
        resolve: {
          alias: [
            { find: /^react-native$/, replacement: 'react-native-web' },
            { find: 'expo-router', replacement: stub('router.ts') },
            { find: '@shopify/flash-list', replacement: stub('list.ts') },
            { find: 'react-native-safe-area-context', replacement: stub('safeArea.ts') },
            { find: /^lucide-react-native\/icons\/.*/, replacement: stub('icon.ts') },
          ],
          extensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.mjs', '.js', '.json'],
        },
        define: { __DEV__: 'false' },
        test: {
          name: 'ui',
          include: ['{ui,features,screens}/**/*.test.tsx'],
          environment: 'happy-dom',
          pool: 'vmThreads',
          // A file's first test waits for its screens to load, which takes seconds while other files run.
          testTimeout: 30_000,
          setupFiles: [stub('setup.ts')],
          deps: {
            optimizer: {
              client: {
                enabled: true,
                include: ['react-native-web', 'react-dom/client', 'react/jsx-dev-runtime', '@testing-library/react'],
              },
            },
          },
        },
      },
    ],
  },
});
