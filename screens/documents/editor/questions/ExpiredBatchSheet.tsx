import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Text } from '@/ui/text/Text';
import { LineIcon } from '@/ui/theme/LineIcon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { type SaveAnywayAnswer, SaveAnywaySheet } from './SaveAnywaySheet';

export interface ExpiredBatchSheetProps {
  readonly items: readonly { readonly name: string; readonly batchNo: string; readonly exp: string }[] | null;
  readonly onAnswer: SaveAnywayAnswer;
}

const expiredStyles = themed(({ fontWeight, space }) => ({
  list: { gap: space[2] },
  row: { flexDirection: 'row', gap: space[2] },
  text: { flex: 1 },
  name: { fontWeight: fontWeight.semibold },
}));

export function ExpiredBatchSheet({ items, onAnswer }: ExpiredBatchSheetProps) {
  const styles = useStyles(expiredStyles);
  const { colors, fontSize } = useTheme();
  const t = useT();
  if (!items) return null;
  return (
    <SaveAnywaySheet unwise title={t('bs_expiredTitle')} stopAskingLabel={t('bs_expiredDontShow')} onAnswer={onAnswer}>
      <Text>{t('bs_expiredBody')}</Text>
      <View style={styles.list}>
        {items.map(({ name, batchNo, exp }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: one batch may stand on two lines
          <View key={at} style={styles.row}>
            <LineIcon beside={fontSize.body} name="alert" size={18} color={colors.warning} />
            <Text style={styles.text}>
              <Text style={styles.name}>{name}</Text>
              {batchNo ? ` · ${batchNo} · ${exp}` : ` · ${exp}`}
            </Text>
          </View>
        ))}
      </View>
    </SaveAnywaySheet>
  );
}
