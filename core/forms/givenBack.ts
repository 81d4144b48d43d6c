/** What one control has done to a form while it is open. */
interface Turns<Form> {
  /** The form as it would be without the control. */
  readonly typed: Form;
  /** As the control left it: whatever is different now was changed by something else. */
  readonly got: Form;
  /** The form as it stood when each value of the control was left. */
  readonly left: readonly Form[];
}

/** What the controls of a form have taken away, by control. */
export type Taken<Form> = ReadonlyMap<string, Turns<Form>>;

export const nothingTaken = <Form>(): Taken<Form> => new Map();

/** A record is the same where it says the same, and a list of ticks where the same are ticked. */
const said = (value: unknown) => JSON.stringify(Array.isArray(value) ? [...value].sort() : value);

const only = <Form extends object>(form: Form, wanted: (name: keyof Form) => boolean) =>
  Object.fromEntries(Object.entries(form).filter(([name]) => wanted(name as keyof Form))) as Partial<Form>;

/** Whether a field still is as the control has turned it. */
const isTurned =
  <Form>(form: Form, { typed, got }: Turns<Form>) =>
  (name: keyof Form) =>
    typed[name] !== got[name] && form[name] === got[name];

/**
 * Turns a control that empties or turns other fields. What was typed into them comes back as soon as it no longer has to be
 * gone, but for fields that anything else has changed since: whoever taps the wrong thing and then the right one has lost
 * nothing, neither then nor meanwhile. Controls that turn the same fields together count as one, or each would give back what
 * another has moved on. `own` are the fields that each value of the control fills anew: what is typed there is typed for it.
 */
export function turned<Form extends object>(
  taken: Taken<Form>,
  before: Form,
  control: keyof Form | readonly (keyof Form)[],
  change: (form: Form) => Form,
  own: readonly (keyof Form)[] = [],
): { readonly form: Form; readonly taken: Taken<Form> } {
  const controls = [control].flat() as (keyof Form)[];
  const called = controls.join(' ');
  const standsAs = (form: Form) => (other: Form) => controls.every((name) => said(form[name]) === said(other[name]));
  const last = taken.get(called) ?? { typed: before, got: before, left: [] };
  const stays = [...controls, ...own];
  const isBack = isTurned(before, last);
  const typed = { ...before, ...only(last.typed, (name) => !stays.includes(name) && isBack(name)) };
  const turn = change(typed);
  if (controls.every((name) => turn[name] === before[name])) return { form: before, taken };

  // What is ticked again stands where it stood, too: the first of a list may be the main one.
  const then = last.left.find(standsAs(turn));
  const form = { ...turn, ...(then && only(then, (name) => stays.includes(name) || then[name] === typed[name])) };
  const isLeft = standsAs(before);
  const left = [...last.left.filter((other) => !isLeft(other)), before];
  return { form, taken: new Map(taken).set(called, { typed, got: form, left }) };
}

/** Forgets how the form stood with something that is no longer true. */
export const withoutFormer = <Form>(taken: Taken<Form>, isFormer: (form: Form) => boolean): Taken<Form> =>
  new Map(
    [...taken].map(([called, turns]) => [called, { ...turns, left: turns.left.filter((form) => !isFormer(form)) }]),
  );

/** Makes a change also in what is remembered, but for the control that made it: a due date moves with its document. */
export function changedInAll<Form extends object>(
  taken: Taken<Form>,
  [before, after]: readonly [before: Form, after: Form],
  change: (form: Form) => Form,
  by: keyof Form | null,
): Taken<Form> {
  function changed(turns: Turns<Form>): Turns<Form> {
    const { typed, got, left } = turns;
    // The change may have given back what this control had turned.
    const followed = only(after, isTurned(before, turns));
    return { typed: change(typed), got: { ...change(got), ...followed }, left: left.map(change) };
  }
  return new Map([...taken].map(([called, turns]) => [called, called === by ? turns : changed(turns)]));
}
