/*
 * Lets the user search for an HSN or SAC code and hands the chosen one to the caller. The query,
 * the results and their loading, offline and failure states all come from useHsnSearch; the sheet
 * turns them into notes, options and a button for further results. Choosing a row reports the code
 * and then closes the sheet.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useHsnSearch } from '@/features/cashbank/useHsnSearch';
import type { ItemKind } from '@/features/items/sellKind';
import { Button } from '@/ui/controls/Button';
import { Input } from '@/ui/fields/Input';
import { OptionBlock } from '@/ui/sheets/OptionBlock';
import { Sheet } from '@/ui/sheets/Sheet';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface HsnPickerSheetProps {
  readonly open: boolean;
  /** Kind of the item that needs the code, if known. */
  readonly kind?: ItemKind;
  readonly onClose: () => void;
  /**
   * Receives the bare code, without its kind.
   */
  readonly onPick: (code: string) => void;
}

const pickerStyles = themed(({ fontWeight }) => ({
  code: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
  more: { alignSelf: 'flex-start' },
}));

/** Searches the HSN and SAC codes, which classify goods and services for GST. */
export function HsnPickerSheet({ open, kind, onClose, onPick }: HsnPickerSheetProps) {
  const styles = useStyles(pickerStyles);
  const { colors } = useTheme();
  const t = useT();
  // The hook is told whether the sheet is open, because this component can be rendered while
  // closed.
  const { query, setQuery, items, loading, hasMore, loadMore, offline, failed } = useHsnSearch(open, kind);
  // The kind is part of the value. Otherwise an HSN code and an equal SAC code would count as the same option.
  const options = items.map(({ kind, code, description }) => ({
    value: `${kind}:${code}`,
    label: code,
    subtitle: description,
  }));

  // The offline and failure notes do not hide results that are already there. The message that
  // nothing was found needs an empty list and none of the loading, offline and failed states;
  // otherwise it would claim a missing code when the search had merely not finished or not worked.
  // It quotes the query without outer spaces.
  return (
    <Sheet open={open} title={t('hsn_title')} onClose={onClose}>
      <Input
        autoFocus
        takesNoCode
        autoCorrect={false}
        accessibilityLabel={t('hsn_search')}
        placeholder={t('hsn_search')}
        value={query}
        onChangeText={setQuery}
        right={<Icon name="search" size={18} color={colors.textSubtle} />}
      />
      {offline && (
        <Note icon="alert" tone="info">
          {t('hsn_offline')}
        </Note>
      )}
      {failed && (
        <Note icon="alert" tone="danger">
          {t('hsn_failed')}
        </Note>
      )}
      {options.length > 0 && (
        <OptionBlock
          options={options}
          labelStyle={styles.code}
          row={({ label }) => ({
            accessibilityRole: 'button',
            // Uses the label, because the option's value has the kind in front of the code and
            // would be wrong as a code on an item.
            onPress() {
              onPick(label);
              onClose();
            },
          })}
        />
      )}
      {options.length === 0 && !loading && !offline && !failed && (
        <Text variant="muted">{t('hsn_none', { q: query.trim() })}</Text>
      )}
      {hasMore && (
        <View style={styles.more}>
          <Button variant="ghost" icon="chevron-down" label={t('hsn_loadMore')} onPress={loadMore} />
        </View>
      )}
    </Sheet>
  );
}
