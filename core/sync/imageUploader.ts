import { type ItemImageRepository, PERMANENT_UPLOAD_ERRORS } from '@/data/items/itemImageRepository';
import { pictureSyncStatus, readUpload, waitingPictures } from '@/data/items/uploadQueue';
import type { CompanyDatabase } from '@/data/store/database';
import { ApiError } from '../api/errors';
import type { GarvelApi } from '../api/garvelApi';

interface UploaderOptions {
  readonly db: CompanyDatabase;
  readonly repo: ItemImageRepository;
  readonly api: Pick<GarvelApi, 'uploadItemImage'>;
  readonly companyId: string;
  readonly onError: (error: unknown) => void;
}

/** Opening a company comes first. */
const firstPassMs = 1000;
const afterChangeMs = 500;
const nextPassMs = 20_000;

const codeOf = ({ status, code }: ApiError) => (status === 403 ? 'FORBIDDEN' : code || `HTTP_${status}`);

/** Sends the full pictures of items to the service, one after another, in the background. Returns what ends it. */
export function startImageUploader({ db, repo, api, companyId, onError }: UploaderOptions): () => void {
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
      for (const imageId of await waitingPictures(db, companyId)) {
        if (stopped) break;
        await send(imageId);
      }
    } catch (error) {
      onError(error);
    } finally {
      running = false;
      planPass(nextPassMs);
    }
  }

  /** Throws what makes it useless to go on with the next picture. */
  async function send(imageId: string) {
    const status = await pictureSyncStatus(db, imageId);
    if (status === null) return repo.uploaded(imageId);
    // The service takes no picture whose record it has not got.
    const upload = status === 'pending' ? null : await readUpload(db, imageId);
    if (!upload) return;
    try {
      await api.uploadItemImage(companyId, imageId, upload);
      await repo.uploaded(imageId);
    } catch (error) {
      if (!(error instanceof ApiError)) throw error;
      const code = codeOf(error);
      if (code === 'IMAGE_DELETED') await repo.uploaded(imageId);
      else await repo.uploadFailed(imageId, code);
      if (error.status >= 500 && !PERMANENT_UPLOAD_ERRORS.some((permanent) => permanent === code)) throw error;
    }
  }

  planPass(firstPassMs);
  // Every picture has its record. Watching the queue too, a pass would be started by the failures of the last one.
  const stopListening = db.onChange(
    { onChange: () => planPass(afterChangeMs) },
    { tables: ['item_images'], throttleMs: afterChangeMs, triggerImmediate: false },
  );
  return () => {
    stopped = true;
    clearTimeout(timer);
    stopListening();
  };
}
