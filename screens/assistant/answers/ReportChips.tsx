import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import type { ChoiceChip, ReportCardView } from '@/features/assistant/report/reportCardView';
import type { ReportAnswerModel } from '@/features/assistant/report/useReportAnswer';
import { Chip } from '@/ui/controls/Chip';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { PickSheet } from '../../reports/sheets/PickSheet';

interface OptionChipProps extends ChoiceChip {
  readonly icon: IconName;
  readonly title: string;
  readonly onPick: (id: string) => void;
}

function OptionChip({ icon, title, value, options, onPick }: OptionChipProps) {
  const [open, setOpen] = useState(false);
  const label = options.find(({ id }) => id === value)?.label ?? value;
  return (
    <>
      <Chip
        on={value !== ''}
        icon={icon}
        label={label}
        accessibilityLabel={`${title}: ${label}`}
        onPress={() => setOpen(true)}
      />
      <OptionSheet
        open={open}
        title={title}
        options={options.map(({ id, label }) => ({ value: id, label }))}
        value={value}
        onPick={onPick}
        onClose={() => setOpen(false)}
      />
    </>
  );
}

interface ReportChipsProps {
  readonly model: ReportAnswerModel;
  readonly card: ReportCardView;
}

function PartyChip({ model, card: { partyChip } }: ReportChipsProps) {
  const t = useT();
  const anyParty = t('assistant_anyParty');
  if (!partyChip) return null;
  return (
    <>
      <Chip
        on={partyChip.chosen}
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

/** What the card was asked, each part of it open to change. */
export function ReportChips({ model, card }: ReportChipsProps) {
  const t = useT();
  const { reportChip, periodChip, askChip } = card;
  const numbers = [{ id: '', label: t('assistant_askAll') }, ...askChip.options];
  return (
    <>
      <OptionChip icon="chart" title={t('assistant_report')} {...reportChip} onPick={model.setReport} />
      <PartyChip model={model} card={card} />
      {periodChip && (
        <OptionChip icon="calendar" title={t('assistant_period')} {...periodChip} onPick={model.setPeriod} />
      )}
      {askChip.options.length > 0 && (
        <OptionChip
          icon="sliders"
          title={t('assistant_ask')}
          value={askChip.value}
          options={numbers}
          onPick={model.setAsk}
        />
      )}
    </>
  );
}
