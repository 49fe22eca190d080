#pragma once
// The data of rankings. Events with their own rankings fill the same models, and so can use the same views.

#include "net/data/SFSObject.h"
#include "player/ranks/RankTypes.h"
#include "ui/items/ItemPresenterInfo.h"

// A player or an alliance in a ranking.
struct RankingInfoModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;  // missing keys leave their values unchanged
    EnumRankForWho RankForWho() const { return RankAttrHelper::ForWho(RankType); }
    EnumRankInWhen RankInWhen() const { return RankAttrHelper::InWhen(RankType); }
    EnumRankScope RankScope() const { return RankAttrHelper::Scope(RankType); }
    bool IsAlliance() const { return RankForWho() == EnumRankForWho::Alliance; }
    bool IsGlobal() const { return RankScope() == EnumRankScope::AllServer; }
    bool IsAllianceInternal() const;                  // among the members of the player's alliance
    std::string ServerPrefix() const;                 // K12-; empty in a ranking of one server
    std::string ScoreText(const char* format) const;  // a city's level has a form of its own

    EnumRankType RankType{};
    int32_t Ranking = 0;  // from 1
    double Score = 0;
    std::string Uid, Name, Pic, Abbr;
    int32_t PicVer = 0, ServerId = -1;
    std::string AllianceId, AllianceName, Leader, AllianceIcon;
    ItemPresenterInfoList Rewards;  // of this place
};

// One whole ranking.
struct RankListModel : Counted {
    EnumRankForWho RankForWho() const { return RankAttrHelper::ForWho(RankType); }
    bool IsAlliance() const { return RankForWho() == EnumRankForWho::Alliance; }

    EnumRankType RankType{};
    RefList<RankingInfoModel> RankingList;
    int64_t MyRanking = 0, MyValue = 0;  // 0: he has none; only tests read MyValue
};
