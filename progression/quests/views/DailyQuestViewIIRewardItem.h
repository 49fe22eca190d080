#pragma once
// A box with the points that open it; it hops while it can be opened. Boxes at a bar
// (activities/common/rewards/RewardBar.h) are such ones, too.

#include "ui/core/UIObject.h"

struct DailyQuestViewIIRewardItemAdapter {
    std::string Text, Icon;
    bool IsComplete = false;     // it can be opened
    Callback<> OnClickCallback;  // none: it is only a picture
    bool IsClaimed = false;      // for a picture that doesn't say so itself
    std::string Amount;          // how much of the reward the box holds
};

class DailyQuestViewIIRewardItem : public UIItem {
public:
    void ShowView(const DailyQuestViewIIRewardItemAdapter& adapter);
    void PlayPointChangeAnim();  // lets the box hop once

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<UIHotImage> mBox;
    Ref<Node> mClaimedMark;
    Ref<StyledText> mText, mAmount;
    Ref<UIButton> mButton;
    Callback<> mOnClick;
};
