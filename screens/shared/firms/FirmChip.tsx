import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { type ActionResult, showResult } from '@/features/shared/editing/useAction';
import { useFirmOptions } from '@/features/shared/lists/firmFilter';
import { Touchable } from '@/ui/controls/Touchable';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { FirmAvatar } from './FirmAvatar';

interface FirmChipProps {
  readonly firmId: string | null;
  /** Shows only the firm's logo or initials, e.g. beside a title on a phone. */
  readonly compact?: boolean;
  /** Changes the firm. The change is refused if the document has to keep its firm. */
  readonly onPick: (firmId: string) => ActionResult;
}

const firmChipStyles = themed(({ borderWidth, colors, radius, space, target }) => ({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[1] + 2,
    maxWidth: 160,
    minHeight: target.min,
    paddingHorizontal: space[2] + 2,
    borderWidth,
    borderColor: colors.border,
    borderRadius: radius.full,
    backgroundColor: colors.surface,
  },
  pressed: { backgroundColor: colors.surfaceMuted },
  name: { flexShrink: 1 },
}));

/** Shows the firm of the document that is being edited, and changes it. */
export function FirmChip({ firmId, compact = false, onPick }: FirmChipProps) {
  const styles = useStyles(firmChipStyles);
  const t = useT();
  const options = useFirmOptions();
  const [open, setOpen] = useState(false);
  const firm = options.find(({ id }) => id === firmId) ?? null;
  const name = firm?.name ?? '';

  function pick(id: string) {
    const result = onPick(id);
    if (!result.ok) showResult(t, result);
  }

  return (
    <>
      <Touchable
        accessibilityRole="button"
        accessibilityLabel={t('firm_pickerAria', { name })}
        accessibilityHint={t('firm_pickerHelp')}
        onPress={() => setOpen(true)}
        style={({ pressed }) => [styles.chip, pressed && styles.pressed]}
      >
        <FirmAvatar firm={firm} size={26} />
        {!compact && (
          <Text variant="label" numberOfLines={1} style={styles.name}>
            {name}
          </Text>
        )}
        <Icon name="chevron-down" size={16} />
      </Touchable>
      <OptionSheet
        open={open}
        title={t('firm_picker')}
        options={options.map((option) => ({ value: option.id, label: option.name, icon: 'building' }))}
        value={firmId}
        onPick={pick}
        onClose={() => setOpen(false)}
      />
    </>
  );
}
