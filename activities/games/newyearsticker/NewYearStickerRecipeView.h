#pragma once
// The patterns of the sticker book, and the reward for all of it.

#include "ui/bars/UIActionBarBaseView.h"

class RewardCardRow;

namespace NewYearStickers {

class NewYearStickerActivity;

class NewYearStickerRecipeView : public UIActionBarBaseView {
public:
    NewYearStickerRecipeView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<NewYearStickerActivity> mActivity;
    Ref<StyledText> mBigRewardText;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mBigRewardButton;
    Ref<TableView> mRecipes;
};

}  // namespace NewYearStickers
