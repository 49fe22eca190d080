#pragma once
// What the shelter contains, and the view where he chooses what to store or take out.

#include "ui/bars/UIActionBarBaseView.h"

class SlideBarWithButton;
class StyledButton;
class StyledTabView;
class StyledText;

// Base of both views: the capacity above a tab for troops and one for resources.
class RefugeBaseView : public UIActionBarBaseView {
public:
    void OnCLickedHelpItem() override;

protected:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    virtual void ShowTab(int32_t tab);
    void ShowCapacity();

    Ref<StyledTabView> mTabs;
    Ref<TableView> mTroopRows;
    Ref<Node> mBar, mOverload;

private:
    Ref<StyledText> mUsedCapacity, mBaseCapacity, mAddedCapacity;
    Ref<Node> mLeft, mRight, mResourcePart;
};

class RefugeInfoView : public RefugeBaseView {
public:
    void UpdateRefugeInfo();

private:
    void OnBind(Binder& node) override;
    void ShowTab(int32_t tab) override;
    void Choose(bool isSetOpt);

    Ref<Node> mEmptyHint;
    std::array<Ref<StyledText>, 4> mAmounts;
    bool mHasInfo = false;
};

class RefugeAccessView : public RefugeBaseView {
public:
    void ShowAccessViewInfo(int32_t selectTab);
    void UpdateAccessViewInfo();  // after a transfer: nothing is chosen

private:
    void OnBind(Binder& node) override;
    void ShowTab(int32_t tab) override;

    std::array<Ref<SlideBarWithButton>, 4> mSliders;
    Ref<StyledButton> mConfirmButton;
    Ref<StyledText> mEmptyHint;
};
