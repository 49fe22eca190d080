#pragma once
// What the server sends about the ladder.

#include "activities/battles/ladder/LadderBuffInfoModel.h"
#include "engine/reactive/ReactiveProperty.h"
#include "ui/items/ItemPresenterInfo.h"

namespace Ladder {

// One of the five whom he can attack.
struct LadderCityInfo : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Uid, Name, Pic, Abbr;
    int32_t Server = 0, Pos = 0, PicVer = 0, Lv = 0;  // Lv: of the main building; nobody reads Pos
    int64_t Score = 0;
    bool Destroyed = false;
};

// Only Max is used: a grade begins after the Max of the one before.
struct GradeScoreModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Take("min", Min).Take("max", Max).Take("id", Id); }

    int64_t Min = 0, Max = 0;
    int32_t Id = 0;
};

class LadderCompetitionInfoModel : public Counted {
public:
    static constexpr int32_t CityCount = 5;

    int32_t LadderRank = 0;  // his grade, from 1 on
    int64_t MaxScore = 0;    // where it ends; -1: never
    ReactiveProperty<int64_t> CurScore;
    ReactiveProperty<int32_t> LeftChallengeCount;
    std::vector<Ref<GradeScoreModel>> GradeScores;
    bool HasTroop = false;                   // he has set up his team
    int32_t SelfRank = 0, Streak = 0;        // his place among the players of his grade; Streak is shown nowhere
    int32_t LifeMaxBuy = 0, LifeHasBuy = 0;  // challenges that he may buy today, and has bought
    int64_t DayEnd = 0;                      // world seconds, until which LifeHasBuy counts
    int32_t LifeGold = 0, RefreshGold = 0, NineRewardGold = 0;
    int32_t NineRewardTimes = 0;        // boxes that he may open for nothing; below 0: none, not even for gold
    int64_t LadderCityRefreshTime = 0;  // world seconds, rounded down: in the second after it there are other cities
    RefList<LadderCityInfo> ListCityInfos;

    void ParseFrom(const SFSObject& data);
    void UpdateCitiesFromServer(const SFSObject& data);
    bool IsCitiesInfoExpired() const;
    double Progress() const;           // to the end of his grade
    std::string MaxScoreText() const;  // "/3000"
    double ProgressOfAllGrades() const;
    std::string GradeName() const { return GradeName(LadderRank); }
    std::string GradePicture() const { return GradePicture(LadderRank); }
    static std::string GradeName(int32_t grade);
    static std::string GradePicture(int32_t grade);
};

struct LadderGradeRewardRankModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Min = 0, Max = 0;
    ItemPresenterInfoList Rewards;
};

struct LadderGradeRewardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    enum State { Ahead = 0, Claimable = 1, Claimed = 2 };

    int32_t Grade = 0, Status = Ahead;
    RefList<LadderGradeRewardRankModel> Ranks;
    ItemPresenterInfoList Rewards;
};

// One of the biggest winners in the lucky draw.
struct TenLevelLotteryRankModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override {
        data.Take("r", Server).Take("as", AllianceAbbr).Take("g", Gold).Take("n", Name);
    }

    int32_t Server = 0;
    std::string AllianceAbbr, Name;
    int64_t Gold = 0;
};

}  // namespace Ladder
