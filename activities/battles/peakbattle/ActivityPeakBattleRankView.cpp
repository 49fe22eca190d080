/*
 * Fills the ranking table and the player's own row below one shared row class. That class wraps
 * the common ranking row: it lets the common part draw first, then overrides its name, score and
 * rewards, and adds a box and a button for the player's details. Both buttons read the entry kept
 * by the last binding.
 */
#include "activities/battles/peakbattle/ActivityPeakBattleRankView.h"

#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "ui/items/AllianceTaskBoxInfoView.h"

namespace PeakBattle {

class ActivityPeakBattleRankItem : public UIItem {
public:
    void Binding(const Ref<PlayerRankRewardModel>& data) {
        mEntry = data;
        // A rank that nobody holds has no holder. The empty model stands in for it, so the name
        // and uid below are simply blank.
        const UserInfoModel user = data->Holder() ? *data->Holder() : UserInfoModel();
        const bool isHeld = !user.Name.empty();
        mRow->Binding(data);
        ActivityRankRewardItemCommon& common = mRow->Common();
        common.SetRewards({});
        common.SetGoToVisible(false);
        common.SetScoreIconVisible(true);
        // Others are shown with their server, as in "1#Greta"; his own name stands alone.
        common.SetName(!isHeld || user.IsSelf ? user.Name : Format("{0}#{1}", user.Sid, user.Name),
                       Format("{0:N0}", user.Score));
        common.SetScoreTitle(ResourcePresentSpec::GetFormattedResourceString(user.Power));  // in place of "Score"
        // ShowPlayerInfo uses Holder() without checking it, so this button must stay hidden on a
        // row without a holder. The empty uid sees to that.
        mPlayerInfoButton->SetActive(!user.Uid.empty() && !user.IsSelf);
        mBox->SetActive(!data->Rewards.empty());
        mBox->SetSprite(SpriteCollectionManager::GetSprite(Format("peakbattle_box_{0}", data->BoxStage)));
    }

private:
    void OnBind(Binder& node) override {
        node("Row", mRow)("mShowPlayerInfo", mPlayerInfoButton, &ActivityPeakBattleRankItem::ShowPlayerInfo);
        node("mRewards", mBox, &ActivityPeakBattleRankItem::ShowRewardInfo);
    }
    void ShowPlayerInfo() { Systems().Player()->ShowPlayerInfoView("", mEntry->Holder()->Uid); }
    void ShowRewardInfo() { AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::RewardsInside), mEntry->Rewards); }

    // Starts as an empty model, so a tap before the first binding doesn't meet a null entry.
    Ref<PlayerRankRewardModel> mEntry = Make<PlayerRankRewardModel>();
    Ref<ActivityRankRewardPlayerItem> mRow;
    Ref<Node> mPlayerInfoButton;
    Ref<AdvancedImage> mBox;
};

void ActivityPeakBattleRankView::OnBind(Binder& node) {
    ActivityRankRewardView::OnBind(node);
    node("SelfRect", mSelfItem);
}

void ActivityPeakBattleRankView::ShowView(const Ref<PlayerRankRewardModel>& ownRow,
                                          const ReactiveCollection<Ref<PlayerRankRewardModel>>& ranks) {
    SetTitleVisible(false);
    ShowRows<ActivityPeakBattleRankItem>(mTable, ranks);
    mSelfItem->Binding(ownRow);
}

}  // namespace PeakBattle
