/*
 * Runs the benchmarks without devices and with a quiet log; an unknown argument ends it with 2.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Log.h"
#include "stage/Stage.h"

int main(int argc, char** argv) {
  Stage::GoWithoutDevices();
  Log::SetQuiet(true);
  benchmark::Initialize(&argc, argv);
  if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 2;
  benchmark::RunSpecifiedBenchmarks();
}
