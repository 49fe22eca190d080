#pragma once
// The lord's images, to look at and to wear.

#include "ui/bars/UIActionBarBaseView.h"

class ModelImage;
class PlayerModel;

// A figure beside a player's power and kills.
class LordFigure : public UIItem {
public:
    LordFigure();
    void ShowLord(const PlayerModel& player, int32_t imageId);

private:
    void OnBind(Binder& node) override;

    Ref<ModelImage> mFigureImage;
    Ref<StyledText> mPower, mKills;
};

class LordIndividuationView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowImage(int32_t cfgId);
    void OnClickActivate();

    Ref<LordFigure> mFigure;
    Ref<TableView> mImages;
    Ref<StyledButton> mActionButton;
    int32_t mSelectedId = 0;
};
