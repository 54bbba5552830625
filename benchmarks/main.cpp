// Runs the benchmarks and prints a line for each figure, with its aim beside it: see Aims.h.
#include <benchmark/benchmark.h>

#include <cstdio>

namespace {

class Table : public benchmark::BenchmarkReporter {
 public:
  bool ReportContext(const Context&) override { return true; }

  void ReportRuns(const std::vector<Run>& runs) override {
    for (const Run& run : runs) {
      const auto& name = run.run_name;
      if (run.error_occurred) {
        std::printf("%-40s not measured: %s\n", name.function_name.c_str(), run.error_message.c_str());
        continue;
      }
      double milliseconds = 1000 * run.real_accumulated_time / static_cast<double>(run.iterations);
      line(name.function_name + " " + name.args, milliseconds, "ms", run, "aim");
      for (const auto& [figure, value] : run.counters)
        if (!figure.starts_with("aim")) line("  " + figure, value, "", run, "aim " + figure);
    }
  }

 private:
  void line(const std::string& what, double value, const char* unit, const Run& run, const std::string& aim) {
    std::printf("%-40s %10.4g %-2s", what.c_str(), value, unit);
    if (auto most = run.counters.find(aim); most != run.counters.end()) {
      bool reached = value <= most->second;
      std::printf("   aim: %5g %-2s   %s", most->second.value, unit, reached ? "reached" : "MISSED");
    }
    std::printf("\n");
    std::fflush(stdout);
  }
};

}  // namespace

int main(int argc, char** argv) {
  benchmark::Initialize(&argc, argv);
  Table table;
  return benchmark::RunSpecifiedBenchmarks(&table) > 0 ? 0 : 1;
}
