/*
 * Lists the progress cells of the story book in a window, where rewards can be claimed one by one
 * or together. The window and its cells read the activity's model, send claims and the purchase
 * through the activity, and are drawn again at BookChanged.
 */
#include "activities/games/storybook/StroyBookProgressView.h"

#include "activities/common/rewards/BattlefieldPassRewardItem.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/storybook/StoryBookActivity.h"
#include "ui/ViewParts.h"

namespace StoryBook {

namespace {

class StroyBookProgressCell : public UIItem {
public:
    void Binding(const Ref<StoryBookProgressCellInfo>& info) {
        // A cell counts as open whether its reward is waiting or already claimed, so claiming
        // doesn't bring the lock back.
        const bool isOpen = info->CanReward || info->HasReward;
        const char* plain = isOpen ? "storybook_item_normal" : "storybook_item_unlock";  // "unlock" has the lock
        // NeedPrivilege wins over the open or locked picture.
        mBackground->SetHotImageId(info->NeedPrivilege ? "storybook_item_pay" : plain);
        mTitle->SetText(std::to_string(info->NeedCount));
        mReward->SetActive(bool(info->RewardInfo));
        if (!info->RewardInfo) return;
        mReward->SetData(info->RewardInfo, info->HasReward, isOpen);
        mReward->SetStoryBookPrivilege(info->NeedPrivilege);
        const auto claim = [info] { GetActivity<StoryBookActivity>()->SendProgressReward(info); };
        // Each binding sets the handler or clears it, so a cell that is bound again can't keep the
        // claim of another entry.
        mReward->SetClickCallBack(info->IsClaimable() ? Callback<>(this, claim) : nullptr);
    }

private:
    void OnBind(Binder& node) override { node("bg", mBackground)("title", mTitle)("reward", mReward); }

    Ref<UIHotImage> mBackground;
    Ref<StyledText> mTitle;
    Ref<BattlefieldPassRewardItem> mReward;
};

}  // namespace

StroyBookProgressView::StroyBookProgressView() : mActivity(GetActivity<StoryBookActivity>()) {}

void StroyBookProgressView::OnBind(Binder& node) {
    // "Each picture of the book is the reward of a task, and every..."
    node("Title/help", [] { UIManager::ShowNoticeAlert(Lang::GetString("comicbook3")); })("mInfoList", mRewards);
    // A null cell stands for claiming everything, while a single cell passes its own info.
    node("btn/mBtnRewardAll", mClaimAllButton, [this] { mActivity->SendProgressReward(nullptr); });
    node("btn/mBtnPay", mPayButton, [this] { mActivity->BuyPrivilege(); });
}

void StroyBookProgressView::OnInitializeComponent() {
    mActivity->BookChanged.Subscribe({this, &StroyBookProgressView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

void StroyBookProgressView::RefreshView() {
    const StoryBookModel& book = *mActivity->Model;
    ShowRows<StroyBookProgressCell>(mRewards, book.CellInfos);
    // The two buttons exclude each other: with the privilege he can claim all at once, without it
    // he is offered the purchase.
    mClaimAllButton->SetActive(book.HavePrivilege);
    mClaimAllButton->SetInteractable(mActivity->HasProgressReward());
    mPayButton->SetActive(!book.HavePrivilege);
    mPayButton->SetButtonText(mActivity->PriceOfPrivilege());
}

}  // namespace StoryBook
