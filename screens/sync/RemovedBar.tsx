import { usePathname } from 'expo-router';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSession } from '@/core/app/accessors';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { Note } from '@/ui/text/Note';
import { themed, useStyles } from '@/ui/theme/useStyles';

const barStyles = themed(({ borderWidth, colors, space }) => ({
  bar: {
    gap: space[2],
    padding: space[3],
    backgroundColor: colors.surface,
    borderTopWidth: borderWidth,
    borderTopColor: colors.border,
  },
}));

function Bar({ company }: { readonly company: string }) {
  const styles = useStyles(barStyles);
  const { bottom } = useSafeAreaInsets();
  const t = useT();
  const close = useSession((session) => session.stopReading);
  const pathname = usePathname();
  const [formPath] = useState(pathname);
  // Closes the company once the user leaves the form: all other pages would be empty.
  useEffect(() => {
    if (pathname !== formPath) close();
  }, [pathname, formPath, close]);
  return (
    <View accessibilityRole="alert" style={[styles.bar, { paddingBottom: bottom + 12 }]}>
      <Note icon="ban" tone="danger">
        {t('companies_removedWhileTyping', { company })}
      </Note>
      <Button size="lg" label={t('close')} onPress={close} />
    </View>
  );
}

/**
 * Shown to a user who was removed from the company while a form had unsaved changes. They can still read the form, but
 * not save it. The button closes the company.
 */
export function RemovedBar() {
  const membership = useSession((session) => (session.reading ? session.removedFrom : null));
  return membership && <Bar company={membership.companyName} />;
}
