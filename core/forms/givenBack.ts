interface Follower {
  readonly control: string;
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

/** A record is the same where it says the same, and a list of ticks where the same are ticked. */
const said = (value: unknown) => JSON.stringify(Array.isArray(value) ? [...value].sort() : value);

/**
 * Turns a control that empties or turns other fields. What it took away comes back as soon as it no longer has to be gone, but
 * for fields that were typed in since: whoever taps the wrong thing and then the right one has lost nothing. Controls that
 * turn the same fields together count as one, or each would give back what another has moved on.
 */
export function turned<Form extends object>(
  taken: Taken<Form>,
  before: Form,
  control: keyof Form | readonly (keyof Form)[],
  change: (form: Form) => Form,
): { readonly form: Form; readonly taken: Taken<Form> } {
  const controls = [control].flat() as (keyof Form)[];
  const called = controls.join(' ');
  const standing = (form: Form) => `${called} ${controls.map((name) => said(form[name])).join(' ')}`;
  const untyped = [...taken.followers].filter(([name, last]) => last.control === called && last.got === before[name]);
  const had = Object.fromEntries(untyped.map(([name, last]) => [name, last.had]));
  const turn = change({ ...before, ...had });
  if (controls.every((name) => turn[name] === before[name])) return { form: before, taken };

  const names = (Object.keys(turn) as (keyof Form)[]).filter((name) => !controls.includes(name));
  const follows = (name: keyof Form) => name in had || turn[name] !== before[name];
  // Back where it stood, it leaves everything as it was then, but for what something else has moved on meanwhile.
  const then = taken.left.get(standing(turn));
  const stood = (name: keyof Form) => name in had || before[name] === then?.[name];
  // What is ticked again stands where it stood: the first of a list may be the main one.
  const lists = controls.filter((name) => Array.isArray(turn[name]));
  const back = then ? [...lists, ...names.filter((name) => follows(name) && stood(name))] : [];
  const form: Form =
    then && back.length > 0 ? { ...turn, ...Object.fromEntries(back.map((name) => [name, then[name]])) } : turn;

  const followers = new Map(taken.followers);
  for (const name of names.filter(follows)) {
    followers.set(name, { control: called, had: name in had ? had[name as string] : before[name], got: form[name] });
  }
  return { form, taken: { left: new Map(taken.left).set(standing(before), before), followers } };
}
