import { createStore } from 'zustand/vanilla';

/** The main figure of one report card, as far as another card's can be set against it. */
export interface CompareFact {
  readonly report: string;
  /** The records and options that narrow the report besides its period, as JSON text. */
  readonly scope: string;
  readonly metric: string;
  readonly label: string;
  /** The column's type. */
  readonly type: string;
  /** Decimal text. */
  readonly value: string;
  /** Both are the same day for a report of a single date. */
  readonly from: string;
  readonly to: string;
  /** The period as it is shown. */
  readonly period: string;
}

/** By the index of the card. Absent while a card has not settled; null when it has nothing to compare. */
export type CardFacts = Readonly<Record<number, CompareFact | null | undefined>>;

export interface CompareFactsState {
  readonly turnId: string | null;
  readonly facts: CardFacts;
  /** Another turn starts afresh. An equal fact writes nothing, so this may be called on every drawing. */
  readonly put: (turnId: string, index: number, fact: CompareFact | null | undefined) => void;
}

export const createCompareFacts = () =>
  createStore<CompareFactsState>((set, get) => ({
    turnId: null,
    facts: {},
    put(turnId, index, fact) {
      const held = get();
      if (held.turnId !== turnId) return set({ turnId, facts: { [index]: fact } });
      if (JSON.stringify(held.facts[index]) !== JSON.stringify(fact)) set({ facts: { ...held.facts, [index]: fact } });
    },
  }));

/** Where the cards of the current turn leave their figures for each other. */
export const compareFacts = createCompareFacts();
