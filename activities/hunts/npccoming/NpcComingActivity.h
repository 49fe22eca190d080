#pragma once
// "Visitors from Afar": three bosses come to the map, each at places for the player's level. Attacking them earns
// points for a ladder of rewards and the rankings of players and alliances.

#include "activities/common/ScoreActivity.h"
#include "activities/common/ranks/RankModels.h"

namespace NpcComings {

struct NpcComingDataCom : ActivityInfo {
    void ParseFrom(const SFSObject& data) override;

    bool NewServer = false;                                                  // nobody reads it
    int32_t SwitchNPC1 = 0, SwitchNPC2 = 0, SwitchNPC3 = 0, NPC3CityLv = 0;  // nobody reads these

    int32_t NPC2RemainingAttacks = 0;  // his attacks left on the second boss
    // World milliseconds. Our game server sends the times of the event itself; live ones may send others. Nobody reads
    // the first.
    int64_t ActStartTime = 0, ActEndTime = 0;
    // World milliseconds: when the page closes, which it does at once for an event without a start.
    int64_t Closes() const { return StartTime > 0 ? ActEndTime : 0; }
};

// ---- what the page is told ----

// One of the players who hit a boss hardest, with the reward for it.
struct TopModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Uid;  // empty: nobody holds this place
    std::string Name, Abbr, Pic;
    int32_t PicVer = 0;
    Ref<ItemPresenterInfo> Reward;
};

// What holds for players whose main building has one of these levels.
struct ForLevels : ISFSModel {
    bool Suits(int32_t mainLevel) const { return Min <= mainLevel && mainLevel <= Max; }
    int32_t Min = 0, Max = 0;
};
struct InfoModel : ForLevels {
    void ParseFrom(const SFSObject& data) override { data.Take("p", P).Take("min", Min).Take("max", Max).Take("i", I); }
    std::string P;  // the id of a location where the boss stands, in decimal
    std::string I;  // nobody reads it
};
struct NpcComingRefreshInfo : ForLevels {
    void ParseFrom(const SFSObject& data) override;
    int64_t Nrt = 0;  // world milliseconds: when the boss comes back
};

struct NpcModel {
    void ParseFrom(const SFSObject& data);
    std::vector<int64_t> PlayerSuitPlaces(int32_t mainLevel) const;
    Ptr<NpcComingRefreshInfo> GetPlayerSuitRefreshInfo(int32_t mainLevel) const;

    RefList<TopModel> Tops;
    double NpcValue1 = 0, NpcValue2 = 0;  // points per hundred soldiers in an attack, and for destroying a camp
    RefList<InfoModel> Infos;
    RefList<NpcComingRefreshInfo> RefreshInfos;  // empty: unknown
};

struct Npc3Model {
    void ParseFrom(const SFSObject& data);
    bool IsAway() const { return Nrf > 0; }
    bool IsPlaceKnown() const { return P != 0; }

    ItemPresenterInfoList Rewards;  // the pool of possible rewards
    // The id of its location. 0: nobody knows where it is, and the page doesn't count down to its return either.
    int64_t P = 0;
    int32_t Rc = 0, Dr = 0;  // for its rules: how many rewards are given out, after how many defeats
    int64_t Nrf = 0;         // world milliseconds: when it comes back; 0 while it stands on the map
    int32_t Rf = 0;          // seconds between its returns
};

struct NpcComingInfoModel : ScorePointsModel {
    void ParseFrom(const SFSObject& data);

    NpcModel Npc, Npc2;
    Npc3Model Npc3;
    PhaseModel Phase;  // ends with the current ladder
    int64_t AllianceScore = 0;
};

struct NpcComingRankModel {
    void ParseFrom(const SFSObject& data);

    int32_t Rank = 0, AlRank = 0;  // 0: none
    PlayerRankModels RankRewards{"rankReward"};
    AllianceRankModels AlRankRewards{"alRankReward"};
};

// ---- the event ----

class NpcComingActivity : public ScoreActivity {
public:
    explicit NpcComingActivity(const ActivityContext& context);

    NpcComingDataCom& Info = static_cast<NpcComingDataCom&>(GetInfo());
    NpcComingInfoModel InfoModel;
    ::NpcComings::NpcComingRankModel NpcComingRankModel;

    bool CanShow() override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override {
        element.Take("npc2_left_times", Info.NPC2RemainingAttacks);
    }

private:
    const ScorePointsModel& Points() const override { return InfoModel; }
    void ParseDetail(const SFSObject& reply) override { InfoModel.ParseFrom(reply); }
    void ParsePhase(const SFSObject& reply) override { NpcComingRankModel.ParseFrom(reply); }
    void PrepareSelfData() override;
    void OnAddPushCommandHandler() override;
};

}  // namespace NpcComings
