import { apiPath } from './apiPath';
import type { ApiClient } from './client';

interface TallyImport {
  readonly created: number;
  readonly altered: number;
  readonly ignored: number;
  readonly errors: number;
  readonly exceptions: number;
  readonly lineErrors: readonly string[];
  readonly text: string;
}

/** The answer of TallyPrime to a sale: one result for the sale's master records, and one for its voucher. */
export interface TallyPushResult {
  readonly masters: TallyImport;
  readonly voucher: TallyImport;
}

export interface TallyTestResult {
  readonly reachable: boolean;
  readonly url: string;
  readonly reply: string;
  /** The companies that are open in TallyPrime. */
  readonly companies: readonly string[];
  readonly company: string;
  readonly companyFound: boolean | null;
}

interface WireImport {
  readonly created: number;
  readonly altered: number;
  readonly ignored: number;
  readonly errors: number;
  readonly exceptions?: number;
  readonly line_errors: readonly string[];
  readonly text?: string;
}

interface WireTest {
  readonly reachable: boolean;
  readonly url: string;
  readonly reply: string;
  readonly companies: readonly string[];
  readonly company?: string;
  readonly company_found?: boolean | null;
}

const toTallyImport = (wire: WireImport): TallyImport => ({
  created: wire.created,
  altered: wire.altered,
  ignored: wire.ignored,
  errors: wire.errors,
  exceptions: wire.exceptions ?? 0,
  lineErrors: wire.line_errors,
  text: wire.text ?? '',
});

export const tallyCalls = (client: ApiClient) => ({
  async testTally(companyId: string): Promise<TallyTestResult> {
    const wire = await client.request<WireTest>({
      method: 'POST',
      path: apiPath`/v1/companies/${companyId}/tally/test`,
    });
    return {
      reachable: wire.reachable,
      url: wire.url,
      reply: wire.reply,
      companies: wire.companies,
      company: wire.company ?? '',
      companyFound: wire.company_found ?? null,
    };
  },

  async pushSaleToTally(companyId: string, saleId: string): Promise<TallyPushResult> {
    const push = apiPath`/v1/companies/${companyId}/tally/sales/${saleId}/push`;
    const wire = await client.request<{ masters: WireImport; voucher: WireImport }>({ method: 'POST', path: push });
    return { masters: toTallyImport(wire.masters), voucher: toTallyImport(wire.voucher) };
  },

  async saleTallyXml(companyId: string, saleId: string, part: 'masters' | 'voucher') {
    const xml = apiPath`/v1/companies/${companyId}/tally/sales/${saleId}/xml?part=${part}`;
    return client.requestBytes({ method: 'GET', path: xml });
  },
});
