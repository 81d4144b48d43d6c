import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface RowsShownProps {
  readonly shown: number;
  readonly total: number;
  /** Loads more rows. Absent or false if there are none. */
  readonly onMore?: (() => void) | false;
  readonly busy?: boolean;
}

const shownStyles = themed(({ space }) => ({
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space[3] },
}));

/** Shows e.g. "200 of 450", and a button that loads more rows. */
export function RowsShown({ shown, total, onMore, busy }: RowsShownProps) {
  const t = useT();
  return (
    <View style={useStyles(shownStyles).line}>
      <Text variant="caption">{t('report_rowsShown', { shown, total })}</Text>
      {onMore && (
        <Button variant="secondary" icon="chevron-down" label={t('report_loadMore')} busy={busy} onPress={onMore} />
      )}
    </View>
  );
}
