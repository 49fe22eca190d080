/*
 * Shows a reward's card with its marks. SetData begins with DisplayItemOnly, which clears the
 * marks, and then sets gray, marks and flash from the two flags. The gray is remembered, since
 * SetStoryBookPrivilege gives its node the same look.
 */
#include "activities/common/rewards/BattlefieldPassRewardItem.h"

#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

void BattlefieldPassRewardItem::OnBind(Binder& node) {
    node("mNodeItem", mCard)("mSprGot", mGotMark)("mSprLock", mLock)("mStoryBookNode", mStoryBook);
}

void BattlefieldPassRewardItem::OnInitializeComponent() {
    constexpr float cardSide = 66;
    mCard->SetContextScaleSize({cardSide, cardSide});
}

void BattlefieldPassRewardItem::DisplayItemOnly(const Ref<ItemPresenterInfo>& info) {
    mCard->SetContext(info);
    mGotMark->SetActive(false);
    mLock->SetActive(false);
}

void BattlefieldPassRewardItem::SetData(const Ref<ItemPresenterInfo>& info, bool isClaimed, bool isUnlocked) {
    DisplayItemOnly(info);
    SetGray(!isUnlocked);
    mGotMark->SetActive(isClaimed);
    mLock->SetActive(!isUnlocked);
    if (isUnlocked && !isClaimed) mCard->Presenter()->PlayFlashEffect();
}

void BattlefieldPassRewardItem::SetGray(bool isGray) {
    mIsGray = isGray;
    mCard->SetGray(isGray);
}

void BattlefieldPassRewardItem::SetClickCallBack(Callback<> onSelect) {
    const auto select = [onSelect](Ptr<ItemPresenter>) { onSelect(); };
    // The wrapper drops the presenter that the listener is given. An empty callback has to become
    // nullptr here, as wrapped it would still count as a listener.
    mCard->Presenter()->SetClickListener(onSelect ? Callback<Ptr<ItemPresenter>>(this, select) : nullptr);
}

void BattlefieldPassRewardItem::SetStoryBookPrivilege(bool has) {
    mStoryBook->SetActive(has);
    ImageExtension::SetGrayForUI(mStoryBook, mIsGray);
}
