interface Follower {
  readonly control: PropertyKey;
  /** As it stood before any turn of the control. */
  readonly had: unknown;
  /** As the control left it: anything else was typed since. */
  readonly got: unknown;
}

/** What the controls of a form have taken away while it is open. */
export interface Taken<Form> {
  /** The form at the moment when each value of a control was left. */
  readonly left: ReadonlyMap<string, Form>;
  readonly followers: ReadonlyMap<keyof Form, Follower>;
}

export const nothingTaken = <Form>(): Taken<Form> => ({ left: new Map(), followers: new Map() });

/** A list or a record is the same where it says the same. */
const standing = (control: PropertyKey, value: unknown) => `${String(control)} ${JSON.stringify(value)}`;

/**
 * Turns a control that empties or turns other fields. What it took away comes back as soon as it no longer has to be gone, but
 * for fields that were typed in since: whoever taps the wrong thing and then the right one has lost nothing.
 */
export function turned<Form extends object>(
  taken: Taken<Form>,
  before: Form,
  control: keyof Form,
  change: (form: Form) => Form,
): { readonly form: Form; readonly taken: Taken<Form> } {
  const untyped = [...taken.followers].filter(([name, last]) => last.control === control && last.got === before[name]);
  const had = Object.fromEntries(untyped.map(([name, last]) => [name, last.had]));
  const turn = change({ ...before, ...had });
  if (turn[control] === before[control]) return { form: before, taken };

  const names = Object.keys(turn).filter((name) => name !== control) as (keyof Form)[];
  const follows = (name: keyof Form) => name in had || turn[name] !== before[name];
  // Back where it stood, it leaves everything as it was then, but for what something else has moved on meanwhile.
  const then = taken.left.get(standing(control, turn[control]));
  const stood = (name: keyof Form) => name in had || before[name] === then?.[name];
  const back = then ? names.filter((name) => follows(name) && stood(name)).map((name) => [name, then[name]]) : [];
  const form: Form = back.length > 0 ? { ...turn, ...Object.fromEntries(back) } : turn;

  const followers = new Map(taken.followers);
  for (const name of names.filter(follows)) {
    followers.set(name, { control, had: name in had ? had[name as string] : before[name], got: form[name] });
  }
  return { form, taken: { left: new Map(taken.left).set(standing(control, before[control]), before), followers } };
}
