/** What a worker answers: a value, or the name and text of what failed. */
type Answer = { value: unknown } | { code: string; message: string }

export interface WorkerLine<Question> {
  ask<T>(question: Question): Promise<T>
  /** Ends the worker; whoever waits for an answer, or asks later, gets the error. */
  end(error: Error): void
}

/** Puts questions to a worker that answers them in their order. */
export function talkTo<Question>(
  worker: Worker,
  fault: (code: string, message: string) => Error,
): WorkerLine<Question> {
  const waiting: { resolve: (value: never) => void; reject: (error: Error) => void }[] = []
  let ended: Error | undefined

  const end = (error: Error): void => {
    ended = error
    worker.terminate()
    for (const { reject } of waiting.splice(0)) reject(error)
  }
  worker.onerror = ({ message }) => end(fault('', message || 'A part of the app could not start.'))
  worker.onmessage = ({ data }: MessageEvent<Answer>) => {
    const asked = waiting.shift()
    if ('code' in data) asked?.reject(fault(data.code, data.message))
    else asked?.resolve(data.value as never)
  }
  return {
    end,
    ask: question =>
      new Promise((resolve, reject) => {
        if (ended) return reject(ended)
        worker.postMessage(question)
        waiting.push({ resolve, reject })
      }),
  }
}

/** The worker's end of the line. */
export function answerInOrder<Question>(
  answer: (question: Question) => unknown,
  explain: (error: Error) => { code: string; message: string },
): void {
  let last: Promise<void> = Promise.resolve()
  addEventListener('message', ({ data }: MessageEvent<Question>) => {
    last = last.then(async () => {
      let reply: Answer
      try {
        reply = { value: await answer(data) }
      } catch (error) {
        reply = explain(error as Error)
      }
      postMessage(reply)
    })
  })
}
