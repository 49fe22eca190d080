#pragma once
// "Light and Dark": he has items of both sides. Activating one starts a mission on the map. If he finishes it in time,
// he gets rewards and reputation with that side, which unlocks goods in its store.

#include <map>

#include "activities/framework/GameActivity.h"

struct Lightdark_MissionConfigLine;

namespace LightDark {

// CanAward and ChooseOne: the item's mission is done. With ChooseOne he may take the next item in place of the reward.
enum class LightDarkItemState : int32_t { UnActive = 0, Active = 1, CanAward = 2, ChooseOne = 3 };
// To beat a monster, to gather, to camp on free ground, or to scout a city.
enum class LightDarkMissionType : int32_t { None = -1, Monster = 0, Resource = 1, Station = 2, Detect = 3 };
enum class LightDarkStoreType : int32_t { Light = 0, Dark = 1 };
enum class LightDarkStoreCostType : int32_t { Wood = 0, Stone = 1, Iron = 2, Food = 3, Gold = 4, VoucherCoins = 5 };
enum class LightDarkClaim : int32_t { Reward = 0, NextItem = 1 };

struct LightDarkMissionInfoModel {
    int32_t Id = 0;                 // id of its config row; 0: no mission
    int32_t Param = 0;              // minutes, if the mission takes time
    int32_t X = 0, Y = 0, Sid = 0;  // where it is; Sid: in which kingdom
    LightDarkMissionType Type = LightDarkMissionType::None;
    int64_t StartTime = 0;  // world seconds: when his troops arrived there; 0: not yet
    int32_t S = 0;          // the mission's status on the server

    void ParseFrom(const SFSObject& data);
    Ptr<const Lightdark_MissionConfigLine> Config() const;
    bool TakesTime() const { return Type == LightDarkMissionType::Resource || Type == LightDarkMissionType::Station; }
    int64_t EndTime() const { return StartTime + int64_t{Param} * 60; }
};

struct LightDarkItemInfoModel : ISFSModel {
    std::string Uuid;
    std::string Name, Desc;    // text keys
    std::string Name1, Desc1;  // those of the next item
    int32_t ItemId = 0, NextItemId = 0;
    int64_t ActiveTime = 0;  // world seconds
    int32_t Period = 0;      // minutes that it stays active
    LightDarkItemState State = LightDarkItemState::UnActive;
    std::map<LightDarkStoreType, int32_t> ScoreInfos;  // how it changes his reputation with each side
    LightDarkMissionInfoModel MissionInfo;
    ItemPresenterInfoList ListRewards;

    void ParseFrom(const SFSObject& data) override;
    int64_t EndTime() const { return ActiveTime + int64_t{Period} * 60; }
    int32_t ScoreOf(LightDarkStoreType side) const;
    bool IsLightItem() const { return ScoreOf(LightDarkStoreType::Light) > 0; }
    std::string GetMissionName() const;
    std::string GetMissionDesc() const;  // includes a link to its place
};

struct LightDarkStoreItemModel : ISFSModel {
    std::string Id;
    int32_t ItemId = 0, ItemNum = 0;
    int32_t ConsumeNum = 0;  // price of ItemNum pieces
    LightDarkStoreCostType CostType{};
    int32_t CurTimes = 0, LimitTimes = 0;  // purchases: made, allowed
    bool Unlock = false;
    int32_t UnlockLevel = 0;

    void ParseFrom(const SFSObject& data) override;
};

struct Reputation {
    int32_t Level = 0, Score = 0;
    int32_t MaxScore = 0;  // needed for the next level
};

struct LightDarkStoreInfoModel {
    Reputation Light, Dark;
    int32_t MaxLevel = 0;  // 0: unknown
    std::map<LightDarkStoreType, RefList<LightDarkStoreItemModel>> StoreInfos;

    void ParseFrom(const SFSObject& data);
    const Reputation& Of(LightDarkStoreType side) const { return side == LightDarkStoreType::Light ? Light : Dark; }
    bool IsHighest(LightDarkStoreType side) const { return MaxLevel != 0 && Of(side).Level >= MaxLevel; }
    double Progress(LightDarkStoreType side) const;  // to the next level, or 1
    static std::string GetReputationLevelText(int32_t level);
};

class ActivityLightDark : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<LightDarkItemInfoModel> ListItemInfo;  // the highest id first
    Ref<LightDarkItemInfoModel> ActiveItemInfo;    // the one whose mission runs, or whose reward can be claimed
    int32_t JumpActivityId = 0;                    // the event in which he can get such items
    ReactiveProperty<int32_t> QuickFinshTime;      // how many missions he may still finish at once
    LightDarkStoreInfoModel StoreInfoModel;
    bool NeedGetStoreData = true;  // his reputation isn't known, or has changed
    Subject<> MissionsChanged, StoreChanged;

    bool IsMissionMonster(int32_t serverId, int32_t x, int32_t y) const;  // it is the target of the active mission

    void SendLightDarkItemInfoCommand();
    void SendLightDarkItemActiveCommand(const std::string& uuid, Callback<> onDone);  // the reply has the missions
    void SendLightDarkItemRewardCommand(const std::string& uuid, LightDarkClaim claim);
    void SendLightDarkQuickFinishCommand();
    void SendLightDarkStoreInfoCommand();
    void SendLightDarkStoreBuyCommand(LightDarkStoreType type, const std::string& id, int32_t count,
                                      Callback<bool> buyCallback);

    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void OnAllSystemInitEnd() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    void UpdateItemInfos(const SFSObject& reply);
    void OnItems(const SFSObject& reply);
    void OnStore(const SFSObject& reply);
};

}  // namespace LightDark
