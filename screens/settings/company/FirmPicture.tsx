import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { type SaveResult, useSaveFeedback } from '@/core/settings/useSaveFeedback';
import type { useFirmPictures } from '@/features/printing/settings/companyAssets';
import { type PictureKind, usePicturePick } from '@/features/settings/printing/usePicturePick';
import { Button } from '@/ui/controls/Button';
import { Wrap } from '@/ui/page/Wrap';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { PictureFrame } from '../blocks/PictureFrame';
import { useNotify } from '../blocks/SnackHost';

interface FirmPictureProps {
  readonly kind: PictureKind;
  readonly pictures: ReturnType<typeof useFirmPictures>;
}

const pictureStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: space[3] },
  frame: { width: 88, height: 64 },
  rest: { flex: 1, gap: space[2] },
}));

export function FirmPicture({ kind, pictures }: FirmPictureProps) {
  const styles = useStyles(pictureStyles);
  const t = useT();
  const notify = useNotify();
  const save = useSaveFeedback();
  const { picking, pick } = usePicturePick(pictures.pick);
  const label = t(kind === 'logo' ? 'print_logo' : 'print_signatureImage');
  const uri = pictures[`${kind}Uri`];
  // A success needs no message: the picture appears in its frame. For a new firm, "Saved" would even be wrong, since
  // pictures are saved together with the firm.
  const tellFailure = (result: SaveResult | null) => result?.ok || notify(result);
  return (
    <View role="group" aria-label={label} style={styles.row}>
      <PictureFrame uri={uri} label={label} style={styles.frame} />
      <View style={styles.rest}>
        <View>
          <Text variant="label">{label}</Text>
          <Text variant="caption">{t(`firm_${kind}Help`)}</Text>
        </View>
        <Wrap>
          <Button
            variant="secondary"
            icon="upload"
            label={t('print_choosePicture')}
            busy={picking !== null}
            disabled={!pictures.canManage}
            onPress={() => void pick(kind).then(tellFailure)}
          />
          {uri && pictures.canManage && (
            <Button
              variant="ghost"
              icon="trash"
              label={t('print_removePicture')}
              onPress={() => void save(() => pictures.remove(kind)).then(tellFailure)}
            />
          )}
        </Wrap>
      </View>
    </View>
  );
}
