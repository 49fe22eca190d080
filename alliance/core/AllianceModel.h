#pragma once
// An alliance as the server tells it.

#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/SFSObject.h"

class AllianceModel : public ISFSModel {
public:
    std::string UId;  // empty: none
    std::string Name, Icon, Abbr;
    int32_t OServerId = 0;  // where it was founded
    int32_t AllianceHonorPoint = 0;
    ReactiveProperty<int32_t> Alliancepoint;
    int64_t Suppily = 0, ScienceParts = 0, SciencePartsMax = 0;

    void ParseFrom(const SFSObject& data) override {
        data.Take("uid", UId).Take("abbr", Abbr).Take("alliancename", Name);
    }
    void UpdateAllianceLivelyScore(int32_t count) { Unbuilt(); }
    void UpdateAllianceLivelyPersonCount(int32_t count) { Unbuilt(); }
    ReactiveProperty<int32_t> Helpcount;  // requests that the player can answer
};
