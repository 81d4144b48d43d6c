import { useT } from '@/core/messages/useT';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { Button } from '@/ui/controls/Button';
import { themed, useStyles } from '@/ui/theme/useStyles';

const backStyles = themed(({ space }) => ({
  // Aligns the arrow with the page's content, rather than the button's invisible edge.
  button: { alignSelf: 'flex-start', marginLeft: -space[4] },
}));

/** The "Back" button at the top of a page that was opened from another. */
export function BackButton({ otherwise }: { readonly otherwise?: string }) {
  const t = useT();
  const goBack = useGoBack(otherwise);
  return (
    <Button variant="ghost" icon="arrow-left" label={t('back')} style={useStyles(backStyles).button} onPress={goBack} />
  );
}
