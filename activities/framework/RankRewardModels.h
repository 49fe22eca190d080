#pragma once
// The rows of events' rankings, and the rewards for ranks and scores.

#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

// The most rows that are made for a range of ranks, whatever the server says.
constexpr int32_t MostRanksOfARange = 5000;

// Scores come as numbers of any type; anything else leaves `score` as it is.
void TakeScore(const SFSObject& data, std::string_view key, int64_t& score);

// A player in a ranking.
struct UserInfoModel {
    void ParseFrom(const SFSObject& data);
    void InitSelf(int64_t score);  // keeps his power, which only the server tells

    int64_t Score = 0, BScore = 0, Power = 0;  // nobody reads BScore
    std::string Uid, Name, Pic, Abbr;
    int32_t PicVer = 0, Sid = 0;  // Sid: his server
    int32_t PointId = 0;          // where his city stands; 0: not known
    std::string ServerTotemIcon;
    bool IsSelf = false;
};

// An alliance in a ranking.
struct AinfoModel {
    void ParseFrom(const SFSObject& data);
    void InitSelf(int64_t score);

    std::string Uid;
    int64_t Score = 0;
    std::string Name, Icon, Abbr;
    bool IsSelf = false;
};

// ---- who stands where; I counts from 0 ----

struct RankRewardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    UserInfoModel UserInfo;
    int32_t I = 0;
};

struct AlRankRewardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    AinfoModel Ainfo;
    int32_t I = 0;
};

// ---- what a rank brings, and who holds it ----

struct PlayerRankRewardModel : ISFSModel {
    static Ref<PlayerRankRewardModel> OfSelf(int64_t score);  // without a rank so far
    void ParseFrom(const SFSObject& data) override;
    const UserInfoModel* Holder() const { return RankRewardModel ? &RankRewardModel->UserInfo : nullptr; }

    ItemPresenterInfoList Rewards;
    int32_t Rank = 0;                        // 0: none
    Ref<::RankRewardModel> RankRewardModel;  // none: nobody holds it
    int32_t RankMinScore = 0;                // needed for it
    int32_t RankMin = 0, RankMax = 0;        // of a range
    int32_t BoxStage = 0;                    // which picture its box has
    std::string CustomTxt;                   // in place of name and score
    bool HideUserHead = false;
};

struct AllianceRankRewardModel : ISFSModel {
    static Ref<AllianceRankRewardModel> OfSelf(int64_t score);
    void ParseFrom(const SFSObject& data) override;
    const AinfoModel* Holder() const { return AlRankRewardModel ? &AlRankRewardModel->Ainfo : nullptr; }

    ItemPresenterInfoList Rewards;
    int32_t Rank = 0;
    Ref<::AlRankRewardModel> AlRankRewardModel;
};

// A stage of a score.
struct RewardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    ItemPresenterInfoList Rewards;
    std::string Score;  // needed for it
};
int32_t MaxScoreOf(const RefList<RewardModel>& stages);  // that the last stage needs; 0 without stages
