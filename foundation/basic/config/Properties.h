#pragma once
// A file of lines "key=value". Keys keep the order of their first line; the last line of a key gives its value. Empty
// lines and lines without "=" count for nothing, and so does what follows a second "=". Only tests use it.

#include "engine/core/OrderedMap.h"
#include "engine/io/Files.h"
#include "engine/text/Parse.h"

namespace BasicConfig {

template <class TKey, class TValue>
class Properties {
public:
    // False when the file can't be read. The two make a key and a value from their texts.
    template <class KeyDecoder, class ValueDecoder>
    bool Load(const std::string& filePath, KeyDecoder&& kd, ValueDecoder&& vd) {
        const auto text = Files::Read(filePath);
        if (!text) return false;
        for (std::string_view line : Lines(*text)) {
            const std::vector<std::string_view> pieces = Split(line, '=');
            if (pieces.size() >= 2) mTable.Set(kd(pieces[0]), vd(pieces[1]));
        }
        return true;
    }
    void Unload() { mTable.Clear(); }

    TValue operator[](const TKey& key) const { return mTable.Get(key); }
    bool ContainsKey(const TKey& key) const { return mTable.Has(key); }
    std::vector<TKey> keys() const { return mTable.Keys(); }

private:
    OrderedMap<TKey, TValue> mTable;
};

}  // namespace BasicConfig
