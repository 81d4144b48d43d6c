/*
 * Shows two steps for one member: a sheet to pick a role, and a question before the member is
 * removed. The parent owns the member shown in the sheet, while the member waiting for removal is
 * kept here, so the question can stay open after the parent has cleared its choice. Both paths end
 * in a call on the `users` model, and `tell` gets its result together with the text for success.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { MemberRow } from '@/core/team/members';
import { encodeChoice } from '@/core/team/roleChoice';
import type { RoleOption } from '@/core/team/roleOptions';
import type { UsersModel } from '@/core/team/useUsersScreen';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { RoleList } from './RoleList';
import { TeamSheet } from './TeamSheet';
import { useTell } from './useTell';

export interface MemberSheetsProps {
  readonly users: UsersModel;
  /** The member to change or remove. Null closes the sheet. */
  readonly member: MemberRow | null;
  readonly onClose: () => void;
}

/** Changes a member's role, or removes the member after a confirmation. */
export function MemberSheets({ users, member, onClose }: MemberSheetsProps) {
  const t = useT();
  const tell = useTell();
  // Holds the row itself, not a flag, because `member` is no longer available once `askToRemove`
  // has closed the role sheet.
  const [memberToRemove, setMemberToRemove] = useState<MemberRow | null>(null);

  async function changeRole({ userId, name }: MemberRow, { value, choice }: RoleOption) {
    // The sheet closes before the request is sent, so the outcome is told by a message. `userId`
    // and `name` were taken from the row and don't depend on the sheet.
    onClose();
    tell(await users.changeRole(userId, value), t('users_roleChanged', { name, role: users.roles.labelOf(choice) }));
  }
  const removing = useAction(async ({ userId, name }: MemberRow) => {
    const result = await users.remove(userId);
    // A refused removal closes the question too. The message then tells what happened.
    setMemberToRemove(null);
    tell(result, t('users_removed', { name }));
  });
  function askToRemove() {
    // `member` is the value from this render, so it is still the pressed row, whatever `onClose`
    // changes in the parent.
    setMemberToRemove(member);
    onClose();
  }

  return (
    <>
      {member && (
        <TeamSheet
          title={t('users_changeRole')}
          subtitle={member.name}
          onClose={onClose}
          footer={<Button variant="ghost" icon="trash" label={t('users_remove')} onPress={askToRemove} />}
        >
          <RoleList
            options={users.roles.options}
            value={encodeChoice(member.choice)}
            onPick={(option) => void changeRole(member, option)}
          />
        </TeamSheet>
      )}
      {memberToRemove && (
        <ConfirmSheet
          open
          danger
          title={t('users_removeTitle', { name: memberToRemove.name })}
          body={t('users_removeBody', { company: users.companyName })}
          confirmLabel={t('users_remove')}
          busy={removing.busy}
          onConfirm={() => void removing.run(memberToRemove)}
          onClose={() => setMemberToRemove(null)}
        />
      )}
    </>
  );
}
