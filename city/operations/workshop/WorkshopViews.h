#pragma once
// The workshop's window, with tabs to draw a material, to make blueprints, and for the bag. Each tab is created when it
// is first opened.

#include "ui/bars/UIActionBarBaseView.h"

class BluePrintTab;
class StyledTabView;

class ProduceBluePrintMainView : public UIActionBarBaseView {
public:
    void SetInitTabType(int32_t tabType);
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t idx);

    Ref<StyledTabView> mTabBar;
    Ref<Node> mContent;
    std::array<Ref<BluePrintTab>, 3> mTabs;
};
