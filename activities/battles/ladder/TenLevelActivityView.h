/*
 * Declares the page's bound nodes and its link to the activity. Score, grade and team are not kept
 * here but read from the activity's model whenever they are needed.
 */
#pragma once
// The ladder's page in the events' window.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace Ladder {

class LadderCompetitionActivity;

class TenLevelActivityView : public UIItem {
public:
    TenLevelActivityView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnEnter();

    const Ref<LadderCompetitionActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mGradeIcon;
    Ref<StyledText> mRank, mScore;
    Ref<Slider> mProgress;
    Ref<StyledButton> mEnterButton;
    Ref<Node> mChallengeDot, mRewardDot;
};

}  // namespace Ladder
