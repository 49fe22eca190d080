/*
 * Keeps players' details by key, waits for a tile to be drawn before pointing at it, and mirrors a
 * developer setting into a reactive property. The three controllers share no state; each one's
 * work ends when the map is unloaded or sent to the back.
 */
#include "worldmap/core/SmallControllers.h"

#include "engine/reactive/MessageBroker.h"
#include "settings/PreferenceTypes.h"
#include "worldmap/core/WorldMapCommands.h"
#include "worldmap/tiles/TileRenderManager.h"
#include "worldmap/tiles/WorldMapTileController.h"

void WorldMapPlayerController::AddOrUpdatePlayer(const std::string& name,
                                                 const Ref<PlayerTileDetailModel>& playerModel) {
    // An empty name would make all nameless players share one entry. A known name gets the newer
    // model.
    if (!name.empty()) mPlayersByName[name] = playerModel;
}

Ptr<PlayerTileDetailModel> WorldMapPlayerController::GetPlayerByName(const std::string& name) const {
    const auto found = mPlayersByName.find(name);
    if (found == mPlayersByName.end()) return nullptr;
    return found->second;
}

void WorldMapPlayerController::RequestPlayerInfo(const std::string& uid,
                                                 Callback<Ref<PlayerTileDetailModel>> onResponse, int64_t locationId) {
    // The player is stored before the callback runs, so the callback already finds him under his
    // uid.
    GetPlayerInfoCommand(uid, locationId).Send({this, [this, uid, onResponse](const SFSObject& reply) {
                                                    const auto player = Make<PlayerTileDetailModel>();
                                                    player->ParseFrom(reply);
                                                    AddOrUpdatePlayer(uid, player);
                                                    onResponse(player);
                                                }});
}

void WorldMapGuideController::ShowGuidHand(int64_t locationID) {
    // Only one hand is waited for at a time: a new call gives up the tile before it.
    mWaiting.Stop();
    mWaiting = ShowHandOnceDrawn(locationID).Start(this);
}

Routine WorldMapGuideController::ShowHandOnceDrawn(int64_t locationID) {
    constexpr double secondsBetweenChecks = 0.1;
    constexpr int32_t maxChecks = 30;
    for (int32_t check = 0; check < maxChecks; ++check) {
        // It waits before each look, the first included: 30 checks of 0.1 s make the three
        // seconds. After that it ends without a hand.
        co_await Wait::Seconds{secondsBetweenChecks};
        const Ptr<TileRenderManager> renders = mParentSystem.TileController().TileRenderManager;
        if (!renders) continue;
        if (const Ptr<BaseTileRender> render = renders->GetRenderByModel(locationID)) co_return render->ShowGuideHand();
    }
}

void WorldMapCityToggles::OnBringToFront() {
    const auto follow = [this] {
        PlayerHudBadgeVisible.SetValue(GetPreferValue(EnumUserPreference::DEV_WORLD_MAP_CITY_BADGE_VISIBLE));
    };
    // Drops an earlier subscription, so that coming to the front twice doesn't leave two.
    Disposables().Clear();
    MessageBroker::Receive<SettingNotify>({this, follow}).AddTo(Disposables());
    // The message tells only of later changes, so the present value is read here.
    follow();
}
