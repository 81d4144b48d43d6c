import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SearchField } from '../fields/SearchField';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { useIconScale } from '../theme/useTextScale';
import { OptionBlock, type SheetOption } from './OptionBlock';
import { Sheet } from './Sheet';

interface MultiOptionSheetProps {
  readonly open: boolean;
  readonly title: string;
  /** The options to show. If the sheet has a `search`, pass only the options that match it. */
  readonly options: readonly SheetOption[];
  readonly values: readonly string[];
  readonly onToggle: (value: string, on: boolean) => void;
  readonly onClose: () => void;
  readonly search?: {
    readonly value: string;
    readonly onChangeText: (text: string) => void;
    readonly placeholder: string;
  };
  /** Shown when there are no options. */
  readonly noOptions?: string;
  readonly extra?: ReactNode;
  /** Explains what ticking an option does. */
  readonly intro?: string;
  readonly footer?: ReactNode;
}

const boxStyles = themed(({ colors, radius }) => ({
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: colors.borderStrong,
    borderRadius: radius.sm,
    backgroundColor: colors.surface,
  },
  mixed: { borderColor: colors.primary },
  ticked: { borderColor: colors.primary, backgroundColor: colors.primary },
}));

/**
 * A tick box that only shows its state; the row around it handles taps. 'mixed' means that some, but not all, of the
 * row's items are ticked.
 */
export function TickBox({ ticked }: { readonly ticked: boolean | 'mixed' }) {
  const styles = useStyles(boxStyles);
  const { colors } = useTheme();
  const side = 22 * useIconScale();
  return (
    <View
      style={[styles.box, { width: side, height: side }, ticked === 'mixed' ? styles.mixed : ticked && styles.ticked]}
    >
      {ticked === 'mixed' && <Icon name="minus" size={14} strokeWidth={3} color={colors.primary} />}
      {ticked === true && <Icon name="check" size={14} strokeWidth={3} color={colors.onPrimary} />}
    </View>
  );
}

/** Lets the user tick several options. Stays open after each tick. */
export function MultiOptionSheet(props: MultiOptionSheetProps) {
  const { open, title, options, values, onToggle, onClose, search, noOptions, extra, intro, footer } = props;
  return (
    <Sheet open={open} title={title} onClose={onClose} footer={footer}>
      {intro && <Text variant="muted">{intro}</Text>}
      {search && <SearchField autoFocus takesNoCode {...search} />}
      {options.length === 0 && noOptions ? (
        <Text variant="muted">{noOptions}</Text>
      ) : (
        <OptionBlock
          options={options}
          row={({ value }) => {
            const ticked = values.includes(value);
            return {
              accessibilityRole: 'checkbox',
              accessibilityState: { checked: ticked },
              before: <TickBox ticked={ticked} />,
              onPress: () => onToggle(value, !ticked),
            };
          }}
        />
      )}
      {extra}
    </Sheet>
  );
}
