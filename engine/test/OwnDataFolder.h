#pragma once
// Tests and benchmarks keep their data in a folder that nobody else uses, and that goes with them.

#include <unistd.h>

#include <cstdlib>
#include <filesystem>

struct OwnDataFolder {
    OwnDataFolder() {
        const char* shard = std::getenv("KEL_DATA");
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
