import { Fragment, type ReactNode } from 'react';
import { inFrontLayout } from './inFrontLayout';

interface Page {
  readonly children: ReactNode;
  readonly route: { readonly name: string; readonly params?: object };
}

/** The settings write the section that is open into their own address, and go on. A group is no page of its own. */
const keepsItself = (name: string) => name === 'settings' || name.startsWith('(');

/**
 * Stands around each page of a stack. A link on a phone, or a browser's Back after a reload, can change the address of
 * the page that shows: it starts afresh, for a form of another kind or record would else go on with the former one.
 */
export const freshLayout = ({ children, route: { name, params } }: Page) => (
  <Fragment key={keepsItself(name) ? name : JSON.stringify(params ?? {})}>{children}</Fragment>
);

/** The same for the pages of a company, whose queries rest while nobody looks at them. */
export const companyPageLayout = (page: Page) => inFrontLayout({ children: freshLayout(page) });
