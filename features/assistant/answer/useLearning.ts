import { useMemo } from 'react';
import { useAiRepository } from '@/core/assistant/useAiRepository';
import type { AiRepository, AliasPick } from '@/data/assistant/aiRepository';

export interface Habit {
  readonly kind: 'report' | 'period' | 'ask' | 'party_pick';
  readonly key: string;
}

const READ_HABITS = 50;

const passOver = () => {};

/** Nothing here holds a card up or fails it: a lesson that is lost costs the user one more tap. */
function learningOf(repository: AiRepository | null) {
  // The switch is read at the moment of writing. Watched, it would count as on until its answer had come.
  function whileOn(write: (repository: AiRepository) => Promise<unknown>): void {
    repository
      ?.getPreferences()
      .then(({ learningEnabled }) => (learningEnabled ? write(repository) : null))
      .catch(passOver);
  }
  return {
    learnName(alias: AliasPick | null) {
      if (alias) whileOn((repository) => repository.recordPick(alias));
    },
    learnHabits: (habits: readonly Habit[]) =>
      whileOn(async (repository) => {
        for (const habit of habits) await repository.bumpHabit(habit).catch(passOver);
      }),
    /** The strongest first. What was learnt is used also while learning is off. */
    async usual(kind: Habit['kind']): Promise<string[]> {
      const habits = await repository?.topHabits(kind, { limit: READ_HABITS }).catch(passOver);
      return habits?.map(({ key }) => key) ?? [];
    },
  };
}

export type Learning = ReturnType<typeof learningOf>;

export function useLearning(): Learning {
  const repository = useAiRepository();
  return useMemo(() => learningOf(repository), [repository]);
}
