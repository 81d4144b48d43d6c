import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { useLayoutClass } from '@/core/theme/accessors';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { SaveButtons } from '../../shared/page/SaveButtons';
import type { ReportSave } from './useSaveReport';

const footerStyles = themed(({ space }) => ({
  stacked: { gap: space[2] },
  inLine: { flexDirection: 'row', alignItems: 'center', gap: space[6] },
  summary: { gap: space[2] },
  beside: { flex: 1 },
}));

type SaveActionsProps = Pick<DocumentEditor, 'isNew' | 'saving' | 'save' | 'saveAndNew'> & {
  readonly report: ReportSave;
};

const SaveActions = memo(function SaveActions({ isNew, saving, save, saveAndNew, report }: SaveActionsProps) {
  return (
    <SaveButtons
      isNew={isNew}
      saving={saving}
      onSave={() => report(save())}
      onSaveAndNew={() => report(saveAndNew())}
    />
  );
});

/** The total and the save buttons of a bill or a payment, side by side if there is room. */
export function SaveBar({ children, ...buttons }: SaveActionsProps & { readonly children?: ReactNode }) {
  const styles = useStyles(footerStyles);
  const wide = useLayoutClass() !== 'compact';
  return (
    <View style={wide ? styles.inLine : styles.stacked}>
      <View style={[styles.summary, wide && styles.beside]}>{children}</View>
      <SaveActions {...buttons} />
    </View>
  );
}
