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

    const Ref<ActivityPreferentialGiftActivity> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<CountdownLabel> mLblTime;
    Ref<TableView> mGifts;
    Ref<StyledButton> mBtnFree;
    Ref<UIRedPointDigital> mFreeDraws;
    Ref<IconNumberButton> mBtnRefresh;
};

class ActivityPreferentialGiftInfoView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mPool;
};

}  // namespace PreferentialGift
