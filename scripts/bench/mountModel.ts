import { Window } from 'happy-dom';
import { createElement, type FunctionComponent, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';

const window = new Window();
Object.assign(globalThis, { window });

/** Runs a view model as a screen would. `until` waits until the model meets a condition. */
export function mountModel<Model>(wrapper: FunctionComponent<{ children?: ReactNode }>, useModel: () => Model) {
  let model: Model;
  let onDraw = () => {};
  let drawings = 0;
  const probe = {
    Screen() {
      model = useModel();
      drawings += 1;
      onDraw();
      return null;
    },
  };
  const root = createRoot(window.document.createElement('div'));
  root.render(createElement(wrapper, null, createElement(probe.Screen)));
  return {
    model: () => model,
    drawings: () => drawings,
    until: (shows: (model: Model) => boolean) =>
      new Promise<void>((resolve) => {
        onDraw = () => drawings > 0 && shows(model) && resolve();
        onDraw();
      }),
    close: () => root.unmount(),
  };
}

export async function closeModelWindow() {
  await window.happyDOM.close();
  // React finishes unmounting in a later task, which still uses the window.
  await new Promise((resolve) => setImmediate(resolve));
  Reflect.deleteProperty(globalThis, 'window');
}
