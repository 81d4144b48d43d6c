import { type ReactNode, useRef, useState } from 'react';
import type { PressableInstance } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import { finds } from '@/domain/shared/finds';
import { SearchField } from '../fields/SearchField';
import { Text } from '../text/Text';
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
  /** Shown below "Nothing matches", e.g. where to add a missing option. */
  readonly noMatchHint?: string;
  /** Drawn below the options. */
  readonly extra?: ReactNode;
}

/** Number of options that a phone shows without scrolling. A longer list gets a search box. */
const SEEN_AT_ONCE = 12;

/** Lets the user pick one option, and closes. */
export function OptionSheet({ open, title, options, value, onPick, onClose, noMatchHint, extra }: OptionSheetProps) {
  const t = useT();
  const { colors } = useTheme();
  const [search, setSearch] = useState('');
  const found = options.filter(({ label, subtitle = '', foundBy = [] }) =>
    finds(search, [label, subtitle, ...foundBy]),
  );
  const close = () => {
    setSearch('');
    onClose();
  };
  const pick = (option: SheetOption) => {
    onPick(option.value);
    close();
  };
  const first = useRef<PressableInstance>(null);
  /** Enter in the search box picks the only option that is left, or moves to the first of several. */
  function enter() {
    const [top, second] = found;
    if (top && !second) pick(top);
    else first.current?.focus();
  }
  // On a phone, the keyboard would cover the options.
  const takesFocus = useLayoutClass() !== 'compact';
  const top = options.length > SEEN_AT_ONCE && (
    <SearchField
      autoFocus={takesFocus}
      takesNoCode
      placeholder={t('search')}
      value={search}
      onChangeText={setSearch}
      onSubmitEditing={enter}
    />
  );
  return (
    <Sheet open={open} title={title} top={top} onClose={close}>
      {search.trim() && found.length === 0 ? (
        <Text variant="muted">{[t('items_noMatches'), noMatchHint].filter(Boolean).join('\n')}</Text>
      ) : (
        <OptionBlock
          options={found}
          first={first}
          row={(option) => {
            const selected = option.value === value;
            return {
              accessibilityRole: 'button',
              accessibilityState: { selected },
              tinted: selected,
              after: selected && <Icon name="check" color={colors.primary} />,
              onPress: () => pick(option),
            };
          }}
        />
      )}
      {extra}
    </Sheet>
  );
}
