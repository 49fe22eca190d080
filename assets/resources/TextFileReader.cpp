#include "assets/resources/TextFileReader.h"

#include "assets/resources/ResourceLoader.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "foundation/basic/logging/QNLogger.h"

namespace {

std::string Unescape(std::string_view line) {
    std::string text;
    for (size_t i = 0; i < line.size(); ++i) {
        const bool lineBreak = line.substr(i, 2) == "\\n";
        text += lineBreak ? '\n' : line[i];
        i += lineBreak;
    }
    return text;
}

}  // namespace

bool TextFileReader::Load() {
    if (!OnReadLine) {
        QNLogger::LogError("Please set callback for TextFileReader");
        return false;
    }
    Ref<Stream> stream;
    if (Location == EnumAssetBundleLocation::Local) stream = ResourceLoader::OpenInternalResourceStream(Path);
    if (Location == EnumAssetBundleLocation::Remote) stream = ResourceLoader::OpenExternalResourceStream(Path);
    if (!stream) return false;
    try {
        const std::string text = CleanUtf8(stream->ReadToEnd());
        for (std::string_view line : Lines(text)) OnReadLine(Unescape(line));
        return true;
    } catch (const std::exception& error) {
        QNLogger::LogException(error);
        return false;
    }
}
