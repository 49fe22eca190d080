#pragma once
// The chests of an alliance: a few that members can carry home, the player's own, and those of members who ask for
// help.

#include "alliance/cooperation/TreasureChestModels.h"
#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveCollection.h"

class AllianceSystem;

enum class E_TreasureBoxType { enNone = -1, enBoxList, enMyBoxList, enHelpBoxList };

struct AllianceTreasureChestResponseMessage {
    E_TreasureBoxType TreasureType;  // the list that has changed
};

class AllianceTreasureChestCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    static int32_t AllianceTreasureBoxUnlockLV();  // level of the main building
    bool TreasureBoxUnlock() const;
    int64_t JoinAllianceTimeLimit = 0;  // seconds that a new member waits

    ReactiveCollection<Ref<TreasureChestModel>> Chestlist, MyChestlist;
    // Those that he helps with or could help with, and his own calls for help, which the chat shows.
    ReactiveCollection<Ref<OtherTreasureChestModel>> HelpChestlist;

    ReactiveProperty<int64_t> AutoRefreshLeftTime{3600};  // seconds until new chests come
    ReactiveProperty<int32_t> RefreshNeedGold;            // price of getting them at once
    ReactiveProperty<int64_t> FreeLeftTimeSeconds{3600};  // seconds until he can carry one for free
    ReactiveProperty<int32_t> CostGold;                   // gold to carry one before that
    ReactiveProperty<int32_t> TodayLeftCount, HelpLeftCount;
    ReactiveProperty<bool> CanFreeTransport;
    // What red dots count. CanFreeTransportCount is 1 while CanFreeTransport is true, else 0.
    ReactiveProperty<int32_t> CanFreeTransportCount, MyChestCanRewardCount, HelpChestCanRewardCount;

    void RequestTreasureBoxTipsData();  // the numbers for red dots
    void RequestTreasureChestListData();
    void RequestMyTreasureBoxList();
    void RequestHelpTreasureBoxList();
    void InitHelpTreasureBoxListByPushInit(const SFSArray& chests);
    void HandlerOthersTransportRequest(const SFSObject& data);

    void DoTransport(const Ref<TreasureChestModel>& chest);  // carries it home
    void DoRefreshTreasure();                                // brings new chests, for gold
    void RequestGetTransportReward(const Ref<TreasureChestModel>& chest);
    void RequestHelpTreasureBox(const std::string& uuid);  // asks other members for help
    static std::string LastHelpRequestKey(const std::string& uuid) { return "alliance_box_helpST_" + uuid; }
    void HelpOtherTreasure(const std::string& uuid);
    void SpeedUpTreasureBox(const std::string& uuid);
    void AcceptOtherHelp(const std::string& uuid);  // claims the reward for his help
    bool IsHelping() const;
    bool IsTooNew() const;  // to carry chests and to help with them, which JoinLimitText() explains
    std::string JoinLimitText() const;

private:
    void OnLoaded() override;
    void Tick();
    void UpdateLeftTimes();
    void PostWaitingCall();
    bool IsOpen() const;
    void PurgeData();

    void OnChestList(const SFSObject& reply);
    void OnMyList(const SFSObject& reply);
    void OnHelpList(const SFSObject& reply);
    void OnHelpRequested(const SFSObject& reply);
    void OnTips(const SFSObject& reply);
    void AddHelpChest(const Ref<OtherTreasureChestModel>& chest);
    void RemoveHelpChest(const Ref<OtherTreasureChestModel>& chest);
    void RemoveOwnCalls(const std::string& uuid);
    Ref<OtherTreasureChestModel> FindHelpChest(const std::string& rid) const;
    void PostCall(const Ref<OtherTreasureChestModel>& chest);
    void WithdrawCall(const Ref<OtherTreasureChestModel>& chest);

    int64_t mAutoRefreshTime = 0, mFreeTime = 0;  // world seconds
    int32_t mUnlockLevel = 6;                     // until the server tells it
};
