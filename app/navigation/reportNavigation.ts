import { RouteNames } from './routeNames';
import { showTab } from './tabs';

export const showReport = (): void => showTab(RouteNames.Report);

/** `reportUrl` is a path of the server's pages, such as "reports/preview". */
export const showReportWithUrl = (reportUrl: string): void => showTab(RouteNames.Report, { reportUrl });

export const showReportPreview = (): void => showReportWithUrl('reports/preview');
export const showReportWithId = (id: string): void => showReportWithUrl(`reports/${id}`);
