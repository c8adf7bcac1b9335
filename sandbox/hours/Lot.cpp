/*
 * Turns one look per second at a character into counts for the hour and judges them when it ends.
 * look() compares each moment with the last one, so trips and falls count once, when they begin.
 * endHour() clears the counts but keeps the last moment and the current run, which therefore goes
 * on into the next hour.
 */
#include "sandbox/hours/Lot.h"

#include <algorithm>
#include <utility>

#include "engine/base/Text.h"

void LotWatch::look(const Moment& now) {
  constexpr int kRests = 5;  // seconds without a step
  const bool isMoving = now.cell != m_last.cell;
  m_standing = isMoving ? 0 : m_standing + 1;
  const bool isRunning = !now.isInTown && !now.isDead && now.kills == m_last.kills && m_standing < kRests;
  m_running = isRunning ? m_running + 1 : 0;
  m_hour.running = std::max(m_hour.running, m_running);
  ++m_hour.seconds;
  m_hour.inTown += now.isInTown;
  m_hour.trips += now.isInTown && !m_last.isInTown;
  m_hour.falls += now.isDead && !m_last.isDead;
  m_hour.kills += now.kills - m_last.kills;
  m_last = now;
}

LotWatch::Hour LotWatch::endHour() {
  constexpr int kMostFalls = 3, kMostTrips = 15, kHalf = 50, kLongestRun = 600, kHour = 3600;
  const Counts its = std::exchange(m_hour, {});
  const int inTown = its.inTown * 100 / std::max(its.seconds, 1);
  // The first reason that applies is reported. Kills are scaled to a full hour: 50 in 600 seconds
  // count as 300.
  return {engine::textf("%d kills, %d falls, in town %d %% (%d trips), runs without a kill for %d s",
                        its.kills, its.falls, inTown, its.trips, its.running),
          inTown > kHalf                                    ? "he is in town for too long"
          : its.trips > kMostTrips                          ? "he goes to town again and again"
          : its.falls > kMostFalls                          ? "he falls again and again"
          : its.running > kLongestRun                       ? "he runs to and fro"
          : its.kills * kHour < m_fewestKills * its.seconds ? "he kills hardly anything"
                                                            : ""};
}
