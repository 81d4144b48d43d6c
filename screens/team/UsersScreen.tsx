/*
 * Checks whether the user may manage the team, and shows either the tabs for people and roles or a
 * notice that access is missing. The two models are created once above the tabs and handed down,
 * so the tabs, their sheets and the role editor work on the same data. `SnackHost` wraps the whole
 * page.
 */
import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useT } from '@/core/messages/useT';
import { useCanManageUsers } from '@/core/team/teamAction';
import { useRolesScreen } from '@/core/team/useRolesScreen';
import { useUsersScreen } from '@/core/team/useUsersScreen';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { Segmented } from '@/ui/controls/Segmented';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Page } from '@/ui/page/Page';
import { PageBody } from '@/ui/page/PageBody';
import { PageHeader } from '@/ui/page/PageHeader';
import { Text } from '@/ui/text/Text';
import { SnackHost } from '../settings/blocks/SnackHost';
import { People } from './People';
import { RoleEditor } from './RoleEditor';
import { RolesTab } from './RolesTab';

/**
 * A component of its own, so that its hooks run only after `UsersScreen` has found that the user
 * is allowed. Hooks can't be called inside a condition, but a component can be rendered in one.
 */
function UsersAndRoles() {
  const t = useT();
  // Both hooks are called above the tabs. Otherwise a half-typed form would be lost when the user opens the other tab.
  const users = useUsersScreen();
  const roles = useRolesScreen();
  const [tab, setTab] = useState<'people' | 'roles'>('people');
  // `as const` keeps the ids as the literals "people" and "roles", which match the type of `tab`.
  // As plain strings they wouldn't fit.
  const tabs = [
    { id: 'people', label: t('users_tabPeople'), icon: 'users' },
    { id: 'roles', label: t('users_tabRoles'), icon: 'lock' },
  ] as const;
  // The role editor stands outside the tabs, so whether it is open depends on the draft in `roles`
  // and not on the selected tab.
  return (
    <>
      <Segmented label={t('nav_users')} value={tab} options={tabs} onChange={setTab} />
      {tab === 'people' ? <People users={users} /> : <RolesTab roles={roles} />}
      <RoleEditor roles={roles} />
    </>
  );
}

/** The company's members and their roles, and the permissions of each role. */
export function UsersScreen() {
  const t = useT();
  const { companyName } = useCompanyData().membership;
  const allowed = useCanManageUsers();
  // `useGoBack()` is a hook called within the JSX. This works because it runs in each render;
  // inside the branch on `allowed` it would break React's rule about the order of hooks.
  return (
    <SnackHost>
      <Page header={<PageHeader title={t('nav_users')} onBack={useGoBack()} />}>
        <PageBody>
          {allowed ? (
            <>
              <Text variant="muted">{t('users_subtitle', { company: companyName })}</Text>
              <UsersAndRoles />
            </>
          ) : (
            <EmptyState icon="lock" title={t('users_noAccessTitle')} body={t('users_noAccessBody')} />
          )}
        </PageBody>
      </Page>
    </SnackHost>
  );
}
