import { SyncPill } from '../controls/SyncPill';
import { ErrorBanner } from '../page/ErrorBanner';
import { Wrap } from '../page/Wrap';
import { Note } from '../text/Note';
import { StatusBadge } from '../text/StatusBadge';
import type { Samples } from './samples';

export function Statuses({ texts }: { texts: Samples }) {
  return (
    <>
      <Wrap>
        <StatusBadge tone="success" icon="check" label={texts.paid} />
        <StatusBadge tone="warning" icon="clock" label={texts.unpaid} />
        <StatusBadge tone="danger" icon="alert" label={texts.overdue} />
        <StatusBadge tone="info" icon="clock" label={texts.partial} />
        <StatusBadge tone="neutral" icon="x" label={texts.cancelled} />
        <StatusBadge tone="primary" label={texts.credit} />
        <StatusBadge tone="pending" icon="upload" label={texts.pending} />
      </Wrap>
      <Wrap>
        <SyncPill state="synced" pending={0} label={texts.synced} />
        <SyncPill state="pending" pending={3} label={texts.pending} />
        <SyncPill state="syncing" pending={12} label={texts.pending} />
        <SyncPill state="offline" pending={0} label={texts.offline} />
        <SyncPill state="error" pending={0} label={texts.offline} />
      </Wrap>
      <Note icon="info">{texts.paragraph}</Note>
      <Note icon="info" tone="info">
        {texts.paragraph}
      </Note>
      <Note icon="check" tone="success">
        {texts.saved}
      </Note>
      <Note icon="alert" tone="danger">
        {texts.failed}
      </Note>
      <ErrorBanner error={{ message: 'err_network', detail: 'ECONNREFUSED 192.0.2.7:9100' }} />
    </>
  );
}
