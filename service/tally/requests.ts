/*
 * Builds the XML texts that are posted to Tally: imports of masters or vouchers, and requests for
 * the names of a list. Both kinds share one envelope and name the company only if one is given.
 * Names are compared by a key made here, so that both sides of a comparison are cleaned alike.
 */
import { element, plainText, type Xml } from './xml';

export type MasterType = 'Ledger' | 'Unit' | 'StockItem';

/** The key by which two names are compared: Tally ignores upper and lower case. */
export const tallyKey = (name: string): string => plainText(name).toLowerCase();

const document = (header: readonly Xml[], body: Xml) =>
  `<?xml version="1.0" encoding="UTF-8"?>\n${element('ENVELOPE', [element('HEADER', header), body]).xml}\n`;

/**
 * An empty company gives false, which is written as nothing.
 */
const inCompany = (company: string) => company !== '' && element('SVCURRENTCOMPANY', company);

export function importRequest(report: 'All Masters' | 'Vouchers', company: string, records: readonly Xml[]): string {
  // Without this check, an empty company would leave an empty STATICVARIABLES element.
  const variables = company !== '' && element('STATICVARIABLES', inCompany(company));
  const messages = records.map((record) => element('TALLYMESSAGE', record));
  return document(
    [element('TALLYREQUEST', 'Import Data')],
    element('BODY/IMPORTDATA', [
      element('REQUESTDESC', [element('REPORTNAME', report), variables]),
      element('REQUESTDATA', messages),
    ]),
  );
}

/** Asks for the names of all records of a type. */
export function listRequest(type: MasterType | 'Company', company = ''): string {
  // The header's ID must equal the collection's NAME, because the request itself defines the
  // collection that it asks for.
  const id = `Kelvara${type}Names`;
  return document(
    [element('VERSION', '1'), element('TALLYREQUEST', 'Export'), element('TYPE', 'Collection'), element('ID', id)],
    element('BODY/DESC', [
      element('STATICVARIABLES', [element('SVEXPORTFORMAT', '$$SysName:XML'), inCompany(company)]),
      element('TDL/TDLMESSAGE/COLLECTION', [element('TYPE', type), element('FETCH', 'Name')], { NAME: id }),
    ]),
  );
}
