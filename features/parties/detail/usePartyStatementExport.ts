import { useLazyExport } from '../../reports/output/useLazyExport';
import { EARLIEST_DAY } from '../../shared/lists/periods';

/** Prints or exports a party's statement for all years. */
export const usePartyStatementExport = (partyId: string) =>
  useLazyExport('party_statement', (today) => ({
    params: { party_id: partyId, with_challans: '1' },
    from: EARLIEST_DAY,
    to: today,
    view: 'simple',
    hideOptions: ['exclude_cancelled'],
  }));
