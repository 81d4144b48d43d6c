import { Fragment, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { type LeaveQuestions, LeaveQuestionsContext, latestQuestion } from '@/core/navigation/leaveQuestions';
import { inFrontLayout } from './inFrontLayout';

interface Page {
  readonly children: ReactNode;
  readonly route: { readonly name: string; readonly params?: object };
  readonly navigation: { replaceParams(params: object): void };
}

/**
 * Pages that stay mounted when their parameters change. The settings page keeps the open section in its URL, and must
 * not be mounted again for each section. Names in brackets are groups of routes, not pages.
 */
const staysMounted = (name: string) => name === 'settings' || name.startsWith('(');

/** Mounts a page again when its URL parameters change. Otherwise a form would keep the input for the former record. */
function FreshPage({ children, route: { name, params = {} }, navigation }: Page) {
  const address = staysMounted(name) ? name : JSON.stringify(params);
  const [questions] = useState<LeaveQuestions>(() => new Map());
  const formerPage = useRef({ address, params, children });
  const keepsFormerPage = questions.size > 0 && formerPage.current.address !== address;
  const shownPage = keepsFormerPage ? formerPage.current : { address, params, children };
  useLayoutEffect(() => {
    formerPage.current = shownPage;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: asks once for each change of address
  useLayoutEffect(() => {
    if (!keepsFormerPage) return;
    navigation.replaceParams(shownPage.params);
    questions.get(latestQuestion(questions))?.();
  }, [keepsFormerPage]);
  return (
    <LeaveQuestionsContext value={questions}>
      <Fragment key={shownPage.address}>{shownPage.children}</Fragment>
    </LeaveQuestionsContext>
  );
}

/** Wraps each page of a stack. */
export const pageLayout = ({ children, route, navigation }: Page) => (
  <FreshPage route={route} navigation={navigation}>
    {children}
  </FreshPage>
);

/** Like `pageLayout`, for the pages of a company. Also pauses a page's queries while another page is in front of it. */
export const companyPageLayout = (page: Page) => inFrontLayout({ children: pageLayout(page) });
