import { createStore } from 'zustand/vanilla';

/**
 * The main figure of a report card, with the data that decides whether another card's figure can be compared with it.
 */
export interface CompareFact {
  readonly report: string;
  /** The chosen records and options of the report, as JSON. Toggles and the period are not included. */
  readonly scope: string;
  readonly metric: string;
  readonly label: string;
  /** Type of the figure, e.g. "money". */
  readonly type: string;
  /** Decimal number as text. */
  readonly value: string;
  /** For a report of a single date, `from` and `to` are both that date. */
  readonly from: string;
  readonly to: string;
  /** The period as the user sees it. */
  readonly period: string;
}

/**
 * The fact of each card, by the card's index. Undefined while a card is loading; null if it has no figure to compare.
 */
export type CardFacts = Readonly<Record<number, CompareFact | null | undefined>>;

export interface CompareFactsState {
  readonly turnId: string | null;
  readonly facts: CardFacts;
  /**
   * Stores the fact of a card, and removes the facts of all other turns. An unchanged fact is not stored again, so this
   * can be called after every render.
   */
  readonly put: (turnId: string, index: number, fact: CompareFact | null | undefined) => void;
}

export const createCompareFacts = () =>
  createStore<CompareFactsState>((set, get) => ({
    turnId: null,
    facts: {},
    put(turnId, index, fact) {
      const current = get();
      if (current.turnId !== turnId) return set({ turnId, facts: { [index]: fact } });
      if (JSON.stringify(current.facts[index]) !== JSON.stringify(fact))
        set({ facts: { ...current.facts, [index]: fact } });
    },
  }));

/** Shares the figures of the current turn between its cards. */
export const compareFacts = createCompareFacts();
