/*
 * Declares a full-screen view that keeps one plane and shares it with the model, the rank and both
 * panels, while it handles the two upgrade buttons itself.
 */
#pragma once
// The window that raises a plane's level with manuals, or gives it its next star.

#include "airforce/views/PlaneItems.h"
#include "ui/bars/UIActionBarBaseView.h"

// Declared only by name here, so that users of this header don't depend on the panels.
class AfUpgradeLevelPanel;
class AfUpgradeStarPanel;

class AirplaneUpgradeView : public UIActionBarBaseView {
public:
    static void Open(const Ref<AirplaneInfo>& plane, EnumAirplaneUpgradeTab tab);

private:
    void OnBind(Binder& node) override;
    void OnCreateProvider() override;
    void SetData(const Ref<AirplaneInfo>& plane, EnumAirplaneUpgradeTab tab);
    void ShowTab(int32_t tab);
    void ShowEventBonus();
    void ShowWhetherReady();
    void OnClickBtnUpLevel();
    void OnClickBtnUpStar();

    Ref<AirplaneInfo> mPlane;
    Ref<AirplaneStage> mStage;
    Ref<AirplaneRank> mRank;
    Ref<StyledTabView> mTabs;
    Ref<AfUpgradeLevelPanel> mLevelPanel;
    Ref<AfUpgradeStarPanel> mStarPanel;
    Ref<StyledText> mBonusText;
    // Plain nodes, greyed by ShowWhetherReady but never disabled, as a press must still explain
    // the refusal.
    Ref<Node> mLevelButton, mStarButton;
};
