import type { Schema } from '@powersync/common';
import type { CompanyDatabase } from '@/data/store/database';

// The shells stand above this floor alone, and find the database's contract here.
export type {
  CompanyDatabase,
  DbTransaction,
  QueuedTransaction,
  SyncConnector,
  SyncCredentials,
  SyncStatus,
} from '@/data/store/database';

export type PlatformKind = 'android' | 'ios' | 'web' | 'desktop';

/** A watched value: read it, and hear of every change. */
export interface Observable<T> {
  get(): T;
  /** Gives back the function that stops the calls. */
  subscribe(listener: () => void): () => void;
}

/** An asynchronous store of texts; a missing key gives null. */
export interface KeyValueStore {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
  /** Runs the work while nobody else who shares the store does theirs. Absent where the app alone has it. */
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
  /** Absent where the transport cannot give a body as bytes. */
  arrayBuffer?(): Promise<ArrayBuffer>;
}

export type PlatformFetch = (url: string, init?: FetchInit) => Promise<FetchResponse>;

/** A file written for printing or sharing. */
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
  /** A shell without a printer may save the page instead, and then says where. */
  // biome-ignore lint/suspicious/noConfusingVoidType: a shell that printed has nothing to say
  html(html: string, options: PrintOptions): Promise<{ readonly savedAs?: SavedFile } | void>;
  pdf?(html: string, options: { readonly title: string; readonly fileName: string }): Promise<SavedFile>;
  /** A shell that can tell says so when the user closed the share sheet without choosing an app. */
  // biome-ignore lint/suspicious/noConfusingVoidType: a shell that shared has nothing to say
  share?(file: SavedFile | null, request: ShareRequest): Promise<{ readonly dismissed: true } | void>;
  /** Only the channels that have a link can be shared to, as in many a laptop's browser. */
  readonly lacksShareSheet?: boolean;
  /** The printers installed in a desktop's system. */
  printers?(): Promise<readonly { readonly name: string }[]>;
}

export interface PlatformFiles {
  /** Null when the shell saved nothing. */
  save(bytes: Uint8Array, file: { readonly fileName: string; readonly mimeType: string }): Promise<SavedFile | null>;
}

/** Where a receipt or label printer is reached. */
export type PrinterTarget =
  | { readonly kind: 'tcp'; readonly host: string; readonly port: number }
  | { readonly kind: 'bluetooth'; readonly id: string }
  | { readonly kind: 'usb'; readonly id: string }
  | { readonly kind: 'file' }
  | { readonly kind: 'system'; readonly name: string };

/** How one printer is reached. Making a transport connects nothing; every `send` connects afresh. */
export interface PrinterTransport {
  /** Shown to the user. */
  readonly name: string;
  /** Resolves once all bytes were handed over; the message of its error is shown as the reason. */
  send(bytes: Uint8Array): Promise<void>;
}

export interface ScannerPermission {
  readonly status: 'granted' | 'denied' | 'undetermined';
  readonly canAskAgain: boolean;
}

export interface PlatformScanner {
  isAvailable(): Promise<boolean>;
  permission(): Promise<ScannerPermission>;
  /** Asks the user first. */
  requestPermission(): Promise<ScannerPermission>;
  /** The short sign of a code that was read. */
  feedback(): void;
}

export type PhotoSource = 'camera' | 'gallery';

export type PhotoFormat = 'webp' | 'png' | 'jpeg';

export interface PhotoSize {
  readonly width: number;
  readonly height: number;
}

export interface EncodedPhoto extends PhotoSize {
  /** Empty when the encoder gave nothing. */
  readonly base64: string;
  /** Unless another was asked for, WEBP wherever the device can write it. */
  readonly contentType: string;
}

/** A photo in memory, upright. What is encoded from it carries nothing but its pixels: no place, no camera. */
export interface OpenPhoto extends PhotoSize {
  /** The quality lies between 0 and 1. A JPEG shows white where the photo can be seen through. */
  encode(size: PhotoSize, quality: number, format?: PhotoFormat): Promise<EncodedPhoto>;
  close(): void;
}

export interface PickedPhoto {
  /** In bytes. Like the type it is absent where the device does not tell. */
  readonly fileSize?: number;
  readonly mimeType?: string;
  /** Fails for what is no picture that the device can read. */
  open(): Promise<OpenPhoto>;
}

