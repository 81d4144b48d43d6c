import { useState } from 'react';
import { View } from 'react-native';
import { Button } from '../Button';
import { Card } from '../Card';
import { Input } from '../Input';
import { Screen } from '../Screen';
import { Sheet } from '../Sheet';
import { SnackbarHost } from '../SnackbarHost';
import { snackbar } from '../snackbar';
import { Text } from '../Text';

export function Gallery() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Screen title="Sales" subtitle="This month">
        <Card>
          <Text variant="display">₹12,34,567</Text>
          <Text variant="title">Title बिल</Text>
          <Text variant="heading">Heading</Text>
          <Text>Body text</Text>
          <Text variant="label">Label</Text>
          <Text variant="caption">Caption</Text>
          <Text variant="muted">Muted</Text>
        </Card>
        {(['primary', 'success', 'danger', 'secondary', 'soft', 'ghost'] as const).map((variant) => (
          <View key={variant} style={{ flexDirection: 'row', gap: 12 }}>
            <Button variant={variant} label="Save" icon="check" onPress={() => setOpen(true)} />
            <Button variant={variant} icon="plus" accessibilityLabel="New" />
            <Button variant={variant} label="Busy" busy />
            <Button variant={variant} label="Off" disabled />
          </View>
        ))}
        <Input placeholder="Name" />
        <Input invalid defaultValue="ab" />
      </Screen>
      <Sheet
        open={open}
        title="Choose"
        onClose={() => setOpen(false)}
        footer={<Button label="Done" style={{ flex: 1 }} />}
        snackbar
      >
        <Text>Hello</Text>
        <Input placeholder="Name" />
        <Button label="Snack" onPress={() => snackbar.show('Saved', { tone: 'success' })} />
      </Sheet>
      <SnackbarHost />
    </>
  );
}
