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
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<UIHotImage> mHotImage;
    Ref<StyledText> mCanGetCountLb;
    Ref<CountdownLabel> mTimeLb;
    Ref<TableView> mScrollView;
    Ref<Node> mBusyIndicator;
};

}  // namespace HalloweenWelfare
