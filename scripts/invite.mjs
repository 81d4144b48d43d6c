// `npm run invite -- esha@example.in biller "Shanti Stores"` prints the link with which someone joins a company. The app
// itself adds people with a password. Whoever has a login already is invited there too, by a link in the service's log.
import { parseArgs } from 'node:util';
import { createApp } from '../service/app.ts';
import { openableElsewhere } from '../service/http/sharedAddress.ts';
import { Store } from '../service/store/store.ts';
import { invite } from '../service/team/invitations.ts';

const [email, role = 'biller', wanted] = parseArgs({ allowPositionals: true }).positionals;
const store = new Store();
createApp({ store });

const sql = "SELECT row_id AS id, data ->> 'name' AS name FROM company_rows WHERE name = 'companies' ORDER BY op_id";
const companies = store.all(sql);
const company = companies.find(({ name }) => !wanted || name === wanted);
try {
  if (!email || !company || (!wanted && companies.length > 1)) {
    const names = companies.map(({ name }) => `"${name}"`).join(', ') || 'none yet';
    throw new Error(`Name a person, a role and a company: esha@example.in biller "Shop". Companies here: ${names}.`);
  }
  const { token } = invite(store, { companyId: company.id, email: email.toLowerCase(), role });
  const link = `http://localhost:${process.env.KELVARA_PORT ?? 8090}/invite/${token}`;
  console.log(`${email} joins ${company.name} at ${openableElsewhere(store, link)}`);
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
}
store.close();
