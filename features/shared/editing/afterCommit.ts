/**
 * Runs what follows a stored record, step by step. None of it can turn the save into a failure, after which the shop
 * would enter the record again. Gives the names of the steps that failed.
 */
export async function afterCommit<Step extends string>(steps: Readonly<Record<Step, () => unknown>>): Promise<Step[]> {
  const failed: Step[] = [];
  for (const name of Object.keys(steps) as Step[]) {
    try {
      await steps[name]();
    } catch (error) {
      console.warn(`[garvel/data] "${name}" failed after a save`, error);
      failed.push(name);
    }
  }
  return failed;
}
