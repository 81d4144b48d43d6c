import { Fragment, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { type LeaveQuestions, LeaveQuestionsContext, latestQuestion } from '@/core/navigation/leaveQuestions';
import { inFrontLayout } from './inFrontLayout';

interface Page {
  readonly children: ReactNode;
  readonly route: { readonly name: string; readonly params?: object };
  readonly navigation: { replaceParams(params: object): void };
}

/** The settings write the section that is open into their own address, and go on. A group is no page of its own. */
const keepsItself = (name: string) => name === 'settings' || name.startsWith('(');

/**
 * A link on a phone, or a browser's Back after a reload, can change the address of the page that shows. The page then
 * starts afresh: a form of another kind or record would else go on with the former one. What is unsaved on it asks
 * first, under its own address.
 */
function FreshPage({ children, route: { name, params = {} }, navigation }: Page) {
  const address = keepsItself(name) ? name : JSON.stringify(params);
  const [questions] = useState<LeaveQuestions>(() => new Map());
  const former = useRef({ address, params, children });
  const stays = questions.size > 0 && former.current.address !== address;
  const shown = stays ? former.current : { address, params, children };
  useLayoutEffect(() => {
    former.current = shown;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: asks once for each change of address
  useLayoutEffect(() => {
    if (!stays) return;
    navigation.replaceParams(shown.params);
    questions.get(latestQuestion(questions))?.();
  }, [stays]);
  return (
    <LeaveQuestionsContext value={questions}>
      <Fragment key={shown.address}>{shown.children}</Fragment>
    </LeaveQuestionsContext>
  );
}

/** Stands around each page of a stack. */
export const pageLayout = ({ children, route, navigation }: Page) => (
  <FreshPage route={route} navigation={navigation}>
    {children}
  </FreshPage>
);

/** The same for the pages of a company, whose queries rest while nobody looks at them. */
export const companyPageLayout = (page: Page) => inFrontLayout({ children: pageLayout(page) });
