import type { Engine } from './engine';

/** A view that the phone would draw. */
export interface View {
  /** The id of the view. It stays the same when anything else about the view changes. */
  readonly tag: number;
  readonly type: string;
  readonly props: Readonly<Record<string, unknown>>;
  readonly children: View[];
  readonly owner: unknown;
}
type Props = View['props'] | null;
type EventHandler = (owner: unknown, event: string, payload: object) => void;
type Measured = (...box: number[]) => void;

export const WINDOW = { width: 360, height: 780 };
const ROW_HEIGHT = 60;

/** The native part of React's renderer. It keeps the views instead of drawing them. */
export class Views {
  shown: readonly View[] = [];
  private readonly engine: Engine;
  private readonly laidOut = new Set<number>();
  private handleEvent: EventHandler = () => {};

  constructor(engine: Engine) {
    this.engine = engine;
    const copy = (view: View, props: Props = null, children: View[] = []): View => {
      return { ...view, props: props ? { ...view.props, ...props } : view.props, children: [...children] };
    };
    const nothing = () => {};
    engine.globals.nativeFabricUIManager = {
      createNode: (tag: number, type: string, _root: number, props: Props, owner: unknown): View => {
        return { tag, type, props: { ...props }, children: [], owner };
      },
      cloneNode: (view: View) => copy(view, null, view.children),
      cloneNodeWithNewProps: (view: View, props: Props) => copy(view, props, view.children),
      // Copies the view without its children. React appends the new children one by one afterwards.
      cloneNodeWithNewChildren: (view: View) => copy(view),
      cloneNodeWithNewChildrenAndProps: (view: View, props: Props) => copy(view, props),
      appendChild(parent: View, child: View) {
        parent.children.push(child);
        return parent;
      },
      createChildSet: () => [],
      appendChildToSet: (set: View[], child: View) => void set.push(child),
      completeRoot: (_root: number, set: View[]) => {
        this.shown = set;
        this.layOut(set);
      },
      registerEventHandler: (handler: EventHandler) => {
        this.handleEvent = handler;
      },
      ...sizes,
      setNativeProps: nothing,
      dispatchCommand: nothing,
      setIsJSResponder: nothing,
      sendAccessibilityEvent: nothing,
      configureNextLayoutAnimation: nothing,
      unstable_DefaultEventPriority: 16,
      unstable_DiscreteEventPriority: 1,
      unstable_ContinuousEventPriority: 4,
      unstable_IdleEventPriority: 0,
      unstable_getCurrentEventPriority: () => 16,
    };
  }

  /** Sends an event to a view, e.g. a tap, a typed text or a new layout. */
  dispatch({ tag, owner }: View, event: string, payload: object = {}): void {
    this.handleEvent(owner, event, { target: tag, ...payload });
  }

  /** Tells new views their size, and new pages the safe area of the window, as a phone does. */
  private layOut(views: readonly View[]) {
    for (const view of views) {
      this.layOut(view.children);
      if (this.laidOut.has(view.tag)) continue;
      this.laidOut.add(view.tag);
      const height = view.type.includes('ScrollView') ? WINDOW.height : ROW_HEIGHT;
      const layout = { x: 0, y: 0, width: WINDOW.width, height };
      const edges = { insets: { top: 24, bottom: 0, left: 0, right: 0 }, frame: { x: 0, y: 0, ...WINDOW } };
      if (view.props.onLayout) void this.engine.later(() => this.dispatch(view, 'topLayout', { layout }));
      if (view.type === 'RNCSafeAreaProvider')
        void this.engine.later(() => this.dispatch(view, 'topInsetsChange', edges));
    }
  }
}

/** Answers questions about sizes: every view is as wide as the window and as high as a row of a list. */
export const sizes = {
  measure: (_: View, done: Measured) => done(0, 0, WINDOW.width, ROW_HEIGHT, 0, 0),
  measureInWindow: (_: View, done: Measured) => done(0, 0, WINDOW.width, ROW_HEIGHT),
  getBoundingClientRect: () => [0, 0, WINDOW.width, ROW_HEIGHT],
};

/** A view, and all views inside it. */
export const within = (view: View): View[] => [view, ...view.children.flatMap(within)];

export const textOf = (view: View): string =>
  view.type === 'RCTRawText' ? `${view.props.text}` : view.children.map(textOf).join(' ').replace(/\s+/g, ' ').trim();
