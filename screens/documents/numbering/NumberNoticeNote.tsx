import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { NumberNotice } from '@/features/documents/numbering/numberTake';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Note } from '@/ui/text/Note';
import { themed, useStyles } from '@/ui/theme/useStyles';

const noticeStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[1] },
  note: { flex: 1 },
}));

export function NumberNoticeNote({ notice }: { readonly notice: NumberNotice | null }) {
  const styles = useStyles(noticeStyles);
  const t = useT();
  const navigate = useNavigate();
  if (!notice) return null;
  return (
    <View style={styles.row}>
      <View style={styles.note}>
        <Note
          icon={notice.tone === 'info' ? 'info' : 'cloud-off'}
          tone={notice.tone === 'negative' ? 'danger' : 'info'}
        >
          {t(notice.message, notice.values)}
        </Note>
      </View>
      {notice.extendable && (
        <Button
          variant="soft"
          icon="settings"
          accessibilityLabel={t('settings_devices')}
          onPress={() => navigate(paths.settingsSection('devices'))}
        />
      )}
    </View>
  );
}
