/** The changes that one control, e.g. the field for the GSTIN, has made to a form since the form was opened. */
interface ControlChange<Form> {
  /** The form to which the control's last change was applied, e.g. with a typed GSTIN that this change has emptied. */
  readonly typed: Form;
  /** The form right after the control's last change. A field that is different now was changed by something else. */
  readonly changed: Form;
  /** One form for each former value of the control: the state of the form when the control last had that value. */
  readonly formerForms: readonly Form[];
}

/** The changes that the controls of a form have made, by control. */
export type ControlChanges<Form> = ReadonlyMap<string, ControlChange<Form>>;

export const noControlChanges = <Form>(): ControlChanges<Form> => new Map();

/**
 * A text for comparing values: objects are equal if their contents are, and lists if they have the same entries in any
 * order.
 */
const comparable = (value: unknown) => JSON.stringify(Array.isArray(value) ? [...value].sort() : value);

const pickFields = <Form extends object>(form: Form, isPicked: (name: keyof Form) => boolean) =>
  Object.fromEntries(Object.entries(form).filter(([name]) => isPicked(name as keyof Form))) as Partial<Form>;

/** Whether the control has changed a field, and nothing else has changed the field since. */
const isChangedByControl =
  <Form>(form: Form, { typed, changed }: ControlChange<Form>) =>
  (name: keyof Form) =>
    typed[name] !== changed[name] && form[name] === changed[name];

/**
 * Applies a change of a control that also empties or changes other fields. For example, the GST type "unregistered"
 * empties the GSTIN. If the user then chooses "regular", the typed GSTIN is restored, so a wrong tap loses nothing. A
 * field that something else has changed meanwhile keeps its new value.
 * If several controls change the same fields, pass these controls as one list. Otherwise one control would undo the
 * changes of another.
 * `own` lists fields that get new values whenever the control changes, e.g. the billing address when the party changes.
 * If the user chooses a former party again, the address is restored as it was with that party.
 */
export function changeControl<Form extends object>(
  controlChanges: ControlChanges<Form>,
  before: Form,
  control: keyof Form | readonly (keyof Form)[],
  change: (form: Form) => Form,
  own: readonly (keyof Form)[] = [],
): { readonly form: Form; readonly controlChanges: ControlChanges<Form> } {
  const controls = [control].flat() as (keyof Form)[];
  const key = controls.join(' ');
  const hasSameValue = (form: Form) => (other: Form) =>
    controls.every((name) => comparable(form[name]) === comparable(other[name]));
  const last = controlChanges.get(key) ?? { typed: before, changed: before, formerForms: [] };
  const ownFields = [...controls, ...own];
  const isStillChanged = isChangedByControl(before, last);
  const typed = { ...before, ...pickFields(last.typed, (name) => !ownFields.includes(name) && isStillChanged(name)) };
  const next = change(typed);
  if (controls.every((name) => next[name] === before[name])) return { form: before, controlChanges };

  // `former` is the form as it was when the control last had its new value. The control and its `own` fields are
  // restored from `former`. If the control's value is a list, this also restores the order of the list, since its first
  // entry may be the main one. Any other field is restored unless it was edited since.
  const former = last.formerForms.find(hasSameValue(next));
  const isRestored = (name: keyof Form) => ownFields.includes(name) || former?.[name] === typed[name];
  const form = { ...next, ...(former && pickFields(former, isRestored)) };
  const hasValueOfBefore = hasSameValue(before);
  const formerForms = [...last.formerForms.filter((other) => !hasValueOfBefore(other)), before];
  return { form, controlChanges: new Map(controlChanges).set(key, { typed, changed: form, formerForms }) };
}

/** Forgets the former states of the form for which `isOutdated` is true, because they are no longer valid. */
export const forgetForms = <Form>(
  controlChanges: ControlChanges<Form>,
  isOutdated: (form: Form) => boolean,
): ControlChanges<Form> =>
  new Map(
    [...controlChanges].map(([key, controlChange]) => [
      key,
      { ...controlChange, formerForms: controlChange.formerForms.filter((form) => !isOutdated(form)) },
    ]),
  );

/**
 * Controls remember former states of their form, to restore values from them. This function applies a change to these
 * states as well. For example, if the date of a document changes, the remembered due dates move with it. Otherwise a
 * control would restore an outdated due date.
 * `by` is the control that made the change. The states that this control remembers are not changed.
 */
export function changeRememberedForms<Form extends object>(
  controlChanges: ControlChanges<Form>,
  [before, after]: readonly [before: Form, after: Form],
  change: (form: Form) => Form,
  by: keyof Form | null,
): ControlChanges<Form> {
  function withChange(controlChange: ControlChange<Form>): ControlChange<Form> {
    const { typed, changed, formerForms } = controlChange;
    // A field that this control had set still counts as set by the control, even if the change gives it a new value.
    // Otherwise the field would count as edited by the user, and the control could not restore it later.
    const newValues = pickFields(after, isChangedByControl(before, controlChange));
    return {
      typed: change(typed),
      changed: { ...change(changed), ...newValues },
      formerForms: formerForms.map(change),
    };
  }
  return new Map(
    [...controlChanges].map(([key, controlChange]) => [key, key === by ? controlChange : withChange(controlChange)]),
  );
}
