// `npm run -s tables | psql …` makes a PostgreSQL database ready for a PowerSync service, or brings it up to date.
import { serverTables } from '../service/sync/serverTables.ts';

console.log(serverTables());
