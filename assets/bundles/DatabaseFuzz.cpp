// fuzz: assets/bundles/AssetBundleDatabase.cpp engine/core/*.cpp engine/io/*.cpp engine/text/*.cpp engine/time/*.cpp
// Reads any bytes as a bundle database. Whatever was read can be queried, saved and read again.

#include "assets/bundles/AssetBundleDatabase.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    AssetBundleDatabase database, again;
    database.LoadFromStream(Make<MemoryStream>(std::string(data, size)));
    for (const std::string& group : database.GroupNames()) database.GetGroupSize(group);
    again.LoadFromStream(Make<MemoryStream>(database.Save()));
    if (again.AssetBundleNames().size() != database.AssetBundleNames().size()) __builtin_trap();
    return 0;
}
