/*
 * Turns the server's replies about the league into models for the view. The league's own values
 * and its list of places are read first; from them comes each listed player's coming move between
 * stages, and last the player's own row. An entry's position in the list counts as its place, so
 * the list must run from place 1 without gaps.
 */
#include "player/ranks/LeagueRankModels.h"

#include <algorithm>

#include "city/rewards/RewardItemFactory.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"

void LeagueRankPlayerModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("score", Score).Take("name", Name).Take("rank", Rank);
    data.Take("pic", Pic).Take("abbr", Abbr).Take("picVer", PicVer).Take("sid", Sid);
}

void LeagueRankCellModel::ParseFrom(const SFSObject& data) {
    if (SFSArray rewards = data.GetSFSArray("reward")) RewardList = RewardItemFactory::Parse2RewardList(rewards);
    data.Take("user_info", UserInfoModel).Take("rank", Rank);
}

void LeagueRankViewModel::ParseFrom(const SFSObject& data) {
    IsNotEmpty = true;
    data.Take("ac", Rule).Read("r", CurRank);  // without "r" he has no place, whereas the other values stay
    // The server calls the stage "section", and the section "current_stage".
    data.Take("section", CurStage).Take("current_stage", CurSection).Take("allSection", TotalSection);
    data.Take("top_rank", TopRank).Take("bottom_rank", BottomRank).Take("keep_rank", KeepRank).Take("ap", CurScore);
    // Keeps the stage within 1 to 7 if this reply names one. Otherwise the former value stays, and
    // 0 still means that no stage has been told.
    if (data.ContainsKey("section")) CurStage = std::clamp(CurStage, 1, Stages);
    data.TakeSeconds("count_down", CountDown).TakeSeconds("count_down_end", CountDownEnd);
    if (SFSArray stages = data.GetSFSArray("sr")) {
        RewardMap.Clear();
        for (const SFSObject& stage : stages.Objects())
            if (stage.ContainsKey("rank") && stage.ContainsKey("reward"))
                RewardMap.Set(stage.EnsureGetInt("rank"),
                              RewardItemFactory::Parse2RewardList(stage.GetSFSArray("reward")));
    }
    data.Take("totalRankReward", CellModelList);
    for (size_t i = 0; i < CellModelList.size(); ++i)
        if (const Ref<LeagueRankPlayerModel>& player = CellModelList[i]->UserInfoModel)
            player->StageChange = ChangeAt(static_cast<int32_t>(i) + 1);
    FindOwnPlace();
}

// In a group of 50 with TopRank 10 and BottomRank 5, places 1 to 10 give 1 and places 46 to 50
// give -1. Where both ranges overlap, moving up wins. The size is cast to a signed type because a
// BottomRank above it would otherwise wrap round to a huge number.
int32_t LeagueRankViewModel::ChangeAt(int32_t place) const {
    if (place <= TopRank && CurStage < Stages) return 1;
    return place > static_cast<int32_t>(CellModelList.size()) - BottomRank && CurStage > 1 ? -1 : 0;
}

// Finds his row in the list, or makes one from his own data.
void LeagueRankViewModel::FindOwnPlace() {
    const bool isListed = CurRank > 0 && CurRank <= static_cast<int32_t>(CellModelList.size());
    if (isListed && CellModelList[CurRank - 1]->IsHeld()) {
        SelfLeagueRankInfo = CellModelList[CurRank - 1];
        return;
    }
    const CurrentPlayerModel& me = Me();
    const auto player = Make<LeagueRankPlayerModel>();
    player->Uid = me.Uid;
    player->Name = me.Name.Value();
    player->Pic = me.Pic;
    player->PicVer = me.PicVer.Value();
    player->Sid = User().SelfServerId;
    player->Rank = CurRank;
    if (CurRank > 0) {
        player->Score = CurScore;
        player->StageChange = ChangeAt(CurRank);
    }
    // A new cell each time: the old one may be a row of the list, which must not be overwritten.
    SelfLeagueRankInfo = Make<LeagueRankCellModel>();
    SelfLeagueRankInfo->Rank = CurRank;
    SelfLeagueRankInfo->UserInfoModel = player;
    // Nobody holds the listed row at his place, yet its rewards are shown as his.
    if (isListed) SelfLeagueRankInfo->RewardList = CellModelList[CurRank - 1]->RewardList;
}
