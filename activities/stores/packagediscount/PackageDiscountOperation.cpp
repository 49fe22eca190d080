#include "activities/stores/packagediscount/PackageDiscountOperation.h"

#include "activities/framework/ActivitySkins.h"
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
    const auto skin = ActivitySkinController::GetSceneSkinConfig("PackageDiscount");
    // After a short loss of the line the event may have ended, while its switch is still that of the login. Live
    // servers may send no times: then it doesn't end.
    const bool hasEnded = Info.EndTime > 0 && State() == EnumActivityState::End;
    if (!IsUnlock() || !skin || hasEnded) return;
    ShowEntryIcon(std::string(skin->Icon), Lang::GetString(skin->Iconname), &PackageDiscountView::Open);
}

void PackageDiscountOperation::OnExitState(EnumActivityState state) {
    if (state == EnumActivityState::Open) RemoveEntryIcon();
}

}  // namespace PackageDiscounts
