import { AnalyticsEventName, logEvent } from '#/foundation/analytics';
import { loginInfoOf } from '#/store/signedIn';

/** An analytics event that names the user's enterprise: "0" and an empty code where it is not known. */
export function logEnterpriseEvent(event: AnalyticsEventName, more: { name?: string | null } = {}): void {
  const info = loginInfoOf();
  logEvent(event, {
    ...more,
    enterpriseId: String(info?.enterpriseOrganizationId ?? 0),
    enterpriseCode: info?.enterpriseCode ?? '',
  });
}
