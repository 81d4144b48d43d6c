import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { Button } from '@/ui/controls/Button';
import { themed, useStyles } from '@/ui/theme/useStyles';
import type { ReportSave } from './useSaveReport';

const footerStyles = themed(({ space }) => ({
  stacked: { gap: space[2] },
  inLine: { flexDirection: 'row', alignItems: 'center', gap: space[6] },
  summary: { flex: 1 },
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: space[3] },
  another: { flexGrow: 1 },
  save: { flexGrow: 3, minWidth: 128 },
}));

type SaveButtonsProps = Pick<DocumentEditor, 'isNew' | 'saving' | 'save' | 'saveAndNew'> & {
  readonly report: ReportSave;
};

const SaveButtons = memo(function SaveButtons({ isNew, saving, save, saveAndNew, report }: SaveButtonsProps) {
  const styles = useStyles(footerStyles);
  const t = useT();

  return (
    <View style={styles.pair}>
      {isNew && (
        <Button
          variant="secondary"
          icon="plus"
          label={t('saveAndNew')}
          disabled={saving}
          style={styles.another}
          onPress={() => report(saveAndNew())}
        />
      )}
      <Button
        variant="success"
        icon="check"
        label={t('save')}
        busy={saving}
        style={styles.save}
        onPress={() => report(save())}
      />
    </View>
  );
});

/** What a bill or a payment comes to, and the buttons that save it: beside each other where there is room. */
export function SaveBar({ children, ...buttons }: SaveButtonsProps & { readonly children?: ReactNode }) {
  const styles = useStyles(footerStyles);
  const wide = useLayoutClass() !== 'compact';
  return (
    <View style={wide ? styles.inLine : styles.stacked}>
      <View style={wide && styles.summary}>{children}</View>
      <SaveButtons {...buttons} />
    </View>
  );
}
