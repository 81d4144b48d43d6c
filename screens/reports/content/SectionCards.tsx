import { View } from 'react-native';
import type { ReportRow } from '@/core/api/reports';
import { useT } from '@/core/messages/useT';
import { catalogueLabel } from '@/features/reports/model/reportDefs';
import { type FilledSection, sectionParts, startsUnfolded } from '@/features/reports/run/reportContent';
import type { ReportModel } from '@/features/reports/run/useReport';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowCard } from '../../shared/lists/RowCard';
import { FigureGrid, filledCells } from './FigureGrid';
import { FoldBar } from './FoldBar';

const sectionStyles = themed(({ colors, fontWeight, space }) => ({
  row: { gap: space[2], padding: space[3], backgroundColor: colors.surface },
  heading: { fontWeight: fontWeight.semibold },
}));

interface SectionRowProps extends Pick<ReportModel, 'sectionCell'> {
  readonly section: FilledSection;
  readonly row: ReportRow;
}

function SectionRow({ section, row, sectionCell }: SectionRowProps) {
  const styles = useStyles(sectionStyles);
  const { labels, values } = sectionParts(section);
  const [words, figures] = [labels, values].map((columns) =>
    filledCells(columns, (column) => sectionCell(column, row)),
  );
  const isHeading = row.heading === true;
  return (
    <View style={styles.row}>
      <Text style={isHeading && styles.heading}>{words?.map(({ text }) => text).join(' · ')}</Text>
      {!isHeading && <FigureGrid cells={figures ?? []} bare={section.no_header} />}
    </View>
  );
}

interface SectionCardsProps {
  readonly report: Pick<ReportModel, 'sections' | 'sectionCell'>;
  /**
   * By section id: true for a section that the user has opened, false for one that they have closed. All others keep
   * their default.
   */
  readonly unfolded: Readonly<Record<string, boolean>>;
  readonly onFold: (sectionId: string, open: boolean) => void;
}

/** The tables of a GSTR-3B or GSTR-9 return. */
export function SectionCards({ report: { sections, sectionCell }, unfolded, onFold }: SectionCardsProps) {
  const styles = useStyles(sectionStyles);
  const t = useT();
  return sections.map((section) => {
    const { id, title, rows } = section;
    const open = unfolded[id] ?? startsUnfolded(section, { t });
    return (
      <RowCard key={id}>
        <FoldBar title={t(catalogueLabel(title))} open={open} onPress={() => onFold(id, !open)} />
        {open && rows.length === 0 && (
          <Text variant="caption" style={styles.row}>
            {t('report_noRows')}
          </Text>
        )}
        {open &&
          rows.map((row, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows of a return have no ids, and keep their places
            <SectionRow key={at} section={section} row={row} sectionCell={sectionCell} />
          ))}
      </RowCard>
    );
  });
}
