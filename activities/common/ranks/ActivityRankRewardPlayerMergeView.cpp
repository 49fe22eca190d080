/*
 * Shows a ranking as brackets of ranks with equal rewards, which a click unfolds. InitView keeps
 * the brackets and the icon's name, fills his own row and calls ShowBrackets, which builds the
 * list of rows from the IsOpen flags. Toggle flips one flag and has the list built again. The
 * flags are in the bracket models, not in the cells, so they last through each rebuild.
 */
#include "activities/common/ranks/ActivityRankRewardPlayerMergeView.h"

#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

void ActivityRankRewardMergeModel::ParseFrom(const SFSObject& data) {
    data.Take("min", Min).Take("max", Max).Take("rank", Rank);
    Rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

Ref<RankRewardModel> ActivityRankRewardMergeModel::GetUser(int32_t rank) const {
    // Ranks count from 1 and the list from 0, so rank 3 is at index 2. With 50 players sent, rank
    // 51 gives null, as does every rank when there is no list.
    if (!AllUsers || rank < 1 || rank > std::ssize(*AllUsers)) return nullptr;
    return (*AllUsers)[rank - 1];
}

namespace {

class ActivityRankRewardPlayerMergeCell : public UIItem {
public:
    Callback<> OnClick;

    void SetData(const ActivityRankRewardMergeModel& bracket, const std::string& picName) {
        // The bracket is dressed up as a player's rank, so that the ordinary row can show it. That
        // row gets the first rank, Min; the last one, Max, goes to mLastRank.
        const auto row = Make<PlayerRankRewardModel>();
        row->Rank = bracket.Min;
        row->Rewards = bracket.Rewards;
        // A bracket of a single rank, such as 1 to 1, names its player at once. A wider one has no
        // holder here; its players are seen in the lines below it when it is open.
        if (!bracket.CanOpen()) row->RankRewardModel = bracket.GetUser(bracket.Min);
        mCommonItem->Binding(row);
        mCommonItem->SetLook({.ScorePicName = picName, .IsGotoVisible = true});
        // Has to follow Binding, which writes a text for a row without a holder. On a bracket of
        // several ranks that would read as if nobody held them.
        if (bracket.CanOpen()) mCommonItem->Common().SetNoPlayerText("");

        mRange->SetActive(bracket.CanOpen());
        mLastRank->SetText(std::to_string(bracket.Max));
        mOpenMark->SetActive(bracket.IsOpen);
        mClosedMark->SetActive(!bracket.IsOpen);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnClick(); });
        node("mNodeCommon", mCommonItem);
        node("Range", mRange);
        node("Range/RankImage/RankText", mLastRank);
        node("Range/OpenImage", mOpenMark);
        node("Range/NotOpenImage", mClosedMark);
    }

    Ref<ActivityRankRewardPlayerItem> mCommonItem;
    Ref<Node> mRange, mOpenMark, mClosedMark;
    Ref<StyledText> mLastRank;
};

class ActivityRankRewardPlayerMergeRankItem : public UIItem {
public:
    void SetData(int32_t rank, const Ref<RankRewardModel>& holder, const std::string& picName) {
        mRank->SetText(std::to_string(rank));
        mNoPlayer->SetActive(!holder);
        mPlayer->SetActive(holder != nullptr);
        // The player's part is hidden by now, so what it showed before may stay in it.
        if (!holder) return;
        const UserInfoModel& user = holder->UserInfo;
        mHead->SetPlayerInfo(user.Uid, user.PicVer);
        mName->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(user.Abbr, user.Name)));
        mScore->SetText(ResourcePresentSpec::GetFormattedResourceString(user.Score));
        if (!picName.empty()) mScoreIcon->SetSprite(SpriteCollectionManager::GetSprite(picName));
    }

private:
    void OnBind(Binder& node) override {
        node("m_rankLbl", mRank);
        node("m_noPlayer", mNoPlayer);
        node("Player", mPlayer);
        node("Player/PlayerHead", mHead);
        node("Player/m_userName", mName);
        node("Player/m_sprScore", mScoreIcon);
        node("Player/m_userScore", mScore);
    }

    Ref<StyledText> mRank, mName, mScore;
    Ref<Node> mNoPlayer, mPlayer;
    Ref<UIPlayerHead> mHead;
    Ref<AdvancedImage> mScoreIcon;
};

}  // namespace

void ActivityRankRewardPlayerMergeView::OnBind(Binder& node) { node("SelfRect", mOwnRow)("TableView", mRows); }

void ActivityRankRewardPlayerMergeView::InitView(const Ref<PlayerRankRewardModel>& selfModel,
                                                 const RefList<ActivityRankRewardMergeModel>& list,
                                                 const std::string& picName) {
    mBrackets = list;
    mScoreIconName = picName;
    mOwnRow->Binding(selfModel);
    mOwnRow->SetLook({.ScorePicName = picName});
    ShowBrackets();
}

// The lines of an open bracket are rows of the list, so that only those in view cost anything.
void ActivityRankRewardPlayerMergeView::ShowBrackets() {
    RowList rows;
    for (const Ref<ActivityRankRewardMergeModel>& bracket : mBrackets) {
        rows.Add<ActivityRankRewardPlayerMergeCell>([this, bracket](ActivityRankRewardPlayerMergeCell& cell) {
            cell.SetData(*bracket, mScoreIconName);
            // Set whenever the cell is filled, so that a click goes to the bracket it shows now.
            cell.OnClick = {this, [this, bracket] { Toggle(*bracket); }};
        });
        if (!bracket->IsOpen) continue;
        // Both ends count, so 11 to 20 gives 10 lines. The sum is done in 64 bits, where it can't
        // overflow, and capped, so that a huge range doesn't flood the list. With Max below Min it
        // is 0 or less, and no line is added.
        const int64_t ranks = std::min<int64_t>(int64_t{bracket->Max} - bracket->Min + 1, MostRanksOfARange);
        for (int32_t i = 0; i < ranks; ++i)
            rows.Add<ActivityRankRewardPlayerMergeRankItem>(
                [this, bracket, rank = bracket->Min + i](ActivityRankRewardPlayerMergeRankItem& line) {
                    line.SetData(rank, bracket->GetUser(rank), mScoreIconName);
                });
    }
    ShowRows(mRows, std::move(rows));
}

void ActivityRankRewardPlayerMergeView::Toggle(ActivityRankRewardMergeModel& bracket) {
    // A single rank has its player in the row already, so a click on it changes nothing.
    if (!bracket.CanOpen()) return;
    bracket.IsOpen = !bracket.IsOpen;
    ShowBrackets();
}
