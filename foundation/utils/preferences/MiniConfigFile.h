#pragma once
// A small settings file of its own: texts and integers in memory, written all at once by Flush. On disk keys and texts
// are scrambled.

#include "engine/core/OrderedMap.h"

class MiniConfigFile {
public:
    // Loads "fileName.cfg" from the player's data. Without a key, only this device can read it.
    explicit MiniConfigFile(const std::string& fileName, std::string key = {});

    void SetStringForKey(const std::string& key, std::string value);
    void SetIntForKey(const std::string& key, int32_t value);
    void SetBoolForKey(const std::string& key, bool value) { SetIntForKey(key, value); }
    std::string GetStringForKey(std::string_view key, std::string defaultValue) const;
    int32_t GetIntForKey(std::string_view key, int32_t defaultValue) const { return mIntCache.Get(key, defaultValue); }
    bool GetBoolForKey(std::string_view key, bool defaultValue) const { return GetIntForKey(key, defaultValue) != 0; }
    bool HasKey(std::string_view key) const { return mStringCache.Has(key) || mIntCache.Has(key); }

    void TakeFrom(const MiniConfigFile& other);  // all values, in place of its own
    void Flush();                                // when something changed
    void Clear();                                // also the file

private:
    void Load();
    std::string Encode(std::string_view text) const;
    std::string Decode(std::string_view text) const;

    const std::string mFilePath, mKey;
    OrderedMap<std::string, std::string> mStringCache;
    OrderedMap<std::string, int32_t> mIntCache;
    bool mHasChanged = false;
};
