#pragma once
// One reward in the list of a box's contents.

#include "ui/core/UIObject.h"

class ItemPresenter;
class ItemPresenterInfo;

class AllianceTaskBoxInfoCell : public UIItem {
public:
    void Binding(const Ref<ItemPresenterInfo>& reward);
    void SetItemCardClickActive(bool isActive);  // a tap describes the item; off at first

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override { SetItemCardClickActive(false); }

    Ref<ItemPresenter> mCard;
    Ref<StyledText> mName, mCount;
};
