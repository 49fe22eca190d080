// fuzz: assets/resources/Sugar.cpp engine/core/*.cpp engine/io/*.cpp engine/text/*.cpp engine/time/*.cpp
// Any bytes as a packaged file, read from its middle on: how a byte is scrambled depends on its place.

#include "assets/resources/Sugar.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    try {
        Ref<Stream> content = SugarHelper::Unwrap(Make<MemoryStream>(std::string(data, size)));
        content->Seek(-static_cast<int64_t>(size / 2), SeekOrigin::End);
        content->ReadToEnd();
    } catch (const std::exception&) {
    }
    return 0;
}
