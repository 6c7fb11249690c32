import { asList } from '#/store/read';
import { useAppSelector } from '#/store/store';

/** The badge counts beside the home entries; 0 shows no badge. */
export function useBadges(): Record<'announcements' | 'approvals', number> {
  const { bulletin, orderApprovals } = useAppSelector((state) => state.notificationReducer);
  return {
    announcements: asList(bulletin).filter((one) => one.unRead).length,
    approvals: asList(orderApprovals).length,
  };
}
