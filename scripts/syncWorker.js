// The sync client's worker, with a transport that gives up dead connections.
import './worker.js';
import { superviseSync } from './patience.js';

superviseSync(self);

/** The sync client waits only ten seconds for its database. If a busy machine takes longer, nothing would sync. */
const clientLimitMs = 10_000;
const newLimitMs = 300_000;
const { setTimeout: originalSetTimeout } = self;
self.setTimeout = (work, ms, ...values) => originalSetTimeout(work, ms === clientLimitMs ? newLimitMs : ms, ...values);
