import { useRef, useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { changedColumns } from '@/core/forms/changedColumns';
import type { PlainMessageId } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { afterCommit } from '../../shared/editing/afterCommit';
import { type ActionResult, useAction } from '../../shared/editing/useAction';
import { useEditorExit } from '../../shared/editing/useEditorExit';
import { useForm } from '../../shared/editing/useForm';
import { useLeaveGuard } from '../../shared/editing/useLeaveGuard';
import { failedWrite } from '../failedWrite';
import { usePartySettings } from '../partySettings';
import {
  checkLoyaltyWizard,
  earnExample,
  type LoyaltyField,
  type LoyaltyStep,
  type LoyaltyWizardValues,
  loyaltyStepFields,
  redeemExample,
  stepErrors,
  wizardFromSettings,
} from './loyaltyWizard';

export type LoyaltySetup = ReturnType<typeof useLoyaltySetup>;

/** The setup of the loyalty programme in two steps: how points are earned, and how they are used. */
export function useLoyaltySetup({ onDone }: { readonly onDone: () => void }) {
  const { orgId, companyId, repos } = useCompanyData();
  const { settings, loaded, read, loyaltyOn } = usePartySettings();
  const canSetup = useCan(Perm.settingsManage);
  const exit = useEditorExit(false, onDone);
  const stored = wizardFromSettings(settings);
  const wizardForm = useForm<LoyaltyWizardValues>({
    id: 'loyalty',
    loaded: loaded ? stored : null,
    blank: stored,
    check: (form) => checkLoyaltyWizard(form).errors,
  });
  const [step, setStep] = useState<LoyaltyStep>(1);
  const [refusals, setRefusals] = useState(0);
  const [failed, setFailed] = useState<PlainMessageId | null>(null);
  const [confirming, setConfirming] = useState(false);
  const isStored = useRef(false);
  // The phone's back button goes from the second step to the first, like the arrow on the screen, instead of closing
  // the setup.
  const release = useLeaveGuard(step === 2, () => setStep(1));
  const leave = () => {
    release();
    onDone();
  };

  const check = checkLoyaltyWizard(wizardForm.form);
  const stepWithErrors = ([1, 2] as const).find((candidate) => stepErrors(check, candidate).length > 0);

  const finish = useAction(async (): Promise<ActionResult> => {
    wizardForm.attempt();
    if (!canSetup) return { ok: false, message: 'loyalty_noPermission' };
    // The stored rules are not loaded yet. The form holds defaults, which must not replace them.
    if (!wizardForm.ready) return { ok: false, message: 'err_unknown' };
    if (stepWithErrors) {
      setStep(stepWithErrors);
      setRefusals((count) => count + 1);
      return { ok: false, message: 'err_checkFields' };
    }
    setFailed(null);
    const { settings: before } = checkLoyaltyWizard(wizardForm.baseline);
    // When the programme is switched on, all rules are written, so that it starts with exactly those that the user saw.
    const changes = loyaltyOn ? changedColumns(before, check.settings) : check.settings;
    try {
      await repos.settings.setMany({ orgId, companyId, values: changes });
    } catch (error) {
      setFailed('err_unknown');
      return failedWrite('loyalty setup', error);
    }
    isStored.current = true;
    await afterCommit({ leave: () => exit.leave(leave) });
    return { ok: true, message: loyaltyOn ? 'loyalty_rulesSaved' : 'loyalty_turnedOn' };
  });

  return {
    ready: wizardForm.ready,
    read,
    canSetup,
    isFirstSetup: !loyaltyOn,
    step,
    steps: [
      { step: 1, label: 'loyalty_stepReward', done: step === 2 },
      { step: 2, label: 'loyalty_stepRedeem', done: false },
    ] as const,
    values: wizardForm.form,
    set<Field extends LoyaltyField>(field: Field, value: LoyaltyWizardValues[Field]) {
      wizardForm.set(field, value);
      setFailed(null);
    },
    error: (field: LoyaltyField): PlainMessageId | null => wizardForm.errorOf(field) ?? null,
    earnExample: earnExample(check.rules),
    redeemExample: redeemExample(check.rules),
    next(): boolean {
      for (const field of loyaltyStepFields[1]) wizardForm.leave(field);
      if (stepWithErrors === 1) setRefusals((count) => count + 1);
      else setStep(2);
      return stepWithErrors !== 1;
    },
    back: () => setStep(1),
    /**
     * Saves the rules. Returns null instead if the user must confirm the change first, since the programme is already
     * on.
     */
    async save(): Promise<ActionResult | null> {
      // The button can still be pressed while the page closes after a save. The programme is on by then, so another
      // press would ask for confirmation.
      if (isStored.current || finish.busy) return null;
      if (!loyaltyOn || stepWithErrors || !canSetup) return finish.run();
      setConfirming(true);
      return null;
    },
    finish: finish.run,
    confirm: {
      open: confirming,
      cancel: () => setConfirming(false),
      yes() {
        setConfirming(false);
        return finish.run();
      },
    },
    busy: finish.busy,
    refusals,
    failed,
    cancel: exit.back,
  };
}
