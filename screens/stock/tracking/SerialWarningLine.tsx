import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { SerialWarning } from '@/features/stock/tracking/serialDialogState';
import { Text } from '@/ui/text/Text';
import { LineIcon } from '@/ui/theme/LineIcon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

const warningStyles = themed(({ colors, space }) => ({
  line: { flexDirection: 'row', gap: space[1] },
  text: { flex: 1, color: colors.warning },
}));

interface SerialWarningLineProps {
  readonly warning: SerialWarning;
  /** Whether the document returns goods to their supplier. */
  readonly isSupplierReturn?: boolean;
}

/** Warns about a serial number, e.g. one that was sold already, and asks whether to use it anyway. */
export function SerialWarningLine({ warning, isSupplierReturn = false }: SerialWarningLineProps) {
  const styles = useStyles(warningStyles);
  const { colors, fontSize } = useTheme();
  const t = useT();
  function warningText() {
    if (warning.kind === 'sold') return t(isSupplierReturn ? 'bs_warnSoldBack' : 'bs_warnSold', { bill: warning.bill });
    if (warning.kind === 'in_stock') return t('bs_warnInStock');
    if (warning.kind === 'twice') return t('bs_warnTwice');
    return t(isSupplierReturn ? 'bs_warnNotInStockBack' : 'bs_warnNotInStock');
  }
  return (
    <View style={styles.line}>
      <LineIcon beside={fontSize.caption} name="alert" size={14} color={colors.warning} />
      <Text variant="caption" style={styles.text}>
        {warningText()}
      </Text>
    </View>
  );
}
