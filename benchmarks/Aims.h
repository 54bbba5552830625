// Each figure stands beside what it should be: a benchmark names its aims, and ./bench tells whether they are reached.
#pragma once

#include <benchmark/benchmark.h>

#include <ctime>
#include <string>

#include "platform/scene/SceneObject.h"

// For the time of one round.
inline void aimAt(benchmark::State& state, double milliseconds) { state.counters["aim"] = milliseconds; }

// A further figure, and the most that it should be.
inline void aimAt(benchmark::State& state, const std::string& figure, double value, double most) {
  state.counters[figure] = value;
  state.counters["aim " + figure] = most;
}

// How long this thread has worked: others may be busy on this machine.
inline double threadMilliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Runs a frame and tells how long this thread has worked on it.
inline double millisecondsOfFrame() {
  const double start = threadMilliseconds();
  platform::runFrame();
  return threadMilliseconds() - start;
}

// Leaves nothing that the next benchmark would pay for.
inline void clearStage() {
  for (const platform::Ref<platform::SceneObject>& root : platform::allRoots()) root->destroyNow();
  platform::runFrame();
}
