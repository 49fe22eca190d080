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
    void Binding(const Ref<RankingInfoModel>& entry) {
        mRankModel = entry;
        const int32_t place = entry->Ranking;
        for (int32_t i = 0; i < 3; ++i) mMedals[i]->SetActive(place == i + 1);
        mSprRank4->SetActive(place > 3);
        mLblRankNum->SetText(std::to_string(place));

        const bool isAlliance = entry->IsAlliance();
        mPlayerHead->SetActive(!isAlliance);
        mSprAllianceIcon->SetActive(isAlliance);
        mLblLeaderName->SetActive(isAlliance);
        mLblName->SetText(entry->ServerPrefix() + AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(
                                                      entry->Abbr, isAlliance ? entry->AllianceName : entry->Name)));
        mLblPoint->SetText(entry->ScoreText("{0:#,##0.#}"));
        if (!isAlliance) return mPlayerHead->SetPlayerInfo(entry->Uid, entry->PicVer);
        mLblLeaderName->SetText(Lang::GetString(Lang::LeaderBefore) + AsTyped(entry->Leader));
        mSprAllianceIcon->SetSprite(SpriteCollectionManager::GetSprite(AllianceModel::FlagOrGrey(entry->AllianceIcon)));
    }

private:
    void OnBind(Binder& node) override {
        node("Place/mSprRank{0}", mMedals, 3)("Place/mSprRank4", mSprRank4)("Place/mSprRank4/mLblRankNum", mLblRankNum);
        node("Head/PlayerHead", mPlayerHead)("Head/mSprAllianceIcon", mSprAllianceIcon);
        node("Texts/mLblName", mLblName)("Texts/mLblLeaderName", mLblLeaderName)("mLblPoint", mLblPoint);
        node("", &RankListCell::OnClick);
    }

    void OnClick() {
        if (mRankModel->IsAllianceInternal())
            Systems().Alliance()->ShowAllianceManagerFunView(mRankModel->Uid);
        else if (mRankModel->IsAlliance())
            Systems().Rank()->ShowAllianceDetailViewByUid(*mRankModel);
        else
            Systems().Rank()->ShowPlayerInfoBtnView(*mRankModel);
    }

    Ref<RankingInfoModel> mRankModel;
    std::vector<Ref<Node>> mMedals;
    Ref<Node> mSprRank4;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mSprAllianceIcon;
    Ref<StyledText> mLblRankNum, mLblName, mLblLeaderName, mLblPoint;
};

bool IsPersonalDailyRanking(EnumRankType type) {
    return type >= EnumRankType::TDKillArmyRank && type <= EnumRankType::PowerDailyRank;
}

RefList<RankingInfoModel> FirstOf(const RefList<RankingInfoModel>& entries, int32_t limit) {
    if (limit < 1 || static_cast<size_t>(limit) >= entries.size()) return entries;
    return {entries.begin(), entries.begin() + limit};
}

// Converts an entry into the row by which the rankings of events show the reward of a place.
Ref<PlayerRankRewardModel> AsRewardRow(const RankingInfoModel& entry) {
    const auto row = Make<PlayerRankRewardModel>();
    row->Rank = entry.Ranking;
    row->Rewards = entry.Rewards;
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
    node("mNodeTitle/mLblRankText", mLblRankText)("mNodeTitle/mBtnTip", mBtnTip, &RankListTableView::OnClickTip);
    node("mInfoList", mTable);
}

void RankListTableView::SetRankData(const Ref<RankListModel>& ranking) {
    const bool isLonger = std::exchange(mDetailRanking, ranking) == ranking;  // with the next page of the same one
    mLblRankText->SetText(OwnPlace());
    mBtnTip->SetActive(ranking->RankType != EnumRankType::ActivePlayerRank);  // its event explains it
    ShowRows<RankListCell>(mTable, FirstOf(ranking->RankingList, ShowLimited));
    if (!isLonger) mTable->ResetScroll();
}

std::string RankListTableView::OwnPlace() const {
    const int64_t place = mDetailRanking->MyRanking;
    if (mDetailRanking->IsAlliance() && !Me().IsInAlliance()) return Lang::GetString(Lang::JoinAnAlliance);
    if (mDetailRanking->RankType == EnumRankType::LadderRankList) {
        const std::string group = Format("ladder_rank_name{0}", RankDataProvider::CurrentLadderRank());
        // "Your place: {0}"
        return Lang::GetString(108104, Lang::GetString(group) + " " + std::to_string(place));
    }
    // "Your place: {0}"
    return Lang::GetString(108104, place > 0 ? std::to_string(place) : Lang::GetString("no_rank"));
}

