// The sync client's worker, with a transport that gives up dead connections.
import './worker.js';
import { superviseSync } from './patience.js';

superviseSync(self);

/**
 * The sync client waits only ten seconds for a page to share its database with the worker. On a busy machine, or behind
 * the first queries of a large shop, that is too short. The client never asks again, so nothing would sync until all
 * tabs are closed.
 */
const clientLimitMs = 10_000;
const newLimitMs = 300_000;
const { setTimeout: originalSetTimeout } = self;
self.setTimeout = (work, ms, ...values) => originalSetTimeout(work, ms === clientLimitMs ? newLimitMs : ms, ...values);
