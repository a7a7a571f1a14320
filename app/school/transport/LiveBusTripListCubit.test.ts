/*
 * Drives the cubit's refresh through short and long visits on a fake clock, with a stub repository
 * that counts the calls.
 */
import {expect, test, vi} from 'vitest'
import type {BusRepository} from '#/school/transport/BusRepository'
import {LiveBusTripListCubit} from '#/school/transport/LiveBusTripListCubit'

test('whoever only passes by the home asks for no buses; whoever stays sees how many trips there are by now', async () => {
  vi.useFakeTimers()
  const countTripTemplates = vi.fn().mockResolvedValueOnce(8).mockResolvedValue(9)
  const repository = {countTripTemplates, countRunningTrips: async () => 1} as unknown as BusRepository
  const trips = new LiveBusTripListCubit(repository)
  const visit = async (length: number) => {
    const leave = trips.startAutoRefresh()
    await vi.advanceTimersByTimeAsync(length)
    leave()
  }
  // Nothing is counted yet, so the first visit loads at once and 100 ms are enough.
  await visit(100)
  expect(trips.state).toMatchObject({templateCount: 8, runningTripCount: 1})
  // Each visit leaves before the 3000 ms of patience are over, which clears the timer. Five visits
  // make 5000 ms together, but the wait starts anew each time.
  for (let visits = 0; visits < 5; visits++) await visit(1000)
  expect(countTripTemplates).toHaveBeenCalledTimes(1)
  // Long enough for the 3000 ms wait, too short for the 12,000 ms interval.
  await visit(5000)
  expect(trips.state.templateCount).toBe(9)
  vi.useRealTimers()
})
