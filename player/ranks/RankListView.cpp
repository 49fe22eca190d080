/*
 * Shows one ranking, from the request to the rows. SetRankType asks the data provider for it, and
 * the reply goes to ShowRanking, which hands it to a RankListTableView, or, for the personal daily
 * kinds, to ShowRewards, which lists the places with their rewards. RankListTableView stands on
 * its own and keeps the last ranking it was given, because its text for the own place and its tip
 * are derived from it. Apart from that reply, ShowIntroduceNode presents the chat frame of a
 * monthly ranking with a countdown, and may run again once the leaders have brought the end of the
 * month.
 */
#include "player/ranks/RankListView.h"

#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/core/AllianceSystem.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/KingdomTables.h"
#include "engine/math/Round.h"
#include "player/models/PlayerModel.h"
#include "player/ranks/RankListTableView.h"
#include "player/ranks/RankSystem.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

class RankListCell : public UIItem {
public:
    // Switches the optional parts explicitly on or off, so nothing of an entry bound earlier stays
    // visible in the row.
    void Binding(const Ref<RankingInfoModel>& entry) {
        mEntry = entry;
        const int32_t place = entry->Ranking;
        // Place 2 turns on mMedals[1] alone and hides the number; place 4 turns all three medals
        // off and shows the number.
        for (int32_t i = 0; i < medalCount; ++i) mMedals[i]->SetActive(place == i + 1);
        mPlacePart->SetActive(place > medalCount);
        mPlace->SetText(std::to_string(place));

        const bool isAlliance = entry->IsAlliance();
        // In a ranking of alliances the uid is compared with the alliance's id. Without the test
        // for empty, an entry that has no uid would match an own id that is empty, too.
        mOwnMark->SetActive(!entry->Uid.empty() && entry->Uid == (isAlliance ? Me().AllianceId.Value() : Me().Uid));
        mPlayerHead->SetActive(!isAlliance);
        mAllianceIcon->SetActive(isAlliance);
        mLeaderName->SetActive(isAlliance);
        // AsTyped wraps the name alone; the server's prefix is the program's own text and stays
        // outside.
        mName->SetText(entry->ServerPrefix() + AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(
                                                   entry->Abbr, isAlliance ? entry->AllianceName : entry->Name)));
        mScore->SetText(entry->ScoreText("{0:#,##0.#}"));
        // A player's row ends here. The leader and the flag below belong to parts that were just
        // hidden for him.
        if (!isAlliance) return mPlayerHead->SetPlayerInfo(entry->Uid, entry->PicVer);
        mLeaderName->SetText(Lang::GetString(Lang::LeaderBefore) + AsTyped(entry->Leader));
        mAllianceIcon->SetSprite(SpriteCollectionManager::GetSprite(AllianceModel::FlagOrGrey(entry->AllianceIcon)));
    }

private:
    static constexpr int32_t medalCount = 3;  // for the first places

    void OnBind(Binder& node) override {
        node("mOwnMark", mOwnMark)("Place/mSprRank{0}", mMedals, medalCount);
        node("Place/mSprRank4", mPlacePart)("Place/mSprRank4/mLblRankNum", mPlace);
        node("Head/PlayerHead", mPlayerHead)("Head/mSprAllianceIcon", mAllianceIcon);
        node("Texts/mLblName", mName)("Texts/mLblLeaderName", mLeaderName)("mLblPoint", mScore);
        node("", &RankListCell::OnClick);
    }

    void OnClick() {
        // Asked first, so that the activity rankings within the player's alliance open its
        // management for this uid, whichever of the other two branches their kind would match.
        if (mEntry->IsAllianceInternal())
            Systems().Alliance()->ShowAllianceManagerFunView(mEntry->Uid);
        else if (mEntry->IsAlliance())
            Systems().Rank()->ShowAllianceDetailViewByUid(*mEntry);
        else
            Systems().Rank()->ShowPlayerInfoBtnView(*mEntry);
    }

    // Kept for OnClick, which comes long after Binding.
    Ref<RankingInfoModel> mEntry;
    std::vector<Ref<Node>> mMedals;
    Ref<Node> mOwnMark, mPlacePart;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mAllianceIcon;
    Ref<StyledText> mPlace, mName, mLeaderName, mScore;
};

// Tests a range of enum values, so a kind inserted between these two bounds also counts as
// personal and daily, and SetRankType then shows it with rewards.
bool IsPersonalDailyRanking(EnumRankType type) {
    return type >= EnumRankType::TDKillArmyRank && type <= EnumRankType::PowerDailyRank;
}

