import type { Period } from './lexicon';
import type { QuestionName } from './names';
import type { Topic } from './wordTable';

/** The parts of a question that carry its meaning. */
export interface QuestionParts {
  readonly topics: readonly string[];
  readonly names: readonly QuestionName[];
  readonly periods: readonly Period[];
  /** The number of a document. */
  readonly number?: string;
}

export interface Intent {
  readonly capability: 'report.run' | 'record.open';
  readonly args: Readonly<Record<string, unknown>>;
}

/** Topics that may be ignored, since most questions mean the same without them. */
const spareTopics: readonly Topic[] = ['open', 'total', 'howMuch', 'left'];

/**
 * The topics of a question. Each attempt to read the question takes the topics that it understands. If any topics
 * except `spareTopics` remain at the end, the attempt has failed.
 */
export class Topics {
  private readonly remaining: Set<string>;

  constructor({ topics }: QuestionParts) {
    this.remaining = new Set(topics);
  }

  has(topic: Topic): boolean {
    return this.remaining.has(topic);
  }

  /** Takes all listed topics that remain. Returns false if none of them remains. */
  take(...topics: readonly Topic[]): boolean {
    return topics.filter((topic) => this.remaining.delete(topic)).length > 0;
  }

  /** Takes the listed topics if the question has all of them, or else none. */
  takeAll(topics: readonly string[]): boolean {
    if (!topics.every((topic) => this.remaining.has(topic))) return false;
    for (const topic of topics) this.remaining.delete(topic);
    return true;
  }

  /** Takes the first topic for which `meaningOf` gives a value, and returns this value. Skips `spareTopics`. */
  takeAs<Value>(meaningOf: (topic: string) => Value | undefined): Value | undefined {
    for (const topic of this.remaining) {
      const value = spareTopics.includes(topic as Topic) ? undefined : meaningOf(topic);
      if (value === undefined) continue;
      this.remaining.delete(topic);
      return value;
    }
    return undefined;
  }

  get allTaken(): boolean {
    return [...this.remaining].every((topic) => spareTopics.includes(topic as Topic));
  }
}
