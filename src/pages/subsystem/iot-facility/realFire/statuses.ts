/** What the user last decided about a suspected fire. */
export const statusOf = (handlerStatus: unknown): [text: string, colour: string] =>
  ({ 1: ['继续跟进', '#FE8511'], 2: ['处理完成', '#3AC295'] } as Record<string, [string, string]>)[String(handlerStatus)]
    ?? ['待反馈', '#3287FF']
