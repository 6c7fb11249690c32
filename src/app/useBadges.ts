import { asList } from '#/store/read';
import { useAppSelector } from '#/store/store';

/** What waits for the user, as numbers beside the homes; 0 draws no badge. */
export function useBadges(): Record<'announcements' | 'approvals', number> {
  const { bulletin, orderApprovals } = useAppSelector((state) => state.notificationReducer);
  return {
    announcements: asList(bulletin).filter((one) => one.unRead).length,
    approvals: asList(orderApprovals).length,
  };
}
