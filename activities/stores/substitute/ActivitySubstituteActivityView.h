#pragma once
// The page of "Give and Save": the packs, and what they would cost him.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace Substitute {

class ActivitySubstituteActivity;

class ActivitySubstituteActivityView : public UIItem {
public:
    ActivitySubstituteActivityView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ActivitySubstituteActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<TableView> mGifts;
    Ref<Node> mEmptyHint;
};

}  // namespace Substitute
