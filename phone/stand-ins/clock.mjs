import { setImmediate, setTimeout } from 'node:timers';

/** Whoever sets more timers in a few seconds never comes to rest. */
const MOST_TURNS = 20_000;

/** Time on the phone: it stands still until somebody lets it pass, and then jumps from timer to timer. */
export class Clock {
  now = 0;
  #timers = new Map();
  #lastId = 0;
  #isWaiting;
  #report;

  constructor(isWaiting, report) {
    this.#isWaiting = isWaiting;
    this.#report = report;
  }

  set(work, delay = 0, interval = 0) {
    this.#lastId += 1;
    this.#timers.set(this.#lastId, { at: this.now + Math.max(delay, 0), work, interval });
    return this.#lastId;
  }

  clear(id) {
    this.#timers.delete(id);
  }

  /** Nobody is left above a timer, or what the native side tells, to catch what it throws. */
  run(work) {
    try {
      work();
    } catch (error) {
      this.#report(error);
    }
  }

  async pass(ms) {
    const end = this.now + ms;
    for (let turns = 0; turns < MOST_TURNS; turns++) {
      // Promises are kept in between, and answers of servers come in.
      await new Promise((done) => setImmediate(done));
      while (this.#isWaiting()) await new Promise((done) => setTimeout(done, 1));
      const [id, timer] = this.#next();
      if (!timer || timer.at > end) {
        this.now = end;
        return;
      }
      this.now = Math.max(this.now, timer.at);
      if (timer.interval > 0) timer.at = this.now + timer.interval;
      else this.#timers.delete(id);
      this.run(timer.work);
    }
    this.#report(new Error('The app never comes to rest'));
  }

  #next() {
    let next = [];
    for (const entry of this.#timers) {
      if (!next[1] || entry[1].at < next[1].at) next = entry;
    }
    return next;
  }
}
