// Measures what matters to a player. Each file of this folder adds its own benchmarks.
#include <benchmark/benchmark.h>

BENCHMARK_MAIN();
