/** Stands in for every glyph in tests. */
export default function Glyph() {
  return null;
}

export const __iconData = { node: [] };
