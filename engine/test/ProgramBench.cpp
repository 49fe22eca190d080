// The program of all benchmarks. It fails if one of them couldn't measure what it is for.

#include <benchmark/benchmark.h>

namespace {

class Reporter : public benchmark::ConsoleReporter {
public:
    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs) hasFailed |= run.error_occurred;
        ConsoleReporter::ReportRuns(runs);
    }

    bool hasFailed = false;
};

}  // namespace

int main(int count, char** arguments) {
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
    Reporter reporter;
    const size_t ran = benchmark::RunSpecifiedBenchmarks(&reporter);
    return ran == 0 || reporter.hasFailed;
}
