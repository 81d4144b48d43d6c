// The sync client's worker, with a transport that gives up dead connections.
import './worker.js';
import { superviseSync } from './patience.js';

superviseSync(self);

/**
 * Raises the time that the sync client waits for its database from ten seconds to five minutes. Otherwise nothing would
 * sync if a busy machine takes longer.
 */
const clientLimitMs = 10_000;
const newLimitMs = 300_000;
const { setTimeout: originalSetTimeout } = self;
self.setTimeout = (work, ms, ...values) => originalSetTimeout(work, ms === clientLimitMs ? newLimitMs : ms, ...values);
