#pragma once
// The player's alliance.

#include "alliance/cooperation/AllianceTreasureChestCtrl.h"
#include "alliance/core/AllianceModel.h"
#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class QueueInfo;
enum class E_TreasureBoxType { enBoxList = 0 };
enum class EnumAllianceAuthority { SendInviteMember = 1014 };

class AllianceSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    void ShowAllianceShopView() { Unbuilt(); }

    struct {
        const Ref<AllianceModel> MyAlliance = Make<AllianceModel>();
        bool AllianceLivelySwitch = false;
        void InitCreateCondData() { Unbuilt(); }
        void CallHelp(Ptr<QueueInfo> queue) { Unbuilt(); }
        void InvitePlayerToAlliance(const std::string& playerId, const std::string& playerName) { Unbuilt(); }
    } AllianceMgr;
    struct {
        bool HaveAuthority(EnumAllianceAuthority right) const { return Unbuilt(); }
    } Authority;
    struct {
        void ParseConfig(const SFSObject& config) { Unbuilt(); }
        int32_t NeedMembers() const { return Unbuilt(); }  // what a friendship asks of the other alliance
        int64_t NeedPower() const { return Unbuilt(); }
    } Friend;
    struct {
        void RequestAssistsListData(bool showWaitInterface) { Unbuilt(); }
        ReactiveProperty<int32_t> AssistHelpObservableCount;
        void HellAll() { Unbuilt(); }
        void ShowYuanJunDetailView() { Unbuilt(); }
    } HelpCtrl;
    struct {
        int64_t AllianceHonorPoint() const { return Unbuilt(); }
        void SendAllianceShopUserBuyCommand(int32_t goodsId, int32_t count, Callback<bool> onBought) { Unbuilt(); }
    } ShopCtrl;
    struct {
        bool IsActiviedNegativeEffect() const { return Unbuilt(); }  // the city stands on another alliance's ground
    } TerritoryDataProvider;

    void ShowAllianceSearchView() { Unbuilt(); }  // to join one
    struct {
        ReactiveProperty<int32_t> MainEntryTipNumber;
    } RedDotInfo;
    AllianceTreasureChestCtrl TreasureChestCtrl;
    void ShowAllianceListIfNoAlliance(bool needGuide) { Unbuilt(); }
    void ShowAllianceHelpView() { Unbuilt(); }
    void ShowAllianceMemberListView(const std::string& allianceId) { Unbuilt(); }
    void ShowAllianceTreasureList(E_TreasureBoxType tab) { Unbuilt(); }
    void ShowAllianceDetailsView(const Ref<AllianceModel>& alliance) { Unbuilt(); }
};
