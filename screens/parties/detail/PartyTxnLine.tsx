import { memo } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { formatIndian } from '@/domain/money/indianFormat';
import type { PartyTxnRow } from '@/features/parties/partyRecords';
import type { DocRowTarget } from '@/features/shared/documents/docRowTarget';
import { documentPath } from '@/features/shared/documents/documentPath';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { partyTxnText } from '@/features/shared/parties/partyTransactions';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { useStyles } from '@/ui/theme/useStyles';
import { RowFrame } from '../../shared/lists/RowFrame';
import { partyRowStyles } from '../rowStyles';

interface PartyTxnLineProps {
  readonly row: PartyTxnRow;
  readonly first: boolean;
  readonly last: boolean;
  /** Whether the user may see this document's amounts. */
  readonly priced: boolean;
  readonly onMenu: (target: DocRowTarget) => void;
}

export const PartyTxnLine = memo(function PartyTxnLine({ row, first, last, priced, onMenu }: PartyTxnLineProps) {
  const styles = useStyles(partyRowStyles);
  const theme = useTheme();
  const t = useT();
  const navigate = useNavigate();
  const { type, number, date, total, balance, status } = partyTxnText(row, t, priced);
  const path = documentPath(row.docType, row.id);
  const { source, id, docType } = row;
  const menu = source === 'invoice' || source === 'payment' ? () => onMenu({ source, id, docType, number }) : undefined;
  return (
    <RowFrame
      first={first}
      last={last}
      label={`${type} ${number}`}
      onPress={path ? () => navigate(path) : menu}
      onLongPress={menu}
    >
      <View style={styles.texts}>
        <View style={styles.line}>
          <Text numberOfLines={2} style={[styles.texts, styles.name]}>
            {type}
          </Text>
          {total === null ? <Text variant="muted">–</Text> : <AmountText value={total} style={styles.figure} />}
        </View>
        <View style={styles.line}>
          <Text variant="caption" numberOfLines={1} style={styles.texts}>
            {number}
          </Text>
          {balance !== null && balance !== total && (
            <Text variant="caption">{`${t('ptx_colBalance')}: ${formatIndian(balance, { symbol: false })}`}</Text>
          )}
        </View>
        <View style={styles.line}>
          <Text variant="caption" numberOfLines={1} style={styles.texts}>
            {date}
          </Text>
          {status && (
            <Text variant="caption" style={{ color: toneColors(theme, status.tone).fg }}>
              {status.text}
            </Text>
          )}
        </View>
      </View>
    </RowFrame>
  );
});
