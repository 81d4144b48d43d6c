import { useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { CoreProvider } from '@/core/app/context';
import { kelvara } from '@/core/products/kelvara';
import { ProductProvider } from '@/core/products/productProvider';
import { createPlatform } from '@/platform/shell';
import { BrokenScreen } from '@/screens/root/BrokenScreen';
import { CrashReporter } from '@/screens/root/CrashReporter';
import { Guarded } from '@/screens/root/Guarded';
import { Themed } from '@/screens/root/Themed';
import { UnsafeAddress } from '@/screens/root/UnsafeAddress';

/** Catches errors for each page: otherwise one broken page would crash the whole app. */
export const unstable_settings = { screenErrorBoundary: BrokenScreen };

export default function RootLayout() {
  const [platform] = useState(createPlatform);
  return (
    <SafeAreaProvider>
      <CoreProvider platform={platform}>
        <ProductProvider product={kelvara}>
          <CrashReporter />
          <Themed>{platform.keepsData === false ? <UnsafeAddress /> : <Guarded />}</Themed>
        </ProductProvider>
      </CoreProvider>
    </SafeAreaProvider>
  );
}
