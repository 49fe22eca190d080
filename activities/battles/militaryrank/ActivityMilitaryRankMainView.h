/*
 * Declares a page on the action-bar base: Open is static, so callers need no instance, and the
 * three overrides are its hooks into the base's set-up.
 */
#pragma once
// The page of the military rank.

#include "ui/bars/UIActionBarBaseView.h"

class ActivityCommonTimeNode;

namespace MilitaryRank {

class ActivityMilitaryRank;

class ActivityMilitaryRankMainView : public UIActionBarBaseView {
public:
    ActivityMilitaryRankMainView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    // Const, so one page stays with the activity it was built with.
    const Ref<ActivityMilitaryRank> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledText> mRankName, mPlayerName, mServiceDays, mMaxRankHint;
    Ref<UIHotImage> mRankIcon;
    Ref<AdvancedImage> mGradeIcon;
    Ref<TableView> mValues;
    Ref<StyledButton> mClaimButton;
    Ref<Node> mTopView, mRedDot;
};

}  // namespace MilitaryRank
