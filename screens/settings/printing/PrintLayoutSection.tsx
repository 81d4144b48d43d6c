/*
 * Puts together the settings for printed pages: a live sample, the look of the page, and groups of
 * registry settings. Theme, accent and document titles are saved through `usePrintSettings`, while
 * the groups get their values from the registry for `print`. `pageBlocks` decides which keys
 * appear in which group and so how the screen is divided. The firm's header rows and the button
 * for the columns are placed inside the groups they belong to.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useSaveFeedback } from '@/core/settings/useSaveFeedback';
import { htmlThemes } from '@/features/printing/settings/pageLooks';
import { type PrintSettings, usePrintSettings } from '@/features/printing/settings/printSettings';
import { pageBlocks } from '@/features/settings/printing/printChoices';
import { useSamplePage } from '@/features/settings/printing/useSamples';
import { useAskedValue } from '@/features/settings/useAskedValue';
import { useRegistrySettings } from '@/features/settings/useRegistrySettings';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { HtmlView } from '@/ui/page/HtmlView';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Wrap } from '@/ui/page/Wrap';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { AccentSwatches } from '../../printing/AccentSwatches';
import { Group, Inset } from '../blocks/Group';
import { LockedNote } from '../blocks/LockedNote';
import { useSaveNotice } from '../blocks/useSaveNotice';
import { RegistryGroup } from '../registry/RegistrySection';
import { ColumnsButton } from './ColumnsButton';
import { FirmHeaderRows } from './FirmHeaderRows';
import { TitlesSheet } from './TitlesSheet';

/**
 * The height is fixed, so the box keeps its size while the sample changes between loading, failed
 * and shown.
 */
const sampleStyles = themed(({ colors }) => ({ box: { height: 360, backgroundColor: colors.surfaceMuted } }));

/**
 * Reads its own data and takes no props. A sample that loads or fails therefore affects only this
 * box, and the settings below stay usable.
 */
function SamplePage() {
  const styles = useStyles(sampleStyles);
  const t = useT();
  // Separates the loading state from the rest, which is passed on to `HtmlView` as it is. An error
  // is tested before loading, so it is shown even if both are set.
  const { isLoading, error, retry, ...page } = useSamplePage();
  return (
    <Group title={t('print_livePreview')}>
      <View style={styles.box}>
        {error ? (
          <ReadFailed error={error} retry={retry} />
        ) : isLoading ? (
          <Loading />
        ) : (
          <HtmlView label={t('print_livePreview')} {...page} />
        )}
      </View>
      <Inset>
        <Text variant="caption">{t('print_livePreviewHelp')}</Text>
      </Inset>
    </Group>
  );
}

/**
 * Holds the choices that apply as soon as they are pressed, theme and accent, and the button for
 * the sheet of document titles, which saves only when the sheet is saved.
 */
function PageLook({ settings }: { readonly settings: PrintSettings }) {
  const t = useT();
  const withNotice = useSaveNotice();
  const save = useSaveFeedback();
  const [naming, setNaming] = useState(false);
  // The chips compare with `theme.shown` and call `theme.ask`, so they go through the asked value
  // and not straight to `settings.theme`. The accent below works the same way with its own key.
  const theme = useAskedValue(settings.theme, (id) => withNotice(save(() => settings.set('print.theme', id))));
  const accent = useAskedValue(settings.page.accent, (id) => withNotice(save(() => settings.set('print.accent', id))));
  // Without the permission to manage, the controls stay visible but disabled, so the current look
  // can still be read.
  const locked = !settings.canManage;
  return (
    <Group title={t('print_secLayout')}>
      <Inset>
        <Text variant="label">{t('print_theme')}</Text>
        <Wrap label={t('print_theme')}>
          {htmlThemes.map((id) => (
            <Chip
              key={id}
              radio
              label={t(`settingOption_${id}`)}
              on={id === theme.shown}
              disabled={locked}
              onPress={() => theme.ask(id)}
            />
          ))}
        </Wrap>
        <Text variant="label">{t('print_colour')}</Text>
        <AccentSwatches value={accent.shown} disabled={locked} onChange={accent.ask} />
        <Button
          variant="secondary"
          icon="edit"
          label={t('print_titlesEdit')}
          disabled={locked}
          onPress={() => setNaming(true)}
        />
      </Inset>
      {naming && (
        <TitlesSheet
          titles={settings.docTitles}
          onSave={(titles) => withNotice(save(() => settings.setDocTitles(titles)))}
          onClose={() => setNaming(false)}
        />
      )}
    </Group>
  );
}

/** How bills look on A4, A5 and Letter. */
export function PrintLayoutSection() {
  const t = useT();
  // All hooks run before the early returns below, because React needs the same hooks in the same
  // order on each render.
  const settings = usePrintSettings();
  const registry = useRegistrySettings('print');
  if (registry.error) return <ReadFailed {...registry} />;
  if (registry.isLoading) return <Loading />;
  // `ColumnsButton` gets no `keys` here, so its sheet uses the page columns. Only the registry's
  // error and loading state hold back the screen; the sample handles its own.
  return (
    <>
      {!settings.canManage && <LockedNote />}
      <SamplePage />
      <PageLook settings={settings} />
      <RegistryGroup registry={registry} keys={pageBlocks.layout} />
      <RegistryGroup registry={registry} keys={pageBlocks.header} title={t('print_secHeader')}>
        <FirmHeaderRows />
      </RegistryGroup>
      <RegistryGroup registry={registry} keys={pageBlocks.table} title={t('print_secTable')}>
        <ColumnsButton columns={settings.columns} disabled={!settings.canManage} write={settings.setColumns} />
      </RegistryGroup>
      <RegistryGroup registry={registry} keys={pageBlocks.totals} title={t('print_secTotals')} />
      <RegistryGroup registry={registry} keys={pageBlocks.itemDetails} title={t('print_secItemDetails')} />
      <RegistryGroup registry={registry} keys={pageBlocks.footer} title={t('print_secFooter')} />
    </>
  );
}
