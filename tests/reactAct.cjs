const { AsyncLocalStorage } = require('node:async_hooks');
const react = require('react');

// While an `act` is open, React draws nothing outside of it. If a test that has timed out left one open, or called `act`
// again, the tests after it would find empty pages.

// This is a CommonJS module, because Node loads it only once for each worker. Vitest may load other modules again, but the
// test files would keep the first `act`.
const { act } = react;
const runningTest = new AsyncLocalStorage();

react.act = (work) => {
  const test = runningTest.getStore();
  if (test?.isOver) {
    throw new Error('This test is over');
  }
  return act(() => {
    const result = work();
    return test && result instanceof Promise ? Promise.race([result, test.end]) : result;
  });
};

exports.runTest = async (run) => {
  const test = { isOver: false };
  let end;
  test.end = new Promise((resolve) => {
    end = resolve;
  });
  try {
    await runningTest.run(test, run);
  } finally {
    test.isOver = true;
    end();
  }
};