void RankListTableView::OnClickTip() {
    if (!mDetailRanking) return;
    const RankKind* kind = RankAttrHelper::Find(mDetailRanking->RankType);
    std::string help = Lang::GetString(kind ? kind->HelpText : "108106");  // "Rankings are renewed every few..."
    if (mDetailRanking->RankType == EnumRankType::RebellionRank)
        help += "\n" + Lang::GetString("schedule_rank") + "\n" + Lang::GetString("rebellion_crusade_rank");
    GameHelpSpec::ShowHelpTips(help);
}

// ---- the window ----

void RankListView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

void RankListView::OnBind(Binder& node) {
    node("", &RankListView::HideIntroduceNode);
    node("mInfoList", mInfoList)("mInfoList", mRankListTableView)("mRewardList", mRewardList);
    node("mIntroduceNode", mIntroduceNode);
    node("mIntroduceNode/mChatFrame", mChatFrame)("mIntroduceNode/mChatFrame/mChatFrameIcon", mChatFrameIcon);
    node("mIntroduceNode/mChatFrame/mIntroduceLabel", mIntroduceLabel);
    node("mIntroduceNode/mResetTimeLabel", mResetTimeLabel);
}

void RankListView::SetRankType(EnumRankType rankType) {
    const auto config = Ranking_ListConfig::GetDataById(static_cast<int32_t>(rankType));
    const std::string name = config ? Lang::GetString(config->Name) + "  " : "";
    ActionProvider->SetTitle(name + Lang::GetString(Lang::Ranking));

    const bool hasRewards = IsPersonalDailyRanking(rankType);
    mInfoList->SetActive(false);
    mRewardList->SetActive(hasRewards);
    Systems().Rank()->DataProvider->RequestDetailRanking(
        rankType, {this, hasRewards ? &RankListView::ShowRewards : &RankListView::ShowRanking});
    const std::string frame = config ? std::string(config->Frame) : "";
    ShowIntroduceNode(rankType, frame);
    if (RankAttrHelper::InWhen(rankType) != EnumRankInWhen::Monthly || mIntroduceNode->IsActive()) return;
    // When the month ends comes with the leaders, whom nobody has asked for yet if he comes from a decoration's page.
    const auto onLeaders = [this, rankType, frame](const RefList<RankingInfoModel>&) {
        ShowIntroduceNode(rankType, frame);
    };
    Systems().Rank()->DataProvider->GetHotMonthlyTopDataList({this, onLeaders});
}

void RankListView::ShowRanking(const Ref<RankListModel>& ranking) {
    mInfoList->SetActive(true);
    mRankListTableView->ShowLimited = ShowLimited;
    mRankListTableView->SetRankData(ranking);
}

void RankListView::ShowRewards(const Ref<RankListModel>& ranking) {
    ShowRows<ActivityRankRewardPlayerItem>(mRewardList, FirstOf(ranking->RankingList, ShowLimited),
                                           [](ActivityRankRewardPlayerItem& row, const Ref<RankingInfoModel>& entry) {
                                               row.Binding(AsRewardRow(*entry));
                                               row.SetLook({});
                                           });
}

// The best players of a month get a frame for their chat messages.
void RankListView::ShowIntroduceNode(EnumRankType rankType, const std::string& frame) {
    const int64_t end = Systems().Rank()->DataProvider->MonthEndTime;
    const bool isShown = RankAttrHelper::InWhen(rankType) == EnumRankInWhen::Monthly && !frame.empty() &&
                         TimeHelper::GetWorldTimestampInSec() < end;
    mIntroduceNode->SetActive(isShown);
    if (!isShown) return;
    mResetTimeLabel->Pattern = Lang::GetString("rank_reset_time") + Lang::GetString("single_colon") + "{0}";
    mResetTimeLabel->Until(end, {this, &RankListView::HideIntroduceNode});
    if (frame == "bg_left_1001") mIntroduceLabel->SetStyle(TextStyleEnum::KEL_White_G2_Normal_);  // it is blue
    mChatFrame->SetSprite(SpriteCollectionManager::GetSprite(frame));
    const std::string icon = RankSystem::GetChatFrameIcon(frame);
    mChatFrameIcon->SetActive(!icon.empty());
    if (!icon.empty()) mChatFrameIcon->SetSprite(SpriteCollectionManager::GetSprite(icon));
}
