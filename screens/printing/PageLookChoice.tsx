/*
 * Offers the look of printed pages next to their preview: themes and paper sizes in one row,
 * colours below. The current values are read from the actions of the preview, and each choice goes
 * back to the preview, so nothing is stored here.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { htmlThemes, pagePapers } from '@/features/printing/settings/pageLooks';
import type { PrintPreview } from '@/features/printing/usePrintPreview';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { AccentSwatches } from './AccentSwatches';

/**
 * A thin upright line between the themes and the paper sizes. It has no height of its own but
 * stretches to that of the row.
 */
const choiceStyles = themed(({ borderWidth, colors, space }) => ({
  between: { alignSelf: 'stretch', width: borderWidth, marginVertical: space[2], backgroundColor: colors.borderStrong },
}));

/** Chooses the theme, paper size and colour of printed pages. */
export function PageLookChoice({ preview }: { readonly preview: PrintPreview }) {
  const styles = useStyles(choiceStyles);
  const t = useT();
  const { theme, settings } = preview.actions;
  // Locks the paper and the colour, which are read from the page settings. The themes stay free to
  // choose, also for a user who may not manage settings.
  const locked = !settings.canManage;
  // The names of themes are translated, while a paper size is shown by its id.
  return (
    <>
      <ChipRow>
        {htmlThemes.map((id) => (
          <Chip key={id} label={t(`settingOption_${id}`)} on={id === theme} onPress={() => preview.chooseTheme(id)} />
        ))}
        <View style={styles.between} />
        {pagePapers.map((id) => (
          <Chip
            key={id}
            label={id}
            on={id === settings.page.paper}
            disabled={locked}
            onPress={() => preview.choosePaper(id)}
          />
        ))}
      </ChipRow>
      <AccentSwatches value={settings.page.accent} disabled={locked} onChange={preview.chooseAccent} />
    </>
  );
}
