#pragma once
// A small settings file of its own: texts and integers in memory, written all at once by Flush. On disk keys and texts
// are scrambled.

#include "engine/core/OrderedMap.h"

class MiniConfigFile {
public:
    explicit MiniConfigFile(const std::string& fileName);  // loads "fileName.cfg" from the player's data

    void SetStringForKey(const std::string& key, std::string value);
    void SetIntForKey(const std::string& key, int32_t value);
    void SetBoolForKey(const std::string& key, bool value) { SetIntForKey(key, value); }
    std::string GetStringForKey(std::string_view key, std::string defaultValue) const;
    int32_t GetIntForKey(std::string_view key, int32_t defaultValue) const { return mIntCache.Get(key, defaultValue); }
    bool GetBoolForKey(std::string_view key, bool defaultValue) const { return GetIntForKey(key, defaultValue) != 0; }
    bool HasKey(std::string_view key) const { return mStringCache.Has(key) || mIntCache.Has(key); }

    void Flush();  // when something changed
    void Clear();  // also the file

private:
    void Load();

    const std::string mFilePath;
    OrderedMap<std::string, std::string> mStringCache;
    OrderedMap<std::string, int32_t> mIntCache;
    bool mChanaged = false;
};
