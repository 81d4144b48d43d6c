import * as v from 'valibot';
import { destinations } from '@/core/navigation/destinations';
import { screenTargets } from '@/core/navigation/screenTargets';
import { spokenNameSchema, trimmedText, vocabularyOf } from '../intentSchema';
import { recordDocTypes } from './recordDocTypes';

export const RECORD_OPEN = 'record.open';

/** Maximum length of a document number in an intent. */
const SPOKEN_NUMBER_MAX = 16;

export const recordKinds = ['item', 'party', 'loyalty', 'dues', 'document', 'cash_bank', 'screen'] as const;
export type RecordKind = (typeof recordKinds)[number];

export type RecordNameField = 'item' | 'party' | 'bank';

/** The type of record that an intent's `name` refers to, for each kind of intent. */
export const recordNameKind: Readonly<Record<RecordKind, RecordNameField | null>> = {
  item: 'item',
  party: 'party',
  loyalty: 'party',
  dues: 'party',
  document: 'party',
  cash_bank: 'bank',
  screen: null,
};

export const nameRequired: Readonly<Record<RecordKind, boolean>> = {
  item: true,
  party: true,
  loyalty: true,
  dues: true,
  document: false,
  cash_bank: false,
  screen: false,
};

export const recordAskGroups = {
  party: ['balance', 'phone', 'address', 'gstin', 'email', 'last_bill', 'overdue'],
  item: ['stock', 'sale_price', 'mrp', 'purchase_price', 'location'],
  loyalty: ['points', 'value'],
  cash_bank: ['cash', 'bank_count', 'bank_total', 'cheques_in', 'cheques_out'],
} as const;

export const recordAsks = Object.values(recordAskGroups).flat();
export type RecordAsk = (typeof recordAsks)[number];

export const recordScreens = vocabularyOf(
  screenTargets(destinations).map(({ id }) => id),
  'record.open gave an empty enum',
);

/**
 * Accepts any combination of fields. `planRecord` ignores a name, document type or number that the kind does not use.
 */
export const recordOpenSchema = v.strictObject({
  kind: v.picklist(recordKinds),
  name: v.optional(spokenNameSchema),
  doc_type: v.optional(v.picklist(recordDocTypes)),
  number: v.optional(trimmedText(SPOKEN_NUMBER_MAX)),
  screen: v.optional(v.picklist(recordScreens)),
  ask: v.optional(v.picklist(recordAsks)),
});

export type RecordOpenArgs = v.InferOutput<typeof recordOpenSchema>;
