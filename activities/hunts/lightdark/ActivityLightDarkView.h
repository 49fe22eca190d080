#pragma once
// The page of light and dark: his missions, and the two stores.

#include "ui/core/UIObject.h"

namespace LightDark {

class ActivityLightDark;
class LightDarkMissionDetailView;
class LightDarkMissionView;
class LightDarkStoreView;

class ActivityLightDarkView : public UIItem {
public:
    ActivityLightDarkView();
    void ShowViewInCentralizedShop();  // shows only the stores

private:
    enum Tab { MissionTab, StoreTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OpenTab();
    void ShowSubView();
    bool IsStoreTab() const;

    const Ref<ActivityLightDark> mActivity;
    Ref<CountdownLabel> mRefreshTimeLeft;
    Ref<StyledTabView> mTabs;
    Ref<LightDarkMissionView> mMissionView;
    Ref<LightDarkMissionDetailView> mMissionDetailView;
    Ref<LightDarkStoreView> mStoreView;
};

}  // namespace LightDark
