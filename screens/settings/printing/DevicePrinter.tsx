/*
 * Shows the printer settings of the device in four blocks: habits, connection, paper and a test
 * print. The first three read from the same `printer` object and send partial changes through one
 * `change` function, which saves each at once, so there is no save button. The test print starts a
 * print through that object and turns its result into a note. The text of the paper width is the
 * one value that is held locally while it is typed.
 */
import { useState } from 'react';
import { usePlatform } from '@/core/app/accessors';
import { useT } from '@/core/messages/useT';
import type { PrinterConfig } from '@/core/settings/printerConfig';
import { useSaveFeedback } from '@/core/settings/useSaveFeedback';
import { MAX_PAPER_COLUMNS, MIN_PAPER_COLUMNS } from '@/domain/settings/receiptWidth';
import type { PrinterSettings } from '@/features/printing/printer/usePrinterSettings';
import { typedPaperColumns } from '@/features/settings/printing/printChoices';
import { Button } from '@/ui/controls/Button';
import { Segmented, type SegmentedProps } from '@/ui/controls/Segmented';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Divided, Group, Inset } from '../blocks/Group';
import { useNotify } from '../blocks/SnackHost';

/**
 * The settings object is passed down whole, so the blocks work from one config, one set of errors
 * and one test result.
 */
interface Printer {
  readonly printer: PrinterSettings;
}

/**
 * Takes only the fields that differ, for example `{ autoCut: true }`, and returns nothing, so a
 * block can't wait for the save.
 */
interface Changing extends Printer {
  readonly change: (changes: Partial<PrinterConfig>) => void;
}

/**
 * Uses the label twice: as the visible heading of the field and, through the spread, as the label
 * of the segmented control. The type parameter keeps the ids of the options and the argument of
 * `onChange` in step, so a wrong id fails to compile.
 */
function ChoiceField<Id extends string>({ hint, ...choice }: SegmentedProps<Id> & { readonly hint: string }) {
  return (
    <FieldWithHelp label={choice.label} hint={hint}>
      <Segmented {...choice} />
    </FieldWithHelp>
  );
}

/**
 * These controls show `config` directly and keep no state of their own, so what is displayed
 * follows the stored setting.
 */
function Habits({ printer: { config }, change }: Changing) {
  const t = useT();
  return (
    <Inset>
      <Text variant="caption">{t('print_deviceOnly')}</Text>
      <ChoiceField
        label={t('print_defaultPrinter')}
        hint={t('helpPrint_defaultPrinter')}
        value={config.defaultPrinter}
        options={[
          { id: 'regular', label: t('print_defaultRegular'), icon: 'file-text' },
          { id: 'thermal', label: t('print_defaultThermal'), icon: 'receipt' },
        ]}
        onChange={(defaultPrinter) => change({ defaultPrinter })}
      />
      <ChoiceField
        label={t('print_afterSave')}
        hint={`${t('helpPrint_afterSave')} ${t('settings_noEffectYet')}`}
        value={config.afterSave}
        options={[
          { id: 'none', label: t('print_afterSaveNone') },
          { id: 'preview', label: t('print_afterSavePreview') },
          { id: 'thermal', label: t('print_afterSaveThermal') },
        ]}
        onChange={(afterSave) => change({ afterSave })}
      />
      <SwitchRow
        label={t('print_skipPreview')}
        caption={t('helpPrint_skipPreview')}
        value={config.skipPreview}
        onChange={(skipPreview) => change({ skipPreview })}
      />
    </Inset>
  );
}

/**
 * Shows the fields that fit the chosen kind: host and port for `tcp`, a device id for `bluetooth`
 * and `usb`, and nothing more for `file`. Choosing a kind sends `kind` alone and leaves the other
 * fields out of the change. Host and port are sent on every keystroke, and `touch` is called when
 * either field loses focus. Their error texts come from `printer.errors`, not from a check made
 * here.
 */
function Connection({ printer: { config, errors, touch }, change }: Changing) {
  const t = useT();
  return (
    <Inset>
      <ChoiceField
        label={t('print_transport')}
        hint={t('print_deviceKindHelp')}
        value={config.kind}
        options={[
          { id: 'tcp', label: t('print_transportTcp') },
          { id: 'bluetooth', label: t('print_transportBluetooth') },
          { id: 'usb', label: t('print_transportUsb') },
          { id: 'file', label: t('print_transportFile') },
        ]}
        onChange={(kind) => change({ kind })}
      />
      {config.kind === 'tcp' && (
        <>
          <FieldWithHelp
            label={t('printer_host')}
            hint={t('printer_hostHelp')}
            error={errors.host ? t(errors.host) : undefined}
          >
            <Input
              value={config.host}
              placeholder="192.168.1.50"
              keyboardType="numbers-and-punctuation"
              autoCapitalize="none"
              autoCorrect={false}
              invalid={errors.host !== null}
              onChangeText={(host) => change({ host })}
              onBlur={touch}
            />
          </FieldWithHelp>
          <FieldWithHelp
            label={t('printer_port')}
            hint={t('printer_portHelp')}
            error={errors.port ? t(errors.port) : undefined}
          >
            <NumberInput
              inputMode="numeric"
              value={config.port}
              invalid={errors.port !== null}
              onChangeText={(port) => change({ port })}
              onBlur={touch}
            />
          </FieldWithHelp>
        </>
      )}
      {(config.kind === 'bluetooth' || config.kind === 'usb') && (
        <FieldWithHelp label={t('print_deviceId')} hint={t('print_deviceIdHelp')}>
          <Input
            value={config.deviceId}
            autoCapitalize="characters"
            autoCorrect={false}
            onChangeText={(deviceId) => change({ deviceId })}
          />
        </FieldWithHelp>
      )}
    </Inset>
  );
}

