/*
 * Builds the web app before the service's modules load, hence the dynamic import.
 */
import { buildWeb } from './build.mjs';

buildWeb();
const { startService } = await import('../service/main.ts');
await startService();
