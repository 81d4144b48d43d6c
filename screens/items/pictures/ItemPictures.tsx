import { memo, useState } from 'react';
import { ActivityIndicator, Image, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { PictureView } from '@/features/items/pictures/pictureView';
import type { ItemImageDraft } from '@/features/items/pictures/useItemImageDraft';
import { Touchable } from '@/ui/controls/Touchable';
import { Wrap } from '@/ui/page/Wrap';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { Note } from '@/ui/text/Note';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

const TILE = 88;

const gridStyles = themed(({ colors, radius, space }) => ({
  field: { gap: space[2] },
  tile: {
    width: TILE,
    height: TILE,
    borderWidth: 2,
    borderColor: colors.border,
    borderRadius: radius.md,
    backgroundColor: colors.surfaceMuted,
    overflow: 'hidden',
  },
  main: { borderColor: colors.primary },
  failed: { borderColor: colors.danger },
  picture: { width: '100%', height: '100%' },
  badge: { position: 'absolute', top: 2, left: 2 },
  mark: {
    position: 'absolute',
    right: 2,
    bottom: 2,
    padding: space[1],
    borderRadius: radius.full,
    backgroundColor: colors.surface,
  },
  add: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: space[1],
    borderStyle: 'dashed',
    borderColor: colors.borderStrong,
    backgroundColor: colors.surface,
  },
  addText: { textAlign: 'center' },
}));

const marks = { draft: 'edit', uploading: 'cloud-off', failed: 'alert' } as const;

interface TileProps {
  readonly picture: PictureView;
  readonly label: string;
  readonly onPress?: () => void;
}

function PictureTile({ picture: { localSrc, thumbSrc, isPrimary, state, error }, label, onPress }: TileProps) {
  const styles = useStyles(gridStyles);
  const { colors } = useTheme();
  const t = useT();
  return (
    <Touchable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.tile, isPrimary && styles.main, error && styles.failed]}
    >
      <Image aria-hidden source={{ uri: localSrc ?? thumbSrc }} resizeMode="contain" style={styles.picture} />
      {isPrimary && (
        <View style={styles.badge}>
          <StatusBadge tone="primary" icon="star" label={t('img_main')} />
        </View>
      )}
      {state !== 'ready' && (
        <View style={styles.mark}>
          <Icon name={marks[state]} size={14} color={error ? colors.danger : colors.textMuted} />
        </View>
      )}
    </Touchable>
  );
}

function PictureState({ picture: { state, error } }: { readonly picture: PictureView }) {
  const t = useT();
  if (state === 'ready') return null;
  return (
    <Note icon={marks[state]} tone={error ? 'danger' : 'neutral'}>
      {t(error ?? (state === 'draft' ? 'img_notSaved' : 'img_waiting'))}
    </Note>
  );
}

/** The photos of an item in its editor. */
export const ItemPictures = memo(function ItemPictures({ d }: { readonly d: ItemImageDraft }) {
  const styles = useStyles(gridStyles);
  const { colors } = useTheme();
  const t = useT();
  const [adding, setAdding] = useState(false);
  const [openKey, setOpenKey] = useState<string | null>(null);
  const { pictures, preparing } = d;
  const opened = pictures.find(({ key }) => key === openKey);
  if (!d.canPick && pictures.length === 0) return null;

  return (
    <View style={styles.field}>
      <View>
        <Text variant="label">{t('img_title')}</Text>
        <Text variant="caption">{t('img_help', { max: d.max })}</Text>
      </View>
      <Wrap label={t('img_title')}>
        {pictures.map((picture, index) => (
          <PictureTile
            key={picture.key}
            picture={picture}
            label={t('img_of', { n: index + 1, total: pictures.length })}
            onPress={d.canEdit ? () => setOpenKey(picture.key) : undefined}
          />
        ))}
        {d.canPick && !d.full && (
          <Touchable
            accessibilityRole="button"
            accessibilityLabel={t('img_add')}
            accessibilityState={{ busy: preparing, disabled: preparing }}
            disabled={preparing}
            onPress={() => setAdding(true)}
            style={[styles.tile, styles.add]}
          >
            {preparing ? (
              <ActivityIndicator aria-hidden color={colors.primary} />
            ) : (
              <Icon name="image" color={colors.textMuted} />
            )}
            <Text variant="caption" style={styles.addText}>
              {t('img_add')}
            </Text>
          </Touchable>
        )}
      </Wrap>
      <ActionSheet
        open={adding}
        title={t('img_add')}
        onClose={() => setAdding(false)}
        actions={[
          { label: t('img_camera'), icon: 'camera', onPress: () => d.addFrom('camera') },
          { label: t('img_gallery'), icon: 'image', onPress: () => d.addFrom('gallery') },
        ]}
      />
      {opened && (
        <ActionSheet
          open
          title={t('img_title')}
          onClose={() => setOpenKey(null)}
          actions={[
            !opened.isPrimary && { label: t('img_makeMain'), icon: 'star', onPress: () => d.setPrimary(opened.key) },
            { label: t('img_remove'), icon: 'trash', danger: true, onPress: () => d.remove(opened.key) },
          ]}
        >
          <PictureState picture={opened} />
        </ActionSheet>
      )}
    </View>
  );
});
