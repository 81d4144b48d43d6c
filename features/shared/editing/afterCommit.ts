/**
 * Runs the steps that follow a save, one by one. An error in a step is only logged: if it made the save look failed,
 * the user would enter the record again. Returns the names of the failed steps.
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
