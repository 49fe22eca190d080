#pragma once
// Fetches single bundles from the content server, one after the other. A file is there whole or not at all.

#include <string>

#include "engine/core/Callback.h"

namespace TD::SilentDownloadManager {

// If the file is already being downloaded, the callback is called at its end, too.
void StartDownload(const std::string& resName, bool clearCache, Callback<bool> callback);
bool IsUnderWay(const std::string& resName);

}  // namespace TD::SilentDownloadManager
