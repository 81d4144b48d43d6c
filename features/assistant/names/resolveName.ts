import { foldName } from './foldName';
import { similarityTo } from './trigramSimilarity';

export interface NameTarget {
  readonly id: string;
  readonly name: string;
}

/** Words that a member has used before, and the record chosen for them. */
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
  /** Best match first. If a record was picked, only that one. */
  readonly candidates: readonly NameCandidate[];
}

const defaults = {
  /** A record needs at least this score to be picked without asking. */
  threshold: 0.8,
  /** To be picked, a record whose name is only similar must also lead the second best by at least this score. */
  margin: 0.1,
  /** Records with a lower score are not offered as candidates. */
  minScore: 0.35,
  maxCandidates: 3,
};

/** Minimum score of a name if each spoken word begins one of the name's words. */
const PREFIX_SCORE = 0.9;

const none: NameResolution = { status: 'none', pick: null, candidates: [] };
const picked = (only: NameCandidate): NameResolution => ({ status: 'picked', pick: only.id, candidates: [only] });
const choose = (candidates: NameCandidate[]): NameResolution => ({ status: 'choose', pick: null, candidates });

const candidate = ({ id, name }: NameTarget, score: number, via: NameCandidate['via']) => ({ id, name, score, via });

const byRank = (a: NameCandidate, b: NameCandidate) =>
  b.score - a.score || a.name.localeCompare(b.name) || a.id.localeCompare(b.id);

/** The first `count` candidates by rank. Does not sort all of them: a single word can match thousands of names. */
function best(candidates: readonly NameCandidate[], count: number): NameCandidate[] {
  let top: NameCandidate[] = [];
  for (const next of candidates) {
    const last = top[count - 1];
    if (!last || byRank(next, last) < 0) top = [...top, next].sort(byRank).slice(0, count);
  }
  return top;
}

const sortedWords = (folded: string) => folded.split(' ').sort().join(' ');

function eachBeginsAWord(spokenWords: readonly string[], folded: string): boolean {
  if (!spokenWords.every((spokenWord) => folded.includes(spokenWord))) return false;
  const unusedWords = folded.split(' ');
  return spokenWords.every((spokenWord) => {
    const at = unusedWords.findIndex((word) => word.startsWith(spokenWord));
    return at >= 0 && unusedWords.splice(at, 1).length > 0;
  });
}

/** Finds the record that a spoken name means. If that is unclear, gives a few candidates to choose from. */
export function resolveName(
  spoken: string,
  targets: readonly NameTarget[],
  aliases: readonly LearnedName[] = [],
  options: Partial<typeof defaults> = {},
): NameResolution {
  const { threshold, margin, minScore, maxCandidates } = { ...defaults, ...options };
  const foldedSpoken = foldName(spoken);
  if (foldedSpoken === '') return none;

  for (const { phrase, targetId } of aliases) {
    const learnedTarget = foldName(phrase) === foldedSpoken && targets.filter(({ id }) => id === targetId).at(-1);
    if (learnedTarget) return picked(candidate(learnedTarget, 1, 'alias'));
  }

  const names = targets.map((target) => ({ target, folded: foldName(target.name) }));
  const exact = names
    .filter(({ folded }) => folded === foldedSpoken)
    .map(({ target }) => candidate(target, 1, 'exact'));
  if (exact.length > 1) return choose(best(exact, maxCandidates));
  if (exact[0]) return picked(exact[0]);

  const spokenSorted = sortedWords(foldedSpoken);
  const hasSameWords = (folded: string) =>
    folded.length === foldedSpoken.length && sortedWords(folded) === spokenSorted;
  const [reordered, another] = names.filter(({ folded }) => hasSameWords(folded));
  if (reordered && !another) return picked(candidate(reordered.target, 1, 'fuzzy'));

  const spokenWords = foldedSpoken.split(' ');
  const similarity = similarityTo(foldedSpoken);
  const close: NameCandidate[] = [];
  for (const { target, folded } of names) {
    const floor = eachBeginsAWord(spokenWords, folded) ? PREFIX_SCORE : 0;
    const score = reordered && hasSameWords(folded) ? 1 : Math.max(floor, similarity(folded));
    if (score >= minScore) close.push(candidate(target, score, 'fuzzy'));
  }
  const ranked = best(close, Math.max(maxCandidates, 2));
  const [first, second] = ranked;
  if (!first) return none;
  const leads = !second || first.score - second.score >= margin;
  return first.score >= threshold && leads ? picked(first) : choose(ranked.slice(0, maxCandidates));
}
