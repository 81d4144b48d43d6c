import type { Schema } from '@powersync/common';
import type { CompanyDatabase } from '@/data/store/database';

// Exported again for the code in `platform/`, which may import from `core/` but not from `data/`.
export type {
  CompanyDatabase,
  DbTransaction,
  QueuedTransaction,
  SyncConnector,
  SyncCredentials,
  SyncStatus,
} from '@/data/store/database';

export type PlatformKind = 'android' | 'ios' | 'web' | 'desktop';

/** A value that can be read and watched. */
export interface Observable<T> {
  get(): T;
  /** Returns a function that ends the subscription. */
  subscribe(listener: () => void): () => void;
}

/** An asynchronous store of texts. A missing key gives null. */
export interface KeyValueStore {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
  /** Runs `work` under a lock that all browser tabs share. Absent if the store has no such lock. */
  exclusively?<T>(work: () => Promise<T>): Promise<T>;
}

export interface FetchInit {
  readonly method?: string;
  readonly headers?: Record<string, string>;
  readonly body?: string | Uint8Array<ArrayBuffer>;
}

export interface FetchResponse {
  readonly status: number;
  /** True for a status of 200 to 299. */
  readonly ok: boolean;
  readonly headers: { get(name: string): string | null };
  text(): Promise<string>;
  json(): Promise<unknown>;
  /** Absent if this platform can't read a response as bytes. */
  arrayBuffer?(): Promise<ArrayBuffer>;
}

export type PlatformFetch = (url: string, init?: FetchInit) => Promise<FetchResponse>;

/** A file that the app has written, e.g. to print, share or download it. */
export interface SavedFile {
  readonly uri: string;
  readonly fileName: string;
  readonly mimeType: string;
}

export type ShareChannel = 'whatsapp' | 'email' | 'sms' | 'other';

export interface ShareRequest {
  readonly channel: ShareChannel;
  readonly title: string;
  readonly text: string;
  readonly phone?: string;
  readonly email?: string;
}

export interface PrintOptions {
  readonly title: string;
  readonly fileName: string;
  readonly printerName?: string | null;
  readonly copies?: number;
}

export interface PlatformPrint {
  /** Prints a page. A platform without a printer may save the page as a file instead, and then returns the file. */
  // biome-ignore lint/suspicious/noConfusingVoidType: a platform that has printed returns nothing
  html(html: string, options: PrintOptions): Promise<{ readonly savedAs?: SavedFile } | void>;
  pdf?(html: string, options: { readonly title: string; readonly fileName: string }): Promise<SavedFile>;
  /** Returns `dismissed` if the user closed the share sheet without choosing an app. Not every platform can tell. */
  // biome-ignore lint/suspicious/noConfusingVoidType: a platform that has shared returns nothing
  share?(file: SavedFile | null, request: ShareRequest): Promise<{ readonly dismissed: true } | void>;
  /**
   * True in browsers without a share sheet, as on many laptops. Only WhatsApp, email and SMS can be offered there,
   * since a link can open them.
   */
  readonly lacksShareSheet?: boolean;
  /** The printers that are installed on a desktop computer. */
  printers?(): Promise<readonly { readonly name: string }[]>;
}

export interface PlatformFiles {
  /** Resolves to null if no file was saved. */
  save(bytes: Uint8Array, file: { readonly fileName: string; readonly mimeType: string }): Promise<SavedFile | null>;
}

/** The printer for a receipt or labels. "file" saves them as a file instead, for testing. */
export type PrinterTarget =
  | { readonly kind: 'tcp'; readonly host: string; readonly port: number }
  | { readonly kind: 'bluetooth'; readonly id: string }
  | { readonly kind: 'usb'; readonly id: string }
  | { readonly kind: 'file' }
  | { readonly kind: 'system'; readonly name: string };

/** Sends data to one printer. Connects to the printer in each `send`, and not before. */
export interface PrinterTransport {
  /** The printer's name, as it is shown to the user. */
  readonly name: string;
  /** Resolves once all bytes were handed over. If it fails, the message of the error is shown to the user. */
  send(bytes: Uint8Array): Promise<void>;
}

export interface ScannerPermission {
  readonly status: 'granted' | 'denied' | 'undetermined';
  readonly canAskAgain: boolean;
}

export interface PlatformScanner {
  isAvailable(): Promise<boolean>;
  permission(): Promise<ScannerPermission>;
  /** Asks the user for the permission. */
  requestPermission(): Promise<ScannerPermission>;
  /** The short vibration after a code was read. */
  feedback(): void;
}

export type PhotoSource = 'camera' | 'gallery';

export type PhotoFormat = 'webp' | 'png' | 'jpeg';

export interface PhotoSize {
  readonly width: number;
  readonly height: number;
}

export interface EncodedPhoto extends PhotoSize {
  /** Empty if the photo could not be encoded. */
  readonly base64: string;
  /** WEBP where the device can write it, unless another format was asked for. */
  readonly contentType: string;
}

/**
 * A photo in memory, turned upright. An encoded picture contains only its pixels, and no metadata such as the place
 * where it was taken.
 */
export interface OpenPhoto extends PhotoSize {
  /** `quality` is between 0 and 1. Transparent parts become white in a JPEG. */
  encode(size: PhotoSize, quality: number, format?: PhotoFormat): Promise<EncodedPhoto>;
  close(): void;
}

export interface PickedPhoto {
  /** In bytes. `fileSize` and `mimeType` are absent if the device does not report them. */
  readonly fileSize?: number;
  readonly mimeType?: string;
  /** Fails if the file is not a picture that the device can read. */
  open(): Promise<OpenPhoto>;
}

