#pragma once
// The page of the charge lottery: its board, and one button for what comes next.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class ChargeLotteryItem;

namespace ChargeLottery {

class ChargeLotteryActivity;

class ActivityChargeLotteryView : public UIItem {
public:
    ActivityChargeLotteryView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void RefreshView();
    void ShowRewards();
    void OnClickCharge();
    void WaitForResult();
    void OnClickRemove(int index);
    void OnClickReset();

    // ---- the draw: a light runs over what is still in play ----
    void OnClickLottery();
    void OnDrawn(const ItemPresenterInfoList& prizes);
    void MoveLight();
    bool HasLightArrived() const;
    void ShowLotteryResult();

    const Ref<ChargeLotteryActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;  // of a festival
    Ref<Node> mPrizes, mFlashPlace;
    Ref<StyledText> mPriceBefore, mRemoveHint;
    Ref<StyledButton> mChargeButton, mLotteryButton, mResetButton;
    Ref<Node> mLotteryRedDot;
    std::vector<int32_t> mCandidates;  // places on the board that the light visits
    size_t mSteps = 0;                 // of the light in this draw
    bool mIsDrawing = false;           // the light runs
    bool mIsAwaited = false;           // the reply hasn't come
    ItemPresenterInfoList mGot;        // shown once the light has stopped
    SerialDisposable mLight, mWaiting;
};

}  // namespace ChargeLottery
