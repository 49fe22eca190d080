#pragma once
// The places that the player has noted. The server stores them, and sends them when a window first needs them.

#include "engine/core/OrderedMap.h"
#include "engine/math/RapidVector2Int.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/reactive/Subject.h"
#include "engine/text/Format.h"
#include "net/data/SFSObject.h"
#include "worldmap/core/WorldMapSystem.h"

struct FavoModel : ISFSModel {
    static constexpr int32_t TypeCount = 3;  // of Type: places, friends, enemies

    void ParseFrom(const SFSObject& data) override;
    std::string Key() const { return KeyOf(Server, Point); }
    static std::string KeyOf(int32_t server, int64_t point) { return Format("{0}#{1}", server, point); }

    int32_t Server = 0, Type = 0;
    int64_t CreateTime = 0, Point = 0;
    std::string Name;
    bool IsNew = false;   // noted since he last closed the list
    bool IsOpen = false;  // its row shows its buttons
};

class WorldMapFavoriteController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<bool> IsHaveNew;
    Subject<> Changed;

    void AddFavoriteTile(int32_t x, int32_t y, const std::string& title);  // asks for its name
    void ShowFavoriteListView();

    void WhenListed(Callback<> action);  // runs once the server has sent them; after the first time, at once
    bool ContainFavorite(int32_t server, int64_t point) const {
        return mFavorites.Has(FavoModel::KeyOf(server, point));
    }
    RefList<FavoModel> GetFavoritesByType(int32_t tab) const;  // 0: all, else Type + 1; the newest first
    void SetAllIsNewFalse();

    void SendWorldAddFavoriteCommand(const std::string& name, int64_t point, int32_t type, int32_t server);
    void SendWorldDelFavoriteCommond(const RefList<FavoModel>& favorites);

private:
    OrderedMap<std::string, Ref<FavoModel>> mFavorites;  // by their keys
    bool mIsKnown = false;
};
