import { setImmediate } from 'node:timers/promises';
import type { FastifyInstance } from 'fastify';
import type { ServerDatabase } from '../database';
import type { TripAmounts } from '../reimbursement/tripAmounts';
import type { Records } from '../sync/records';
import { JobThread } from '../threads/jobThread';
import type { ReportQuestion } from './report';
import type { ReportFormat, ReportJobs } from './reportJobs';
import type { ReportTotals } from './reportTotals';

/** What the list of reports shows. */
export interface ReportSummary extends ReportQuestion {
  id: string;
  createdAt: number;
  tripCount: number;
  vehicleName?: string;
  organisationName?: string;
  totals: ReportTotals['all'];
}

/** So many trips are marked at once. Other requests get their turn in between. */
const MARKED_TRIPS = 200;

/** The reports that people made, each with a copy of the trips as they were. */
export class Reports {
  private readonly thread = new JobThread<ReportJobs>(new URL('./reportJobs.ts', import.meta.url), 'The report');

  constructor(
    server: FastifyInstance,
    private readonly database: ServerDatabase,
    private readonly records: Records,
    private readonly tripAmounts: TripAmounts,
  ) {
    server.addHook('onClose', () => this.thread.stop());
  }

  /** Starts the thread while the person still looks for what to do. */
  prepare(): void {
    this.thread.run('prepare', undefined).catch(() => {});
  }

  list(userId: string): ReportSummary[] {
    return this.database
      .prepare<[string], { id: string; createdAt: number; summary: string }>(
        'SELECT id, created_at AS createdAt, summary FROM report WHERE user_id = ? ORDER BY created_at DESC, row_id DESC',
      )
      .all(userId)
      .map(({ summary, ...report }) => ({ ...JSON.parse(summary), ...report }));
  }

  async preview(userId: string, question: ReportQuestion, page: number) {
    await this.tripAmounts.refresh(userId);
    return this.thread.run('preview', { file: this.database.name, userId, question, page });
  }

  async view(userId: string, id: string, page: number) {
    await this.tripAmounts.refresh(userId);
    return this.thread.run('view', { file: this.database.name, userId, id, page });
  }

  write(userId: string, id: string, format: ReportFormat, locale: string) {
    return this.thread.run('write', { file: this.database.name, userId, id, format, locale });
  }

  /** Does nothing when there is a report of this id: the person pressed twice. */
  async make(userId: string, id: string, question: ReportQuestion): Promise<void> {
    await this.tripAmounts.refresh(userId);
    const { view, tripIds, content } = await this.thread.run('make', { file: this.database.name, userId, question });
    const summary = {
      ...question,
      tripCount: view.tripCount,
      vehicleName: question.vehicleId && view.vehicles[0]?.name,
      organisationName: view.organisation?.name,
      totals: view.totals.all,
    };
    const { changes } = this.database
      .prepare('INSERT OR IGNORE INTO report (id, user_id, created_at, summary, content) VALUES (?, ?, ?, ?, ?)')
      .run(id, userId, Date.now(), JSON.stringify(summary), content);
    if (changes > 0) {
      await this.mark(userId, tripIds, id);
    }
  }

  /** Its trips then belong to the latest of the other reports that hold them. */
  async delete(userId: string, id: string): Promise<void> {
    const others = this.list(userId).filter((report) => report.id !== id);
    for (const other of others) {
      await this.mark(userId, await this.findTrips(userId, other.id, id), other.id);
    }
    await this.mark(userId, await this.findTrips(userId, id, id), null);
    this.database.prepare('DELETE FROM report WHERE id = ? AND user_id = ?').run(id, userId);
  }

  private findTrips(userId: string, id: string, owner: string): Promise<string[]> {
    return this.thread.run('findTrips', { file: this.database.name, userId, id, owner });
  }

  /** Phones learn from it that these trips need no review. */
  private async mark(userId: string, tripIds: readonly string[], reportId: string | null): Promise<void> {
    for (let start = 0; start < tripIds.length; start += MARKED_TRIPS) {
      this.records.setAll(userId, 'trip', tripIds.slice(start, start + MARKED_TRIPS), 'latestReportId', reportId);
      await setImmediate();
    }
  }
}
