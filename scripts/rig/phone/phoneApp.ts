import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { english } from '@/core/messages/english';
import { hindi } from '@/core/messages/hindi';
import { kelvara } from '@/core/products/kelvara';
import { installDatabase } from './database';
import { Engine } from './engine';
import { faultsIn } from './faults';
import { installModules, type Phone, type Printed } from './modules';
import { textOf, type View, Views, within } from './views';

const PATIENCE_MS = 20_000;
/** Of several phones that sign in at once each waits for its turn. */
const FIRST_DOWNLOAD_MS = 60_000;

/** The phone's app, started in this process on a phone that has never seen it. */
export async function startPhoneApp(bundle: string, options: Pick<Phone, 'url'> & Partial<Phone>) {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-phone-'));
  const texts = options.locale === 'hi' ? { ...english, ...hindi } : english;
  const printed: Printed[] = [];
  const faults: string[] = [];
  const seen = new Set<number>();
  const engine = new Engine();
  const views = new Views(engine);
  /** What the app lets the phone call. */
  const parts = new Map<string, () => { [name: string]: (...args: unknown[]) => void }>();
  const app = readFileSync(bundle, 'utf8');
  const note = (error: unknown) => {
    const [what, ...places] = `${(error as Error).stack ?? error}`.split(/\n\s*/);
    faults.push([what, ...places.slice(0, 3)].join(' '));
  };
  process.on('unhandledRejection', note);

  installDatabase(engine, folder);
  installModules(engine, app, { locale: 'en', printed, ...options });
  Object.assign(engine.globals, {
    RN$Bridgeless: true,
    RN$registerCallableModule: parts.set.bind(parts),
    /** Hears of each error that nobody caught, and of each that was logged. */
    RN$handleException(error: unknown) {
      note(error);
      return true;
    },
    nativeLoggingHook() {},
  });
  engine.run(app, bundle);

  const tell = (event: string, value?: unknown) => parts.get('RCTDeviceEventEmitter')?.().emit?.(event, value);
  const all = () => views.shown.flatMap(within);
  const named = (name: string | RegExp) => (view: View) =>
    [view.props.accessibilityLabel, view.props.placeholder, textOf(view)].some((text) =>
      typeof name === 'string' ? text === name : name.test(`${text ?? ''}`),
    );
  /** Of several, the last lies on top. */
  function find(kind: (view: View) => boolean, name: string | RegExp): View {
    const found = all().filter(kind).findLast(named(name));
    if (!found) throw new Error(`The phone shows no ${name}, but: ${text()}`);
    return found;
  }
  const text = () => views.shown.map(textOf).join(' ');
  async function rest() {
    if (!(await engine.rests(PATIENCE_MS))) faults.push('does not come to rest');
  }

  async function tap(name: string | RegExp) {
    views.tell(
      find(({ props }) => Boolean(props.onClick), name),
      'topClick',
    );
    await rest();
  }
  async function type(name: string | RegExp, value: string) {
    const field = find((view) => view.type === 'AndroidTextInput', name);
    views.tell(field, 'topFocus');
    views.tell(field, 'topChange', { text: value, eventCount: 1 });
    await rest();
  }

  /** What a hand scanner does to the field that has the keyboard. */
  async function scan(name: string | RegExp, code: string) {
    const field = find((view) => view.type === 'AndroidTextInput', name);
    const held = `${field.props.text ?? ''}`;
    views.tell(field, 'topFocus');
    for (let length = 1; length <= code.length; length++) {
      views.tell(field, 'topChange', { text: held + code.slice(0, length), eventCount: length });
    }
    views.tell(field, 'topSubmitEditing', { text: held + code });
    await rest();
  }
  const textIn = (name: string | RegExp) => find((view) => view.type === 'AndroidTextInput', name).props.text;

  parts.get('AppRegistry')?.().runApplication?.('main', { rootTag: 1, initialProps: {}, fabric: true });
  await rest();
  return {
    text,
    printed,
    /** Follows a link to a page of the app. */
    async open(path: string) {
      tell('url', { url: `${kelvara.app.scheme}://${path}` });
      await rest();
    },
    async back() {
      tell('hardwareBackPress');
      await rest();
    },
    tap,
    type,
    scan,
    textIn,
    async signIn({ email, password }: { readonly email: string; readonly password: string }) {
      await type(texts.email, email);
      await type(texts.password, password);
      await tap(texts.signIn);
      // A page that is opened before the books are there has no home under it to go back to.
      const end = performance.now() + FIRST_DOWNLOAD_MS;
      while (!text().includes(texts.dashboard) && performance.now() < end) await setTimeout(20);
      await rest();
    },
    /** What went wrong since this was last asked, and what is wrong with the views that have come since. */
    faults(): string[] {
      const found = faultsIn(views.shown).filter(([{ tag }]) => !seen.has(tag));
      for (const [{ tag }] of found) seen.add(tag);
      return [...faults.splice(0), ...found.map(([, fault]) => fault)];
    },
    close() {
      engine.stop();
      process.off('unhandledRejection', note);
      rmSync(folder, { recursive: true, force: true });
    },
  };
}
