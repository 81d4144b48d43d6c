import { memo, useState } from 'react';
import { Image, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useItemImages, usePictureSrc } from '@/features/items/pictures/useItemImages';
import { Touchable } from '@/ui/controls/Touchable';
import { Wrap } from '@/ui/page/Wrap';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface PictureGalleryProps {
  readonly itemId: string;
  readonly name: string;
}

const galleryStyles = themed(({ borderWidth, colors, radius, space }) => {
  const frame = { borderColor: colors.border, backgroundColor: colors.surface, overflow: 'hidden' } as const;
  return {
    gallery: { gap: space[2] },
    frame: { ...frame, height: 240, borderWidth, borderRadius: radius.lg },
    picture: { width: '100%', height: '100%' },
    caption: { position: 'absolute', right: space[2], bottom: space[2], maxWidth: '94%' },
    thumb: { ...frame, width: 56, height: 56, borderWidth: 2, borderRadius: radius.sm },
    current: { borderColor: colors.primary },
  };
});

/** The photos on an item's page: one large, with thumbnails to choose from. */
export const PictureGallery = memo(function PictureGallery({ itemId, name }: PictureGalleryProps) {
  const styles = useStyles(galleryStyles);
  const t = useT();
  const { pictures } = useItemImages(itemId);
  const [chosenKey, setChosenKey] = useState<string | null>(null);
  // Address of the large picture that could not be loaded, e.g. because the device is offline. The gallery shows the
  // thumbnail instead.
  const [unreachable, setUnreachable] = useState<string | null>(null);
  const current = pictures.find(({ key }) => key === chosenKey) ?? pictures[0] ?? null;
  const { src, full, fetching, offline } = usePictureSrc(current);
  if (!current) return null;
  const small = !full || src === unreachable;

  return (
    <View style={styles.gallery}>
      <View style={styles.frame}>
        <Image
          accessibilityLabel={name}
          source={{ uri: small ? current.thumbSrc : src }}
          resizeMode="contain"
          onError={() => small || setUnreachable(src)}
          style={styles.picture}
        />
        {small && !fetching && current.state === 'ready' && (
          <View style={styles.caption}>
            <StatusBadge tone="neutral" icon="cloud-off" label={t(offline ? 'img_offlineFull' : 'img_noFull')} />
          </View>
        )}
      </View>
      {pictures.length > 1 && (
        <Wrap label={t('img_title')}>
          {pictures.map(({ key, localSrc, thumbSrc }, index) => (
            <Touchable
              key={key}
              accessibilityRole="button"
              accessibilityLabel={t('img_of', { n: index + 1, total: pictures.length })}
              accessibilityState={{ selected: key === current.key }}
              onPress={() => setChosenKey(key)}
              style={[styles.thumb, key === current.key && styles.current]}
            >
              <Image aria-hidden source={{ uri: localSrc ?? thumbSrc }} resizeMode="contain" style={styles.picture} />
            </Touchable>
          ))}
        </Wrap>
      )}
    </View>
  );
});
