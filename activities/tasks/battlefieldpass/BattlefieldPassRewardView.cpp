/*
 * Shows the rewards of the pass as one row per level, with a fixed preview of a coming milestone,
 * and lets the player claim rewards, buy levels or buy the pass. State is read from the activity's
 * BattlefieldPassInfoModel; presses send commands through the activity and change nothing in the
 * model here, so new state appears when RefreshView runs again. RefreshView needs that model to be
 * there already, while OnScroll may run before it. Both end in ShowNextReward, which remembers the
 * level on display and redraws when it changes.
 */
#include "activities/tasks/battlefieldpass/BattlefieldPassRewardView.h"

#include "activities/common/rewards/BattlefieldPassRewardItem.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassActivity.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassAlerts.h"
#include "engine/math/Round.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/CurrencyConfirmAlert.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/ImageExtension.h"

namespace BattlefieldPass {

namespace {

// One row of the list. Binding sets every part that depends on the level, so a row can be bound
// again to another one, and keeps the model for a later press on the buy button.
class BattlefieldPassRewardCell : public UIItem {
public:
    BattlefieldPassRewardCell() : mActivity(GetActivity<BattlefieldPassActivity>()) {}

    void Binding(const Ref<BattlefieldPassLevelRewardModel>& data, int dataIndex) {
        const BattlefieldPassInfoModel& pass = *mActivity->BattlefieldPassInfoModel;
        const int32_t level = data->Level;
        // A level counts as reached once he stands on it: at level 7, row 7 is reached and row 8
        // is not. The claimed levels work the same way, one number per track that settles it for
        // all rows.
        const bool isReached = pass.Progress.Level >= level;
        mRewardModel = data;
        mBackground->SetActive(dataIndex % 2 == 0);
        mLevel->SetText(std::to_string(level));
        ShowTrack(mOrdinaryReward, data->ListOrdinaryRewards, pass.CurOrdinaryRewardLv >= level, isReached);
        // Elite rewards need both the level and the pass; without the pass even a reached row
        // shows them as locked.
        ShowTrack(mAdvancedReward, data->ListAdvancedRewards, pass.CurAdvancedRewardLv >= level,
                  isReached && pass.AdcancedRewardEnable());
        // Only milestone rows still ahead of him offer the jump: at level 7, row 10 has the button
        // while rows 8 and 9 have none.
        mBuyLevelsButton->SetActive(!isReached && level % BattlefieldPassInfoModel::LevelsPerMilestone == 0);
        mBuyLevelsButton->SetButtonText(Lang::GetString("battlefield_pass_10", level));  // "To Lv.{0}"
    }

private:
    void OnBind(Binder& node) override {
        node("mSprBG", mBackground)("Level/mLblLevel", mLevel);
        node("Level/mBtnGetLv", mBuyLevelsButton, &BattlefieldPassRewardCell::OnClickBuyLevels);
        node("mNodeReward1", mOrdinaryReward)("mNodeReward2", mAdvancedReward);
    }

    void ShowTrack(Ptr<Node> holder, const ItemPresenterInfoList& rewards, bool isGot, bool isUnlocked) {
        ShowItems<BattlefieldPassRewardItem>(
            holder, rewards, [=](BattlefieldPassRewardItem& item, const Ref<ItemPresenterInfo>& reward) {
                item.SetData(reward, isGot, isUnlocked);
            });
    }

    void OnClickBuyLevels() {
        const BattlefieldPassInfoModel& pass = *mActivity->BattlefieldPassInfoModel;
        // From level 7 the row of level 10 asks for 3 levels, at 3 times LvUpNeedToyPoint. Binding
        // hides the button on reached rows, which keeps the difference above zero.
        const int32_t levels = mRewardModel->Level - pass.Progress.Level, cost = levels * pass.LvUpNeedToyPoint;
        // The count is copied into the callback, so the alert buys the number it named even if
        // this cell is bound to another row meanwhile.
        const auto buy = [activity = mActivity.Raw(), levels] { activity->SendBattlefieldPassBuyLevelCommand(levels); };
        // "Raise the pass by {0} {0:level|levels}?"
        const Ref<CurrencyConfirmAlert> alert = UIManager::CreateCurrencyConfirmAlert(
            Lang::GetString("battlefield_pass_29", levels), Lang::GetString(Lang::Upgrade), cost, {mActivity, buy},
            IconSpriteName(IconType::VoucherCoins));
        alert->ShowLeftBtn(Lang::GetString("cancel_btn_label"));
        // Too few points change the colour of the button here, not what a press on it does.
        if (Me().ToyPoints.Value() < cost) alert->SetButtonColorOverride(EnumTextStyleColorOverride::Warning);
    }

