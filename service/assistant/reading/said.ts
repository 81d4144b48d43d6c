import type { Period } from './lexicon';
import type { SaidName } from './names';
import type { Topic } from './wordTable';

/** What a question holds, without its grammar. */
export interface Said {
  readonly topics: readonly string[];
  readonly names: readonly SaidName[];
  readonly periods: readonly Period[];
  /** Of a document. */
  readonly number?: string;
}

export interface Intent {
  readonly capability: 'report.run' | 'record.open';
  readonly args: Readonly<Record<string, unknown>>;
}

/** They ask for nothing that an answer could lack. */
const spareTopics: readonly Topic[] = ['open', 'total', 'howMuch', 'left'];

/** The topics of a question, as one reading accounts for them. A reading that leaves any over is not the right one. */
export class Topics {
  private readonly left: Set<string>;

  constructor({ topics }: Said) {
    this.left = new Set(topics);
  }

  has(topic: Topic): boolean {
    return this.left.has(topic);
  }

  /** Accounts for each of these, and tells whether any was said. */
  take(...topics: readonly Topic[]): boolean {
    return topics.filter((topic) => this.left.delete(topic)).length > 0;
  }

  /** Accounts for all of these or for none. */
  takeAll(topics: readonly string[]): boolean {
    if (!topics.every((topic) => this.left.has(topic))) return false;
    for (const topic of topics) this.left.delete(topic);
    return true;
  }

  /** Accounts for the first topic of which something can be made. */
  takeAs<Value>(meaningOf: (topic: string) => Value | undefined): Value | undefined {
    for (const topic of this.left) {
      const value = spareTopics.includes(topic as Topic) ? undefined : meaningOf(topic);
      if (value === undefined) continue;
      this.left.delete(topic);
      return value;
    }
    return undefined;
  }

  get allTaken(): boolean {
    return [...this.left].every((topic) => spareTopics.includes(topic as Topic));
  }
}
