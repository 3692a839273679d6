import type { ControlFlowAction } from '../store/controlFlowNames';
import { StepCondition } from './conditions';

export interface StepDefinition {
  action: ControlFlowAction;
  /** Without one, the step is always taken. */
  condition?: keyof typeof StepCondition;
}

/** Steps that follow one another. Those that nobody needs are passed over. */
export class ControlFlowDefinition {
  constructor(readonly steps: readonly StepDefinition[]) {}

  getInitialStep(): Promise<ControlFlowAction | undefined> {
    return this.getStep(0);
  }

  /** An action that is none of the steps leads to the first one. */
  getNextStep(action?: ControlFlowAction): Promise<ControlFlowAction | undefined> {
    return this.getStep(this.steps.findIndex((step) => step.action === action) + 1);
  }

  /** The first step from there on whose turn it is; nothing at the end. */
  async getStep(position: number): Promise<ControlFlowAction | undefined> {
    for (const { action, condition } of this.steps.slice(position)) {
      if (!condition || (await StepCondition[condition]())) {
        return action;
      }
    }
  }

  contains(action?: ControlFlowAction): boolean {
    return this.steps.some((step) => step.action === action);
  }
}
