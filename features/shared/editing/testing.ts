import type { Dice } from '@/data/testing/dice';

/** A control as its user meets it: what it shows, how it takes another value, and one that was not meant. */
export type Control<Model> = readonly [
  name: string,
  shown: unknown,
  set: (model: Model, value: never) => unknown,
  slip: unknown,
];

interface Opened<Model> {
  readonly now: () => Model;
  readonly work: (step: (model: Model) => unknown) => Promise<unknown>;
}

/** Changes two or three controls, and then gives each back what it showed, in any order. Names them. */
export async function slipTogether<Model>(
  dice: Dice,
  { now, work }: Opened<Model>,
  controlsOf: (model: Model) => readonly Control<Model>[],
): Promise<string> {
  /** What another control has taken away cannot be touched. */
  const find = (name: string) => controlsOf(now()).find(([each]) => each === name);
  const shuffled = <T>(list: readonly T[]) =>
    list
      .map((each) => [dice.below(1_000_000), each] as const)
      .sort(([one], [other]) => one - other)
      .map(([, each]) => each);

  const chosen = shuffled(controlsOf(now())).slice(0, 2 + dice.below(2));
  const steps: string[] = [];
  async function turn(name: string, value: (control: Control<Model>) => unknown) {
    const control = find(name);
    if (!control || control[1] === value(control)) return;
    steps.push(`${name} = ${value(control)}`);
    await work((model) => control[2](model, value(control) as never));
  }
  for (const [name] of chosen) await turn(name, ([, , , slip]) => slip);
  // Once more, for what could not be touched before another control was back.
  for (const [name, shown] of [...shuffled(chosen), ...chosen]) await turn(name, () => shown);
  return steps.join(', ');
}
