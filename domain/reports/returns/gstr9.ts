import { gstHeads } from '../paiseLines';
import { hsnRecords } from './gstr1';
import { claimedOn, creditSourceOf, underReverseCharge } from './gstr3b';
import { addTaxed, isReturnNote, isToRegistered, type ReturnLine, type TaxedPaise } from './returnLines';

type FormCells = Readonly<Record<string, unknown>>;

/** Returns the line of the form in which a sale is reported. A credit note gets the line of its sale. */
function formLineOf({ bill, kind }: ReturnLine): string {
  if (kind === 'taxable') return bill.supplyType === 'deemed' ? '4E' : isToRegistered(bill) ? '4B' : '4A';
  if (kind !== 'zero_rated') return { exempt: '5D', nil_rated: '5E', non_gst: '5F' }[kind];
  if (bill.supplyType.startsWith('export')) return bill.supplyType === 'export_igst' ? '4C' : '5A';
  return bill.supplyType === 'sez_igst' ? '4D' : '5B';
}

const minus = (amounts: TaxedPaise) => addTaxed([amounts], -1n);

function supplies(outward: readonly ReturnLine[], inward: readonly ReturnLine[]) {
  const sumOf = (note: boolean, ...ids: readonly string[]) =>
    addTaxed(outward.filter((line) => isReturnNote(line.bill) === note && ids.includes(formLineOf(line))));
  const billed = (...ids: readonly string[]) => ids.map((id) => [id, sumOf(false, id)] as const);
  const [withTax, withoutTax] = [
    ['4B', '4C', '4D', '4E'],
    ['5A', '5B', '5D', '5E', '5F'],
  ];
  const consumers = addTaxed([sumOf(false, '4A'), sumOf(true, '4A')]);
  const reverseCharge = addTaxed(underReverseCharge(inward));
  const taxedTotal = addTaxed([consumers, sumOf(false, ...withTax), reverseCharge]);
  const [taxedNotes, untaxedNotes] = [sumOf(true, ...withTax), sumOf(true, ...withoutTax)];
  const payable = addTaxed([taxedTotal, taxedNotes]);
  const untaxedNet = addTaxed([sumOf(false, ...withoutTax), untaxedNotes]);
  const turnover = addTaxed([payable, untaxedNet, minus(reverseCharge)]);
  const untaxed = [
    ...billed(...withoutTax),
    ['5G', sumOf(false, ...withoutTax)],
    ['5H', minus(untaxedNotes)],
    ['5L', untaxedNotes],
    ['5M', untaxedNet],
  ] as const;
  return {
    '4A': consumers,
    ...Object.fromEntries(billed(...withTax)),
    '4G': reverseCharge,
    '4H': taxedTotal,
    '4I': minus(taxedNotes),
    '4M': taxedNotes,
    '4N': payable,
    ...Object.fromEntries(untaxed.map(([id, { taxable }]) => [id, { taxable }])),
    '5N': turnover,
    turnover,
    ...Object.fromEntries(gstHeads.map((head) => [`9_${head}`, { payable: payable[head] }])),
  };
}

function creditLineOf(line: ReturnLine): string {
  const source = creditSourceOf(line);
  // The GST type decides, not the GSTIN: a supplier that was unregistered at the time of the bill may have a GSTIN now.
  if (source === 'rcm') return ['regular', 'composition'].includes(line.bill.gstType) ? '6D' : '6C';
  return { other: '6B', import_goods: '6E', import_services: '6F' }[source];
}

function creditTypeOf({ itc, isService, bill }: ReturnLine): string {
  if (itc === 'capital_goods') return 'g9_capital_goods';
  return isService || bill.type === 'expense' ? 'g9_input_services' : 'g9_inputs';
}

/**
 * The types of credit. Some lines of the form have a row for each of them. The line for imported goods has no row for
 * services.
 */
const creditTypes = ['g9_inputs', 'g9_capital_goods', 'g9_input_services'];

function credits(inward: readonly ReturnLine[]) {
  const linesOn = (id: string) => inward.filter((line) => creditLineOf(line) === id);
  const byType = (id: string, types = creditTypes) =>
    types.map((itc_type) => ({
      itc_type,
      ...claimedOn(linesOn(id).filter((line) => creditTypeOf(line) === itc_type)),
    }));
  const [all, noCredit] = [claimedOn(inward), addTaxed([])];
  return {
    '6A': all,
    '6A2': all,
    '6B': byType('6B'),
    '6C': byType('6C'),
    '6D': byType('6D'),
    '6E': byType('6E', creditTypes.slice(0, 2)),
    '6F': claimedOn(linesOn('6F')),
    '6I': all,
    '6J': noCredit,
    '6O': all,
    // Blocked credit was never claimed, so none has to be reversed.
    '7I': noCredit,
    '7J': all,
    '8B': claimedOn(linesOn('6B')),
    '8H': claimedOn(linesOn('6E')),
    // Leaves out taxed lines, since a supplier under the composition scheme charges no tax. An expense can still have
    // such lines: its GST type is taken from the party, and may be wrong.
    '16A': addTaxed(inward.filter(({ bill, kind }) => bill.gstType === 'composition' && kind !== 'taxable')),
  };
}

interface AnnualFiler {
  /** Financial year, e.g. "2025-2026". */
  readonly year: string;
  readonly gstin: string;
  readonly name: string;
}

/**
 * The number that is shown for a line of the form: "A" for line 4A, and "12" for line 12. Null for a part of a line,
 * e.g. the IGST of line 9.
 */
const numberOf = (id: string) => /^\d+([A-Z]\d?)$/.exec(id)?.[1] ?? /^\d+$/.exec(id)?.[0] ?? null;

const byCode = (lines: readonly ReturnLine[]) =>
  hsnRecords(lines).map(({ code, rate, ...record }) => ({
    ...record,
    hsn: code,
    hsn_rate: rate > 0 ? `${rate}` : null,
  }));

/**
 * The rows of a GSTR-9 by section, with every line of the form. Lines that cannot be computed from the books are empty,
 * not 0.
 */
export function gstr9Sections(
  form: readonly { readonly id: string; readonly lines?: readonly string[] }[],
  { year, gstin, name }: AnnualFiler,
  outward: readonly ReturnLine[],
  inward: readonly ReturnLine[],
): Record<string, readonly FormCells[]> {
  const known = new Map<string, object>(
    Object.entries({
      fy: { no: '1', value: year },
      gstin: { no: '2', value: gstin },
      legal: { no: '3A', value: name },
      trade: { no: '3B', value: name },
      ...supplies(outward, inward),
      ...credits(inward),
    }),
  );
  const rowsOf = (line: string) => {
    const id = line.slice('g9_'.length);
    return [known.get(id) ?? {}].flat().map((cells) => ({ no: numberOf(id), line, ...cells }));
  };
  const sections = form.map(({ id, lines = [] }) => [
    id,
    lines.filter((line) => !creditTypes.includes(line)).flatMap(rowsOf),
  ]);
  return { ...Object.fromEntries(sections), t17: byCode(outward), t18: byCode(inward) };
}
