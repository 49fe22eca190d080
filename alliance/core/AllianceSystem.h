#pragma once
// The player's alliance.

#include "alliance/core/AllianceModel.h"
#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class AllianceSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        const Ref<AllianceModel> MyAlliance = Make<AllianceModel>();
        bool AllianceLivelySwitch = false;
        void InitCreateCondData() { Unbuilt(); }
    } AllianceMgr;
    struct {
        void ParseConfig(const SFSObject& config) { Unbuilt(); }
    } Friend;
};
