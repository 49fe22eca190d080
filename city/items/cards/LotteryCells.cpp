/*
 * Shows the state of one place in the charge lottery and decides which rewards of a pool react to
 * a click. Binding supplies reward, index and callback, and SetState then switches marks, remove
 * button and animation.
 */
#include "city/items/cards/LotteryCells.h"

#include "engine/anim/ClipPlayer.h"

void ChargeLotteryItem::OnBind(Binder& node) {
    node("mEffectRoot", mAnimation);
    node("mEffectRoot/mLotteryAni/Container/Card", mItemCard);
    // Index and callback are read at the moment of the click, so a later Binding takes effect
    // without binding the button again.
    node("mEffectRoot/mLotteryAni/mRemoveBtn", mRemoveButton, [this] { mOnRemove(mIndex); });
    node("State/mGetFlag", mWonMark);
    node("State/mRemoveFlag", mRemovedMark);
    node("State/mSelectedFlag", mSelectedMark);
}

void ChargeLotteryItem::Binding(const Ref<ItemPresenterInfo>& data, int dataIndex, Callback<int> clickRemove) {
    Data = data;
    mItemCard->SetContext(data);
    mIndex = dataIndex;
    mOnRemove = std::move(clickRemove);
}

void ChargeLotteryItem::SetState(int32_t state, bool isSelect) {
    CurrentState = state;
    mSelectedMark->SetActive(isSelect);
    // An unknown state is still stored and the selection still shown, but the marks and the button
    // keep their last look.
    if (state < Open || state > Removable) return;  // only live servers may send others
    mWonMark->SetActive(state == Got);
    mRemovedMark->SetActive(state == Removed);
    mRemoveButton->SetActive(state == Removable);
    if (state == Removable) {
        mAnimation->Play("ActivityChargeLottery_Anm");
    } else {
        mAnimation->Stop();
        // Stopping may leave the scale at some point midway, so it is put back by hand.
        mRemoveButton->Parent()->SetLocalScale({1, 1, 1});  // the animation changes it
    }
}

void ChargeLotteryItem::PlayEffect() {
    CreateRemoteEffect(AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle"), "E_ActivityChargeLottery",
                       mAnimation->GetNode(), 0.5f);
}

void ComponetPoolRewardViewControl::OnClickItemCell(Ptr<ItemPresenter> itemCell) {
    // A cell without a presenter, or with one of another category, ignores the click.
    Ptr<ItemPresenterInfo> info = itemCell->GetContext();
    if (info && info->Category == EnumItemPresenterCategory::AirplaneComponent) itemCell->TriggerDefaultClick();
}
