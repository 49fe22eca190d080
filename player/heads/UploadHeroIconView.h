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
    void OnUploadHeroIconCellClick(const Ref<HeroCardInfo>& card);
    void OnUseBtnHeroIconClick();

    Ref<TableView> mListContainer;
    Ref<HeroCardInfo> mSelected;
    int mStripIndex = -1;
};
