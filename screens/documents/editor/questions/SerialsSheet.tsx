import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { SerialWarningLine } from '../../../stock/tracking/SerialWarningLine';

interface SerialsSheetProps {
  readonly items: NonNullable<DocumentEditor['serialsPrompt']>['items'] | null;
  /** The document sends goods back to their supplier. */
  readonly goesBack: boolean;
  readonly onAnswer: (save: boolean) => void;
}

/** Asks before a piece leaves that is gone already, or one comes in that is here. */
export function SerialsSheet({ items, goesBack, onAnswer }: SerialsSheetProps) {
  const t = useT();
  if (!items) return null;
  return (
    <ConfirmSheet
      open
      title={t('bs_serialsTitle')}
      cancelLabel={t('stk_lowStockNo')}
      confirmLabel={t('stk_lowStockYes')}
      onConfirm={() => onAnswer(true)}
      onClose={() => onAnswer(false)}
    >
      {items.map(({ id, name, warning }) => (
        <View key={id}>
          <Text>{`${name} · ${warning.serialNo}`}</Text>
          <SerialWarningLine warning={warning} goesBack={goesBack} />
        </View>
      ))}
    </ConfirmSheet>
  );
}
