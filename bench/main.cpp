#include <benchmark/benchmark.h>

#include "engine/core/Log.h"

int main(int argc, char** argv) {
  Log::SetQuiet(true);
  benchmark::Initialize(&argc, argv);
  if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 2;
  benchmark::RunSpecifiedBenchmarks();
}
