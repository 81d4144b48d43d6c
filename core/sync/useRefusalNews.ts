import { mapOpenNotices, markTold, type OpenNotice, openNoticesQuery } from '@/data/rejections/notices';
import { onlyInforms } from '@/data/rejections/reasons';
import { useCompanyData } from '../company/companyContext';
import { useRepoQuery } from '../company/useRepoQuery';
import { type T, useT } from '../messages/useT';
import { reasonMessage } from './rejectionKinds';
import { noticeTitle } from './rejections';

/** Words new notices. Refused changes come first: the other notices are only about conflicts between saved records. */
export function newsOf(notices: readonly OpenNotice[], t: T) {
  const refused = notices.filter(({ reason }) => !onlyInforms(reason));
  const [first = notices[0], second] = refused;
  if (!first) return null;
  if (refused.length === 0) return { isRefusal: false, text: t(reasonMessage(first.reason)) };
  const text = second
    ? t('rej_arrivedMany', { count: refused.length })
    : t('rej_arrived', { title: noticeTitle(first, t) });
  return { isRefusal: true, text };
}

/** The notices that the user was not told about yet, in one text. Null if there are none. */
export function useRefusalNews() {
  const { db, companyId } = useCompanyData();
  const t = useT();
  const { data } = useRepoQuery(openNoticesQuery(companyId), mapOpenNotices);
  const untold = data.filter(({ isTold }) => !isTold);
  const news = newsOf(untold, t);
  return (
    news && {
      ...news,
      markTold: () =>
        markTold(
          db,
          untold.map(({ id }) => id),
        ),
    }
  );
}
