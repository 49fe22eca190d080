#pragma once
// The pages that list equipment and components: his own, and in the handbook all that exist.

#include "airforce/equipviews/cards/AfCardGrid.h"

// A list with tabs that filter it. No tab is chosen when the page is shown.
class AfFilteredPage : public UIItem {
protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    virtual void UpdateTableView() = 0;
    bool IsShapeShown(int32_t shapeId) const;  // for pages whose tabs are the components' shapes

    int32_t mShownTab = -1;  // -1: none is chosen, and all are shown
    Ref<TableView> mCards;

private:
    void ShowTab(int32_t index);

    Ref<StyledTabView> mTabs;
};

class GearView : public AfFilteredPage {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void UpdateTableView() override;

    Ref<AfCardGrid> mGrid;
    Ref<Node> mPlanesButton, mMarketButton, mEmptyHint;
};

class ComponentView : public AfFilteredPage {
    void OnBind(Binder& node) override;
    void UpdateTableView() override;

    Ref<AfCardGrid> mGrid;
};

class AfComponentBookPanel : public AfFilteredPage {
    void UpdateTableView() override;
};

class AfEquipHandBookPanel : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mCards;
};
