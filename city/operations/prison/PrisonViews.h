#pragma once
// The captured heroes. A tap on one offers to free the hero, or an execution if it is time.

#include "ui/bars/UIActionBarBaseView.h"

class HeroSystem;
class StyledText;

class PrisonView : public UIActionBarBaseView {
public:
    static void Open(HeroSystem& heroes);
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void ShowPrisoners();

    Ref<HeroSystem> mHeroSystem;
    Ref<StyledText> mPrisonerCount;
    Ref<TableView> mPrisoners;
    Ref<Node> mEmptyHint;
};
