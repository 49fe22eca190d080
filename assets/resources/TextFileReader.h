#pragma once
// Hands a text file of the client to a callback, line by line. The letters \n in a line become a line break.

#include <string>

#include "assets/bundles/AssetBundleDatabase.h"
#include "engine/core/Callback.h"

class TextFileReader {
public:
    // Local: a file that ships with the client; Remote: one in the player's data folder.
    TextFileReader(std::string path, EnumAssetBundleLocation location) : Path(std::move(path)), Location(location) {}

    // False, with a line in the log, if it fails. The lines before the failure have been passed on.
    bool Load();

    std::string Path;
    EnumAssetBundleLocation Location;
    Callback<std::string> OnReadLine;
};
