#pragma once
// Effects that are worked out at most once per second of the game's clock, however often they are asked for.

#include <map>

#include "effects/EffectProviders.h"
#include "foundation/utils/time/TimeHelper.h"

template <class Key>
class EffectCache {
public:
    template <class Calculate>
    EffectValue Get(const Key& key, Calculate calculate) {
        const int64_t now = TimeHelper::GetWorldTimestampInSec();
        Entry& entry = mEntries[key];
        if (entry.second != now) entry = {calculate(), now};
        return entry.value;
    }

private:
    struct Entry {
        EffectValue value;
        int64_t second = -1;
    };
    std::map<Key, Entry> mEntries;
};
