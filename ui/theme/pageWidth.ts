/** On a wide window, content any wider would tear labels and their values apart. */
export const PAGE_WIDTH = 960;

/** A whole form in one column: the eye finds the next field without travelling. */
export const EDITOR_WIDTH = 720;

/** A form of a few short fields reads as one thing. */
export const FORM_WIDTH = 480;
