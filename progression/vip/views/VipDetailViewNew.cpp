/*
 * Lays out one VipActiveView for each level the player may see and starts at the level asked for.
 */
#include "progression/vip/views/VipDetailViewNew.h"

#include "progression/vip/views/VipActiveView.h"
#include "ui/ViewParts.h"
#include "ui/lists/UICenterTableViewCtrl.h"

void VipDetailViewNew::OnBind(Binder& node) { node("CenterTableView", mPages); }

void VipDetailViewNew::SetData(int32_t level) {
    // Comes before the first use of CenterTableView().
    mPages->BindingComponents();
    ShowRows<VipActiveView>(mPages->CenterTableView(), VipDetailRows(),
                            [this](VipActiveView& page, const VipConfigPackLine*, int32_t index) {
                                page.OnCloseAction = {this, &VipDetailViewNew::CloseAlert};
                                page.SetData(index);
                            });
    // Level 1 is index 0.
    mPages->CenterTableView()->SetInitIndex(level - 1);
}
