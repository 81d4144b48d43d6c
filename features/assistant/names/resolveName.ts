import { foldName } from './foldName';
import { similarityTo } from './trigramSimilarity';

export interface NameTarget {
  readonly id: string;
  readonly name: string;
}

/** Words for which somebody has picked this record before. */
export interface LearnedName {
  readonly phrase: string;
  readonly targetId: string;
}

export interface NameCandidate extends NameTarget {
  /** From 0 to 1. */
  readonly score: number;
  readonly via: 'alias' | 'exact' | 'fuzzy';
}

export interface NameResolution {
  readonly status: 'picked' | 'choose' | 'none';
  readonly pick: string | null;
  /** The best first. Of a pick, that record alone. */
  readonly candidates: readonly NameCandidate[];
}

const defaults = {
  /** Below this score nothing is picked without asking. */
  threshold: 0.8,
  /** Nor without this lead over the next. */
  margin: 0.1,
  /** Below this score a name is not even offered. */
  minScore: 0.35,
  maxCandidates: 3,
};

/** What a name scores at least when each word said begins one of its words. */
const PREFIX_SCORE = 0.9;

const none: NameResolution = { status: 'none', pick: null, candidates: [] };
const picked = (only: NameCandidate): NameResolution => ({ status: 'picked', pick: only.id, candidates: [only] });
const choose = (candidates: NameCandidate[]): NameResolution => ({ status: 'choose', pick: null, candidates });

const candidate = ({ id, name }: NameTarget, score: number, via: NameCandidate['via']) => ({ id, name, score, via });

const byRank = (a: NameCandidate, b: NameCandidate) =>
  b.score - a.score || a.name.localeCompare(b.name) || a.id.localeCompare(b.id);

/** One word can begin thousands of names. Sorting them all would take longer than finding them. */
function best(candidates: readonly NameCandidate[], count: number): NameCandidate[] {
  let top: NameCandidate[] = [];
  for (const next of candidates) {
    const last = top[count - 1];
    if (!last || byRank(next, last) < 0) top = [...top, next].sort(byRank).slice(0, count);
  }
  return top;
}

const sortedWords = (folded: string) => folded.split(' ').sort().join(' ');

function eachBeginsAWord(saidWords: readonly string[], folded: string): boolean {
  if (!saidWords.every((said) => folded.includes(said))) return false;
  const free = folded.split(' ');
  return saidWords.every((said) => {
    const at = free.findIndex((word) => word.startsWith(said));
    return at >= 0 && free.splice(at, 1).length > 0;
  });
}

/** The one record that a spoken name means, a few to choose from, or none. */
export function resolveName(
  spoken: string,
  targets: readonly NameTarget[],
  aliases: readonly LearnedName[] = [],
  options: Partial<typeof defaults> = {},
): NameResolution {
  const { threshold, margin, minScore, maxCandidates } = { ...defaults, ...options };
  const said = foldName(spoken);
  if (said === '') return none;

  for (const { phrase, targetId } of aliases) {
    const meant = foldName(phrase) === said && targets.filter(({ id }) => id === targetId).at(-1);
    if (meant) return picked(candidate(meant, 1, 'alias'));
  }

  const names = targets.map((target) => ({ target, folded: foldName(target.name) }));
  const exact = names.filter(({ folded }) => folded === said).map(({ target }) => candidate(target, 1, 'exact'));
  if (exact.length > 1) return choose(best(exact, maxCandidates));
  if (exact[0]) return picked(exact[0]);

  const saidSorted = sortedWords(said);
  const hasSameWords = (folded: string) => folded.length === said.length && sortedWords(folded) === saidSorted;
  const [reordered, another] = names.filter(({ folded }) => hasSameWords(folded));
  if (reordered && !another) return picked(candidate(reordered.target, 1, 'fuzzy'));

  const saidWords = said.split(' ');
  const similarity = similarityTo(said);
  const close: NameCandidate[] = [];
  for (const { target, folded } of names) {
    const floor = eachBeginsAWord(saidWords, folded) ? PREFIX_SCORE : 0;
    const score = reordered && hasSameWords(folded) ? 1 : Math.max(floor, similarity(folded));
    if (score >= minScore) close.push(candidate(target, score, 'fuzzy'));
  }
  const ranked = best(close, Math.max(maxCandidates, 2));
  const [first, second] = ranked;
  if (!first) return none;
  const leads = !second || first.score - second.score >= margin;
  return first.score >= threshold && leads ? picked(first) : choose(ranked.slice(0, maxCandidates));
}
