/** The longest pause between the two halves of a double tap. */
export const DOUBLE_TAP_MS = 500;

/** How far apart they may lie, in points. */
export const REACH = 24;
