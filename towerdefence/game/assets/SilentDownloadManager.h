#pragma once
// Fetches single bundles from the content server, one after the other. A file is there whole or not at all.

#include <string>

#include "engine/core/Callback.h"

namespace TD::SilentDownloadManager {

// Who asks for what is under way hears of its end, too.
void StartDownload(const std::string& resName, bool clearCache, Callback<bool> callback);
bool IsUnderWay(const std::string& resName);

}  // namespace TD::SilentDownloadManager
