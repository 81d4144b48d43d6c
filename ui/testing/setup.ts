import { cleanup, configure } from '@testing-library/react';
import { afterEach } from 'vitest';

// The test document has no layout, so it is given the size of a phone's window.
Object.defineProperties(document.documentElement, { clientWidth: { value: 412 }, clientHeight: { value: 915 } });

// Queries wait longer than the default second: on a busy machine it takes longer to load code that a screen imports
// when first needed.
configure({ asyncUtilTimeout: 10_000 });

afterEach(cleanup);
