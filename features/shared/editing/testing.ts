import type { Dice } from '@/data/testing/dice';

/**
 * A control of a form for tests: its name, its current value, how to set another value, and a value that a user could
 * set by mistake.
 */
export type Control<Model> = readonly [
  name: string,
  shown: unknown,
  set: (model: Model, value: never) => unknown,
  wrongValue: unknown,
];

interface Opened<Model> {
  readonly now: () => Model;
  readonly work: (step: (model: Model) => unknown) => Promise<unknown>;
}

/**
 * Changes two or three controls by mistake, and then sets each back to its former value, in random order. Returns the
 * steps as a text.
 */
export async function changeAndRestore<Model>(
  dice: Dice,
  { now, work }: Opened<Model>,
  controlsOf: (model: Model) => readonly Control<Model>[],
): Promise<string> {
  /** Returns undefined while the value of another control hides this control. */
  const find = (name: string) => controlsOf(now()).find(([each]) => each === name);
  const shuffled = <T>(list: readonly T[]) =>
    list
      .map((each) => [dice.below(1_000_000), each] as const)
      .sort(([one], [other]) => one - other)
      .map(([, each]) => each);

  const chosen = shuffled(controlsOf(now())).slice(0, 2 + dice.below(2));
  const steps: string[] = [];
  async function setControl(name: string, value: (control: Control<Model>) => unknown) {
    const control = find(name);
    if (!control || control[1] === value(control)) return;
    steps.push(`${name} = ${value(control)}`);
    await work((model) => control[2](model, value(control) as never));
  }
  for (const [name] of chosen) await setControl(name, ([, , , wrongValue]) => wrongValue);
  // Runs twice, because some controls are hidden until another one is set back.
  for (const [name, shown] of [...shuffled(chosen), ...chosen]) await setControl(name, () => shown);
  return steps.join(', ');
}
