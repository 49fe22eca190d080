#pragma once
// The page of the staging post: a row for each day, which opens to choose from its rewards.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace StagingPost {

class StagingPostActivity;
struct StagingPostItemDataModel;

class ActivityStagingPostView : public UIItem {
public:
    ActivityStagingPostView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowDays();
    void OnClickGet(StagingPostItemDataModel& day);
    void AskToClaim(const StagingPostItemDataModel& day);

    const Ref<StagingPostActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<TableView> mDays;
};

}  // namespace StagingPost
