/*
 * Checks how the kingdoms' controller turns a plain list of ids into cells, city icons and names,
 * by feeding it a hundred ids and comparing a few results.
 */
#include "devserver/PlayTest.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapServerListController.h"

namespace {

using ServerListTest = PlayTest;

TEST_F(ServerListTest, KingdomsLieAlongASpiral) {
    WorldMapServerListController& kingdoms = Systems().WorldMap()->ServerListController();
    // Lets the list that the game loads itself come first, so the one parsed below is added after
    // it.
    WaitUntil([&] { return kingdoms.CheckServerIdValid(3); });

    DevValue list = DevValue::List();
    for (int32_t id = 1; id <= 100; ++id) list.Add({{"id", id}});
    kingdoms.ParseModelInfo(DevValue{{"list", list}}.ToObject());
    struct Place {
        int32_t id, x, y, icon;
    };
    // 2 lies one step below 1, 5 at the upper left of 1, 8 to its right, and 13 already on the
    // next ring.
    for (const Place& place : {Place{1, 8, 9, 5}, {2, 8, 8, 1}, {5, 7, 10, 4}, {8, 9, 9, 4}, {13, 6, 7, 5}}) {
        const Ptr<ServerListInfo> kingdom = kingdoms.GetServerInfoById(place.id);
        EXPECT_EQ(std::tuple(kingdom->X, kingdom->Y, kingdom->CityIconIndex), std::tuple(place.x, place.y, place.icon));
    }
    // The entries carry nothing but an id, so the name falls back to one made from it.
    EXPECT_EQ(kingdoms.GetServerInfoById(12)->KingdomName(), "Kingdom#12");
}

}  // namespace
