#include "activities/common/rewards/BattlefieldPassRewardItem.h"

#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

void BattlefieldPassRewardItem::OnBind(Binder& node) {
    node("mNodeItem", mItemPresenter)("mSprGot", mSprGot)("mSprLock", mSprLock)("mStoryBookNode", mStoryBookNode);
}

void BattlefieldPassRewardItem::OnInitializeComponent() {
    constexpr float side = 66;
    mItemPresenter->SetContextScaleSize({side, side});
}

void BattlefieldPassRewardItem::DisplayItemOnly(const Ref<ItemPresenterInfo>& info) {
    mItemPresenter->SetContext(info);
    mSprGot->SetActive(false);
    mSprLock->SetActive(false);
}

void BattlefieldPassRewardItem::SetData(const Ref<ItemPresenterInfo>& info, bool got, bool unlock) {
    DisplayItemOnly(info);
    SetGray(!unlock);
    mSprGot->SetActive(got);
    mSprLock->SetActive(!unlock);
    if (unlock && !got) mItemPresenter->Presenter()->PlayFlashEffect();
}

void BattlefieldPassRewardItem::SetGray(bool isGray) {
    mIsGray = isGray;
    mItemPresenter->SetGray(isGray);
}

void BattlefieldPassRewardItem::SetClickCallBack(Callback<> onSelect) {
    const auto select = [onSelect](Ptr<ItemPresenter>) { onSelect(); };
    mItemPresenter->Presenter()->SetClickListener(onSelect ? Callback<Ptr<ItemPresenter>>(this, select) : nullptr);
}

void BattlefieldPassRewardItem::SetStoryBookPrivilege(bool has) {
    mStoryBookNode->SetActive(has);
    ImageExtension::SetGrayForUI(mStoryBookNode, mIsGray);
}
