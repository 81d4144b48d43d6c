// `npm run messages -- items parties` prints the texts of these areas in both languages, to read them through.
import { english } from '../core/messages/english.ts';
import { faults } from '../core/messages/faults.ts';
import { hindi } from '../core/messages/hindi.ts';

const areas = process.argv.slice(2);
const area = (id) => (id.includes('_') ? id.split('_')[0] : 'general');
const faultsById = faults();

for (const [id, text] of Object.entries(english)) {
  if (areas.length > 0 && !areas.includes(area(id))) continue;
  console.log(`${id}\n    ${text}\n    ${hindi[id] ?? '(English)'}`);
  if (faultsById.has(id)) console.log(`    ! ${faultsById.get(id)}`);
}