    const Ref<BattlefieldPassActivity> mActivity;
    Ref<BattlefieldPassLevelRewardModel> mRewardModel;
    Ref<Node> mBackground, mOrdinaryReward, mAdvancedReward;
    Ref<StyledText> mLevel;
    Ref<StyledButton> mBuyLevelsButton;
};

}  // namespace

BattlefieldPassRewardView::BattlefieldPassRewardView() : mActivity(GetActivity<BattlefieldPassActivity>()) {}

void BattlefieldPassRewardView::OnBind(Binder& node) {
    node("NodeTop/mSprBadge1", mOrdinaryBadge)("NodeTop/mLblBadge1", mOrdinaryTitle);
    node("NodeTop/mSprBadge2", mAdvancedBadge)("NodeTop/mLblBadge2", mAdvancedTitle);
    node("mInfoList", mLevels);
    node("NodeNextReward", mNextRewardPart)("NodeNextReward/mLblUnlockLv", mNextRewardLevel);
    node("NodeNextReward/mNodeReward1", mOrdinaryReward)("NodeNextReward/mNodeReward2", mAdvancedReward);
    node("Btns/mBtnGetReward", mClaimButton, &BattlefieldPassRewardView::OnClickGetReward);
    node("Btns/mBtnGetReward/mSprTip", mRedDot);
    node("Btns/mBtnBuyPass", mBuyPassButton, [] { BuyBattlefieldPassView::Open(); });
}

void BattlefieldPassRewardView::OnInitializeComponent() {
    const BattlefieldPassActivityCom& info = mActivity->Info;
    mOrdinaryBadge->SetSprite(info.GetSkinSprite("battlefield_pass_badge_1"));
    mAdvancedBadge->SetSprite(info.GetSkinSprite("battlefield_pass_badge_2"));
    mOrdinaryTitle->SetText(info.GetLangString("battlefield_pass_1"));        // "Standard rewards"
    mAdvancedTitle->SetText(info.GetLangString("battlefield_pass_2"));        // "Elite Pass"
    mBuyPassButton->SetButtonText(info.GetLangString("battlefield_pass_9"));  // "Get the Elite Pass"
    // From here on a movement of the list can replace the preview that RefreshView chose.
    mLevels->Changed.AddListener({this, &BattlefieldPassRewardView::OnScroll});
}

void BattlefieldPassRewardView::RefreshView() {
    const BattlefieldPassInfoModel& pass = *mActivity->BattlefieldPassInfoModel;
    // The claim button keeps its place and is greyed, not hidden; OnClickGetReward asks
    // CanGetReward again and answers with a toast if there is nothing to claim.
    ImageExtension::SetGrayForUI(mClaimButton->GetNode(), !pass.CanGetReward());
    mRedDot->SetActive(pass.CanGetReward());
    mBuyPassButton->SetActive(!pass.AdcancedRewardEnable());
    // The min covers a pass whose last level is no milestone: with 45 levels and a next milestone
    // of 50, level 45 is previewed.
    ShowNextReward(std::min(pass.NextMilestone(), pass.MaxLevel()));
    ShowRows<BattlefieldPassRewardCell>(mLevels, pass.ListLevelRewards);
    // The exchange clears the flag, so the list jumps to his place on the first refresh and later
    // ones leave his scrolling alone.
    if (!std::exchange(mScrollsToClaimed, false)) return;
    int32_t claimedLevel = pass.CurOrdinaryRewardLv;
    // With the pass, the track that lags behind decides: claimed up to 20 and 0 gives 0, so the
    // list starts at the top, where unclaimed rewards are. Level 12 has index 11; the max below
    // keeps level 0 from becoming index -1.
    if (pass.AdcancedRewardEnable()) claimedLevel = std::min(claimedLevel, pass.CurAdvancedRewardLv);
    mLevels->ScrollToCellIndex(std::max(claimedLevel - 1, 0));
}

// Shows the next tenth level below the visible rows, and none if the list ends before it.
void BattlefieldPassRewardView::OnScroll() {
    const Ptr<BattlefieldPassInfoModel> pass = mActivity->BattlefieldPassInfoModel;
    if (!pass || pass->ListLevelRewards.empty()) return;
    // The share of the content above the lower edge is turned into a level, which takes rows of
    // equal height. With 40 levels in 4000 units, an offset of 1200 and a viewport of 650, the
    // edge is at 1850, the share is 0.4625, the product 18.5, and level 19 is the lowest in view.
    // At the very end the result is 41, one past the last level.
    const float bottom = std::abs(mLevels->getContentOffset().y) + mLevels->getViewportSize().y;
    const float shareAbove = bottom / mLevels->getContentSize().y;
    const int32_t lowestLevel = Truncate32(shareAbove * static_cast<float>(pass->MaxLevel())) + 1;  // they begin at 1
    ShowNextReward(BattlefieldPassInfoModel::MilestoneAfter(lowestLevel));
}

// Shows nothing for a level that the pass doesn't have, nor once he is at its top.
void BattlefieldPassRewardView::ShowNextReward(int32_t level) {
    const BattlefieldPassInfoModel& pass = *mActivity->BattlefieldPassInfoModel;
    const bool hasLevel = level >= 1 && level <= pass.MaxLevel() && !pass.IsAtTop();
    // Must come before mShownLevel changes: the preview keeps what it showed, and the field has to
    // go on naming it. At level 30 with 40 as the next milestone, a scroll back up that asks for
    // level 10 is ignored.
    if (hasLevel && level < std::min(pass.NextMilestone(), pass.MaxLevel())) return;  // he has reached it
    const int32_t shown = hasLevel ? level : 0;
    // Scrolling asks for the same milestone many times, and an unchanged level ends here without
    // rebuilding the items. The initial -1 differs from 0 too, so a first call without a level
    // still gets through.
    if (std::exchange(mShownLevel, shown) == shown) return;
    mNextRewardPart->SetLocalScale(hasLevel ? Vector3::One : Vector3());  // not hidden: the list must keep its height
    mNextRewardLevel->SetText(hasLevel ? Lang::GetString(Lang::Needed, Lang::GetString(Lang::Level, level)) : "");
    const auto noRewards = Make<BattlefieldPassLevelRewardModel>();
    // Levels count from 1 and the list from 0, so level 20 is at index 19; this needs a list that
    // is in order and has no gaps. The empty model gives both holders an empty list of rewards
    // when there is no level.
    const Ref<BattlefieldPassLevelRewardModel> row = hasLevel ? pass.ListLevelRewards[level - 1] : noRewards;
    ShowRewardsOnly(mOrdinaryReward, row->ListOrdinaryRewards);
    ShowRewardsOnly(mAdvancedReward, row->ListAdvancedRewards);
}

// Without the marks for claimed and locked ones.
void BattlefieldPassRewardView::ShowRewardsOnly(Ptr<Node> holder, const ItemPresenterInfoList& rewards) {
    const auto show = [](BattlefieldPassRewardItem& item, const Ref<ItemPresenterInfo>& reward) {
        item.DisplayItemOnly(reward);
    };
    ShowItems<BattlefieldPassRewardItem>(holder, rewards, show);
}

void BattlefieldPassRewardView::OnClickGetReward() {
    if (mActivity->BattlefieldPassInfoModel && mActivity->BattlefieldPassInfoModel->CanGetReward())
        mActivity->SendBattlefieldPassLevelRwdGetCommand();
    else
        ToastOf("battlefield_pass_13");  // "There is nothing to claim now. Levels of the..."
}

}  // namespace BattlefieldPass
