import { cleanup } from '@testing-library/react';
import { afterEach } from 'vitest';

// The test document has no layout: give the app a phone's window.
Object.defineProperties(document.documentElement, { clientWidth: { value: 412 }, clientHeight: { value: 915 } });

afterEach(cleanup);
