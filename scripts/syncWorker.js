// The sync client's worker, with a transport that gives up dead connections.
import './worker.js';
import { superviseSync } from './patience.js';

superviseSync(self);

/**
 * The sync client waits only ten seconds for a page to share its database with the worker. On a busy machine, or behind
 * the first queries of a large shop, that is too short. The client never asks again, so nothing would sync until all
 * tabs are closed.
 */
const givenMs = 10_000;
const neededMs = 300_000;
const { setTimeout: wait } = self;
self.setTimeout = (work, ms, ...values) => wait(work, ms === givenMs ? neededMs : ms, ...values);
