#pragma once
// The city's windows for towers. Each fills the screen, under the top bar.

#include "config/types/BuildingType.h"
#include "ui/windows/CommonEmptyBaseView.h"

class TDBuildingDataProvider;
class TowerItemInfo;

TDBuildingDataProvider& TowerBases();

// A page whose title is the name of its building. All that it shows is one UIItem.
class TowerPageView : public CommonEmptyBaseView {
protected:
    void ShowNameOf(EnumBuildingType type);  // of the highest building of that kind
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void OnInitializeComponent() override;
    void OnResume() override;
};

// A base: its towers, what their stars give, and its chips.
class TowerBaseView : public TowerPageView {
public:
    static void Open(EnumBuildingType type, const std::string& buildingUid);
};

// One tower of a base.
class TowerBaseStarMainView : public TowerPageView {
public:
    static void Open(EnumBuildingType type, const std::string& buildingUid, Ptr<TowerItemInfo> tower);
};

// The tower centre.
class TowerBuildingUpStarView : public TowerPageView {
public:
    static void Open(EnumBuildingType type, const std::string& buildingUid);
};