// Of five entries, a limit of 3 gives the first three; -1, 0, 5 and 9 give all five. The second
// test also keeps the end of the range inside the list.
RefList<RankingInfoModel> FirstOf(const RefList<RankingInfoModel>& entries, int32_t limit) {
    if (limit < 1 || static_cast<size_t>(limit) >= entries.size()) return entries;
    return {entries.begin(), entries.begin() + limit};
}

// Converts an entry into the row by which the rankings of events show the reward of a place.
Ref<PlayerRankRewardModel> AsRewardRow(const RankingInfoModel& entry) {
    const auto row = Make<PlayerRankRewardModel>();
    row->Rank = entry.Ranking;
    row->Rewards = entry.Rewards;
    // Must exist before the next line, which takes a reference into it; filling holder fills the
    // row.
    row->RankRewardModel = Make<RankRewardModel>();
    UserInfoModel& holder = row->RankRewardModel->UserInfo;
    holder.Uid = entry.Uid;
    holder.Name = entry.Name;
    holder.Abbr = entry.Abbr;
    holder.Sid = entry.ServerId;
    holder.PicVer = entry.PicVer;
    holder.Score = Truncate64(entry.Score);
    holder.IsSelf = !entry.Uid.empty() && entry.Uid == Me().Uid;
    return row;
}

}  // namespace

// ---- the rows, which other windows show, too ----

void RankListTableView::OnBind(Binder& node) {
    node("mNodeTitle/mLblRankText", mOwnPlace)("mNodeTitle/mBtnTip", mTipButton, &RankListTableView::OnClickTip);
    node("mInfoList", mTable)("mInfoList/mNobody", mNobody);
}

// Takes a new ranking, or the same object again after it has grown. It must not be null, and it
// has to be stored before OwnPlace is called, which reads mRanking.
void RankListTableView::SetRankData(const Ref<RankListModel>& ranking) {
    // Has to be compared before mRanking is overwritten. A freshly loaded model of the same kind
    // is another object, and so scrolls back to the top.
    const bool isLonger = mRanking == ranking;  // by the next page of the same one
    mRanking = ranking;
    mOwnPlace->SetText(OwnPlace());
    mTipButton->SetActive(ranking->RankType != EnumRankType::ActivePlayerRank);  // its event explains it
    ShowRows<RankListCell>(mTable, FirstOf(ranking->RankingList, ShowLimited));
    // Asking the whole list is enough: FirstOf leaves at least one row of a list that has any.
    mNobody->SetActive(ranking->RankingList.empty());
    if (!isLonger) mTable->ResetScroll();
}

// The order of the cases matters: a player without an alliance can't have a place among alliances,
// so that comes before any number. Outside the ladder, a place below 1 becomes the text for no
// rank.
std::string RankListTableView::OwnPlace() const {
    const int64_t place = mRanking->MyRanking;
    if (mRanking->IsAlliance() && !Me().IsInAlliance()) return Lang::GetString(Lang::JoinAnAlliance);
    // The group is part of the text's key: a current ladder rank of 2 looks up ladder_rank_name2.
    if (mRanking->RankType == EnumRankType::LadderRankList) {
        const std::string group = Format("ladder_rank_name{0}", RankDataProvider::CurrentLadderRank());
        // "Your place: {0}"
        return Lang::GetString(108104, Lang::GetString(group) + " " + std::to_string(place));
    }
    // "Your place: {0}"
    return Lang::GetString(108104, place > 0 ? std::to_string(place) : Lang::GetString("no_rank"));
}

// Until the first SetRankData there is no ranking to explain, so a tap does nothing.
void RankListTableView::OnClickTip() {
    if (!mRanking) return;
    // A kind that isn't found falls back to the general text.
    const RankKind* kind = RankAttrHelper::Find(mRanking->RankType);
    std::string help = Lang::GetString(kind ? kind->HelpText : "108106");  // "Tap a row to see who it is."
    if (mRanking->RankType == EnumRankType::RebellionRank)
        help += "\n" + Lang::GetString("schedule_rank") + "\n" + Lang::GetString("rebellion_crusade_rank");
    GameHelpSpec::ShowHelpTips(help);
}

// ---- the window ----

void RankListView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

