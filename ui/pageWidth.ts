/** On a wide window, content any wider would tear labels and their values apart. */
export const PAGE_WIDTH = 960;
