/*
 * Shows a ranking of players with his own row below. AskRanks sends a command, and OnRanks parses
 * its reply and passes it to ShowView, which can also be called directly. Each row is filled in
 * two steps, Binding and then SetLook, because SetLook formats the score that Binding has kept.
 * Dragging the list to its end runs the pull action once, until ShowView allows it again.
 */
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"

#include "activities/common/ranks/RTSActivityBossRankData.h"
#include "app/specs/ResourceSpec.h"
#include "net/Command.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSpec.h"

// ---- the row ----

namespace {

// What a row says that has no holder's name.
std::string TextWithoutHolder(const PlayerRankRewardModel& rank) {
    // The first that applies wins: the rank's own text, then the one for a rank without a least
    // score, and else the score to reach, such as 5000.
    if (!rank.CustomTxt.empty()) return rank.CustomTxt;
    if (rank.RankMinScore == 0) return Lang::GetString("Noonerank");
    return Lang::GetString("Noonerank1", rank.RankMinScore);  // "{0:N0} {0:point|points} or more"
}

}  // namespace

void ActivityRankRewardPlayerItem::OnBind(Binder& node) {
    node("RewardItemCommon", mCommon);
    node("PlayerHead", mHead);
    node("Totem", mTotem);
}

void ActivityRankRewardPlayerItem::Binding(const Ref<PlayerRankRewardModel>& data) {
    // Used for a rank without a holder, so that `user` can refer to a model in either case without
    // a copy.
    static const UserInfoModel nobody;
    const UserInfoModel& user = data->RankRewardModel ? data->RankRewardModel->UserInfo : nobody;
    const bool isHeld = !user.Uid.empty(), hasTotem = !user.ServerTotemIcon.empty();
    // Kept for SetLook, which runs later and isn't given the model.
    mScore = user.Score;
    mCommon->SetRewards(data->Rewards);
    mCommon->SetRank(data->Rank);
    mCommon->SetBgImage(user.IsSelf);
    mCommon->GoToPoint(user.PointId);

    // A custom text takes the place of a holder's name, too: the name is emptied, as the text set
    // below is seen only then.
    if (isHeld && data->CustomTxt.empty())
        mCommon->SetName(WorldMapSpec::GetFormattedPlayerNameFlat(user.Abbr, user.Name, user.Sid),
                         ResourcePresentSpec::GetFormattedResourceString(user.Score));
    else
        mCommon->SetName("", "");
    mCommon->SetNoPlayerText(TextWithoutHolder(*data));

    // The National War ranks kingdoms. They come as players with a totem, which replaces the head.
    mHead->SetActive(isHeld && !data->HideUserHead && !hasTotem);
    if (isHeld) mHead->SetPlayerInfo(user.Uid, user.PicVer);
    mTotem->SetActive(hasTotem);
    if (hasTotem) mTotem->SetHotImageId(user.ServerTotemIcon);
}

void ActivityRankRewardPlayerItem::SetLook(const ActivityRankRowLook& look) {
    if (!look.CellScoreTitle.empty()) mCommon->SetScoreTitle(look.CellScoreTitle);
    mCommon->SetScoreIconVisible(look.IsShowScoreIcon);
    mCommon->SetGoToVisible(look.IsGotoVisible);
    if (!look.ScorePicName.empty()) mCommon->SetScorePicName(look.ScorePicName);
    // Both sides have to be above 0, else the picture would vanish; an unset scale leaves it as it
    // is.
    if (look.ScorePicScale.x > 0 && look.ScorePicScale.y > 0) mCommon->SetScorePicScale(look.ScorePicScale);
    if (look.CellScoreDesc.empty()) return;
    // A score of 0 or less takes its own text, if there is one. Otherwise "{0} waves" with a score
    // of 12 becomes "12 waves", or has whatever ScoreHandle makes of the 12.
    if (mScore <= 0 && !look.CellScoreDesc_zero.empty()) return mCommon->SetScoreDesc(look.CellScoreDesc_zero);
    mCommon->SetScoreDesc(
        Format(look.CellScoreDesc, look.ScoreHandle ? look.ScoreHandle(mScore) : std::to_string(mScore)));
}

void ActivityRankRewardPlayerItem::SetPlayerInfoVisible(bool visible) {
    mCommon->SetInfoRectVisible(visible);
    mHead->SetActive(visible);
}

// ---- the list ----

void ActivityRankRewardPlayerView::OnBind(Binder& node) {
    ActivityRankRewardView::OnBind(node);
    node("SelfRect", mSelfItem);
}

void ActivityRankRewardPlayerView::OnInitializeComponent() {
    mTable->onTableViewEndDrag.AddListener({this, &ActivityRankRewardPlayerView::OnEndDrag});
}

void ActivityRankRewardPlayerView::AskRanks(Command request) {
    request.Send({this, &ActivityRankRewardPlayerView::OnRanks});
}

void ActivityRankRewardPlayerView::OnRanks(const SFSObject& reply) {
    RTSActivityBossRankData ranks;
    ranks.ParseFrom(reply);
    // Passes Look's own fields, because ShowView writes its arguments into Look and its defaults
    // would replace what was set there before the request.
    ShowView(ranks.SelfModel, ranks.FinalPlayerRewards, Look.CellScoreTitle, Look.IsShowScoreIcon, Look.IsGotoVisible);
}

void ActivityRankRewardPlayerView::ShowView(const Ref<PlayerRankRewardModel>& ownRow, const Ranks& ranks,
                                            const std::string& titleName, bool iconVisible, bool isGotoVisible) {
    Look.CellScoreTitle = titleName;
    Look.IsShowScoreIcon = iconVisible;
    Look.IsGotoVisible = isGotoVisible;
    // Reads Look through `this` at each call, so a row that is filled later gets the look of that
    // moment.
    auto bind = [this](ActivityRankRewardPlayerItem& row, const Ref<PlayerRankRewardModel>& rank) {
        row.Binding(rank);
        row.SetLook(Look);
    };
    ShowRows<ActivityRankRewardPlayerItem>(mTable, ranks, bind);
    mSelfItem->SetActive(ownRow != nullptr);
    if (ownRow) bind(*mSelfItem, ownRow);
    mHasAskedForMore = false;
    mTable->StopMovement();  // else a flung list runs on over the new rows
}

void ActivityRankRewardPlayerView::OnEndDrag() {
    if (!mPullAction || mHasAskedForMore || !mTable->IsContentBottom(0)) return;
    // Set before the call: if the action shows new ranks at once, ShowView clears the flag, and
    // setting it afterwards would block the next pull.
    mHasAskedForMore = true;
    mPullAction();
}
