import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

export interface SettingRowProps {
  readonly label: string;
  readonly summary?: string;
  /** A longer help text. Pressing the help button shows it in place of `summary`. */
  readonly helpBody?: string;
  readonly control?: ReactNode;
  /** Puts a wide control below the texts. */
  readonly stack?: boolean;
  /** Puts the control below the texts if there is too little room beside them. */
  readonly wraps?: boolean;
  readonly depth?: number;
  /** Dims only the texts. The caller also has to disable the control. */
  readonly disabled?: boolean;
  readonly note?: string;
}

const INDENT = 20;

const rowStyles = themed(({ colors, fontWeight, space, target }) => ({
  row: {
    justifyContent: 'center',
    gap: space[2],
    minHeight: target.primary,
    paddingRight: space[4],
    paddingVertical: space[3],
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: space[3] },
  wrapping: { flexWrap: 'wrap' },
  texts: { flex: 1 },
  roomy: { flexGrow: 1, flexShrink: 1, flexBasis: 200 },
  dimmed: { opacity: 0.6 },
  head: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  label: { flexShrink: 1, fontWeight: fontWeight.medium },
  help: { color: colors.textMuted },
}));

/** One setting: its name and help on the left, and its control on the right or below. */
export function SettingRow({
  label,
  summary,
  helpBody,
  control,
  stack,
  wraps,
  depth = 0,
  disabled,
  note,
}: SettingRowProps) {
  const styles = useStyles(rowStyles);
  const { colors, space } = useTheme();
  const [helping, setHelping] = useState(false);
  const text = (helping && helpBody) || summary;
  return (
    <View style={[styles.row, { paddingLeft: space[4] + INDENT * depth }]}>
      <View style={[styles.line, wraps && styles.wrapping]}>
        <View style={[wraps ? styles.roomy : styles.texts, disabled && styles.dimmed]}>
          <View style={styles.head}>
            <Text style={styles.label}>{label}</Text>
            {helpBody && (
              <Touchable
                accessibilityRole="button"
                accessibilityLabel={label}
                accessibilityState={{ expanded: helping }}
                hitSlop={12}
                onPress={() => setHelping(!helping)}
              >
                <Icon name="help" size={16} color={helping ? colors.primary : colors.textSubtle} />
              </Touchable>
            )}
          </View>
          {text ? (
            <Text variant="caption" style={styles.help}>
              {text}
            </Text>
          ) : null}
        </View>
        {!stack && control}
      </View>
      {note && <Note icon="info">{note}</Note>}
      {stack && control}
    </View>
  );
}
