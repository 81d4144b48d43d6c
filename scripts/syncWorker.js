// The sync client's worker, with a transport that gives up dead connections.
import './worker.js';
import { superviseSync } from './patience.js';

superviseSync(self);
