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
  /** As `encodeChoice` writes it. */
  readonly role: string;
}

interface AddedUser {
  readonly email: string;
  readonly name: string;
  /** The service linked a login that the address had, which keeps its own password. */
  readonly existingLogin: boolean;
}

const unless = (sound: boolean, message: PlainMessageId) => (sound ? null : message);

export const addUserErrors = ({ name, email, password, role }: AddUserForm) => ({
  name: unless(name.trim() !== '', 'err_nameRequired'),
  email: unless(/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email.trim()), 'err_emailInvalid'),
  password: unless(password.length >= PASSWORD_MIN && password.length <= PASSWORD_MAX, 'err_weakPassword'),
  role: unless(!['', Role.owner, 'custom:'].includes(role), 'err_checkFields'),
});

const nobody = { name: '', email: '', password: '' };

/** The form that adds a person with a first password. `reload` fetches the lists that they then belong to. */
export function useAddUser(reload: () => Promise<unknown>) {
  const api = useApi();
  const { companyId } = useCompanyData();
  const { busy, runAlone } = useTeamAction();
  const [form, setForm] = useState<AddUserForm>({ ...nobody, role: Role.biller });
  const [attempts, setAttempts] = useState(0);
  const [taken, setTaken] = useState('');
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
        const asked = { ...person, password: form.password, ...decodeChoice(form.role) };
        const { member, existingLogin } = await api.addMember(companyId, asked);
        added = { email: person.email, name: member.name || person.name, existingLogin };
      } catch (error) {
        // The answer to an earlier press may have got lost: the list has to show who is there.
        if (error instanceof ApiError && error.code === 'ALREADY_MEMBER') void reload();
        if (error instanceof ApiError && error.code === 'EMAIL_TAKEN') setTaken(person.email);
        throw error;
      }
    });
    if (!result.ok) return result;
    startAfresh();
    return { ok: true, ...added };
  }

  function startAfresh() {
    void reload();
    setForm(({ role }) => ({ ...nobody, role }));
    setAttempts(0);
  }

  /** Who has a login joins by accepting: the form's password would be the wrong one, and its holder may be somebody else. */
  async function offer(): Promise<TeamResult> {
    const result = await runAlone(() => api.inviteMember(companyId, { email: taken, ...decodeChoice(form.role) }));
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
    /** The address as it was refused because it has a login; empty once another is typed. */
    taken: taken === form.email.trim() ? taken : '',
    isTyped: Boolean(form.name || form.email || form.password),
    attempts,
    busy,
    send,
    offer,
  };
}
