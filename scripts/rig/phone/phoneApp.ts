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
/** Time limit for the first download. It is long, because several phones may sign in at the same time. */
const FIRST_DOWNLOAD_MS = 60_000;

/** Starts the phone app in this process, on a phone that has never seen it. */
export async function startPhoneApp(bundle: string, options: Pick<Phone, 'url'> & Partial<Phone>) {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-phone-'));
  const texts = options.locale === 'hi' ? { ...english, ...hindi } : english;
  const printed: Printed[] = [];
  const faults: string[] = [];
  const seenTags = new Set<number>();
  const engine = new Engine();
  const views = new Views(engine);
  /** The modules of the app that native code can call. */
  const callableModules = new Map<string, () => { [name: string]: (...args: unknown[]) => void }>();
  const app = readFileSync(bundle, 'utf8');
  const noteError = (error: unknown) => {
    const [what, ...places] = `${(error as Error).stack ?? error}`.split(/\n\s*/);
    faults.push([what, ...places.slice(0, 3)].join(' '));
  };
  process.on('unhandledRejection', noteError);

  installDatabase(engine, folder);
  installModules(engine, app, { locale: 'en', printed, ...options });
  Object.assign(engine.globals, {
    RN$Bridgeless: true,
    RN$registerCallableModule: callableModules.set.bind(callableModules),
    /** Gets the errors that were not caught, and those that were logged. */
    RN$handleException(error: unknown) {
      noteError(error);
      return true;
    },
    nativeLoggingHook() {},
  });
  engine.run(app, bundle);

  const sendEvent = (event: string, value?: unknown) =>
    callableModules.get('RCTDeviceEventEmitter')?.().emit?.(event, value);
  const allViews = () => views.shown.flatMap(within);
  const hasName = (name: string | RegExp) => (view: View) =>
    [view.props.accessibilityLabel, view.props.placeholder, textOf(view)].some((text) =>
      typeof name === 'string' ? text === name : name.test(`${text ?? ''}`),
    );
  /** Finds a view by its name. If several views have this name, returns the last one, which is drawn on top. */
  function find(kind: (view: View) => boolean, name: string | RegExp): View {
    const found = allViews().filter(kind).findLast(hasName(name));
    if (!found) throw new Error(`The phone shows no ${name}, but: ${text()}`);
    return found;
  }
  const text = () => views.shown.map(textOf).join(' ');
  async function waitForRest() {
    if (!(await engine.rests(PATIENCE_MS))) faults.push('does not come to rest');
  }

  async function tap(name: string | RegExp) {
    views.dispatch(
      find(({ props }) => Boolean(props.onClick), name),
      'topClick',
    );
    await waitForRest();
  }
  async function type(name: string | RegExp, value: string) {
    const field = find((view) => view.type === 'AndroidTextInput', name);
    views.dispatch(field, 'topFocus');
    views.dispatch(field, 'topChange', { text: value, eventCount: 1 });
    await waitForRest();
  }

  /** Types a code as a hand scanner does: one character after another into the field, and then Enter. */
  async function scan(name: string | RegExp, code: string) {
    const field = find((view) => view.type === 'AndroidTextInput', name);
    const typedBefore = `${field.props.text ?? ''}`;
    views.dispatch(field, 'topFocus');
    for (let length = 1; length <= code.length; length++) {
      views.dispatch(field, 'topChange', { text: typedBefore + code.slice(0, length), eventCount: length });
    }
    views.dispatch(field, 'topSubmitEditing', { text: typedBefore + code });
    await waitForRest();
  }
  const textIn = (name: string | RegExp) => find((view) => view.type === 'AndroidTextInput', name).props.text;

  callableModules.get('AppRegistry')?.().runApplication?.('main', { rootTag: 1, initialProps: {}, fabric: true });
  await waitForRest();
  return {
    text,
    printed,
    /** Opens a page of the app by a link. */
    async open(path: string) {
      sendEvent('url', { url: `${kelvara.app.scheme}://${path}` });
      await waitForRest();
    },
    async back() {
      sendEvent('hardwareBackPress');
      await waitForRest();
    },
    tap,
    type,
    scan,
    textIn,
    async signIn({ email, password }: { readonly email: string; readonly password: string }) {
      await type(texts.email, email);
      await type(texts.password, password);
      await tap(texts.signIn);
      // Waits for the home page. If another page were opened before the data is downloaded, "Back" would have no home
      // page to go to.
      const end = performance.now() + FIRST_DOWNLOAD_MS;
      while (!text().includes(texts.dashboard) && performance.now() < end) await setTimeout(20);
      await waitForRest();
    },
    /** All errors since the last call, and the faults of views that were not reported before. */
    faults(): string[] {
      const found = faultsIn(views.shown).filter(([{ tag }]) => !seenTags.has(tag));
      for (const [{ tag }] of found) seenTags.add(tag);
      return [...faults.splice(0), ...found.map(([, fault]) => fault)];
    },
    close() {
      engine.stop();
      process.off('unhandledRejection', noteError);
      rmSync(folder, { recursive: true, force: true });
    },
  };
}
