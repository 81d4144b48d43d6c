import { useMemo } from 'react';
import { useAiRepository } from '@/core/assistant/useAiRepository';
import type { AiRepository, AliasPick } from '@/data/assistant/aiRepository';

export interface Habit {
  readonly kind: 'report' | 'period' | 'ask' | 'party_pick';
  readonly key: string;
}

const READ_HABITS = 50;

const ignoreError = () => {};

/**
 * Remembers the user's choices. Errors are ignored: if a choice is not remembered, the user only has to choose again.
 */
function learningOf(repository: AiRepository | null) {
  // Reads on each write whether learning is enabled. A subscription would return the default, enabled, until the stored
  // preference is read.
  function ifLearningEnabled(write: (repository: AiRepository) => Promise<unknown>): void {
    repository
      ?.getPreferences()
      .then(({ learningEnabled }) => (learningEnabled ? write(repository) : null))
      .catch(ignoreError);
  }
  return {
    learnName(alias: AliasPick | null) {
      if (alias) ifLearningEnabled((repository) => repository.recordPick(alias));
    },
    learnHabits: (habits: readonly Habit[]) =>
      ifLearningEnabled(async (repository) => {
        for (const habit of habits) await repository.bumpHabit(habit).catch(ignoreError);
      }),
    /**
     * Keys of the user's habits, e.g. ids of parties. Habits used often and recently come first. They are used even
     * while learning is switched off.
     */
    async usual(kind: Habit['kind']): Promise<string[]> {
      const habits = await repository?.topHabits(kind, { limit: READ_HABITS }).catch(ignoreError);
      return habits?.map(({ key }) => key) ?? [];
    },
  };
}

export type Learning = ReturnType<typeof learningOf>;

export function useLearning(): Learning {
  const repository = useAiRepository();
  return useMemo(() => learningOf(repository), [repository]);
}
