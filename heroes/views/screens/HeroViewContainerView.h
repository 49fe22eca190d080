#pragma once
// The heroes' screen: the player's heroes, their materials and the handbook; and beside them the lord's profession.

#include "ui/bars/UIActionBarBaseView.h"

class HeroViewMaterialHandBook;
class PlayerAgentContainerView;

class HeroViewContainerView : public UIActionBarBaseView {
public:
    static Ptr<HeroViewContainerView> Open();

    void SelectTabByIndex(int32_t index);  // of the profession's page, unlocked or not
    void OnResume() override;
    void OnCLickedHelpItem() override;

private:
    enum Tab { HeroTab, AgentTab };

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);

    Ref<StyledTabView> mTabs;
    Ref<Node> mAgentRedDot, mContent;
    Ref<HeroViewMaterialHandBook> mHeroPage;
    Ref<PlayerAgentContainerView> mAgentPage;
};