void RankListView::OnBind(Binder& node) {
    // A tap on the view's own node closes the introduction.
    node("", &RankListView::HideIntroduceNode);
    // The same node is bound twice: as a plain node to hide it while no ranking is there, and as
    // the view that fills it.
    node("mInfoList", mRanksPart)("mInfoList", mRanks)("mRewardList", mRewardedPlaces);
    node("mIntroduceNode", mIntroductionPart);
    node("mIntroduceNode/mChatFrame", mChatFrame)("mIntroduceNode/mChatFrame/mChatFrameIcon", mChatFrameIcon);
    node("mIntroduceNode/mChatFrame/mIntroduceLabel", mIntroduction);
    node("mIntroduceNode/mResetTimeLabel", mTimeToReset);
}

// Sets up what is known before the reply. Without a config entry the title is just the general
// word, and the empty frame keeps the introduction hidden.
void RankListView::SetRankType(EnumRankType rankType) {
    const auto config = Ranking_ListConfig::GetDataById(static_cast<int32_t>(rankType));
    const std::string name = config ? Lang::GetString(config->Name) + "  " : "";
    ActionProvider->SetTitle(name + Lang::GetString(Lang::Ranking));

    const bool hasRewards = IsPersonalDailyRanking(rankType);
    // Hidden until ShowRanking has data, since it also holds the own place and the label for an
    // empty list.
    mRanksPart->SetActive(false);
    mRewardedPlaces->SetActive(hasRewards);
    // A kind without a command of its own gets no reply, so neither callback runs for it.
    Systems().Rank()->DataProvider->RequestDetailRanking(
        rankType, {this, hasRewards ? &RankListView::ShowRewards : &RankListView::ShowRanking});
    const std::string frame = config ? std::string(config->Frame) : "";
    ShowIntroduceNode(rankType, frame);
    // The rest is a second try for a monthly ranking whose introduction couldn't be shown yet.
    if (RankAttrHelper::InWhen(rankType) != EnumRankInWhen::Monthly || mIntroductionPart->IsActive()) return;
    // When the month ends comes with the leaders, whom nobody has asked for yet if he comes from a decoration's page.
    const auto onLeaders = [this, rankType, frame](const RefList<RankingInfoModel>&) {
        ShowIntroduceNode(rankType, frame);
    };
    // The list itself is ignored; what counts is that storing the leaders also sets MonthEndTime.
    // If they are recent enough, the callback runs at once and nothing is requested.
    Systems().Rank()->DataProvider->GetHotMonthlyTopDataList({this, onLeaders});
}

void RankListView::ShowRanking(const Ref<RankListModel>& ranking) {
    mRanksPart->SetActive(true);
    // Passed on before SetRankData, which cuts the rows by it.
    mRanks->ShowLimited = ShowLimited;
    mRanks->SetRankData(ranking);
}

void RankListView::ShowRewards(const Ref<RankListModel>& ranking) {
    ShowRows<ActivityRankRewardPlayerItem>(mRewardedPlaces, FirstOf(ranking->RankingList, ShowLimited),
                                           [](ActivityRankRewardPlayerItem& row, const Ref<RankingInfoModel>& entry) {
                                               row.Binding(AsRewardRow(*entry));
                                               row.SetLook({});
                                           });
}

// The best players of a month get a frame for their chat messages.
void RankListView::ShowIntroduceNode(EnumRankType rankType, const std::string& frame) {
    const int64_t end = Systems().Rank()->DataProvider->MonthEndTime;
    // The end is in seconds, like the clock: with an end of 1000 the part is shown at 999 and no
    // longer at 1000.
    const bool isShown = RankAttrHelper::InWhen(rankType) == EnumRankInWhen::Monthly && !frame.empty() &&
                         TimeHelper::GetWorldTimestampInSec() < end;
    mIntroductionPart->SetActive(isShown);
    if (!isShown) return;
    mTimeToReset->Pattern = Lang::Labelled(Lang::GetString("rank_reset_time"), "{0}");
    // When the time is up the part closes itself, as the condition above would no longer hold.
    mTimeToReset->Until(end, {this, &RankListView::HideIntroduceNode});
    if (frame == "bg_left_1001") mIntroduction->SetStyle(TextStyleEnum::KEL_White_G2_Normal_);  // it is blue
    mChatFrame->SetSprite(SpriteCollectionManager::GetSprite(frame));
    const std::string icon = RankSystem::GetChatFrameIcon(frame);
    // Not each frame has an icon; the part is hidden then, and no sprite is looked up by an empty
    // name.
    mChatFrameIcon->SetActive(!icon.empty());
    if (!icon.empty()) mChatFrameIcon->SetSprite(SpriteCollectionManager::GetSprite(icon));
}
