import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useCodeScanner } from '@/core/scanner/codeScanner';
import { useLayoutClass } from '@/core/theme/accessors';
import { useEditorExit } from '@/features/shared/editing/useEditorExit';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useReplace } from '@/features/shared/editing/useRoute';
import { type StockTransferForm, useStockTransferForm } from '@/features/stock/transfers/useStockTransferForm';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { DayInput } from '@/ui/fields/DayInput';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { EmptyState } from '@/ui/lists/EmptyState';
import { EditorFrame } from '@/ui/page/EditorFrame';
import { NotAllowed, ReadFailed } from '@/ui/page/PageStates';
import { Wrap } from '@/ui/page/Wrap';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { HandScanner } from '../../shared/scanning/HandScanner';
import { ScanNote } from '../../shared/scanning/ScanNote';
import { TransferItemCard } from './TransferItemCard';
import { TransferLineCard } from './TransferLineCard';

const screenStyles = themed(({ colors, fontWeight, space }) => ({
  totals: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space[4] },
  strong: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
  error: { color: colors.danger },
  hint: { textAlign: 'center' },
}));

interface GodownFieldProps {
  readonly label: PlainMessageId;
  readonly help: PlainMessageId;
  readonly options: StockTransferForm['fromOptions'];
  readonly value: string;
  readonly onPick: (id: string) => void;
}

function GodownField({ label, help, options, value, onPick }: GodownFieldProps) {
  const t = useT();
  return (
    <FieldWithHelp label={t(label)} help={t(help)} required>
      <OptionPicker
        label={t(label)}
        placeholder={t('xferStock_chooseGodown')}
        options={options.map(({ id, name }) => ({ value: id, label: name, icon: 'warehouse' }))}
        value={value}
        onPick={onPick}
      />
    </FieldWithHelp>
  );
}

function ShortQuestion({ form, onYes }: { readonly form: StockTransferForm; readonly onYes: () => void }) {
  const styles = useStyles(screenStyles);
  const t = useT();
  const { open, names, error, dontShow, setDontShow, no } = form.confirm;
  return (
    <ConfirmSheet
      open={open}
      title={t('xferStock_confirmTitle')}
      body={t('xferStock_confirmBody')}
      cancelLabel={t('xferStock_noCancel')}
      confirmLabel={t('xferStock_yesConfirm')}
      busy={form.busy}
      error={error && t(error)}
      onConfirm={onYes}
      onClose={no}
    >
      <Text style={styles.strong}>{t('xferStock_confirmItems', { names })}</Text>
      <Wrap>
        <Chip
          on={dontShow}
          icon={dontShow ? 'check' : undefined}
          label={t('xferStock_dontShow')}
          onPress={() => setDontShow(!dontShow)}
        />
      </Wrap>
    </ConfirmSheet>
  );
}

export function StockTransferScreen() {
  const styles = useStyles(screenStyles);
  const t = useT();
  const replace = useReplace();
  const form = useStockTransferForm();
  const scanner = useCodeScanner(form.scan);
  const onComputer = useLayoutClass() !== 'compact';
  const exit = useEditorExit(form.unsaved, useGoBack(paths.godowns));
  const frame = { title: t('xferStock_title'), onBack: exit.back };

  function insteadOfForm() {
    if (form.readError) return <ReadFailed error={form.readError} retry={form.retry} />;
    if (form.loading) return null;
    if (!form.allowed) return <NotAllowed onBack={frame.onBack} />;
    return <EmptyState icon="warehouse" title={t('godown_offTitle')} body={t('xferStock_err_off')} />;
  }
  if (form.readError || !form.available) return <EditorFrame {...frame}>{insteadOfForm()}</EditorFrame>;

  const saveAndLeave = (save: StockTransferForm['save']) => () =>
    void save().then((result) => result?.ok && exit.leave(() => replace(paths.stockTransfers)));
  const save = saveAndLeave(form.save);
  const footer = (
    <>
      {onComputer && form.openCodes.length > 0 && (
        <ScanNote text={t('xferStock_notAdded', { codes: form.openCodes.join(', ') })} onClose={form.clearOpenCodes} />
      )}
      <View style={styles.totals}>
        <Text variant="muted">{t('xferStock_totalItems', { count: form.totalItems })}</Text>
        <Text style={styles.strong}>{t('xferStock_totalQty', { qty: form.totalQty })}</Text>
      </View>
      {form.error && (
        <Text variant="label" accessibilityRole="alert" style={styles.error}>
          {t(form.error)}
        </Text>
      )}
      <Button
        variant="success"
        icon="check"
        label={t('save')}
        busy={form.busy}
        disabled={!form.canSave}
        onPress={save}
      />
    </>
  );
  return (
    <>
      <EditorFrame {...frame} footer={footer} busy={form.busy} refusals={form.refusals}>
        <FieldWithHelp label={t('xferStock_date')} help={t('xferStock_dateHelp')} required>
          <DayInput button={null} value={form.date} onChangeText={form.setDate} />
        </FieldWithHelp>
        <GodownField
          label="xferStock_from"
          help="xferStock_fromHelp"
          options={form.fromOptions}
          value={form.fromId}
          onPick={form.setFrom}
        />
        <GodownField
          label="xferStock_to"
          help="xferStock_toHelp"
          options={form.toOptions}
          value={form.toId}
          onPick={form.setTo}
        />
        <HandScanner scanner={form.busy ? null : scanner} sheet={form.picker.choosing ? 'item' : null}>
          <TransferItemCard form={form} />
          {form.rows.length === 0 && (
            <Text variant="muted" style={styles.hint}>
              {t('xferStock_rowsEmpty')}
            </Text>
          )}
          {form.rows.map((row, index) => (
            <TransferLineCard
              key={row.itemId}
              {...row}
              index={index}
              setRowQty={form.setRowQty}
              setRowUnit={form.setRowUnit}
              removeRow={form.removeRow}
            />
          ))}
        </HandScanner>
      </EditorFrame>
      <ShortQuestion form={form} onYes={saveAndLeave(form.confirm.yes)} />
      <UnsavedSheet
        open={exit.asking}
        name={frame.title}
        onSave={() => {
          exit.keepEditing();
          save();
        }}
        onDiscard={() => exit.leave()}
        onKeepEditing={exit.keepEditing}
      />
    </>
  );
}
