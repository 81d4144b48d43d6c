/** Maximum width of a page's content. On wider lines a value would stand too far from its label. */
export const PAGE_WIDTH = 960;

/** Maximum width of a full-screen form. */
export const EDITOR_WIDTH = 720;

/** Maximum width of a form with a few short fields. */
export const FORM_WIDTH = 480;
