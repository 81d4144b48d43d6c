import { createContext, useContext } from 'react';
import type { CodeId } from './codeId';
import type { english } from './english';
import type { Value, Values, ValuesIn } from './valuesIn';

type English = typeof english;

/** Id of any text of the app. */
export type MessageId = keyof English;

/**
 * Ids of the texts that need no values. Use this type for titles, errors and results that are chosen in one place and
 * shown in another: `t` refuses a `MessageId` without values, since its text may need some.
 */
export type PlainMessageId = {
  [Id in MessageId]: English[Id] extends `${string}{${string}` ? never : Id;
}[MessageId];

type ValuesOf<Id> = Id extends PlainMessageId ? never : Id extends MessageId ? ValuesIn<English[Id]> : never;

type All<Union> = (Union extends unknown ? (each: Union) => void : never) extends (all: infer Each) => void
  ? Each
  : never;

/**
 * The values that `t` needs besides an id. If the id's type allows several ids, `t` needs the values of all their
 * texts.
 */
type ValuesFor<Id> = [Id] extends [PlainMessageId]
  ? []
  : [Id] extends [MessageId]
    ? [values: [MessageId] extends [Id] ? Values : All<ValuesOf<Id>>]
    : [values?: Values];

/** Gives the text for the id. If there is no such text, it gives the id itself. */
export type T = <Id extends MessageId | CodeId>(id: Id, ...values: ValuesFor<Id>) => string;

export interface Formatter {
  readonly t: T;
  /** Formats a date in the active language, e.g. "2 Jan 2026". `shownDay` gives a date as digits. */
  readonly date: (date: Date | number, options: Intl.DateTimeFormatOptions) => string;
}

export type { Value, Values };

export const FormatterContext = createContext<Formatter | null>(null);

export function useFormatter(): Formatter {
  const formatter = useContext(FormatterContext);
  if (!formatter) throw new Error('Wrap the app in <CoreProvider>');
  return formatter;
}

export const useT = (): T => useFormatter().t;
