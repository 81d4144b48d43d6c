// internal to this floor
import { useState } from 'react';
import { Button } from '../controls/Button';
import { DayInput } from '../fields/DayInput';
import { FieldWithHelp } from '../fields/FieldWithHelp';
import { Input } from '../fields/Input';
import { MoneyInput } from '../fields/MoneyInput';
import { SwitchRow } from '../fields/SwitchRow';
import { EditorFrame } from '../page/EditorFrame';
import { SideBySide } from '../page/SideBySide';
import { UnsavedSheet } from '../sheets/UnsavedSheet';
import type { Samples } from './samples';

/** Its last field is never filled in, so that Save shows how a refusal is brought into view. */
export function Form({ texts }: { texts: Samples }) {
  const [amount, setAmount] = useState('1250.50');
  const [day, setDay] = useState('2026-03-16');
  const [paid, setPaid] = useState(true);
  const [refusals, setRefusals] = useState(0);
  const [asking, setAsking] = useState(false);
  const stay = () => setAsking(false);
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={texts.saveAndNew} />
      <Button variant="success" label={texts.save} onPress={() => setRefusals(refusals + 1)} />
    </SideBySide>
  );
  return (
    <EditorFrame
      title={texts.newSale}
      subtitle={texts.company}
      onBack={() => setAsking(true)}
      refusals={refusals}
      footer={footer}
    >
      <FieldWithHelp label={texts.cash}>
        <MoneyInput value={amount} onChangeText={setAmount} />
      </FieldWithHelp>
      <FieldWithHelp label={texts.subtitle}>
        <DayInput value={day} onChangeText={setDay} />
      </FieldWithHelp>
      <SwitchRow label={texts.paid} caption={texts.paragraph} value={paid} onChange={setPaid} />
      <SwitchRow label={texts.locked} value={false} disabled onChange={setPaid} />
      <FieldWithHelp label={texts.notes}>
        <Input multiline numberOfLines={14} />
      </FieldWithHelp>
      <FieldWithHelp label={texts.name} required error={refusals > 0 ? texts.nameError : undefined}>
        <Input invalid={refusals > 0} />
      </FieldWithHelp>
      <UnsavedSheet open={asking} name={texts.newSale} onSave={stay} onDiscard={stay} onKeepEditing={stay} />
    </EditorFrame>
  );
}
