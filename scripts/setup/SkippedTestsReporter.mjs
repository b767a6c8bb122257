/** Lists the skipped tests with their reasons; Vitest's default reporter only counts them. */
export default class SkippedTestsReporter {
  onTestRunEnd(testModules) {
    for (const { children } of testModules) {
      for (const test of children.allTests("skipped")) {
        const { note = "not run here" } = test.result();
        console.log(`Skipped: ${test.fullName} (${note})`);
      }
    }
  }
}
