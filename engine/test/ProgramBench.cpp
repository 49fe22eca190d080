// The program of all benchmarks. It fails if one of them couldn't measure what it is for.

#include <benchmark/benchmark.h>

#include <string>
#include <vector>

namespace {

// Shows the results as the arguments ask for, and notes whether a benchmark has failed.
class Reporter : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context& context) override { return shown->ReportContext(context); }
    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs) hasFailed |= run.error_occurred;
        shown->ReportRuns(runs);
    }
    void Finalize() override { shown->Finalize(); }

    bool hasFailed = false;

private:
    benchmark::BenchmarkReporter* const shown = benchmark::CreateDefaultDisplayReporter();  // it lasts
};

}  // namespace

int main(int givenCount, char** given) {
    std::string table = "--benchmark_counters_tabular=true";  // unless a later argument wants something else
    std::vector<char*> all(given, given + givenCount);
    all.insert(all.begin() + 1, table.data());
    int count = static_cast<int>(all.size());
    char** const arguments = all.data();
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
    Reporter reporter;
    const size_t ran = benchmark::RunSpecifiedBenchmarks(&reporter);
    return ran == 0 || reporter.hasFailed;
}
