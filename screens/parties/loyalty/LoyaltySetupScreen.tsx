/*
 * Runs the setup of the loyalty rules in two steps, first earning and then redeeming.
 * `useLoyaltySetup` holds the step, the values and the permission; the screen maps that state to
 * content, footer and back action. The confirmation is controlled by the hook too, so saving and
 * confirming share one state.
 */
import { useT } from '@/core/messages/useT';
import { type LoyaltySetup, useLoyaltySetup } from '@/features/parties/loyalty/useLoyaltySetup';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Card } from '@/ui/page/Card';
import { EditorFrame } from '@/ui/page/EditorFrame';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Note } from '@/ui/text/Note';
import { RedeemFields, RewardFields } from './SetupFields';
import { SetupSteps } from './SetupSteps';

/**
 * Shows one of four things, tested in this order: no permission, failed read, loading, or the
 * fields of the current step.
 */
function Content({ setup }: { readonly setup: LoyaltySetup }) {
  const t = useT();
  // Tested before the read, so a user without permission sees the lock at once and not a loading
  // state or a read error.
  if (!setup.canSetup) {
    return <EmptyState icon="lock" title={t('loyalty_setupTitle')} body={t('loyalty_noPermission')} />;
  }
  // The read error counts only until the setup is ready. A later one does not replace fields the
  // user may be filling in.
  if (!setup.ready) return setup.read.error ? <ReadFailed {...setup.read} /> : <Loading />;
  return (
    <>
      <SetupSteps steps={setup.steps} step={setup.step} />
      <Card>{setup.step === 1 ? <RewardFields setup={setup} /> : <RedeemFields setup={setup} />}</Card>
      {setup.failed && (
        <Note icon="alert" tone="danger">
          {t(setup.failed)}
        </Note>
      )}
    </>
  );
}

export function LoyaltySetupScreen({ onDone }: { readonly onDone: () => void }) {
  const t = useT();
  const setup = useLoyaltySetup({ onDone });
  const { step, busy, confirm } = setup;
  // The first setup also turns the programme on, so its button says so; later runs only save the
  // rules.
  const finish = t(setup.isFirstSetup ? 'loyalty_finishTurnOn' : 'loyalty_saveRules');
  // Step 1 can only go forward. On the other step, going back is disabled while a save is running.
  const footer =
    step === 1 ? (
      <Button label={t('loyalty_proceed')} onPress={setup.next} />
    ) : (
      <SideBySide>
        <Button variant="secondary" label={t('back')} disabled={busy} onPress={setup.back} />
        <Button variant="success" label={finish} busy={busy} onPress={setup.save} />
      </SideBySide>
    );
  // The frame's back action follows the step: on step 1 it cancels the setup, later it returns to
  // the step before. The footer is hidden without permission and until the setup is ready, so
  // nothing can be saved from a lock or loading view.
  return (
    <>
      <EditorFrame
        title={t('loyalty_setupTitle')}
        onBack={step === 1 ? setup.cancel : setup.back}
        footer={setup.canSetup && setup.ready && footer}
        busy={busy}
        refusals={setup.refusals}
      >
        <Content setup={setup} />
      </EditorFrame>
      <ConfirmSheet
        open={confirm.open}
        title={t('loyalty_saveChangesTitle')}
        body={t('loyalty_saveChangesBody')}
        confirmLabel={t('loyalty_saveChangesYes')}
        cancelLabel={t('loyalty_saveChangesNo')}
        onConfirm={confirm.yes}
        onClose={confirm.cancel}
      />
    </>
  );
}
