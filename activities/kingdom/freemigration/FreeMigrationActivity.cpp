/*
 * Fetches the kingdoms and the price of a move, and starts the move itself. Both requests go
 * through SendAndParse, which writes the reply into the shared Info before it calls back. Migrate
 * then uses the item and price held there, so a price must have been requested for that kingdom
 * first.
 */
#include "activities/kingdom/freemigration/FreeMigrationActivity.h"

#include "activities/kingdom/freemigration/FreeMigrationView.h"
#include "app/KelSystemManager.h"
#include "engine/time/Timer.h"
#include "scene/core/SceneContext.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace FreeMigration {

ACTIVITY_MAKER(FreeMigrationActivity, FreeMigrationView)

void FreeMigrationModel::ParseFrom(const SFSObject& data) {
    DefaultActivityInfo::ParseFrom(data);
    // Replies to both requests are parsed into the same model. One that lacks the item or the
    // group leaves the earlier values in place, while a new group replaces the old list instead of
    // adding to it.
    if (data.ContainsKey("item_id")) ItemId = data.EnsureGetUtfStringAsInt("item_id", 0);
    if (const SFSValue group = data.GetData("group")) {
        ServerList.clear();
        for (const SFSValue& server : group.Elements()) ServerList.push_back(server.ToInt());
    }
    ItemNum.SetValue(data.EnsureGetInt("need"));
}

void FreeMigrationActivity::SendAndParse(Command command, Callback<> callback) {
    const auto onReply = [this, callback](const SFSObject& reply) {
        Info.ParseFrom(reply);
        callback();
    };
    command.Send({this, onReply});
}

void FreeMigrationActivity::SendPanelCmd(Callback<> callback) {
    SendAndParse(Request("free.migration.panel").Loading(), std::move(callback));
}

void FreeMigrationActivity::SendCalculateCmd(int32_t id, Callback<> callback) {
    SendAndParse(Request("free.migration.calculate").PutInt("dst", id).Loading(), std::move(callback));
}

void FreeMigrationActivity::Migrate(int32_t serverId) {
    constexpr double secondsUntilTheMapStands = 1;
    WorldMapSystem& world = *Systems().WorldMap();
    const RapidVector2Int place = world.GetHomePosition();
    const SceneType scene = Scenes().CurrentSceneType();
    // Item and price are copied now, so a reply that changes Info while the map loads can't alter
    // what is paid.
    const auto pickPlace = [&world, serverId, place, item = Info.ItemId, count = Info.ItemNum.Value()] {
        world.CrossServerController().MoveCityToOtherBattleField(serverId, place, EnumCrossServerType::FreeMigration,
                                                                 item, static_cast<int32_t>(count));
    };
    const auto onMap = [this, scene, pickPlace] {
        // From the world map the place can be picked at once. From the city the map has to be
        // built first, so picking waits another second.
        if (scene == SceneType::BigMap) pickPlace();
        if (scene == SceneType::Home) Timer::After(secondsUntilTheMapStands, {this, pickPlace}).AddTo(Disposables);
    };
    UIManager::BackToUIMain();
    world.EnterWorldWithCheck(serverId, place.x, place.y, /*autoClick=*/false, {this, onMap});
}

}  // namespace FreeMigration
