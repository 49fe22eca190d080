#pragma once
// A full-screen view with tabs, each with a red point, and a place for their pages. Feature views derive from it.

#include "ui/bars/UIActionBarBaseView.h"

class StyledTabView;

class CommonEmptyBaseView : public UIActionBarBaseView {
public:
    static constexpr int maxTabs = 8;

    CommonEmptyBaseView();

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<StyledTabView> mPageTabs;
    // By tab, all hidden at first. The roots share the bar's width: show those of all tabs that there are, and the
    // points as needed.
    std::vector<Ref<Node>> mRedDotPlaces, mRedDots;
    Ref<Node> mContent;
};
