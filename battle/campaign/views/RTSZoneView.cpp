/*
 * Builds the screen of the campaign's map: a title that follows the current room, the refresh
 * countdown, the climb controls and the way back to the home scene. It also owns at most one lock
 * sign on the map, which CheckGveLock creates or removes by the GVE status.
 */
#include "battle/campaign/views/RTSZoneView.h"

#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/map/ClimbTowerMap.h"
#include "battle/campaign/views/RTSClimbUI.h"
#include "battle/campaign/views/RTSRefreshTimeView.h"
#include "battle/modes/ZoneModes.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/ViewParts.h"

void RTSZoneView::OnCreateProvider() {
    UIActionBarBaseView::OnCreateProvider();
    SetActionBar(EProviderType::TITLE_NORMAL_BACK_STAGE_REWARD);
    RTSZoneLayer::Find()
        ->Provider->CurrentRoom
        .Subscribe({this,
                    [this](EnumClimbRoom room) {
                        ActionProvider->SetTitle(Lang::GetString("rts_room_name", static_cast<int32_t>(room)));
                    }})
        .AddTo(Disposables());
}

void RTSZoneView::OnInitializeComponent() {
    AddSubitemToNode<RTSRefreshTimeView>();
    AddSubitemToNode<RTSClimbUI>();
}

void RTSZoneView::OnCLickedBackItem() { Systems().Scene()->TrySwitchScene(SceneType::Home); }

void RTSZoneView::CheckGveLock() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    if (zone->GVEGameLevelsContainer->GetGVEStatus() != GVEStatus::UnOpen) return DestroyGveLock();
    // Repeated calls keep the sign that is already there.
    if (!mGveLock) mGveLock = RTSGVELock::Follow(zone->Map->GveLockPoint);
}

void RTSZoneView::DestroyGveLock() {
    // Empties the member first, so a second call, such as the one on unloading, finds nothing to
    // remove.
    const Ref<UIItem> lock = std::exchange(mGveLock, nullptr);
    Ptr<UIViewLayer> views = Scenes().Layer<UIViewLayer>();
    // While scenes change, the view layer or its HUD may already be gone.
    if (lock && views != nullptr && views->HudView()) views->HudView()->DestroyHud(lock, /*needCache=*/true);
}

void RTSZoneView::OnUnloaded() {
    DestroyGveLock();
    UIActionBarBaseView::OnUnloaded();
}
