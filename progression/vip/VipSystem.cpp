/*
 * Takes in the VIP data at login and opens the VIP windows. The level and its points live in
 * DataProvider; the code here turns a level into a page index, a rise in level into the right
 * window, and an item type into the line shown over the items.
 */
#include "progression/vip/VipSystem.h"

#include "app/KelSystemManager.h"
#include "city/items/ItemSystem.h"
#include "login/session/AwayRefusals.h"
#include "player/config/DataConfigModel.h"
#include "progression/vip/VipSpec.h"
#include "progression/vip/VipUseToolTopIconTextData.h"
#include "progression/vip/views/VipDetailViewNew.h"
#include "progression/vip/views/VipMainView.h"
#include "progression/vip/views/VipUpgradeView.h"

bool VipSystem::OnInitialize(const SFSObject* data) {
    if (data) DataProvider.ParseOnInit(*data);
    return true;
}

void VipSystem::ShowVIPMainView(int32_t jumpPage) {
    if (IsRefusedInSinglePVP()) return;
    const Ref<VipMainView> view = VipMainView::Open();
    // Pages count from 0 and levels from 1: level 4 opens page 3. With 0 the view stays where it
    // opened.
    if (jumpPage > 0) view->JumpPage(jumpPage - 1);
}

void VipSystem::ShowVIPDetailView(int32_t level) { OpenAlert<VipDetailViewNew>()->SetData(level); }

void VipSystem::OnVipLevelUp(int32_t lastVipLevel, int32_t currentVipLevel) {
    // With the new table each level-up takes the super window, which gets the true last level. The
    // other gets the level just below: a jump from 2 to 5 arrives there as 4 and 5.
    const bool isSuper = VipConfigPack::IsNew() || (Tuning().Switch.ItemSwitch.Christmas2019Soilder &&
                                                    currentVipLevel >= DataProvider.SVipBeginLevel());
    VipUpgradeView::Open(isSuper, isSuper ? lastVipLevel : currentVipLevel - 1, currentVipLevel);
}

void VipSystem::ShowUseToolView(EnumResItemType itemType) {
    Ref<IUseToolTopIconTextData> top = Make<VipUseToolTopIconTextData>();
    if (itemType == EnumResItemType::ResItem_VipActive) top = Make<VipUseToolActiveData>();
    Systems().Item()->ShowUseToolViewIconText(itemType, top);
}
