/*
 * Defines two windows by handing AfTabbedView their titles and tables of page factories. Each Open
 * creates its window and selects a page by the number of the given tab. The tables hold functions
 * and not pages, so opening a window builds just the page that was asked for.
 */
#include "airforce/equipviews/centre/ReEquipCenterView.h"

#include "airforce/equipviews/centre/BagPages.h"
#include "airforce/equipviews/centre/RecyclePages.h"
#include "airforce/views/PilotViews.h"
#include "ui/ViewParts.h"

// The pages of both windows stand in the order of their enumerations.
ReEquipCenterView::ReEquipCenterView()
    : AfTabbedView("reequip_center", {
                                         {"airforce_tab_gear", NewPage<GearView>},
                                         {"airforce_tab_components", NewPage<ComponentView>},
                                         {"airforce_tab_pilots", NewAfCenterPilotView},
                                         {"btn_text_breakdown", NewPage<EquipRecycleView>},
                                         {"newcity_factory_work_name2", NewPage<ComponetRecycleView>},  // "Fuse"
                                     }) {}

// The new window has no tab chosen, so ShowView has to follow its creation. A tab with the value 3
// makes the fourth entry, EquipRecycleView.
void ReEquipCenterView::Open(EnumEquipCenterTab tab) {
    UIManager::CreateActionBarView<ReEquipCenterView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)->ShowView(tab);
}

AirforceHandBookView::AirforceHandBookView()
    : AfTabbedView("handbook_text", {
                                        {"airforce_tab_series", NewPage<AfEquipHandBookPanel>},
                                        {"airforce_tab_components", NewPage<AfComponentBookPanel>},
                                        {"airforce_tab_pilots", NewAfPilotHandBookPanel},
                                    }) {}

// The same value means another page here: 1 makes AfComponentBookPanel, while in the other window
// it makes ComponentView.
void AirforceHandBookView::Open(EnumAirforceHandBookTab tab) {
    UIManager::CreateActionBarView<AirforceHandBookView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
        ->ShowView(tab);
}
