/*
 * Keeps the player's noted places in step with the server. WhenListed fetches them at first,
 * adding and deleting wait for the server's reply before they touch mFavorites, and each of these
 * then fires Changed so that views read the list again. Entries are found by server and point
 * together, so noting a place twice replaces it.
 */
#include "worldmap/tools/favorites/WorldMapFavoriteController.h"

#include "engine/core/Sort.h"
#include "net/Command.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/tools/favorites/FavoriteViews.h"

void FavoModel::ParseFrom(const SFSObject& data) {
    // IsNew isn't read, so places that come from the server's list don't count as new.
    data.Take("server", Server).Take("createTime", CreateTime).Take("name", Name).Take("type", Type);
    data.Take("point", Point);
}

void WorldMapFavoriteController::AddFavoriteTile(int32_t x, int32_t y, const std::string& title) {
    AddFavoriteView::Open({x, y}, title);
}

void WorldMapFavoriteController::ShowFavoriteListView() { FavoriteListView::Open(); }

void WorldMapFavoriteController::WhenListed(Callback<> action) {
    // Calls made before the first reply each send a request; as entries are set by key, a second
    // reply doesn't double them.
    if (mIsKnown) return action();
    const auto onReply = [this, action](const SFSObject& reply) {
        // Set before the signal and the action below, so a WhenListed called from them runs at
        // once.
        mIsKnown = true;
        RefList<FavoModel> listed;
        reply.Take("favo", listed);
        for (const Ref<FavoModel>& each : listed) mFavorites.Set(each->Key(), each);
        Changed.OnNext();
        action();
    };
    Command("world.favo.get").Loading().Send({this, onReply});
}

RefList<FavoModel> WorldMapFavoriteController::GetFavoritesByType(int32_t tab) const {
    RefList<FavoModel> found;
    for (const auto& [key, each] : mFavorites)
        if (tab == 0 || each->Type == tab - 1) found.push_back(each);
    // The minus puts the newest first: a time of 200 becomes -200 and sorts before -100.
    SortByKey(found, [](const Ref<FavoModel>& each) { return -each->CreateTime; });
    return found;
}

void WorldMapFavoriteController::SetAllIsNewFalse() {
    for (const auto& [key, each] : mFavorites) each->IsNew = false;
    IsHaveNew.SetValue(false);
}

// A place that is noted already gets the new name and kind.
void WorldMapFavoriteController::SendWorldAddFavoriteCommand(const std::string& name, int64_t point, int32_t type,
                                                             int32_t server) {
    const auto onAdded = [=, this](const SFSObject& reply) {
        if (reply.EnsureGetLong("point") != point) return;  // not noted; our server refuses the request instead
        ToastOf(108871);                                    // "Place saved."
        const auto added = Make<FavoModel>();
        added->Server = server;
        added->Point = point;
        added->Name = name;
        added->Type = type;
        added->CreateTime = reply.EnsureGetLong("createTime");
        added->IsNew = true;
        // Has to come before Changed, since the list view reads mFavorites again when it fires.
        mFavorites.Set(added->Key(), added);
        IsHaveNew.SetValue(true);
        Changed.OnNext();
    };
    Command("world.favo.add")
        .PutUtfString("name", name)
        .PutLong("point", point)
        .PutInt("type", type)
        .PutInt("server", server)
        .Waiting()
        .Send({this, onAdded});
}

void WorldMapFavoriteController::SendWorldDelFavoriteCommond(const RefList<FavoModel>& favorites) {
    enum DeleteType { One = 1, Several = 2 };
    if (favorites.empty()) return;
    Command request("world.favo.del");
    request.PutInt("type", favorites.size() == 1 ? One : Several);
    if (favorites.size() == 1) {
        request.PutInt("server", favorites[0]->Server).PutLong("point", favorites[0]->Point);
    } else {
        std::vector<std::string> points;
        // A key carries both numbers: server 12 and point 345 give "12#345".
        for (const Ref<FavoModel>& each : favorites) points.push_back(each->Key());
        request.Put("points", points);
    }
    const auto onDeleted = [this, favorites](const SFSObject&) {
        // Works on its own copy, as the list that the caller passed may be gone by now.
        for (const Ref<FavoModel>& each : favorites) mFavorites.Remove(each->Key());
        Changed.OnNext();
    };
    // If this is refused, they just stay in the list.
    request.Waiting().OnError([](const std::string&) {}).Send({this, onDeleted});
}
