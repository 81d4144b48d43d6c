import { useState } from 'react';
import { Role } from '@/domain/company/roles';
import { ApiError } from '../api/errors';
import { refusedAction } from '../api/userError';
import { useApi } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';
import { PASSWORD_MAX, PASSWORD_MIN } from '../forms/accountRules';
import type { PlainMessageId } from '../messages/useT';
import { decodeChoice } from './roleChoice';
import { type TeamResult, useTeamAction } from './teamAction';

interface AddUserForm {
  readonly name: string;
  readonly email: string;
  readonly password: string;
  /** The chosen role, encoded by `encodeChoice`. */
  readonly role: string;
}

interface AddedUser {
  readonly email: string;
  readonly name: string;
  /** The email address already had a login, whose password was not changed. */
  readonly existingLogin: boolean;
}

const errorUnless = (sound: boolean, message: PlainMessageId) => (sound ? null : message);

export const addUserErrors = ({ name, email, password, role }: AddUserForm) => ({
  name: errorUnless(name.trim() !== '', 'err_nameRequired'),
  email: errorUnless(/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email.trim()), 'err_emailInvalid'),
  password: errorUnless(password.length >= PASSWORD_MIN && password.length <= PASSWORD_MAX, 'err_weakPassword'),
  role: errorUnless(!['', Role.owner, 'custom:'].includes(role), 'err_checkFields'),
});

const emptyForm = { name: '', email: '', password: '' };

/** The form that adds a member with a first password. `reload` loads the lists of members and invitations again. */
export function useAddUser(reload: () => Promise<unknown>) {
  const api = useApi();
  const { companyId } = useCompanyData();
  const { busy, runAlone } = useTeamAction();
  const [form, setForm] = useState<AddUserForm>({ ...emptyForm, role: Role.biller });
  const [attempts, setAttempts] = useState(0);
  const [takenEmail, setTakenEmail] = useState('');
  const errors = addUserErrors(form);
  const shown = attempts > 0 ? errors : null;
  const setter = (field: keyof AddUserForm) => (text: string) => setForm((typed) => ({ ...typed, [field]: text }));

  async function send(): Promise<TeamResult<AddedUser>> {
    setAttempts((count) => count + 1);
    const wrong = errors.name ?? errors.email ?? errors.password ?? errors.role;
    if (wrong) return refusedAction(wrong);
    const person = { email: form.email.trim(), name: form.name.trim() };
    let added: AddedUser = { ...person, existingLogin: false };
    const result = await runAlone(async () => {
      try {
        const newMember = { ...person, password: form.password, ...decodeChoice(form.role) };
        const { member, existingLogin } = await api.addMember(companyId, newMember);
        added = { email: person.email, name: member.name || person.name, existingLogin };
      } catch (error) {
        // Reloads the list of members, so that it shows a person who is a member already, e.g. because the answer to an
        // earlier request was lost.
        if (error instanceof ApiError && error.code === 'ALREADY_MEMBER') void reload();
        if (error instanceof ApiError && error.code === 'EMAIL_TAKEN') setTakenEmail(person.email);
        throw error;
      }
    });
    if (!result.ok) return result;
    startAfresh();
    return { ok: true, ...added };
  }

  function startAfresh() {
    void reload();
    setForm(({ role }) => ({ ...emptyForm, role }));
    setAttempts(0);
  }

  /**
   * Invites the owner of an email address that already has a login. They must accept first, because the user may have
   * meant somebody else.
   */
  async function offer(): Promise<TeamResult> {
    const result = await runAlone(() => api.inviteMember(companyId, { email: takenEmail, ...decodeChoice(form.role) }));
    if (result.ok) startAfresh();
    return result;
  }

  return {
    ...form,
    setName: setter('name'),
    setEmail: setter('email'),
    setPassword: setter('password'),
    setRole: setter('role'),
    nameError: shown?.name ?? null,
    emailError: shown?.email ?? null,
    passwordError: shown?.password ?? null,
    /** The email address that was refused because it already has a login. Empty once another one is typed. */
    taken: takenEmail === form.email.trim() ? takenEmail : '',
    isTyped: Boolean(form.name || form.email || form.password),
    attempts,
    busy,
    send,
    offer,
  };
}
