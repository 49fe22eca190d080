#pragma once
// The page of both sign-ins, with a tab for each while the paid one runs.

#include "ui/core/UIObject.h"

namespace MonthCheckIn {

class ActivityMonthCheckInMainView : public UIItem {
    enum Tab { Month, Deluxe };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);

    Ref<StyledTabView> mTopTab;
    Ref<Node> mMonthPart, mDeluxePart;
};

}  // namespace MonthCheckIn
