/*
 * Draws the chips of an assistant answer, with which the user changes the question in place.
 * `card` supplies the label and options of a chip and decides whether it appears, while `model`
 * takes the new value. The party chip differs from the others: its sheet, search text and rows
 * live in the model, because the parties are searched while the user types.
 */
import { useT } from '@/core/messages/useT';
import type { ReportCardView } from '@/features/assistant/report/reportCardView';
import type { ReportAnswerModel } from '@/features/assistant/report/useReportAnswer';
import { Chip } from '@/ui/controls/Chip';
import { ChoiceChip } from '../../reports/head/ChoiceChip';
import { PickSheet } from '../../reports/sheets/PickSheet';

interface ReportChipsProps {
  readonly model: ReportAnswerModel;
  readonly card: ReportCardView;
}

/**
 * `model.partySearch` holds two things: whether the sheet is open, and its query. Null means
 * closed and an empty string means open with nothing typed, so a test for truthiness would keep
 * the sheet shut after the chip is pressed.
 */
function PartyChip({ model, card: { partyChip } }: ReportChipsProps) {
  const t = useT();
  const anyParty = t('assistant_anyParty');
  if (!partyChip) return null;
  return (
    <>
      <Chip
        on={partyChip.chosen}
        opens
        icon="contact"
        label={partyChip.value || anyParty}
        onPress={() => model.setPartySearch('')}
      />
      <PickSheet
        open={model.partySearch !== null}
        title={anyParty}
        query={model.partySearch ?? ''}
        onQuery={model.setPartySearch}
        rows={model.partyRows}
        fetching={model.partyRead.isFetching}
        failed={model.partyRead}
        placeholder={anyParty}
        empty={t('parties_noMatches')}
        clear={partyChip.chosen ? { label: anyParty, onPress: () => model.setParty(null) } : null}
        onPick={model.setParty}
        onClose={() => model.setPartySearch(null)}
      />
    </>
  );
}

/** The report, party, period and figure that the answer is about. The user can change each of them. */
export function ReportChips({ model, card }: ReportChipsProps) {
  const t = useT();
  const { reportChip, periodChip, askChip } = card;
  return (
    <>
      <ChoiceChip icon="chart" title={t('assistant_report')} {...reportChip} onPick={model.setReport} />
      <PartyChip model={model} card={card} />
      {periodChip && (
        <ChoiceChip icon="calendar" title={t('assistant_period')} {...periodChip} onPick={model.setPeriod} />
      )}
      {askChip.options.length > 0 && (
        <ChoiceChip
          icon="sliders"
          title={t('assistant_ask')}
          any={t('assistant_askAll')}
          {...askChip}
          onPick={model.setAsk}
        />
      )}
    </>
  );
}
