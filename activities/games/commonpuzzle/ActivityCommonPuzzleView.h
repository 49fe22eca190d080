#pragma once
// The puzzle's page: its pieces, and the reward for a full set.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace CommonPuzzle {

class CommonPuzzleActivity;

class ActivityCommonPuzzleView : public UIItem {
public:
    ActivityCommonPuzzleView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshPuzzles();
    void OnClickShowRewards();
    void OnClickClaim();

    const Ref<CommonPuzzleActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<TableView> mPieces;
    Ref<StyledButton> mClaimButton;
};

}  // namespace CommonPuzzle
