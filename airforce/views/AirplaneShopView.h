#pragma once
// The airport's list: the player's planes, and those that he can still get.

#include "airforce/core/AirplaneInfo.h"
#include "ui/bars/UIActionBarBaseView.h"

class AirplaneShopViewV2 : public UIActionBarBaseView {
public:
    AirplaneShopViewV2() { SetAsset("airplanesystem/prefab/airplaneshopview.assetbundle"); }
    static void Open(EnumAirplaneShopTab tab);

private:
    void OnBind(Binder& node) override;
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void ShowTabType(EnumAirplaneShopTab tab);
    void OnTab(int32_t tab);
    void AskForLists();
    void UpdateList();
    void ChapterGuide(const RefList<AirplaneInfo>& planes);

    Ref<StyledTabView> mTabs;
    Ref<TableView> mPlanes;
    Ref<Node> mEmptyHint;
    bool mHasLists = false;  // the server has told them
};
