// pack CONTENT OUTPUT: packs content/ for the client. Does nothing when neither content/ nor the packer has changed.

#include <cstdio>
#include <filesystem>

#include "app/ContentTypes.h"
#include "engine/Engine.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "tools/pack/Packer.h"

namespace {

std::string StateOf(const std::string& content) {
    std::string state =
        std::to_string(std::filesystem::last_write_time("/proc/self/exe").time_since_epoch().count()) + "\n";
    for (const Files::Found& file : Files::FilesIn(content, /*withSubfolders=*/true))
        state += file.path + " " + std::to_string(file.writtenMs) + "\n";
    return Md5Text(state);
}

}  // namespace

// The packer runs in every build of the tests. These options make it faster; the tests use the full sanitizer.
extern "C" const char* __asan_default_options() {
    return "malloc_context_size=0:quarantine_size_mb=0:detect_stack_use_after_return=0:detect_leaks=0";
}

int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("pack CONTENT OUTPUT\n", stderr);
        return 2;
    }
    std::string content = arguments[1], output = arguments[2], stamp = output + ".stamp";
    std::string state = StateOf(content);
    if (Files::Exists(output) && Files::Read(stamp) == state) return 0;

    Engine::Start();
    AddContentTypes();
    std::vector<ContentProblem> problems = PackContent(content, output);
    Engine::Stop();
    for (const ContentProblem& problem : problems) std::fprintf(stderr, "%s\n", problem.Text().c_str());
    if (!problems.empty()) return 1;
    return Files::Write(stamp, state) ? 0 : 1;
}
