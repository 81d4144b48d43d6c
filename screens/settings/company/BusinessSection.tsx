import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useBusinessSettings } from '@/core/settings/useBusinessSettings';
import { Perm } from '@/domain/company/permissions';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Divided, Group } from '../blocks/Group';
import { InfoRow } from '../blocks/InfoRow';

export function BusinessSection() {
  const t = useT();
  const navigate = useNavigate();
  const canEdit = useCan(Perm.companyManage);
  const { details, role, customRoleName, error, retry } = useBusinessSettings();
  if (error) return <ReadFailed error={error} retry={retry} />;
  if (!details) return <Loading />;
  return (
    <>
      <Group>
        <Divided>
          <InfoRow label={t('company')} value={<Text variant="heading">{details.name}</Text>} />
          <InfoRow label={t('gstRegistration')} value={t(details.registration)} />
          <InfoRow label={t('gstin')} value={details.gstin ?? t('settings_notSet')} mono={details.gstin !== null} />
          <InfoRow label={t('state')} value={details.state ?? t('settings_notSet')} />
          <InfoRow label={t('settings_financialYear')} value={t('settings_fyRange', details.financialYear)} />
          <InfoRow label={t('settings_currency')} value={details.currency} />
          <InfoRow label={t('settings_yourRole')} value={customRoleName ?? t(role)} />
        </Divided>
      </Group>
      <Note icon="info">{t('settings_businessReadOnly')}</Note>
      {/* The details that are printed on bills belong to the firm, so they are edited in the section for firms. */}
      {canEdit && (
        <Button
          variant="secondary"
          icon="edit"
          label={t('firm_editTitle')}
          onPress={() => navigate(paths.settingsSection('firms'))}
        />
      )}
      <Button
        variant="secondary"
        icon="building"
        label={t('switchCompany')}
        onPress={() => navigate(paths.companies)}
      />
    </>
  );
}
