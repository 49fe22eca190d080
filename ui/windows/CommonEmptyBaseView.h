#pragma once
// A full-screen view with tabs, each with a red point, and a place for their pages. Feature views derive from it.

#include "ui/bars/UIActionBarBaseView.h"

class StyledTabView;

class CommonEmptyBaseView : public UIActionBarBaseView {
public:
    static constexpr int mostTabs = 8;

    CommonEmptyBaseView();

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<StyledTabView> TabBtn;
    std::vector<Ref<Node>> RedPointRoots, RedPoints;  // by tab; hidden at first
    Ref<Node> _Content;
};
