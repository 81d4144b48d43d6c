import { type ReactNode, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { reopenText, undoCorrectionText } from '@/features/cashbank/cheques/chequeText';
import { useCheques } from '@/features/cashbank/cheques/useCheques';
import { useLockedDay } from '@/features/shared/editing/lockedDay';
import { useAction } from '@/features/shared/editing/useAction';
import { useEndNotes } from '@/features/shared/editing/useEndNotes';
import { Button } from '@/ui/controls/Button';
import { SearchField } from '@/ui/fields/SearchField';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List } from '@/ui/lists/List';
import { Page } from '@/ui/page/Page';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Section } from '@/ui/page/Section';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Note } from '@/ui/text/Note';
import { HistorySheetById } from '../../activity/HistorySheetById';
import { ListHead } from '../../shared/lists/ListHead';
import { NothingMatches } from '../../shared/lists/NothingMatches';
import { EndNotes } from '../../shared/page/EndNotes';
import { ChequeCard } from './ChequeCard';
import { ChequeTransferSheet } from './ChequeTransferSheet';

/** The list of cheques received and issued, and the setting for post-dated cheques. */
export function ChequesScreen({ top, of }: { readonly top: ReactNode; readonly of?: string }) {
  const t = useT();
  const model = useCheques(of);
  const { cheques, postDated, transfer, reopen, error } = model;
  const lockedDay = useLockedDay();
  const { target } = reopen;
  const isLocked = target !== null && lockedDay(target.date) !== null;
  const undoCorrection = target && undoCorrectionText(target, isLocked, t);
  const effects = useEndNotes(target?.transferId ?? null);
  const [historyId, setHistoryId] = useState<string | null>(null);
  const switchPostDated = useAction(async (on: boolean) => {
    const result = await postDated.set(on);
    return result.ok ? ({ ok: true, message: on ? 'chq_pdcEnabled' : 'chq_pdcDisabled' } as const) : result;
  });
  const reopening = useAction(async () => {
    const result = await reopen.confirm();
    return result.ok ? ({ ok: true, message: 'chq_updated' } as const) : result;
  });

  const header = (
    <ListHead>
      <Section title={t('chq_title')} />
      <SwitchRow
        label={t('setting_cheque_post_dated')}
        value={postDated.on}
        disabled={!postDated.canSet}
        onChange={(on) => void switchPostDated.run(on)}
      />
      {!model.empty && (
        <SearchField value={model.search} onChangeText={model.setSearch} placeholder={t('chq_search')} />
      )}
      {model.ofOne && <Button variant="ghost" icon="x" label={t('chq_showAll')} onPress={model.showAll} />}
    </ListHead>
  );
  const none = model.empty ? (
    <EmptyState icon="file-text" title={t('nav_cheques')} body={t('chq_empty')} />
  ) : (
    <NothingMatches onClear={model.showAll} />
  );

  return (
    <Page header={top}>
      <List
        listKey={model.search}
        total={cheques.length}
        rowAt={(index) => cheques[index] ?? null}
        renderRow={(cheque, place) => (
          <ChequeCard cheque={cheque} place={place} model={model} onHistory={setHistoryId} />
        )}
        header={header}
        empty={error ? <ReadFailed error={error} retry={model.retry} /> : model.isLoading ? <Loading /> : none}
      />
      {transfer.open && <ChequeTransferSheet cheque={transfer.open} model={model} />}
      <HistorySheetById id={historyId} onClose={() => setHistoryId(null)} />
      <ConfirmSheet
        open={target !== null && !effects.isLoading}
        title={t('chq_reopenTitle')}
        body={target ? reopenText(target, isLocked, t) : undefined}
        confirmLabel={t('ok')}
        busy={reopening.busy}
        onConfirm={() => void reopening.run()}
        onClose={reopen.close}
      >
        {undoCorrection && <Note icon="alert">{undoCorrection}</Note>}
        <EndNotes effects={effects} />
      </ConfirmSheet>
    </Page>
  );
}
