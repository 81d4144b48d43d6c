// internal to this floor
import { useLocalSearchParams } from 'expo-router';
import { type ReactNode, useMemo, useState } from 'react';
import { type Locale, locales } from '@/core/messages/locales';
import { MessagesProvider } from '@/core/messages/provider';
import { iconNames } from '@/core/theme/icons';
import { nativeTheme } from '@/core/theme/nativeTheme';
import { type Accent, accents, defaultAccent, type ResolvedThemeMode } from '@/core/theme/tokens';
import { HubTabs } from '../controls/HubTabs';
import { Segmented } from '../controls/Segmented';
import { Screen } from '../page/Screen';
import { Wrap } from '../page/Wrap';
import { SnackbarHost } from '../sheets/SnackbarHost';
import { Icon } from '../theme/Icon';
import { ThemeContext, ThemeProvider } from '../theme/ThemeProvider';
import { Choices } from './Choices';
import { Figures } from './Figures';
import { Form } from './Form';
import { LongList } from './LongList';
import { Overlays } from './Overlays';
import { Pickers } from './Pickers';
import { RecordPage } from './RecordPage';
import { Statuses } from './Statuses';
import { samples } from './samples';
import { Words } from './Words';

const modes = ['light', 'dark', 'sunlight'] as const satisfies readonly ResolvedThemeMode[];
const scales = [1, 1.5, 2] as const;
const options = <Id extends string | number>(ids: readonly Id[]) => ids.map((id) => ({ id, label: String(id) }));

function pick<Choice extends string | number>(choices: readonly Choice[], wanted: unknown, otherwise: Choice): Choice {
  return choices.find((choice) => String(choice) === wanted) ?? otherwise;
}

/** Draws the texts as large as a device would whose owner set a larger size. */
function TextScale({ mode, accent, scale, children }: Look & { children: ReactNode }) {
  const theme = useMemo(() => {
    const plain = nativeTheme(mode, accent);
    const sizes = Object.entries(plain.fontSize).map(([name, size]) => [name, size * scale]);
    return { ...plain, fontSize: Object.fromEntries(sizes) as typeof plain.fontSize };
  }, [mode, accent, scale]);
  return <ThemeContext value={theme}>{children}</ThemeContext>;
}

interface Look {
  readonly mode: ResolvedThemeMode;
  readonly accent: Accent;
  readonly locale: Locale;
  readonly scale: number;
}

/** The address may name a look, as in /gallery?mode=dark&accent=kari&locale=hi&scale=2; part=list, form and page are pages of their own. */
export function GalleryPage() {
  const wanted = useLocalSearchParams();
  const [mode, setMode] = useState(() => pick(modes, wanted.mode, 'light'));
  const [accent, setAccent] = useState(() => pick(accents, wanted.accent, defaultAccent));
  const [locale, setLocale] = useState(() => pick(locales, wanted.locale, 'en'));
  const [scale, setScale] = useState(() => pick(scales, wanted.scale, 1));
  const texts = samples[locale];

  return (
    <MessagesProvider locale={locale}>
      <ThemeProvider mode={mode} accent={accent}>
        <TextScale mode={mode} accent={accent} locale={locale} scale={scale}>
          {wanted.part === 'list' ? (
            <LongList texts={texts} />
          ) : wanted.part === 'form' ? (
            <Form texts={texts} />
          ) : wanted.part === 'page' ? (
            <RecordPage texts={texts} />
          ) : (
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
          )}
          {wanted.part !== 'form' && wanted.part !== 'page' && <SnackbarHost />}
        </TextScale>
      </ThemeProvider>
    </MessagesProvider>
  );
}
