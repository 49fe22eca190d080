/*
 * Opens the file in the place that Location names, reads it whole and passes its lines to
 * OnReadLine in order.
 */
#include "assets/resources/TextFileReader.h"

#include "assets/resources/ResourceLoader.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "foundation/basic/logging/QNLogger.h"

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
        // The replacement follows the split, so a written \n becomes a break within one line and
        // doesn't start another. An exception from the callback ends the loop, too.
        for (std::string_view line : Lines(text)) OnReadLine(Replaced(std::string(line), "\\n", "\n"));
        return true;
    } catch (const std::exception& error) {
        QNLogger::LogException(error);
        return false;
    }
}
