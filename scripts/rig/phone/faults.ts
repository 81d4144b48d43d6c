/*
 * Searches a tree of rendered views and pairs each faulty view with a description. `faultOf`
 * judges one view by its type and styles, while `faultsIn` walks the tree and tells it whether a
 * text encloses the view.
 */
import { textOf, type View } from './views';

const texts = ['RCTText', 'RCTVirtualText', 'RNSVGText', 'RNSVGTSpan'];

/** The values that a phone understands for each of these styles. Browsers accept more. */
const understoodValues: readonly (readonly [RegExp, RegExp])[] = [
  [/^position$/, /^(absolute|relative|static)$/],
  [/^display$/, /^(none|flex|contents)$/],
  [/^overflow$/, /^(visible|hidden|scroll)$/],
  [/^cursor$/, /^(auto|pointer)$/],
  [/^textAlign$/, /^(auto|left|right|center|justify)$/],
  [
    /^(align|justify)(Content|Items|Self)$/,
    /^(auto|stretch|baseline|center|flex-(start|end)|space-(between|around|evenly))$/,
  ],
  [
    /^(width|height|(min|max)(Width|Height)|(margin|padding|inset)\w*|top|right|bottom|left|flexBasis|\w*[gG]ap)$/,
    /^(auto|-?[\d.]+%?)$/,
  ],
  [
    /^(fontSize|lineHeight|letterSpacing|opacity|flex|flexGrow|flexShrink|zIndex|border\w*(Width|Radius))$/,
    /^-?[\d.]+%?$/,
  ],
];

/**
 * Numbers and styles without a row pass. For example, `position: 'fixed'` is a fault, but `width:
 * '50%'` is not.
 */
const isNotUnderstood = ([name, value]: [string, unknown]) =>
  typeof value === 'string' && understoodValues.some(([names, values]) => names.test(name) && !values.test(value));

function faultOf({ type, props }: View, inText: boolean): string | undefined {
  if (type === 'AndroidProgressBar') return 'it stays loading';
  if (type === 'RCTRawText' && !inText) return 'text outside a text';
  const browserStyles = type.startsWith('RNSVG') ? [] : Object.entries(props).filter(isNotUnderstood);
  return browserStyles.length > 0
    ? `a style for browsers alone: ${JSON.stringify(Object.fromEntries(browserStyles))}`
    : undefined;
}

/** Finds views that work in a browser but not on a phone, and loading indicators that are still shown. */
export function faultsIn(views: readonly View[], inText = false): (readonly [view: View, fault: string])[] {
  // A view gives at most one fault, the first that `faultOf` finds, and is listed before the views
  // below it.
  return views.flatMap((view) => {
    const fault = faultOf(view, inText);
    // Once a text encloses a view, this holds for everything deeper, so raw text may sit several
    // levels below it.
    const below = faultsIn(view.children, inText || texts.includes(view.type));
    return fault ? [[view, `${fault}, at "${textOf(view).slice(0, 60)}"`] as const, ...below] : below;
  });
}
