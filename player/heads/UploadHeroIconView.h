#pragma once
// Chooses a hero's portrait as the player's head. Under the row of the one that is tapped a strip tells more.

#include "ui/alerts/UIAlertBody.h"

class HeroCardInfo;

class UploadHeroIconView : public UIAlertBody {
public:
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPortraits();
    void SelectPortrait(const Ref<HeroCardInfo>& card);
    void UseSelected();

    Ref<TableView> mRows;
    Ref<HeroCardInfo> mSelected;
    int32_t mStripIndex = -1;  // its place among the rows; -1: no portrait is selected
};
