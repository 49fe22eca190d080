#pragma once
// The chests' page: the board, when the next one comes, and who has taken what.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace HalloweenWelfare {

class HalloweenWelfareActivity;

class HalloweenWelfareActView : public UIItem {
public:
    HalloweenWelfareActView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<HalloweenWelfareActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mCountLeft;
    Ref<CountdownLabel> mTimeLeft;
    Ref<TableView> mChests;
    Ref<Node> mBusyIndicator;
};

}  // namespace HalloweenWelfare
