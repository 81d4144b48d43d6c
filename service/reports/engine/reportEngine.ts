import { indiaTime } from '@/data/store/indiaTime';
import { StockBook } from '../books/stockBook';
import { CompanyCopy, isSpoilt } from '../copy/companyCopy';
import { gstr1Json, gstr1Workbook } from '../files/gstr1Files';
import { reportWorkbook } from '../files/reportWorkbook';
import { reviewReturn } from '../gst/review';
import { reportOf } from '../reports';
import type { ReportJob } from './job';
import { Latest } from './latest';
import { type Outcome, outcomeOf } from './outcome';
import { pageOf } from './page';
import type { Asked, Computed } from './report';

/** The number of companies whose copies stay open. Each can keep the stock movements of all its items in memory. */
const openCompanies = 4;
/** The number of reports cached for each company: enough to page through one report and look at another in between. */
const keptResults = 4;

interface OpenCopy {
  readonly copy: CompanyCopy;
  readonly stock: StockBook;
  readonly computed: Latest<Computed>;
  readonly outcomes: Latest<Outcome>;
}

const jsonBytes = (value: unknown) => new TextEncoder().encode(JSON.stringify(value));

/** Keeps a copy of each company's data, and computes all reports, GST returns and their files from it. */
export class ReportEngine {
  private readonly storeFile: string;
  private readonly companies = new Latest<OpenCopy>(openCompanies, ({ copy }) => copy.close());
  private last: Promise<unknown> = Promise.resolve();

  constructor(storeFile: string) {
    this.storeFile = storeFile;
  }

  /**
   * Runs a job after all earlier ones, since a copy must not be updated while a report reads it. If the copy turns out
   * to be damaged, the job runs once more on a new one.
   */
  do(job: ReportJob): Promise<Uint8Array> {
    const done = this.last.then(() =>
      this.onCopy(job).catch((error) => (isSpoilt(error) ? this.onCopy(job) : Promise.reject(error))),
    );
    this.last = done.catch(() => undefined);
    return done;
  }

  close(): void {
    this.companies.clear();
  }

  private async onCopy(job: ReportJob): Promise<Uint8Array> {
    const { companyId } = job;
    const open = await this.companies.get(companyId, () => {
      const copy = new CompanyCopy(this.storeFile, companyId);
      const [computed, outcomes] = [new Latest<Computed>(keptResults), new Latest<Outcome>(keptResults)];
      return { copy, stock: new StockBook(copy, companyId), computed, outcomes };
    });
    try {
      const touched = open.copy.catchUp();
      if (touched) {
        open.stock.forget(touched);
        open.computed.clear();
        open.outcomes.clear();
      }
      return await answer(open, job);
    } catch (error) {
      if (isSpoilt(error)) {
        this.companies.forget(companyId);
        open.copy.remove();
      }
      throw error;
    }
  }
}

async function answer({ copy, stock, computed, outcomes }: OpenCopy, job: ReportJob): Promise<Uint8Array> {
  const { companyId, reportId, params, filters, seesCosts } = job;
  const today = indiaTime(job.at).date;
  const [from, to] = [params.from ?? params.date ?? today, params.to ?? params.date ?? today];
  const asked: Asked = { db: copy, companyId, params, from, to, today, stock };
  const key = JSON.stringify([reportId, params, today]);
  const outcome = () =>
    outcomes.get(JSON.stringify([key, filters, seesCosts]), async () =>
      outcomeOf(job, await computed.get(key, () => reportOf(reportId).compute(asked))),
    );
  switch (job.kind) {
    case 'page':
      return jsonBytes(await pageOf(asked, job, await outcome(), job.page));
    case 'workbook':
      return reportWorkbook(asked, job, await outcome(), job.workbook);
    case 'gst-json':
      return jsonBytes(await gstr1Json(asked));
    case 'gst-workbook':
      return gstr1Workbook(asked);
    case 'gst-check':
      return jsonBytes(await reviewReturn(asked, job));
  }
}
