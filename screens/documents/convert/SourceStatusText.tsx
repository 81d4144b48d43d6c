import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { SourceLine, SourceRowView } from '@/features/documents/convert/sourceRow';
import { storedViewPath } from '@/features/documents/view/storedPaths';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { themed, useStyles } from '@/ui/theme/useStyles';

export interface SourceStatusTextProps {
  readonly row: SourceRowView;
  readonly show?: 'both' | 'status' | 'links';
}

const statusStyles = themed(({ colors, space }) => ({
  lines: { flexShrink: 1, alignItems: 'flex-start' },
  touch: { paddingVertical: space[1] },
  link: { color: colors.info, textDecorationLine: 'underline' },
}));

function BillLine({ line: { label, params, billId, billDocType } }: { readonly line: SourceLine }) {
  const styles = useStyles(statusStyles);
  const text = useT()(label, params);
  const navigate = useNavigate();
  if (!billId || !billDocType) return <Text variant="caption">{text}</Text>;
  return (
    <Touchable
      accessibilityRole="link"
      hitSlop={8}
      style={styles.touch}
      onPress={() => navigate(storedViewPath(billDocType, billId))}
    >
      <Text variant="label" style={styles.link}>
        {text}
      </Text>
    </Touchable>
  );
}

function Status({ row: { status, closedOn } }: SourceStatusTextProps) {
  const t = useT();
  const { fg } = toneColors(useTheme(), status.tone);
  if (status.billId) return <BillLine line={status} />;
  return (
    <Text variant="label" style={{ color: fg }}>
      {t(status.label, status.params)}
      {closedOn && ` ${dmyDate(closedOn)}`}
    </Text>
  );
}

/**
 * Billing status of a document from which bills are made, e.g. an order or challan. It can contain links to these
 * bills.
 */
export function SourceStatusText({ row, show = 'both' }: SourceStatusTextProps) {
  return (
    <View style={useStyles(statusStyles).lines}>
      {show !== 'links' && <Status row={row} />}
      {show !== 'status' && row.links.map((line) => <BillLine key={line.billId} line={line} />)}
    </View>
  );
}
