#include "activities/battles/peakbattle/ActivityPeakBattleRankView.h"

#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "alliance/cooperation/tasks/AllianceTaskBoxInfoView.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"

namespace PeakBattle {

class ActivityPeakBattleRankItem : public UIItem {
public:
    void Binding(const Ref<PlayerRankRewardModel>& data) {
        mData = data;
        const UserInfoModel user = data->Holder() ? *data->Holder() : UserInfoModel();
        const bool isHeld = !user.Name.empty();
        mRow->Binding(data);
        ActivityRankRewardItemCommon& common = mRow->Common();
        common.SetRewards({});
        common.SetGoToVisible(false);
        common.SetScoreIconVisible(true);
        common.SetName(!isHeld || user.IsSelf ? user.Name : Format("{0}#{1}", user.Sid, user.Name),
                       Format("{0:N0}", user.Score));
        common.SetScoreTitle(ResourcePresentSpec::GetFormattedResourceString(user.Power));  // in place of "Score"
        mShowPlayerInfo->SetActive(!user.Uid.empty() && !user.IsSelf);
        mRewards->SetActive(!data->Rewards.empty());
        mRewards->SetSprite(SpriteCollectionManager::GetSprite(Format("peakbattle_box_{0}", data->BoxStage)));
    }

private:
    void OnBind(Binder& node) override {
        node("Row", mRow)("mShowPlayerInfo", mShowPlayerInfo, &ActivityPeakBattleRankItem::ShowPlayerInfo);
        node("mRewards", mRewards, &ActivityPeakBattleRankItem::ShowRewardInfo);
    }
    void ShowPlayerInfo() { Systems().Player()->ShowPlayerInfoView("", mData->Holder()->Uid); }
    void ShowRewardInfo() { AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::RewardsInside), mData->Rewards); }

    Ref<PlayerRankRewardModel> mData = Make<PlayerRankRewardModel>();
    Ref<ActivityRankRewardPlayerItem> mRow;
    Ref<Node> mShowPlayerInfo;
    Ref<AdvancedImage> mRewards;
};

void ActivityPeakBattleRankView::OnBind(Binder& node) {
    ActivityRankRewardView::OnBind(node);
    node("SelfRect", mSelfItem);
}

void ActivityPeakBattleRankView::ShowView(const Ref<PlayerRankRewardModel>& own,
                                          const ReactiveCollection<Ref<PlayerRankRewardModel>>& ranks) {
    SetTitleVisible(false);
    ShowRows<ActivityPeakBattleRankItem>(mTable, ranks);
    mSelfItem->Binding(own);
}

}  // namespace PeakBattle
