import { useState } from 'react';

import type { Bulletin } from '#/api/announcements';
import type { Id } from '#/api/endpoint';
import { toastFailure } from '#/api/toastFailure';
import { loadBulletins, reportRead } from '#/session/bulletins';
import { asList } from '#/store/read';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { Loader } from '../layers/Loader';
import { useBusy } from '../useBusy';
import { byLatest } from './bulletins';
import { BulletinViewer } from './BulletinViewer';

type Options = {
  /** The list and its viewer begin with the latest, not in the service's order. */
  latestFirst?: boolean;
  /** The viewer's heading. */
  heading?: string;
  /** Whether an error is shown when marking as read fails. */
  tellsFailure?: boolean;
};

/** The announcements of the unit, to be read and marked. The caller renders `element` beside them. */
export function useBulletins({ latestFirst = false, heading, tellsFailure = true }: Options = {}) {
  const known = asList(useAppSelector((state) => state.notificationReducer.bulletin));
  const list = latestFirst ? [...known].sort(byLatest) : known;
  const [opened, setOpened] = useState<Bulletin | null>(null);
  const { busy, run } = useBusy();

  async function report(ids: readonly Id[]) {
    if (await reportRead(ids)) await loadBulletins();
    else if (tellsFailure) toastFailure();
  }

  return {
    list,
    open: setOpened,
    /** Closes the viewer without marking anything as read. */
    dropViewer: () => setOpened(null),
    markAllRead: () => run(() => report(list.map(({ id }) => id))),
    element: (
      <>
        {opened && (
          <BulletinViewer
            list={list}
            first={opened.id}
            heading={heading ?? translate('Announcements')}
            onClose={(unread) => {
              setOpened(null);
              if (unread.length) void run(() => report(unread));
            }}
          />
        )}
        {busy && <Loader />}
      </>
    ),
  };
}
