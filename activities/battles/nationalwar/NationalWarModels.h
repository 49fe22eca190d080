#pragma once
// What the server sends about the national war.

#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"

namespace NationalWar {

// A server's bonus while it fights.
struct BattleBuff : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t ServerId = 0;
    int32_t Num = 0;  // flags that it holds
    std::string ServerName;
    float Value = 0;  // percent
};

struct NationalWarScoreModel {
    struct ScoreModel : ISFSModel {  // a way to earn points
        void ParseFrom(const SFSObject& data) override;

        int32_t Type = 0, Score = 0;  // nobody reads the type
        std::string Desc;
    };
    void ParseFrom(const SFSObject& data);

    int32_t MaxScore() const { return MaxScoreOf(Rewards); }

    RefList<RewardModel> Rewards;  // the stages
    int32_t CurScore = 0;
    RefList<ScoreModel> ScoreModels;
};

struct NationalWarRankModel {
    void ParsePlayers(const SFSObject& data);
    void ParseCountries(const SFSObject& data);

    Ref<PlayerRankRewardModel> SelfModel = Make<PlayerRankRewardModel>();
    ReactiveCollection<Ref<PlayerRankRewardModel>> FinalPlayerRewards;
};

struct NationalWarScheduleModel {
    struct CellModel : ISFSModel {
        void ParseFrom(const SFSObject& data) override;

        int32_t Round = 0, ServerId = 0;
        std::string ServerName;
        int64_t StartTime = 0;                                 // world seconds
        enum { NotFought = -1, Lost = 0, Won = 1, Draw = 2 };  // of Result
        int32_t Result = NotFought;
    };
    void ParseFrom(const SFSObject& data) { data.Take("f_i", ScheduleCellModels); }

    RefList<CellModel> ScheduleCellModels;
};

struct NationalWarModel {
    // In Start a battle is under way and he can join it, in Battle he is there.
    enum ActivityStatus { Ready = 0, Start = 1, Battle = 2, End = 3 };
    void ParseFrom(const SFSObject& data);  // the key that `data` has decides the state

    ActivityStatus Status = Ready;
    int32_t ServerId = 0;  // the other server; once all is over, the winner
    std::string ServerName;
    int64_t NextStartTime = 0;                   // world seconds
    int32_t HasPlayerNum = 0, MaxPlayerNum = 0;  // in the battle
    RefList<BattleBuff> BattleBuffs;

    NationalWarScoreModel ScoreModel;
    NationalWarRankModel PlayerRankModel, CountryRankModel;
    NationalWarScheduleModel ScheduleModel;
};

}  // namespace NationalWar