export interface PlatformPhotos {
  /**
   * Resolves to an empty list if the user cancels or denies access. Call it directly when the user taps: after an
   * `await`, a browser may refuse to open the file chooser.
   */
  pick(source: PhotoSource, limit: number): Promise<readonly PickedPhoto[]>;
}

/**
 * "ask" means that the app can ask the user. "blocked" can only be changed in the settings of the system or browser.
 */
export type MicPermission = 'granted' | 'ask' | 'blocked';

/** A running recording. Once `stop` or `cancel` was called, both do nothing. */
export interface AudioCapture {
  /** Ends the recording, and passes on the rest of the sound. */
  stop(): void;
  /** Ends the recording, and discards the rest of the sound. */
  cancel(): void;
}

export interface PlatformAudio {
  /** Loudness from 0 to 1. It is 0 while nothing is recorded. */
  readonly level: Observable<number>;
  /** Records 16 kHz mono PCM16, and passes it to `onChunk`. Stops by itself after `maxMs`. */
  stream(options: { readonly maxMs: number; onChunk(bytes: Uint8Array): void }): Promise<AudioCapture>;
}

export interface PlatformSpeech {
  canSpeak(language: string): boolean;
  /** Resolves when the speech has ended, was stopped or failed. */
  speak(text: string, language: string): Promise<void>;
  stop(): void;
}

export interface SocketHandlers {
  onOpen(): void;
  /** Called for text messages only. */
  onMessage(text: string): void;
  onClose(code: number, reason: string): void;
  onError(): void;
}

export interface SocketHandle {
  /** Does nothing while the socket is not open. */
  send(data: string | Uint8Array): void;
  close(code?: number, reason?: string): void;
}

export type PlatformWebSocket = (url: string, handlers: SocketHandlers) => SocketHandle;

/** The texts of a desktop app's question before it quits, ready for display. */
export interface QuitPromptText {
  readonly title: string;
  readonly message: string;
  readonly quit: string;
  readonly cancel: string;
  readonly dontAsk: string;
}

interface QuitGuard {
  onPrompt(prompt: () => QuitPromptText): () => void;
  askBeforeQuit(): Promise<boolean>;
  setAskBeforeQuit(on: boolean): void | Promise<void>;
}

/**
 * Whether the app is waiting for the code of a page: "slow" if the download takes long, "unreachable" if it has failed
 * and is repeated. Null if the app is not waiting, or only for a moment.
 */
export type MissingParts = 'slow' | 'unreachable' | null;

/** Updates the app on platforms where no app store does that. */
export interface AppUpdater {
  /** Calls `listener` when the browser has found a newer version, e.g. in another tab. */
  subscribe(listener: () => void): () => void;
  /** Loads the newest version, and restarts the app with it. */
  install(): Promise<void>;
}

/**
 * What the app can use of its device. `platform/native` and `platform/web` implement it. Optional members are missing
 * on some devices, so check for them before use.
 */
export interface Platform {
  readonly kind: PlatformKind;
  readonly os: string;
  readonly devicePlatform: string;
  readonly appVersion: string;
  /** Base address of the REST service. */
  readonly apiUrl: string;
  readonly fetch: PlatformFetch;
  /** The store for the session's tokens. It is encrypted on phones, but not in a browser. */
  readonly secureStore: KeyValueStore;
  readonly prefs: KeyValueStore;
  /** Preferences of this browser tab only (sessionStorage). */
  readonly pagePrefs?: KeyValueStore;
  /**
   * False if the browser does not let this address store the app's data. The address must begin with "https:", or be
   * that of the computer itself (localhost).
   */
  readonly keepsData?: boolean;
  /** Opens a company's database. Its `init` must be called before use. */
  openDatabase(companyId: string, schema: Schema): Promise<CompanyDatabase>;
  readonly viewportWidth: Observable<number>;
  readonly systemColorScheme: Observable<'light' | 'dark'>;
  /** Language tag of the user's preferred language, e.g. "en-IN". */
  systemLocale(): string;
  /**
   * Replaces an address of the developer's computer by one that this device can reach. So far, no platform needs that.
   */
  rewriteDevUrl?(url: string): string;
  /** Returns null if this platform can't reach that kind of printer. */
  printerTransport?(target: PrinterTarget): PrinterTransport | null;
  readonly print?: PlatformPrint;
  readonly files?: PlatformFiles;
  readonly scanner?: PlatformScanner;
  readonly photos?: PlatformPhotos;
  readonly audio?: PlatformAudio;
  /** Returns the permission without asking the user. */
  micPermission?(): Promise<MicPermission>;
  /** Asks the user for the permission. True if they allowed it. */
  requestMic?(): Promise<boolean>;
  /** Opens the app's page in the system's settings. Absent if an app can't do that, as in a browser. */
  openSettings?(): void | Promise<void>;
  readonly speech?: PlatformSpeech;
  readonly webSocket?: PlatformWebSocket;
  readonly missingParts?: Observable<MissingParts>;
  /** False if the device knows that it has no network. */
  hasNetwork?(): boolean;
  /** Whether the company is open in another browser tab. Absent outside of browsers. */
  isOpenElsewhere?(companyId: string): Promise<boolean>;
  /** Calls `listener` when another browser tab has ended the session or signed in another user. */
  onOtherSession?(listener: () => void): void;
  reload?(): void;
  /** Absent if an app store updates the app. */
  readonly updater?: AppUpdater;
  readonly quitGuard?: QuitGuard;
}
