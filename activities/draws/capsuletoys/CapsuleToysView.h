/*
 * Declares a UI item that keeps one activity for as long as it exists, since that reference is
 * const. Clicks, the reply with the rewards and the turning of the machine meet in shared state: a
 * flag that says a draw is being played and a disposable beside it.
 */
#pragma once
// The page of the capsule machine.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class ClipPlayer;
class ItemPriceButton;

namespace Capsules {

class CapsuleToys;

class CapsuleToysView : public UIItem {
public:
    CapsuleToysView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnClickGo();
    void OnDrawn(const ItemPresenterInfoList& rewards);
    void OnClickRewardPool();

    const Ref<CapsuleToys> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<ClipPlayer> mAnimation;
    Ref<ItemPriceButton> mDrawButton;
    Ref<StyledText> mCostName, mResetHint;
    SerialDisposable mTurning;
    bool mIsTurning = false;  // the machine plays a draw
};

}  // namespace Capsules
