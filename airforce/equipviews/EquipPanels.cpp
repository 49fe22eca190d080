/*
 * Fills two of a plane's panels: after the base has set itself up, each adds its cell to the
 * centre node and sets its title.
 */
#include "airforce/equipviews/EquipPanels.h"

#include "app/localization/Lang.h"

void AirplaneEquipPanel::OnInitializeComponent() {
    AirplaneInfoPanel::OnInitializeComponent();
    mSlots = AddSubitemToNode<AirplaneEquipListCell>(NodeCenter());
    SetTitle(Lang::GetString("btn_text_puton"));  // "Equip"
}

void AirplanePluginsPanel::OnInitializeComponent() {
    AirplaneInfoPanel::OnInitializeComponent();
    mPlugins = AddSubitemToNode<AirplanePluginsCell>(NodeCenter());
    SetTitle(Lang::GetString("airplane_plugin"));
}
