// fuzz: assets/resources/ZipFile.cpp assets/resources/Sugar.cpp engine/core/*.cpp engine/io/*.cpp engine/text/*.cpp engine/time/*.cpp
// Any bytes as the application's package: every file in it is opened, and read to its end.

#include "assets/resources/ZipFile.h"
#include "engine/io/Bytes.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    try {
        ZipFile archive(Make<MemoryStream>(std::string(data, size)));
        archive.LoadHeader();
        for (const std::string& name : archive.GetFileNames())
            if (Ref<Stream> file = archive.GetSubStreamForResourcePath(name)) SugarHelper::Unwrap(file)->ReadToEnd();
    } catch (const std::exception&) {  // the client rejects a package here, too
    }
    return 0;
}
