import { type ReactNode, useMemo, useState } from 'react';
import { locales } from '@/core/messages/locales';
import { MessagesProvider } from '@/core/messages/provider';
import { iconNames } from '@/core/theme/icons';
import { accents, defaultAccent, type ResolvedThemeMode } from '@/core/theme/tokens';
import { HubTabs } from '../controls/HubTabs';
import { Segmented } from '../controls/Segmented';
import { Screen } from '../page/Screen';
import { Wrap } from '../page/Wrap';
import { SnackbarHost } from '../sheets/SnackbarHost';
import { Icon } from '../theme/Icon';
import { ThemeContext, ThemeProvider, useTheme } from '../theme/ThemeProvider';
import { Choices } from './Choices';
import { Figures } from './Figures';
import { Overlays } from './Overlays';
import { Pickers } from './Pickers';
import { Statuses } from './Statuses';
import { samples } from './samples';
import { Words } from './Words';

const modes = ['light', 'dark', 'sunlight'] as const satisfies readonly ResolvedThemeMode[];
const scales = [1, 1.5, 2] as const;
const options = <Id extends string | number>(ids: readonly Id[]) => ids.map((id) => ({ id, label: String(id) }));

/** Simulates the larger text size that a user can set on the device. */
function TextScale({ scale, children }: { readonly scale: number; readonly children: ReactNode }) {
  const plain = useTheme();
  const theme = useMemo(() => {
    const sizes = Object.entries(plain.fontSize).map(([name, size]) => [name, size * scale]);
    return { ...plain, fontSize: Object.fromEntries(sizes) as typeof plain.fontSize };
  }, [plain, scale]);
  return <ThemeContext value={theme}>{children}</ThemeContext>;
}

export function GalleryPage() {
  const [mode, setMode] = useState<ResolvedThemeMode>('light');
  const [accent, setAccent] = useState(defaultAccent);
  const [locale, setLocale] = useState<(typeof locales)[number]>('en');
  const [scale, setScale] = useState<(typeof scales)[number]>(1);
  const texts = samples[locale];

  return (
    <MessagesProvider locale={locale}>
      <ThemeProvider mode={mode} accent={accent}>
        <TextScale scale={scale}>
          <Screen title={texts.title} subtitle={texts.subtitle}>
            <Segmented label={texts.theme} value={mode} options={options(modes)} onChange={setMode} />
            <HubTabs label={texts.theme} value={accent} options={options(accents)} onChange={setAccent} />
            <Segmented label={texts.language} value={locale} options={options(locales)} onChange={setLocale} />
            <Segmented label={texts.size} value={scale} options={options(scales)} onChange={setScale} />
            <Words texts={texts} />
            <Choices texts={texts} />
            <Statuses texts={texts} />
            <Figures texts={texts} />
            <Wrap>
              {iconNames.map((name) => (
                <Icon key={name} name={name} />
              ))}
            </Wrap>
            <Overlays texts={texts} />
            <Pickers texts={texts} />
          </Screen>
          <SnackbarHost />
        </TextScale>
      </ThemeProvider>
    </MessagesProvider>
  );
}
