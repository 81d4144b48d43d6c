import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import type { PlainMessageId } from '@/core/messages/useT';
import { type RemainingLine, remainingLines } from '@/data/documents/conversionSource';
import { mapLine } from '@/data/documents/invoiceLine';
import { parseAmount, readAmount } from '../../shared/values/parseAmount';

const SHIPPED_PLACES = 3;

function shippedLine({ line, remaining }: RemainingLine) {
  const { id, description: name, unitCode: unit } = mapLine(line);
  return { id, name, unit, shipped: remaining.toFixed(remaining.isInteger() ? 0 : SHIPPED_PLACES) };
}

function returnedError(text: string, shipped: string): PlainMessageId | null {
  const qty = parseAmount(text);
  if (qty === 'invalid' || qty?.lt(0)) return 'err_numberInvalid';
  return qty?.gt(shipped) ? 'src_err_returnedAbove' : null;
}

interface Entry {
  readonly returned: string;
  readonly error: PlainMessageId | null;
}

const noneReturned: Entry = { returned: '0', error: null };

export type ReturnGoods = ReturnType<typeof useReturnGoods>;

/** Asks which goods of a challan were returned, before the rest is billed. Closed while `id` is null. */
export function useReturnGoods(id: string | null) {
  const { db, companyId } = useCompanyData();
  const read = useQuery({
    queryKey: ['returnGoods', companyId, id],
    queryFn: async () => (await remainingLines(db, id ?? '')).map(shippedLine),
    enabled: id !== null,
    // Never cached: the challan may have been billed or edited since.
    staleTime: 0,
    gcTime: 0,
    retry: false,
  });
  const [typed, setTyped] = useState<{ id: string | null; entries: Record<string, Entry> }>({ id, entries: {} });
  if (typed.id !== id) setTyped({ id, entries: {} });

  const ready = id !== null && read.isSuccess;
  const lines = ready ? read.data.map((line) => ({ ...line, ...(typed.entries[line.id] ?? noneReturned) })) : [];
  return {
    open: id !== null,
    ready,
    error: read.error,
    retry: () => void read.refetch(),
    lines,
    allReturned: ready && lines.every(({ returned, shipped }) => readAmount(returned)?.eq(shipped)),
    setReturned: (lineId: string, returned: string) =>
      setTyped((last) => ({ ...last, entries: { ...last.entries, [lineId]: { returned, error: null } } })),
    /**
     * Checks the typed quantities, and returns them by line id. Returns null if one of them is invalid, or if the lines
     * are not loaded: without any returned quantity, the whole challan would be billed.
     */
    confirm(): Record<string, string> | null {
      if (!ready) return null;
      const checked = lines.map((line) => ({ ...line, error: returnedError(line.returned, line.shipped) }));
      const entries = checked.map(({ id: lineId, returned, error }) => [lineId, { returned, error }]);
      setTyped({ id, entries: Object.fromEntries(entries) });
      if (checked.some(({ error }) => error)) return null;
      return Object.fromEntries(lines.map((line) => [line.id, readAmount(line.returned)?.toFixed() ?? '0']));
    },
  };
}
