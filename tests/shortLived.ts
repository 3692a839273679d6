/**
 * How Node runs tests: most of their code runs too seldom for optimizing it to pay, and other tests need the processors
 * that would help to clear memory up. From version 22 on, Node waits longer by itself, and refuses that flag.
 */
export const nodeFlags = [
  '--single-threaded-gc',
  ...(process.version.startsWith('v20.') ? ['--interrupt-budget=500000'] : []),
];

/** Large pages of memory, where the system has them: hashing a password takes half the time. */
export const memorySettings = { GLIBC_TUNABLES: 'glibc.malloc.hugetlb=1' };
