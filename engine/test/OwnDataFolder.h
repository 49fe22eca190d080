#pragma once
// Gives tests and benchmarks a data folder of their own, which is deleted at the end.

#include <unistd.h>

#include <cstdlib>
#include <filesystem>

struct OwnDataFolder {
    OwnDataFolder() {
        const char* shard = std::getenv("KEL_DATA");  // from tools/run-tests.sh
        folder = (shard ? std::filesystem::path(shard) : std::filesystem::temp_directory_path()) /
                 ("kel-tests-" + std::to_string(getpid()));
        setenv("KEL_DATA", folder.c_str(), 1);
    }
    ~OwnDataFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(folder, ignored);
    }
    std::filesystem::path folder;
};
inline const OwnDataFolder ownDataFolder;
