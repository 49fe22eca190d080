/*
 * Declares the wheel's page, which keeps only the state of its display; prizes, prices and
 * requests belong to the activity.
 */
#pragma once
// The wheel of the gold lottery.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class ClipPlayer;
class ItemPriceButton;

namespace GoldLottery {

class GoldLotteryActivity;

class ActivityGoldLotteryView : public UIItem {
public:
    ActivityGoldLotteryView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void EnableButtons();
    void Draw(int32_t times);
    void OnDrawn(const ItemPresenterInfoList& prizes);
    void Spin(int32_t index, const ItemPresenterInfoList& prizes);
    void ShowPrizes(const ItemPresenterInfoList& prizes);

    const Ref<GoldLotteryActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<ClipPlayer> mTurntable;
    // Turns as a whole during a draw; the cards keep their own angles inside it.
    Ref<Node> mPrizeRing;
    Ref<ItemPriceButton> mOnceButton, mTenButton;
    // From the start of a single draw's turn until ShowPrizes().
    bool mIsSpinning = false;
};

}  // namespace GoldLottery
