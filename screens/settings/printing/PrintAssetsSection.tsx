/*
 * Shows a framed picture for each of the two kinds, with buttons to choose or remove it. Choosing
 * runs in two steps: the button stores the kind in `choosing`, which opens an option sheet, and
 * picking the option starts `pick` for that kind. `usePicturePick` gets `assets.save` to store the
 * picture, while removal goes through `useAction`. Both kinds share one picking state, so only one
 * picture can be chosen at a time.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useCompanyAssets } from '@/features/printing/settings/companyAssets';
import { type PictureKind, usePicturePick } from '@/features/settings/printing/usePicturePick';
import { showResult, useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Section } from '@/ui/page/Section';
import { Wrap } from '@/ui/page/Wrap';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Group, Inset } from '../blocks/Group';
import { PictureFrame } from '../blocks/PictureFrame';

/**
 * Keyed by the same kinds as the loop below, so a new kind needs an entry here too.
 */
const titles = { logo: 'print_logo', signature: 'print_signatureImage' } as const;
const frame = { height: 96 };

/** The logo and the signature of the default firm. */
export function PrintAssetsSection() {
  const t = useT();
  const assets = useCompanyAssets();
  // `picking` names the kind in progress or is null. While it is set, both choose buttons are
  // disabled, but only the button of that kind looks busy.
  const { picking, pick } = usePicturePick(assets.save);
  const removal = useAction(assets.remove);
  // Holds the kind whose option sheet is open; null means that no sheet is mounted.
  const [choosing, setChoosing] = useState<PictureKind | null>(null);
  if (assets.error) return <ReadFailed {...assets} />;
  if (assets.isLoading) return <Loading />;

  // Without a result, no message is shown. A failure carries its text inside `error`, so it is
  // flattened to the shape that `showResult` takes.
  async function choose(kind: PictureKind) {
    const result = await pick(kind);
    if (result) showResult(t, result.ok ? result : { ok: false, message: result.error.message });
  }
  const label = t('print_choosePicture');

  return (
    <>
      {(['logo', 'signature'] as const).map((kind) => (
        <View key={kind} role="group" aria-label={t(titles[kind])}>
          <Group>
            <Inset>
              <Section title={t(titles[kind])} hint={t(`helpPrint_${kind}`)}>
                <PictureFrame uri={assets[`${kind}Uri`]} label={t(titles[kind])} style={frame} />
                <Wrap>
                  <Button
                    variant="secondary"
                    icon="upload"
                    label={label}
                    busy={picking === kind}
                    disabled={!assets.canManage || picking !== null}
                    onPress={() => setChoosing(kind)}
                  />
                  {assets[kind] && assets.canManage && (
                    <Button
                      variant="ghost"
                      icon="trash"
                      label={t('print_removePicture')}
                      onPress={() => void removal.run(kind)}
                    />
                  )}
                </Wrap>
              </Section>
            </Inset>
          </Group>
        </View>
      ))}
      {choosing && (
        <OptionSheet
          open
          title={label}
          options={[{ value: 'gallery', label, icon: 'image' }]}
          value={null}
          onPick={() => void choose(choosing)}
          onClose={() => setChoosing(null)}
        />
      )}
    </>
  );
}
