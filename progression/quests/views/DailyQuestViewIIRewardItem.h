#pragma once
// A box with the points that open it; it hops while it can be opened. The alliance's tasks show theirs with it, too.

#include "ui/core/UIObject.h"

struct DailyQuestViewIIRewardItemAdapter {
    std::string Text, Icon;
    bool IsComplete = false;
    Callback<> OnClickCallback;
};

class DailyQuestViewIIRewardItem : public UIItem {
public:
    DailyQuestViewIIRewardItem() { SetAsset("taskviews"); }
    void ShowView(const DailyQuestViewIIRewardItemAdapter& adapter);
    void PlayPointChangeAnim();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<AdvancedImage> mSprRewardBox;
    Ref<StyledText> mLblRewardPoint;
    Callback<> mOnClick;
};
