/*
 * Shows the preview's buttons and turns each press into one call on the `actions` of the preview.
 * Work that starts at once, such as the PDF, goes through `report`, which receives the result of
 * the call. Sharing takes two steps: the button opens a sheet of channels, and the chosen channel
 * starts the work. What may be pressed follows from `can` and `busy`, which the preview owns; the
 * one state kept here is whether the sheet is open.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { PrintPreview } from '@/features/printing/usePrintPreview';
import { Button } from '@/ui/controls/Button';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { themed, useStyles } from '@/ui/theme/useStyles';

/**
 * Looked up with each entry of `actions.channels`, so a channel needs an entry here before it can
 * be listed. `as const` keeps the labels as literal message ids, which `t` can check.
 */
const channelLooks = {
  whatsapp: { label: 'print_shareWhatsapp', icon: 'send' },
  email: { label: 'print_shareEmail', icon: 'mail' },
  sms: { label: 'print_shareSms', icon: 'smartphone' },
  other: { label: 'print_shareOther', icon: 'share' },
} as const;

const buttonStyles = themed(({ space }) => ({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
  button: { flexGrow: 1, flexBasis: '40%', paddingHorizontal: space[2] },
}));

/** The buttons of the preview: PDF, share, receipt and print. Print comes last, where the thumb reaches it. */
export function PrintButtons({ preview: { actions, report } }: { readonly preview: PrintPreview }) {
  const styles = useStyles(buttonStyles);
  const t = useT();
  const [sharing, setSharing] = useState(false);
  const { can, busy, partyPhone: phone, partyEmail: email } = actions;
  // Any running action locks all four buttons, not just its own. With `busy` at 'pdf' and
  // `can.print` true, the print button gets `disabled: true`, while the PDF button shows the
  // progress.
  const disabledUnless = (possible: boolean) => ({ disabled: !possible || busy !== null, style: styles.button });
  // Decides the label and the permission of the last button together: with a thermal default
  // printer it reads 'print_thermal' and depends on `can.thermal`, otherwise on `can.print`.
  const thermal = actions.device.config.defaultPrinter === 'thermal';

  return (
    <View style={styles.buttons}>
      <Button
        variant="secondary"
        icon="file-text"
        label={t('print_downloadPdf')}
        busy={busy === 'pdf'}
        onPress={() => report(actions.pdf())}
        {...disabledUnless(can.pdf)}
      />
      <Button
        variant="secondary"
        icon="share"
        label={t('print_share')}
        busy={busy === 'share'}
        onPress={() => setSharing(true)}
        {...disabledUnless(can.share)}
      />
      <Button
        variant="secondary"
        icon="receipt"
        label={t('print_thermal')}
        onPress={() => report(actions.printThermal())}
        {...disabledUnless(can.thermal)}
      />
      <Button
        icon="printer"
        label={t(thermal ? 'print_thermal' : 'print_print')}
        busy={busy === 'print' || busy === 'thermal'}
        onPress={() => report(actions.printDefault())}
        {...disabledUnless(thermal ? can.thermal : can.print)}
      />
      <ActionSheet
        open={sharing}
        title={t('print_share')}
        onClose={() => setSharing(false)}
        actions={actions.channels.map((channel) => ({
          label: t(channelLooks[channel].label),
          icon: channelLooks[channel].icon,
          // Phone and email are both passed whatever the channel is, so no case per channel is
          // needed here.
          onPress: () => report(actions.share(channel, { phone, email })),
        }))}
      />
    </View>
  );
}
