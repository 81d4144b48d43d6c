import { type ItemImageRepository, PERMANENT_UPLOAD_ERRORS } from '@/data/items/itemImageRepository';
import { isRecordSent, readUpload, waitingPictures } from '@/data/items/uploadQueue';
import type { CompanyDatabase } from '@/data/store/database';
import { ApiError, SessionExpiredError } from '../api/errors';
import type { GarvelApi } from '../api/garvelApi';
import type { People } from './connector';

interface PictureOptions {
  readonly db: CompanyDatabase;
  readonly repo: ItemImageRepository;
  readonly api: Pick<GarvelApi, 'uploadItemImage'>;
  readonly companyId: string;
  /** Absent means that `api` uploads all pictures, whoever added them. */
  readonly people?: People;
}

interface UploaderOptions extends PictureOptions {
  readonly onError: (error: unknown) => void;
}

/** The pause before the first upload. It leaves time to open the company. */
const firstPassMs = 1000;
const afterChangeMs = 500;
const nextPassMs = 20_000;

const codeOf = ({ status, code }: ApiError) => (status === 403 ? 'FORBIDDEN' : code || `HTTP_${status}`);

/**
 * Uploads the waiting pictures one after another. Throws an error that would also stop the next picture, e.g. a missing
 * network.
 */
export async function sendPictures(options: PictureOptions, isStopped = () => false): Promise<void> {
  for (const picture of await waitingPictures(options.db, options.companyId)) {
    if (isStopped()) return;
    await sendPicture(options, picture);
  }
}

async function sendPicture(
  { db, repo, api, companyId, people }: PictureOptions,
  { imageId, userId }: { readonly imageId: string; readonly userId: string | null },
): Promise<void> {
  const isSent = await isRecordSent(db, imageId);
  if (isSent === null) return repo.uploaded(imageId);
  // The service refuses a picture whose record it has not received yet.
  if (!isSent) return;
  const owner = userId ?? people?.userId;
  // Uploads in the name of the user who added the picture. Another user may lack the right to change items, and the
  // service would refuse the picture for good.
  const sender = people ? owner && (await people.senderOf(owner)) : api;
  const upload = sender && (await readUpload(db, imageId));
  if (!upload) return;
  try {
    await sender.uploadItemImage(companyId, imageId, upload);
    await repo.uploaded(imageId);
  } catch (error) {
    // The session of the user who added the picture has ended. The picture waits until this user signs in again.
    if (error instanceof SessionExpiredError && owner !== people?.userId) return;
    if (!(error instanceof ApiError)) throw error;
    const code = codeOf(error);
    if (code === 'IMAGE_DELETED') await repo.uploaded(imageId);
    else await repo.uploadFailed(imageId, code);
    if (error.status >= 500 && !PERMANENT_UPLOAD_ERRORS.some((permanent) => permanent === code)) throw error;
  }
}

/** Uploads the full pictures of items in the background. Returns a function that stops the uploads. */
export function startImageUploader({ onError, ...options }: UploaderOptions): () => void {
  let stopped = false;
  let running = false;
  let timer: ReturnType<typeof setTimeout>;

  function planPass(ms: number) {
    clearTimeout(timer);
    if (!stopped) timer = setTimeout(pass, ms);
  }

  async function pass() {
    if (running || stopped) return;
    running = true;
    try {
      await sendPictures(options, () => stopped);
    } catch (error) {
      onError(error);
    } finally {
      running = false;
      planPass(nextPassMs);
    }
  }

  planPass(firstPassMs);
  // Each new picture has a row in `item_images`. Watching `image_uploads` instead would repeat each failed upload at
  // once, because the failure is stored in that table.
  const stopListening = options.db.onChange(
    { onChange: () => planPass(afterChangeMs) },
    { tables: ['item_images'], throttleMs: afterChangeMs, triggerImmediate: false },
  );
  return () => {
    stopped = true;
    clearTimeout(timer);
    stopListening();
  };
}
