#pragma once
// What the server sends about the battle league.

#include "activities/framework/RankRewardModels.h"
#include "activities/framework/views/ActivityRewardItem.h"
#include "player/ranks/RankModels.h"

namespace BattleLeagues {

enum class EnumActivityBattleLeagueStage { UnDefine = 0, SignIn, Match, Battle, Idle };

// A fight of his alliance, or a place in the league's ranking.
struct ActivityBattleLeagueAllianceRankModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    Ref<AllianceRankRewardModel> ToRow() const;

    std::string AllianceUid, AllianceName, AllianceAbbr, AllianceIcon;  // of a fight: the opponent
    int32_t AllianceServer = 0;
    int32_t WinCount = 0, BattleCount = 0;  // no page shows the second
    int32_t Rank = 0;                       // below 0: it has none
    int32_t BattleTime = 0;                 // world seconds
    bool Win = false;
    ItemPresenterInfoList Rwd;
};

struct ActivityBattleLeagueTaskModel : ISFSModel, IActivityRewardItemDataAdapter {
    void ParseFrom(const SFSObject& data) override;
    bool CanReceive() const { return IsAchivement && !Received && Progress >= Target; }

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override { return std::to_string(Target); }
    std::string AdapterProgressValue() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return Rwd; }

    int32_t Id = 0;
    std::string LangId;  // of what it asks for
    int64_t Progress = 0, Target = 0;
    ItemPresenterInfoList Rwd;
    bool Received = false;
    bool IsAchivement = false;  // the rewards of other tasks come by themselves
};

}  // namespace BattleLeagues
