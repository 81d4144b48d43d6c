import { useState } from 'react';
import { View } from 'react-native';
import { CoreContext } from '@/core/app/coreContext';
import type { CoreServices } from '@/core/app/services';
import type { PlatformScanner, ScannerPermission } from '@/core/device/platform';
import { Button } from '../controls/Button';
import { CalendarButton } from '../fields/CalendarButton';
import { FieldWithHelp } from '../fields/FieldWithHelp';
import { Input } from '../fields/Input';
import { Wrap } from '../page/Wrap';
import { CameraScanner } from '../scanner/CameraScanner';
import type { Samples } from './samples';

/** A simulated device on which the user has allowed or denied the camera. */
function deviceWith(status: ScannerPermission['status']): CoreServices {
  const permission = async () => ({ status, canAskAgain: true });
  const scanner: PlatformScanner = {
    isAvailable: async () => true,
    permission,
    requestPermission: permission,
    feedback: () => undefined,
  };
  return { platform: { scanner } } as unknown as CoreServices;
}

const devices = { granted: deviceWith('granted'), denied: deviceWith('denied') };

function DateField({ mode, label }: { mode: 'day' | 'month'; label: string }) {
  const [value, setValue] = useState('2025-03-16');
  return (
    <FieldWithHelp label={label}>
      <View style={{ flexDirection: 'row', gap: 8 }}>
        <View style={{ flex: 1 }}>
          <Input value={value} onChangeText={setValue} />
        </View>
        <CalendarButton mode={mode} label={label} value={value} onPick={setValue} />
      </View>
    </FieldWithHelp>
  );
}

export function Pickers({ texts }: { texts: Samples }) {
  const [device, setDevice] = useState<keyof typeof devices>('granted');
  const [scanning, setScanning] = useState(false);
  const scan = (next: keyof typeof devices) => {
    setDevice(next);
    setScanning(true);
  };
  return (
    <>
      <DateField mode="day" label={texts.subtitle} />
      <DateField mode="month" label={texts.bills} />
      <Wrap>
        <Button icon="barcode" variant="secondary" label={texts.item} onPress={() => scan('granted')} />
        <Button icon="camera" variant="secondary" label={texts.none} onPress={() => scan('denied')} />
      </Wrap>
      <CoreContext value={devices[device]}>
        <CameraScanner
          open={scanning}
          mode="continuous"
          title={texts.item}
          onScan={(code) => code.length > 8}
          onClose={() => setScanning(false)}
        />
      </CoreContext>
    </>
  );
}
