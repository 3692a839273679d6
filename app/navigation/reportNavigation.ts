import { now } from '../foundation/clock';
import { RouteNames } from './routeNames';
import { showTab } from './tabs';

export const showReport = (): void => showTab(RouteNames.Report);

/** `reportUrl` is a path of the server's pages, such as "reports/preview". It opens wherever those have led meanwhile. */
export const showReportWithUrl = (reportUrl: string): void =>
  showTab(RouteNames.Report, { reportUrl, requestedAt: now().getTime() });

export const showReportPreview = (): void => showReportWithUrl('reports/preview');
export const showReportWithId = (id: string): void => showReportWithUrl(`reports/${id}`);
