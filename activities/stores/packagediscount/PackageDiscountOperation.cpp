#include "activities/stores/packagediscount/PackageDiscountOperation.h"

#include "activities/framework/ActivitySkins.h"
#include "activities/framework/Shortcuts.h"
#include "activities/stores/packagediscount/PackageDiscountView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "config/general/EventTables.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"

namespace PackageDiscounts {

ACTIVITY_MAKER(PackageDiscountOperation)

bool PackageDiscountOperation::IsUnlock() {
    const PlayerSystem& player = *Systems().Player();
    return player.DataConfig.Switch.ClientSwitches.PackageDiscount == 1 &&
           player.UnlockDataProvider.IsCustomUnlockLevelUnlocked(EnumCustomUnlockType::ActShowLv);
}

EnumActivityState PackageDiscountOperation::OnDecide() {
    return IsUnlock() ? GameActivity::OnDecide() : EnumActivityState::None;
}

void PackageDiscountOperation::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    const auto look = ActivitySkinController::GetSceneSkinConfig("PackageDiscount");
    if (!IsUnlock() || !look) return;
    const auto icon = Make<CommonShortcut>(this);
    icon->DisplayIcon = std::string(look->Icon);
    icon->DisplayName = Lang::GetString(look->Iconname);
    icon->Group = EnumShortcutGroup::Hot;
    icon->Scale = CommonShortcut::OfferScale;
    icon->OnClick = &PackageDiscountView::Open;
    Context.CreateShortcut(icon);
}

}  // namespace PackageDiscounts
