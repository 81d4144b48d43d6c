/*
 * Lists the groups that a ledger can belong to, where a row either enables its group or writes the
 * group's code to the ledger form.
 */
import { useT } from '@/core/messages/useT';
import { sectionLabel } from '@/features/cashbank/chart/chartRows';
import type { AccountEditor } from '@/features/cashbank/chart/useAccountEditor';
import { useAction } from '@/features/shared/editing/useAction';
import { OptionBlock } from '@/ui/sheets/OptionBlock';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Chooses the group of a ledger. Tapping a disabled group first enables it; a second tap chooses it. */
export function AccountTypeSheet({
  editor,
  onClose,
}: {
  readonly editor: AccountEditor;
  readonly onClose: () => void;
}) {
  const t = useT();
  const { colors } = useTheme();
  // Enabling doesn't close this sheet. The row becomes one that can be chosen when `editor.groups`
  // reports its group as enabled.
  const enabling = useAction(editor.enableGroup);
  const { groups, form } = editor;

  // Gives the props of one row. The check for a disabled group returns first, so such a row has
  // neither the tick nor the handler that picks it, even if its code is the one in the form.
  function row({ value }: { readonly value: string }) {
    if (groups.some(({ code, enabled }) => code === value && !enabled)) {
      const after = (
        <Text variant="label" style={{ color: colors.primary }}>
          {t('acc_clickToEnable')}
        </Text>
      );
      return { accessibilityRole: 'button', after, onPress: () => void enabling.run(value) } as const;
    }
    const selected = value === form.groupCode;
    return {
      accessibilityRole: 'button',
      accessibilityState: { selected },
      tinted: selected,
      after: selected && <Icon name="check" color={colors.primary} />,
      // The code is written before the sheet closes, and the group field then looks up its label
      // from that code.
      onPress() {
        editor.set('groupCode', value);
        onClose();
      },
    } as const;
  }

  const options = groups.map(({ code, name, section }) => ({
    value: code,
    label: name,
    subtitle: t(sectionLabel(section)),
  }));
  return (
    <Sheet open title={t('acc_accountType')} onClose={onClose} snackbar>
      <OptionBlock options={options} row={row} />
    </Sheet>
  );
}
