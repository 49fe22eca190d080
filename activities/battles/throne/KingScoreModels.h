#pragma once
// What the server sends about the three events around the throne. A reply changes only the fields that it contains.

#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"

namespace Throne {

// Which event: "Throne War", "Kill Event" or "Kingdom Raid".
enum class EnumThroneType { None = 0, Normal = 1, OneKill = 2, MoreKill = 3 };
// How the kingdoms fight: each for itself, in two teams, or one against one. Our game server only has teams.
enum class EnumThroneGroupType : int32_t { Null = 0, FreeMode = 1, GroupingMode = 4, OneVsOne = 6 };

// One for each of the three events.
template <class MODEL>
struct ForEachEvent {
    void ParseEvents(const SFSObject& data) {
        data.Take("normal", Normal).Take("kill", Kill).Take("crosskill", Crosskill);
    }
    MODEL& Of(EnumThroneType type) {
        if (type == EnumThroneType::MoreKill) return Crosskill;
        return type == EnumThroneType::OneKill ? Kill : Normal;
    }

    MODEL Normal, Kill, Crosskill;
};

// ---- schedules, ladders and servers ----

struct ActivityModel {
    void ParseFrom(const SFSObject& data);
    bool IsOpen() const;
    bool IsReady() const { return !IsOpen(); }  // it hasn't begun, or is over
    int32_t MaxScore() const { return MaxScoreOf(Rewards); }
    int32_t AlMaxScroe() const { return MaxScoreOf(AlRewards); }

    RefList<RewardModel> Rewards, AlRewards;            // the stages of a player, and of an alliance
    int64_t ReadyTime = 0, BeginTime = 0, EndTime = 0;  // world seconds
    int32_t Id = 0;
    int32_t CurPhase = 0, MaxPhase = 0;  // from 0
    std::string Event;                   // what earns points
};

struct ServersModel {
    void ParseFrom(const SFSObject& data) { data.Take("s", S).Take("name", Name).Take("id", Id).Take("team", Team); }

    int64_t S = 0;  // its score
    std::string Name;
    int32_t Id = 0, Team = 0;
};

struct ActivityThroneModel : ForEachEvent<ActivityModel> {
    void ParseFrom(const SFSObject& data);
    const ServersModel* FindServer(int32_t serverId) const;
    static int32_t SelfServer();  // his home, also while he stays on another
    int32_t SelfTeam() const;     // -1: it takes no part

    std::vector<ServersModel> Servers;
    std::string Buffs;  // statuses that the winning kingdoms get: "1;2"
    EnumThroneGroupType GroupType = EnumThroneGroupType::Null;
};

// ---- scores ----

struct ActivityInfoModel {
    void ParseFrom(const SFSObject& data);

    int64_t Score = 0, Alscore = 0;            // on the ladders
    int64_t TotalScore = 0, AlTotalScore = 0;  // in the rankings
    int32_t UserLevel = 0;                     // nobody reads this and the next
    std::string Event;
};

struct ActivityThroneInfoModel : ForEachEvent<ActivityInfoModel> {
    void ParseFrom(const SFSObject& data) { ParseEvents(data); }
};

// ---- ranks. Who holds them and what they bring come apart, and are joined here ----

// One ranking for all three events: our game server sends that of the one that runs, or else of the next.
struct ActivityThroneRankModel {
    void ParseFrom(const SFSObject& data);
    // If the ranking lists him, his place there is used, not `rank`.
    void ResetSelfModel(int64_t rank, int64_t score);
    void ResetAlSelfModel(int64_t rank, int64_t score);

    int32_t Rank = 0, AlRank = 0;  // not above 0: none
    RefList<RankRewardModel> RankRewards;
    RefList<AlRankRewardModel> AlRankRewards;
    RefList<PlayerRankRewardModel> ArcadeFinalRankRewards;  // by ranges
    ReactiveCollection<Ref<PlayerRankRewardModel>> FinalRankRewards;
    ReactiveCollection<Ref<AllianceRankRewardModel>> FinalAlRewards;
    Ref<PlayerRankRewardModel> SelfModel;
    Ref<AllianceRankRewardModel> SelfSAllianceModel;
};

// ---- groups of servers ----

struct GrModel {
    void ParseFrom(const SFSObject& data) { data.Take("r", R).Take("s", S).Take("sid", Sid); }

    int32_t R = 0;    // the server's place in its group, from 0
    int64_t S = 0;    // its score
    int32_t Sid = 0;  // the server's id
};

struct KingScoreRankModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t R = 0;             // the group's place; 0: none
    int64_t S = 0;             // its score
    int32_t Id = 0;            // from 0
    std::vector<GrModel> Grs;  // its servers
    ItemPresenterInfoList Rewards;
    bool IsOpen = false;
};

struct ActivityKingScoreAllGroupModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Take("a", As).Take("mr", Mr).Take("ms", Ms).Take("mg", Mg); }

    std::vector<Ref<KingScoreRankModel>> As;  // the groups
    int64_t Mr = 0, Ms = 0;                   // place and score of the player's own group
    int32_t Mg = 0;                           // its id
};

// Where each server is defended.
struct CrossDefendServerModel {
    struct AModel {
        void ParseFrom(const SFSObject& data) { data.Take("id", Id).Take("point", Point).Take("sid", Sid); }

        int32_t Id = 0, Sid = 0;  // `Sid` is the kingdom. Nothing reads `Id`; our game server sends the same for both
        int64_t Point = 0;
    };

    void ParseFrom(const SFSObject& data) { data.Take("a", As); }

    std::vector<AModel> As;
};

}  // namespace Throne
