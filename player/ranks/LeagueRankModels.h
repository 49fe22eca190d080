#pragma once
// The league: a season in which players move between seven stages, by their places in a group.

#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

struct LeagueRankPlayerModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Uid;  // empty: nobody holds the place
    std::string Name, Pic, Abbr;
    int32_t Rank = 0, PicVer = 0, Sid = 0;
    int64_t Score = 0;
    int32_t StageChange = 0;  // 1: moves up, -1: down
};

struct LeagueRankCellModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsHeld() const { return UserInfoModel && !UserInfoModel->Uid.empty(); }

    int32_t Rank = 0;
    ItemPresenterInfoList RewardList;
    Ref<LeagueRankPlayerModel> UserInfoModel;
};

struct LeagueRankViewModel : ISFSModel {
    static constexpr int32_t Stages = 7;

    void ParseFrom(const SFSObject& data) override;

    bool IsNotEmpty = false;                   // the server has told of it
    std::string Rule;                          // "id:value:divisor|..."
    int32_t CurRank = 0, CurStage = 0;         // his place, and his stage
    int32_t CurSection = 0, TotalSection = 0;  // which part of the season runs, and how many it has
    int32_t TopRank = 0, BottomRank = 0;       // how many players move up and down
    int32_t KeepRank = 0;                      // the stage from which on nobody moves down at once
    int64_t CurScore = 0;
    int32_t CountDown = 0, CountDownEnd = 0;               // world seconds: the closing phase begins, and ends
    OrderedMap<int32_t, ItemPresenterInfoList> RewardMap;  // by stage
    RefList<LeagueRankCellModel> CellModelList;
    Ref<LeagueRankCellModel> SelfLeagueRankInfo = Make<LeagueRankCellModel>();

private:
    int32_t ChangeAt(int32_t place) const;  // from 1
    void FindOwnPlace();
};
