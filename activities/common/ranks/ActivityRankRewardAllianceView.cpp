/*
 * Fills two rankings that share the list frame of ActivityRankRewardView. For alliances, one
 * lambda binds both the rows of the list and his own row below, so that the two look alike;
 * without an own row, the lower one is hidden. For ranks alone, each row shows its rank and a
 * strip of reward cards, and the part about the holder is hidden.
 */
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"

#include "alliance/core/AllianceModel.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/cells/ActivityRankRewardItemCommon.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapSpec.h"

// ---- alliances ----

class ActivityRankRewardAllianceItem : public UIItem {
public:
    void Binding(const AllianceRankRewardModel& data, bool isOwnRow, bool isShowDetailScore) {
        // A rank without a holder becomes a default AinfoModel, so that the lines below need no
        // null checks.
        const AinfoModel alliance = data.Holder() ? *data.Holder() : AinfoModel();
        mCommon->SetRewards(data.Rewards);
        mCommon->SetRank(data.Rank);
        mCommon->SetBgImage(alliance.IsSelf);
        // Seen where the name is empty. His own row has a holder even then: "You aren't in an alliance."
        mCommon->SetNoPlayerText(isOwnRow && data.Holder() ? Lang::GetString(160123) : Lang::GetString("Noonerank"));
        mCommon->SetName(WorldMapSpec::GetFormattedPlayerNameFlat(alliance.Abbr, alliance.Name),
                         isShowDetailScore ? std::to_string(alliance.Score)
                                           : ResourcePresentSpec::GetFormattedResourceString(alliance.Score));

        // Either one is enough: an alliance with a name but an empty Icon keeps its picture, and a
        // row with neither hides it.
        mIcon->SetActive(!alliance.Icon.empty() || !alliance.Name.empty());
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(AllianceModel::GetAllianceIcon(alliance.Icon)));
    }
    ActivityRankRewardItemCommon& Common() { return *mCommon; }

private:
    void OnBind(Binder& node) override { node("RewardItemCommon", mCommon)("mIcon", mIcon); }

    Ref<ActivityRankRewardItemCommon> mCommon;
    Ref<AdvancedImage> mIcon;
};

void ActivityRankRewardAllianceView::OnBind(Binder& node) {
    ActivityRankRewardView::OnBind(node);
    node("SelfRect", mSelfItem);
}

void ActivityRankRewardAllianceView::ShowView(const Ref<AllianceRankRewardModel>& ownRow, const Ranks& ranks,
                                              const std::string& titleName, bool iconVisible, bool isShowDetailScore) {
    // Copies the title and the flags, because the list updates with the ranks and may fill rows
    // after this call has returned. His own row is told from the others by its address.
    auto bind = [=, this](ActivityRankRewardAllianceItem& row, const Ref<AllianceRankRewardModel>& rank) {
        row.Binding(*rank, &row == mSelfItem.Raw(), isShowDetailScore);
        if (!titleName.empty()) row.Common().SetScoreTitle(titleName);
        row.Common().SetScoreIconVisible(iconVisible);
    };
    ShowRows<ActivityRankRewardAllianceItem>(mTable, ranks, bind);
    mSelfItem->SetActive(ownRow != nullptr);
    if (ownRow) bind(*mSelfItem, ownRow);
}

// ---- ranks alone ----

namespace {

class ActivityRankRewardWithoutPlayerItem : public UIItem {
public:
    void Binding(const Ref<PlayerRankRewardModel>& data) {
        constexpr float cardSide = 80;
        constexpr size_t maxCards = 5;
        mCommon->SetRank(data->Rank);
        mCommon->SetBgImage(false);
        // The rewards go to mRewards below, so the common cell gets an empty list instead of cards
        // of its own.
        mCommon->SetRewards({});
        mCommon->SetInfoRectVisible(false);
        mRewards->SetRewards(data->Rewards, cardSide, maxCards);
    }

private:
    void OnBind(Binder& node) override { node("RewardItemCommon", mCommon)("mRewards", mRewards); }

    Ref<ActivityRankRewardItemCommon> mCommon;
    Ref<RewardCardRow> mRewards;
};

}  // namespace

void ActivityRankRewardWithoutPlayerView::ShowView(const RefList<PlayerRankRewardModel>& ranks) {
    ShowRows<ActivityRankRewardWithoutPlayerItem>(mTable, ranks);
}
