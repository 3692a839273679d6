interface PendingResult<T> {
  resolve: (value: T) => void;
  reject: (error: Error) => void;
}

/**
 * Lets callers who come while a routine runs await that run's result. The routine keeps one of these for as long as it
 * runs; nothing is kept for those who come later.
 */
export class PendingResultHelper<T = void> {
  PendingResults: PendingResult<T>[] = [];

  getPendingResult(): Promise<T> {
    return new Promise((resolve, reject) => {
      this.addPendingResult({ resolve, reject });
    });
  }

  addPendingResult(pendingResult: PendingResult<T>): void {
    this.PendingResults.push(pendingResult);
  }

  resolve(value: T): void {
    for (const pendingResult of this.takeAll()) {
      pendingResult.resolve(value);
    }
  }

  reject(message = ''): void {
    for (const pendingResult of this.takeAll()) {
      pendingResult.reject(new Error(message));
    }
  }

  private takeAll(): PendingResult<T>[] {
    return this.PendingResults.splice(0);
  }
}
