// For benchmarks that draw. The driver discards all GPU work, so they need a window but no GPU.
#pragma once

#include <benchmark/benchmark.h>

bool openDisplay(benchmark::State& state);  // skips the benchmark and returns false if there is none
double megabytesInUse();                    // on the heap and the GPU
