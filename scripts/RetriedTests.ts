import type { Reporter, TestCase, TestModule, Vitest } from 'vitest/node'

/**
 * Ends the output of a run with the tests that passed only at the second try. What fails by chance here can
 * fail by chance for a user.
 */
export class RetriedTests implements Reporter {
  private vitest?: Vitest

  onInit(vitest: Vitest): void {
    this.vitest = vitest
  }

  onTestRunEnd(modules: readonly TestModule[]): void {
    const tests = modules.flatMap(({ children }) => [...children.allTests()])
    const retried = tests.filter((test) => test.diagnostic()?.flaky)
    if (retried.length === 0) return
    const { logger } = this.vitest!
    for (const test of retried) {
      logger.log(`Failed at the first try: ${nameOf(test)}`)
      const [error] = test.result().errors ?? []
      logger.printError(error, { project: test.project })
    }
    logger.log('Passed only at the second try. Find out why:')
    for (const name of retried.map(nameOf)) logger.log(`- ${name}`)
  }
}

const nameOf = ({ module, fullName }: TestCase) => `${module.relativeModuleId} > ${fullName}`
