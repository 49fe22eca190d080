#pragma once
// The window from which the rest of the game's content is fetched.

#include "engine/core/Unbuilt.h"

struct DownloadView {
    static void OpenAndDownload() { Unbuilt(); }
};
