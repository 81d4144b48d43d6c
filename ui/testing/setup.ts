import { cleanup, configure } from '@testing-library/react';
import { afterEach } from 'vitest';

// The test document has no layout: give the app a phone's window.
Object.defineProperties(document.documentElement, { clientWidth: { value: 412 }, clientHeight: { value: 915 } });

// What a screen loads when it is first needed takes longer than a second on a busy machine.
configure({ asyncUtilTimeout: 10_000 });

afterEach(cleanup);
