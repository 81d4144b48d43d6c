import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface RowsShownProps {
  readonly shown: number;
  readonly total: number;
  /** Absent where no more can be had. */
  readonly onMore?: (() => void) | false;
  readonly busy?: boolean;
}

const shownStyles = themed(({ space }) => ({
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space[3] },
}));

/** "200 of 450", and the way to the next ones. */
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
