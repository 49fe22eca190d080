#pragma once
// What each star of a plane grants, and what the next one costs.

#include "airforce/views/PlaneItems.h"

class AfUpgradeStarPanel : public UIItem {
public:
    Ref<NeedItemList> Cost;
    bool UseNewTool = false;  // the second way to pay

    void SetData(const Ref<AirplaneInfo>& plane);

private:
    void OnBind(Binder& node) override;
    void ShowStar(int32_t star);
    void UpdateNeedItems();

    Ref<AirplaneInfo> mPlane;
    Ref<Node> mContent, mExchangeButton;
    int32_t mShownStar = 0;
};
