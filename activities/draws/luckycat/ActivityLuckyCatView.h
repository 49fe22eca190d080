/*
 * Declares the page that shows the cat's feeding state and sends feeds through its activity, with
 * one button for feeding and another for when no feed is allowed.
 */
#pragma once
// The lucky cat's page.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class SFSObject;

namespace LuckyCat {

class LuckyCatActivity;

class ActivityLuckyCatView : public UIItem {
public:
    ActivityLuckyCatView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void RefreshView();
    void RefreshGold(int64_t gold);
    void OnClickFeed();
    void OnFed(const SFSObject& data);
    void OnClickMaxFeed();

    const Ref<LuckyCatActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledText> mGold, mMaxGold, mFeedCount, mRules;
    Ref<IconNumberButton> mFeedButton;
    Ref<StyledButton> mMaxFeedButton;
    // Set at each OnShow, and not updated in between.
    bool mHasMonthCard = false;
};

}  // namespace LuckyCat
