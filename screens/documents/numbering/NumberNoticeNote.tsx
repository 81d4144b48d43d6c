import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { Perm } from '@/domain/company/permissions';
import type { NumberNotice } from '@/features/documents/numbering/numberTake';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Note } from '@/ui/text/Note';

export function NumberNoticeNote({ notice }: { readonly notice: NumberNotice | null }) {
  const t = useT();
  const navigate = useNavigate();
  const maySet = useCan(Perm.settingsManage);
  if (!notice) return null;
  return (
    <>
      <Note icon={notice.tone === 'info' ? 'info' : 'cloud-off'} tone={notice.tone === 'negative' ? 'danger' : 'info'}>
        {t(notice.message, notice.values)}
      </Note>
      {notice.extendable && maySet && (
        <Button
          variant="soft"
          icon="smartphone"
          label={t('settings_devices')}
          onPress={() => navigate(paths.settingsSection('devices'))}
        />
      )}
    </>
  );
}
