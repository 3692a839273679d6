import { getSettings } from '../platform/settings';

/** The bucket that receives diagnostics logs. */
export function getDiagnosticsBucketUrl(): string {
  return getSettings().diagnosticsBucketUrl;
}