export interface PlatformPhotos {
  /** None when the user cancels or refuses. A browser opens its chooser only within the tap, before any wait. */
  pick(source: PhotoSource, limit: number): Promise<readonly PickedPhoto[]>;
}

/** "ask": the user has not decided yet. "blocked": only the system's settings can change it. */
export type MicPermission = 'granted' | 'ask' | 'blocked';

/** One running recording. After either call, both do nothing. */
export interface AudioCapture {
  /** Ends the recording and hands over what is left. */
  stop(): void;
  /** Ends the recording and drops what is left. */
  cancel(): void;
}

export interface PlatformAudio {
  /** Loudness from 0 to 1; 0 while nothing is recorded. */
  readonly level: Observable<number>;
  /** Hands over 16 kHz mono PCM16, and ends by itself after `maxMs`. */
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
  /** Text frames only. */
  onMessage(text: string): void;
  onClose(code: number, reason: string): void;
  onError(): void;
}

export interface SocketHandle {
  /** Drops the data while the socket is not open. */
  send(data: string | Uint8Array): void;
  close(code?: number, reason?: string): void;
}

export type PlatformWebSocket = (url: string, handlers: SocketHandlers) => SocketHandle;

/** What a desktop shell asks before it quits; all of it finished texts. */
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

/** Whether the app waits for code of its own: it takes its time, or could not be fetched. Null when all is there. */
export type MissingParts = 'slow' | 'unreachable' | null;

/** How a newer version of the app comes to a device that fetches it by itself. */
export interface AppUpdater {
  /** Hears when another page has found one. */
  subscribe(listener: () => void): () => void;
  /** Fetches the newest one, and starts it in this one's place. */
  install(): Promise<void>;
}

/**
 * The device, as the app knows it. Each shell supplies one; what a shell may lack is optional, and whoever needs it
 * asks first.
 */
export interface Platform {
  readonly kind: PlatformKind;
  /** Name of the operating system. */
  readonly os: string;
  readonly devicePlatform: string;
  readonly appVersion: string;
  /** Base address of the REST service. */
  readonly apiUrl: string;
  readonly fetch: PlatformFetch;
  /** Encrypted; holds the session's tokens. */
  readonly secureStore: KeyValueStore;
  readonly prefs: KeyValueStore;
  /** Of one page of a browser, which others open beside. */
  readonly pagePrefs?: KeyValueStore;
  /** False in a browser that keeps no data for this address: it does so only over TLS, or for its own computer. */
  readonly keepsData?: boolean;
  /** The database still wants its `init`. */
  openDatabase(companyId: string, schema: Schema): Promise<CompanyDatabase>;
  readonly viewportWidth: Observable<number>;
  readonly systemColorScheme: Observable<'light' | 'dark'>;
  /** Tag of the user's first preferred language. */
  systemLocale(): string;
  /** Makes an address of the developer's machine reachable from this device. */
  rewriteDevUrl?(url: string): string;
  /** Null for a kind of printer that this shell cannot reach. */
  printerTransport?(target: PrinterTarget): PrinterTransport | null;
  readonly print?: PlatformPrint;
  readonly files?: PlatformFiles;
  readonly scanner?: PlatformScanner;
  readonly photos?: PlatformPhotos;
  readonly audio?: PlatformAudio;
  /** Tells without asking the user. */
  micPermission?(): Promise<MicPermission>;
  /** Asks the user, and tells whether they allowed it. */
  requestMic?(): Promise<boolean>;
  /** Opens the app's page in the system's settings. Absent where the user alone can, as in a browser. */
  openSettings?(): void | Promise<void>;
  readonly speech?: PlatformSpeech;
  readonly webSocket?: PlatformWebSocket;
  readonly missingParts?: Observable<MissingParts>;
  /** False as soon as the device knows that it has none. A stream that is open may take a long time to notice. */
  hasNetwork?(): boolean;
  /** Whether another page of the app works in a company. Only a browser has several. */
  isOpenElsewhere?(companyId: string): Promise<boolean>;
  /** Hears when another page of the app has ended the session, or signed in somebody else. */
  onOtherSession?(listener: () => void): void;
  reload?(): void;
  /** Absent where a store brings the app. */
  readonly updater?: AppUpdater;
  readonly quitGuard?: QuitGuard;
}
