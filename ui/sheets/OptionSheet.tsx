import type { ReactNode } from 'react';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { OptionBlock, type SheetOption } from './OptionBlock';
import { Sheet } from './Sheet';

export interface OptionSheetProps {
  readonly open: boolean;
  readonly title: string;
  readonly options: readonly SheetOption[];
  readonly value?: string | null;
  readonly onPick: (value: string) => void;
  readonly onClose: () => void;
  /** Follows the options. */
  readonly extra?: ReactNode;
}

/** Picks one of a list, and closes with the pick. */
export function OptionSheet({ open, title, options, value, onPick, onClose, extra }: OptionSheetProps) {
  const { colors } = useTheme();
  return (
    <Sheet open={open} title={title} onClose={onClose}>
      <OptionBlock
        options={options}
        row={(option) => {
          const selected = option.value === value;
          return {
            accessibilityRole: 'button',
            accessibilityState: { selected },
            tinted: selected,
            after: selected && <Icon name="check" color={colors.primary} />,
            onPress() {
              onPick(option.value);
              onClose();
            },
          };
        }}
      />
      {extra}
    </Sheet>
  );
}
