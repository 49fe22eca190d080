/*
 * Declares the two views of the special store. They share no state of their own: both read the
 * event's Provider, the page its current set and the window its pool.
 */
#pragma once
// The page with the current packs, and the window with the whole pool.

#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;
class UIRedPointDigital;

namespace PreferentialGift {

class ActivityPreferentialGiftActivity;

class ActivityPreferentialGiftView : public UIItem {
public:
    ActivityPreferentialGiftView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnClickRefresh();

    // Set in the constructor, since the button handlers and the first request go through it.
    const Ref<ActivityPreferentialGiftActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<CountdownLabel> mRefreshTimeLeft;
    Ref<TableView> mGifts;
    Ref<StyledButton> mFreeRefreshButton;
    Ref<UIRedPointDigital> mFreeDraws;
    Ref<IconNumberButton> mRefreshButton;
};

class ActivityPreferentialGiftInfoView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mPool;
};

}  // namespace PreferentialGift
