#pragma once
// The page of "House of Offers": its packs, and its tasks.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;

namespace ResponsiveHouse {

class ResponsiveHouseActivity;

class ResponsiveHouseView : public UIItem {
public:
    ResponsiveHouseView();

    void SelectTabBtn(int32_t index);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabClick(int32_t index);
    void ShowModel();
    void ShowItem();
    void RefreshRewards();

    const Ref<ResponsiveHouseActivity> mActivity;
    Ref<ActivityCommonTimeNode> NodeTime;
    Ref<StyledTabView> mTabBtns;
    Ref<Node> NodeTab1Content;
    Ref<StyledText> ItemCount, RefreshLeftTime;
    Ref<UIHotImage> ItemHotImage;
    Ref<TableView> Tab1TableNode;
    Ref<ActivityTaskList> Tab2TableNode;
    Ref<IconNumberButton> BtnRefresh;
    Ref<StyledButton> BtnFree;
    SerialDisposable mItemCount;
};

}  // namespace ResponsiveHouse
