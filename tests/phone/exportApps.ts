import { exportTestedPhoneApp } from '../../scripts/export.mjs';

/** Runs once, before the first journey. */
export default async function exportApps(): Promise<void> {
  for (const { code, output } of await Promise.all([exportTestedPhoneApp('android'), exportTestedPhoneApp('ios')])) {
    if (code !== 0) {
      throw new Error(`The phone app could not be exported.\n${output}`);
    }
  }
}
