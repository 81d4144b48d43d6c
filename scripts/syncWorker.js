// The sync client's worker, with a transport that gives up dead connections.
import './worker.js';
import { superviseSync } from './patience.js';

superviseSync(self);

/**
 * Raises a time limit of the sync client. The client waits only ten seconds for a page to share its database with the
 * worker. That is too short on a busy machine, or while the first queries of a large shop run. The client never asks
 * again, so nothing would sync until all tabs are closed.
 */
const clientLimitMs = 10_000;
const newLimitMs = 300_000;
const { setTimeout: originalSetTimeout } = self;
self.setTimeout = (work, ms, ...values) => originalSetTimeout(work, ms === clientLimitMs ? newLimitMs : ms, ...values);
