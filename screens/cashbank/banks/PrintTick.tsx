/*
 * Draws a switch for one kind of print and, where firms can be selected, a button that opens a
 * chooser for them. The switch and the chooser write to `editor.print` through `setTick` and
 * `selectFirms`, so the choice belongs to the bank form. Inside the chooser, taps change a draft
 * that reaches the editor when it is applied.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { BankPrintKind } from '@/domain/company/bankPrint';
import type { BankEditor } from '@/features/cashbank/banks/useBankEditor';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';

/**
 * `firms` names the property of `editor.print` for the kind, e.g. 'upi_qr' reads `print.upiQr`.
 * `as const` keeps these names literal, which the lookup `print[firms]` needs to type-check.
 */
const options = {
  upi_qr: {
    label: 'bank_printUpiQr',
    help: 'helpBank_printUpiQr',
    oneFirmHelp: 'helpBank_printUpiQrOneFirm',
    firms: 'upiQr',
  },
  details: {
    label: 'bank_printDetails',
    help: 'helpBank_printDetails',
    oneFirmHelp: 'helpBank_printDetailsOneFirm',
    firms: 'details',
  },
} as const;

interface FirmChooserProps {
  readonly firms: BankEditor['print']['firms'];
  readonly chosen: readonly string[];
  readonly onApply: (ids: readonly string[]) => void;
  readonly onClose: () => void;
}

function FirmChooser({ firms, chosen, onApply, onClose }: FirmChooserProps) {
  const t = useT();
  // Starts from the firms chosen at the time of opening. The chooser is mounted only while open,
  // so closing it without applying throws the draft away. The clear button also changes just the
  // draft.
  const [draft, setDraft] = useState(chosen);
  // `draft` is the value of this render, so closing first doesn't lose it.
  function apply() {
    onClose();
    onApply(draft);
  }
  const footer = (
    <SideBySide>
      <Button variant="ghost" label={t('bank_selectFirmsClear')} onPress={() => setDraft([])} />
      <Button icon="check" label={t('bank_selectFirmsApply')} onPress={apply} />
    </SideBySide>
  );
  return (
    <Sheet open title={t('bank_selectFirms')} onClose={onClose} footer={footer} snackbar>
      <Text variant="muted">{t('bank_selectFirmsHelp')}</Text>
      <Wrap>
        {firms.map(({ id, name, isDefault }) => {
          // With a draft of ['a', 'b'], tapping 'b' leaves ['a'], and tapping 'c' gives ['a', 'b',
          // 'c'].
          const on = draft.includes(id);
          return (
            <Chip
              key={id}
              on={on}
              icon={on ? 'check' : 'building'}
              label={isDefault ? `${name} ${t('bank_firmDefault')}` : name}
              onPress={() => setDraft(on ? draft.filter((other) => other !== id) : [...draft, id])}
            />
          );
        })}
      </Wrap>
    </Sheet>
  );
}

/** Chooses whether, and for which firms, bills show the account's UPI QR code or its details. */
export function PrintTick({ editor, kind }: { readonly editor: BankEditor; readonly kind: BankPrintKind }) {
  const t = useT();
  const [choosing, setChoosing] = useState(false);
  const { print } = editor;
  const { label, help, oneFirmHelp, firms } = options[kind];
  // The help text changes with `selectable`, as does the button for choosing firms, which also
  // needs the switch to be on.
  const caption = t(print.selectable ? help : oneFirmHelp);
  const { on } = print[firms];
  return (
    <>
      <SwitchRow label={t(label)} caption={caption} value={on} onChange={(next) => print.setTick(kind, next)} />
      {on && print.selectable && (
        <Button variant="secondary" icon="building" label={print[firms].label} onPress={() => setChoosing(true)} />
      )}
      {choosing && (
        <FirmChooser
          firms={print.firms}
          chosen={print[firms].ids}
          onApply={(ids) => print.selectFirms(kind, ids)}
          onClose={() => setChoosing(false)}
        />
      )}
    </>
  );
}
