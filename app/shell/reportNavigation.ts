import { navigate } from './navigation';
import { RouteNames } from './routeNames';
import { showTab } from './tabs';

export const showReport = (): void => navigate(RouteNames.Report);

/** `reportUrl` is a path of the server's pages, such as "reports/preview". */
export const showReportWithUrl = (reportUrl: string): void => navigate(RouteNames.Report, { params: { reportUrl } });

export const showReportPreview = (): void => showReportWithUrl('reports/preview');

export const showReportWithId = (id: string): void => showTab(RouteNames.Report, { reportUrl: `reports/${id}` });
