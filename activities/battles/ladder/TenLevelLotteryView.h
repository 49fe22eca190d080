/*
 * Declares the page of the draw, which keeps the activity and its gold text, draw button and
 * table, and an alert body that is opened with an amount of gold. Each window has its own static
 * Open and binds its own widgets in a private OnBind.
 */
#pragma once
// The ladder's lucky draw, and the window with his prize.

#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class RewardCardRow;

namespace Ladder {

class LadderCompetitionActivity;

class TenLevelLotteryView : public UIActionBarBaseView {
public:
    TenLevelLotteryView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnDraw();

    const Ref<LadderCompetitionActivity> mActivity;
    Ref<StyledText> mGold;
    Ref<IconNumberButton> mDrawButton;
    Ref<TableView> mRows;
};

class TenLevelLotteryRewardView : public UIAlertBody {
public:
    static void Open(int32_t gold);

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mTitleBackground;
    Ref<StyledText> mPrizeName;
    Ref<RewardCardRow> mPrize;
};

}  // namespace Ladder
