/** What one control, e.g. the field for the GSTIN, has changed in a form since it was opened. */
interface Turns<Form> {
  /** The form without the changes that the control made to other fields. */
  readonly typed: Form;
  /** The form right after the control's last change. A field that is different now was changed by something else. */
  readonly got: Form;
  /** The form as it last was with each former value of the control. */
  readonly left: readonly Form[];
}

/** The changes that the controls of a form have made, by control. */
export type Taken<Form> = ReadonlyMap<string, Turns<Form>>;

export const nothingTaken = <Form>(): Taken<Form> => new Map();

/**
 * A text for comparing values: objects are equal if their contents are, and lists if they have the same entries in any
 * order.
 */
const said = (value: unknown) => JSON.stringify(Array.isArray(value) ? [...value].sort() : value);

const only = <Form extends object>(form: Form, wanted: (name: keyof Form) => boolean) =>
  Object.fromEntries(Object.entries(form).filter(([name]) => wanted(name as keyof Form))) as Partial<Form>;

/** Whether a field still has the value that the control gave it. */
const isTurned =
  <Form>(form: Form, { typed, got }: Turns<Form>) =>
  (name: keyof Form) =>
    typed[name] !== got[name] && form[name] === got[name];

/**
 * Applies a change of a control that also empties or changes other fields. When a later change of the control no longer
 * affects these fields, they get back what the user had typed, unless something else has changed them since. So the
 * user loses nothing by a wrong tap.
 * Pass controls that change the same fields as one list. Separately, each would restore values that another one has
 * changed. `own` are fields that each value of the control fills anew: what the user types there belongs to that value.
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

  // If the control had the same value before, it is restored as it was then, including the order of a list: its first
  // entry may be the main one.
  const then = last.left.find(standsAs(turn));
  const form = { ...turn, ...(then && only(then, (name) => stays.includes(name) || then[name] === typed[name])) };
  const isLeft = standsAs(before);
  const left = [...last.left.filter((other) => !isLeft(other)), before];
  return { form, taken: new Map(taken).set(called, { typed, got: form, left }) };
}

/** Forgets the former states of the form for which `isFormer` is true, because they are no longer valid. */
export const withoutFormer = <Form>(taken: Taken<Form>, isFormer: (form: Form) => boolean): Taken<Form> =>
  new Map(
    [...taken].map(([called, turns]) => [called, { ...turns, left: turns.left.filter((form) => !isFormer(form)) }]),
  );

/**
 * Applies a change to the remembered states of the form, too, except for those of the control `by` that made it. For
 * example, a remembered due date moves with the date of its document.
 */
export function changedInAll<Form extends object>(
  taken: Taken<Form>,
  [before, after]: readonly [before: Form, after: Form],
  change: (form: Form) => Form,
  by: keyof Form | null,
): Taken<Form> {
  function changed(turns: Turns<Form>): Turns<Form> {
    const { typed, got, left } = turns;
    // A field that this control had changed may have been restored by the change. It must not look as if something else
    // had changed it.
    const followed = only(after, isTurned(before, turns));
    return { typed: change(typed), got: { ...change(got), ...followed }, left: left.map(change) };
  }
  return new Map([...taken].map(([called, turns]) => [called, called === by ? turns : changed(turns)]));
}
