import { now } from './clock';
import { secondsSince } from './dates';

/** A busy flag that counts as free again after some time, in case the end of the job was lost. */
export class ProcessingTracker {
  private mostRecentProcessingStart: Date | undefined;

  constructor(private readonly staleThreshold: number) {}

  setProcessing(): void {
    this.mostRecentProcessingStart = now();
  }

  clear(): void {
    this.mostRecentProcessingStart = undefined;
  }

  isProcessing(): boolean {
    const start = this.mostRecentProcessingStart;
    return start !== undefined && secondsSince(start) < this.staleThreshold;
  }

  getMostRecentProcessingStart(): Date | undefined {
    return this.mostRecentProcessingStart;
  }
}
