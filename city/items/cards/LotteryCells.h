#pragma once
// Rewards in lotteries and pools.

#include "ui/items/ItemCards.h"

class ClipPlayer;

// A place on the wheel of the charge lottery.
class ChargeLotteryItem : public UIItem {
public:
    enum State : int32_t { Open = 0, Got = 1, Removed = 2, Removable = 3 };

    void Binding(const Ref<ItemPresenterInfo>& data, int dataIndex, Callback<int> clickRemove);
    void SetState(int32_t state, bool isSelect);
    void PlayEffect();  // the wheel's light passes over it

    int32_t CurrentState = Open;
    Ref<ItemPresenterInfo> Data;

private:
    void OnBind(Binder& node) override;

    Ref<ClipPlayer> mAnimation;
    Ref<ItemCardWithNumber> mItemCard;
    Ref<Node> mRemoveButton, mWonMark, mRemovedMark, mSelectedMark;
    Callback<int> mOnRemove;
    int mIndex = 0;
};

// Handles touches in the view of a pool's rewards.
class PoolRewardViewInterface : public Counted {
public:
    virtual void OnClickItemCell(Ptr<ItemPresenter> itemCell) = 0;
    virtual void OnPressItemCell(Ptr<ItemPresenter> itemCell) {}  // nobody calls it
    virtual void OnClickHelpBtn() {}
};

// Shows a description only for planes' components.
class ComponetPoolRewardViewControl : public PoolRewardViewInterface {
public:
    void OnClickItemCell(Ptr<ItemPresenter> itemCell) override;
};
using TmpPoolRewardViewControl = ComponetPoolRewardViewControl;  // nobody uses this name
