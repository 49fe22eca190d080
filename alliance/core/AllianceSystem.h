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
    struct {
        int64_t AllianceHonorPoint() const { return Unbuilt(); }
        void SendAllianceShopUserBuyCommand(int32_t goodsId, int32_t count, Callback<bool> onBought) { Unbuilt(); }
    } ShopCtrl;

    void ShowAllianceSearchView() { Unbuilt(); }  // to join one
};
