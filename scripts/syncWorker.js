// The sync client's worker, with a transport that gives up dead connections.
import './worker.js';
import { superviseSync } from './patience.js';

superviseSync(self);

/**
 * The client gives a page ten seconds to lend it its database. Behind the first queries of a large shop, or on a busy machine,
 * they pass, and as it never asks again nothing would be sent or received until all tabs are closed.
 */
const givenMs = 10_000;
const neededMs = 300_000;
const { setTimeout: wait } = self;
self.setTimeout = (work, ms, ...values) => wait(work, ms === givenMs ? neededMs : ms, ...values);
