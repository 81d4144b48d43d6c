/** The changes that one control, e.g. the field for the GST type, has made to a form since the form was opened. */
interface ControlChange<Form> {
  /**
   * The form right before this control's last change. In fields that depend on the control, the effects of its earlier
   * changes are undone. For example, if the GST type is changed twice and the first change empties the GSTIN, `typed`
   * still has the GSTIN.
   */
  readonly typed: Form;
  /** The form right after the control's last change. A field that is different now was changed by something else. */
  readonly changed: Form;
  /** For each former value of the control, the form as it was when the control last had that value. */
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
 * Changes the value of a control and the fields that depend on it. For example, some GST types empty the GSTIN. When
 * the control gets a former value again, these fields are restored, unless they were edited since.
 */
export function changeControl<Form extends object>(
  controlChanges: ControlChanges<Form>,
  before: Form,
  /** Controls that change the same fields are passed as one list. Otherwise one would undo the changes of another. */
  control: keyof Form | readonly (keyof Form)[],
  change: (form: Form) => Form,
  /**
   * Fields that belong to the control's value, e.g. the billing address of a party. They are restored with this value,
   * even if they were edited since.
   */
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

  // If the control gets a value that it had before, `former` is the form from the last time that it had this value. The
  // control and the fields in `own` are always restored from `former`, other fields only if they were not edited since.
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
 * Applies a change to the remembered forms, from which `changeControl` restores fields. Otherwise it could restore e.g.
 * a due date that no longer fits the document's date.
 */
export function changeRememberedForms<Form extends object>(
  controlChanges: ControlChanges<Form>,
  [before, after]: readonly [before: Form, after: Form],
  change: (form: Form) => Form,
  /** The control that made the change. Its own former forms stay as they are. */
  by: keyof Form | null,
): ControlChanges<Form> {
  function withChange(controlChange: ControlChange<Form>): ControlChange<Form> {
    const { typed, changed, formerForms } = controlChange;
    // Fields that this control had set get their values from `after`, e.g. the due date that a new document date has
    // moved. `change(changed)` could give them other values. They would then count as edited by the user, and
    // `changeControl` could not restore them.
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
