#pragma once
// The items and events whose drop rates are explained on a help page. Live servers may send them, ours doesn't: there
// only events that name a page themselves have one.

#include "engine/core/OrderedMap.h"

class SFSObject;

class RatioDataProvider {
public:
    OrderedMap<int32_t, std::string> RatioMap;  // by the id of the item, or of the event's panel

    void ParseFrom(const SFSObject& data);
    std::string GetFaqId(int32_t id) const;  // empty if it has none
};
