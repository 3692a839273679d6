import { exportTestedWebApp } from '../../scripts/export.mjs';

/** Runs once, before the first journey. */
export default async function exportApp(): Promise<void> {
  const { code, output } = await exportTestedWebApp();
  if (code !== 0) {
    throw new Error(`The web app could not be exported.\n${output}`);
  }
}
