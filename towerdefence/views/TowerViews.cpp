/*
 * Gives the tower pages their common steps at start and on return, takes their title from a
 * building, and shortens the way to the tower data.
 */
#include "towerdefence/views/TowerViews.h"

#include "city/buildings/BuildingDataProvider.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "ui/ViewParts.h"

TDBuildingDataProvider& TowerBases() { return *Systems().TDSys()->BuildingDataProvider; }

void TowerPageView::ShowNameOf(EnumBuildingType type) {
    // With no building of that type the title stays as it was.
    if (auto building = City().getMaxLvBuildByType(type)) ActionProvider->SetTitle(building->DisplayName());
}

void TowerPageView::OnInitializeComponent() {
    CommonEmptyBaseView::OnInitializeComponent();
    mPageTabs->SetActive(false);
}

// He may come back from the shop, with new cards.
void TowerPageView::OnResume() {
    CommonEmptyBaseView::OnResume();
    TowerBases().RefreshTowerStatus.OnNext();
}
