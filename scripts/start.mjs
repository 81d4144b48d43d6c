import { buildWeb } from './build.mjs';

buildWeb();
await import('../service/main.ts');
