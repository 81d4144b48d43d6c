/** Replaces every icon in tests. */
export default function Glyph() {
  return null;
}

export const __iconData = { node: [] };