/**
 * The width field shows `typed` while it holds text and the stored `customCols` otherwise. A width
 * that isn't set shows as an empty field.
 */
function Paper({ printer: { config, papers }, change }: Changing) {
  const t = useT();
  // The text that the user is typing. The setting holds only valid widths, and the "4" of "48" is not valid yet.
  const [typed, setTyped] = useState<string | null>(null);
  // Set only when the field loses focus and cleared by the next keystroke, so a half-typed number
  // shows no error.
  const [refused, setRefused] = useState(false);
  // Keeps the text in all cases but saves only a width that parses. Typing "48" first gives "4",
  // which stays local, and then "48", which is saved as well. Deleting the "8" again leaves 48 in
  // the setting while the field shows "4".
  function typeColumns(text: string) {
    const customCols = typedPaperColumns(text);
    setTyped(text);
    setRefused(false);
    if (customCols !== 'invalid') change({ customCols });
  }
  // Runs when the field loses focus. A valid text is dropped, so the field goes back to showing
  // the setting. An invalid one stays visible with its error, so that the user can correct it, and
  // the setting keeps the last valid width. If nothing was typed, `typed` is null and nothing is
  // refused.
  function finishColumns() {
    const isRefused = typed !== null && typedPaperColumns(typed) === 'invalid';
    setRefused(isRefused);
    if (!isRefused) setTyped(null);
  }
  // The paper options come from `papers`, whose labels are message ids and are translated here.
  return (
    <Inset>
      <ChoiceField
        label={t('printer_paper')}
        hint={t('printer_paperHelp')}
        value={config.paper}
        options={papers.map(({ id, label }) => ({ id, label: t(label) }))}
        onChange={(paper) => change({ paper })}
      />
      <FieldWithHelp
        label={t('print_customCols')}
        hint={t('print_customColsHelp')}
        error={refused ? t('print_customColsError', { min: MIN_PAPER_COLUMNS, max: MAX_PAPER_COLUMNS }) : undefined}
      >
        <NumberInput
          inputMode="numeric"
          value={typed ?? `${config.customCols ?? ''}`}
          placeholder="48"
          invalid={refused}
          onChangeText={typeColumns}
          onBlur={finishColumns}
        />
      </FieldWithHelp>
      <SwitchRow
        label={t('print_qrSupported')}
        value={config.qrSupported}
        onChange={(qrSupported) => change({ qrSupported })}
      />
      <SwitchRow label={t('print_autoCut')} value={config.autoCut} onChange={(autoCut) => change({ autoCut })} />
      <SwitchRow
        label={t('print_cashDrawer')}
        value={config.kickDrawer}
        onChange={(kickDrawer) => change({ kickDrawer })}
      />
    </Inset>
  );
}

/**
 * Offers the test print and shows its outcome. The button is disabled where this device can't
 * print, and an info note then says why. The same note appears if a print was tried and came back
 * as `unavailable`.
 */
function TestPrint({ printer: { canPrintHere, busy, result, errors, testPrint } }: Printer) {
  const t = useT();
  // Only picks the wording of the info note; whether printing is possible is decided by
  // `canPrintHere`.
  const inBrowser = usePlatform().kind === 'web';
  // `invalid` repeats the error of the address or port, because their fields may be scrolled out of view.
  const failures = {
    failed: 'printer_failed',
    silent: 'printer_silent',
    invalid: errors.host ?? errors.port,
    ok: null,
    unavailable: null,
  } as const;
  // Null before the first result and for `ok` and `unavailable`, which have notes of their own, so
  // the red note stays away. For `invalid`, a host error wins over a port error.
  const failure = result && failures[result.kind];
  return (
    <Inset>
      <Button
        icon="printer"
        label={t('printTestReceipt')}
        busy={busy}
        disabled={!canPrintHere}
        onPress={() => void testPrint()}
      />
      {result?.kind === 'ok' && (
        <Note icon="check" tone="success">
          {t('printer_ok', { printer: result.printer })}
        </Note>
      )}
      {failure && (
        <Note icon="alert" tone="danger">
          {t(failure)}
        </Note>
      )}
      {(!canPrintHere || result?.kind === 'unavailable') && (
        <Note icon="info">{t(inBrowser ? 'printer_desktopOnly' : 'printer_unavailable')}</Note>
      )}
    </Inset>
  );
}

/**
 * The printer settings of this device. They need no permission. A message is shown only if a change could not be saved.
 */
export function DevicePrinter({ printer }: Printer) {
  const t = useT();
  const notify = useNotify();
  const save = useSaveFeedback();
  // The handlers don't wait for the save, hence `void`. The `||` stops at a successful result, so
  // `notify` is reached only with a failed one.
  const change: Changing['change'] = (changes) =>
    void save(() => printer.update(changes), false).then((result) => result.ok || notify(result));
  return (
    <Group title={t('print_secDevice')}>
      <Divided>
        <Habits printer={printer} change={change} />
        <Connection printer={printer} change={change} />
        <Paper printer={printer} change={change} />
        <TestPrint printer={printer} />
      </Divided>
    </Group>
  );
}
