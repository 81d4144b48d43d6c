import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { usePaymentTermsSettings } from '@/features/documents/settings/usePaymentTermsSettings';
import type { PaymentTerm } from '@/features/shared/documents/paymentTerms';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { EntryRow } from '../blocks/EntryRow';
import { Divided, Group } from '../blocks/Group';
import { SavingSheet } from '../blocks/SavingSheet';
import { useFailureNotice } from './useFailureNotice';

interface TermSheetProps {
  readonly list: ReturnType<typeof usePaymentTermsSettings>;
  /** Null for a new term. */
  readonly term: PaymentTerm | null;
  readonly onClose: () => void;
}

function TermSheet({ list, term, onClose }: TermSheetProps) {
  const t = useT();
  const withFailureNotice = useFailureNotice();
  const [name, setName] = useState(term?.name ?? '');
  const [days, setDays] = useState(term ? `${term.days}` : '');
  // Looks up the term in each render, because a sync may move or delete it while this sheet is open.
  const index = list.terms.findIndex((other) => other.name === term?.name);
  const problem = list.validate(name, days, index);
  const save = () => withFailureNotice(term ? list.update(index, name, days, term) : list.add(name, days));
  return (
    <SavingSheet
      title={t(term ? 'paymentTerms_edit' : 'paymentTerms_new')}
      canSave={!problem}
      save={save}
      onClose={onClose}
    >
      <FieldWithHelp required label={t('paymentTerms_name')} help={t('helpSale_termName')}>
        <Input
          autoFocus
          value={name}
          maxLength={list.limits.name}
          placeholder={t('paymentTerms_namePlaceholder')}
          onChangeText={setName}
        />
      </FieldWithHelp>
      <FieldWithHelp
        required
        label={t('paymentTerms_daysLabel')}
        help={t('helpSale_termDays')}
        error={problem && name.trim() ? t(problem) : undefined}
      >
        <NumberInput inputMode="numeric" value={days} placeholder="30" onChangeText={setDays} />
      </FieldWithHelp>
    </SavingSheet>
  );
}

export function PaymentTermsSection() {
  const t = useT();
  const withFailureNotice = useFailureNotice();
  const list = usePaymentTermsSettings();
  const [editing, setEditing] = useState<Pick<TermSheetProps, 'term'> | null>(null);
  const { terms, canManage } = list;
  if (list.error) return <ReadFailed {...list} />;
  if (list.isLoading) return <Loading />;
  return (
    <>
      {!list.dueDatesOn && (
        <Note icon="info" tone="info">
          {t('paymentTerms_dueDatesOff')}
        </Note>
      )}
      {terms.length === 0 ? (
        <Text variant="muted">{t('paymentTerms_empty')}</Text>
      ) : (
        <Group>
          <Divided>
            {terms.map((term, index) => (
              <EntryRow
                key={term.name}
                name={term.name}
                canManage={canManage}
                onEdit={() => setEditing({ term })}
                onDelete={() => void withFailureNotice(list.remove(index))}
              >
                <Text variant="caption">{t('paymentTerms_days', { days: term.days })}</Text>
              </EntryRow>
            ))}
          </Divided>
        </Group>
      )}
      {canManage && <Button icon="plus" label={t('paymentTerms_new')} onPress={() => setEditing({ term: null })} />}
      {canManage && (
        <Button
          variant="ghost"
          icon="restore"
          label={t('paymentTerms_reset')}
          onPress={() => void withFailureNotice(list.reset())}
        />
      )}
      {editing && <TermSheet list={list} term={editing.term} onClose={() => setEditing(null)} />}
    </>
  );
}
