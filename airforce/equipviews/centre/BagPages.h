#pragma once
// The pages that list equipment and components: what he has, and in the handbook all that there is.

#include "airforce/equipviews/cards/AfCardGrid.h"

// Its tabs narrow the list. Whenever it is shown, none is chosen.
class AfFilteredPage : public UIItem {
protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    virtual void UpdateTableView() = 0;
    bool IsShapeShown(int32_t shapeId) const;  // where its tabs are those of the components' shapes

    int32_t mCurTabType = -1;
    Ref<TableView> mTable;

private:
    void ShowTab(int32_t index);

    Ref<StyledTabView> mTabView;
};

class GearView : public AfFilteredPage {
public:
    GearView() { SetAsset("airplanesystem"); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void UpdateTableView() override;

    Ref<AfCardGrid> mGrid;
    Ref<Node> mBtnIap, mBtnGo, mEmpty;
};

class ComponentView : public AfFilteredPage {
public:
    ComponentView() { SetAsset("airplanesystem"); }

private:
    void OnBind(Binder& node) override;
    void UpdateTableView() override;

    Ref<AfCardGrid> mGrid;
};

class AfComponentBookPanel : public AfFilteredPage {
public:
    AfComponentBookPanel() { SetAsset("airplanesystem"); }

private:
    void UpdateTableView() override;
};

class AfEquipHandBookPanel : public UIItem {
public:
    AfEquipHandBookPanel() { SetAsset("airplanesystem"); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mTable;
};
