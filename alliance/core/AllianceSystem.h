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
        int32_t NeedMembers() const { return Unbuilt(); }  // what a friendship asks of the other alliance
        int64_t NeedPower() const { return Unbuilt(); }
    } Friend;
    struct {
        void RequestAssistsListData(bool showWaitInterface) { Unbuilt(); }
    } HelpCtrl;
    struct {
        int64_t AllianceHonorPoint() const { return Unbuilt(); }
        void SendAllianceShopUserBuyCommand(int32_t goodsId, int32_t count, Callback<bool> onBought) { Unbuilt(); }
    } ShopCtrl;

    void ShowAllianceSearchView() { Unbuilt(); }  // to join one
};
