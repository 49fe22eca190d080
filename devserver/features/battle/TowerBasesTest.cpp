/*
 * Takes two towers of one base through being locked, paid for, unlocked and chosen, by sending the
 * client's own commands to the test server. The steps build on each other: each relies on the
 * stars and items that the earlier ones have left.
 */
#include "city/buildings/control/BuildingCommands.h"
#include "config/test/TestTables.h"
#include "devserver/ServerTest.h"

namespace {

using TowerBasesTest = ServerTest;

TEST_F(TowerBasesTest, AStarIsPaidForAndUnlocksATowerThatCanThenBeChosen) {
    LogIn();
    UseTables({{"T_TowerbeanConfig", R"([{"Id": 1, "Max": 2}, {"Id": 2, "Max": 2, "Unlock": "1;2"}])"},
               {"Td_Building_Ability_Up_StarConfig", R"([{"Id": 1, "Ability_Id": 1, "Star": 2, "Need_Item": "7;3"},
                                                        {"Id": 2, "Ability_Id": 2, "Star": 2, "Need_Item": "7;3"}])"}});
    DevValue& base = Player()["building_ability"].Add(SFSObject::FromJson(R"({"b_uuid": "base", "abilities": [
        {"a_id": 1, "star": 1, "active": true}, {"a_id": 2, "star": 0, "active": false}]})"));
    Player().Item(7)["count"] = 5;
    DevValue reply;
    // Sends a command and returns its error code, or an empty text if it succeeded. `reply` keeps
    // the last answer that came.
    auto refusalOf = [&](Command command) {
        std::string refusal;
        command.OnError({Server, [&](std::string code) { refusal = code; }})
            .Send({Server, [&](const SFSObject& answer) { reply = answer; }});
        Frames(3);
        return refusal;
    };

    EXPECT_EQ(refusalOf(ActiveTowerItemCommand("base", 2)), "td_tower_locked");
    EXPECT_EQ(refusalOf(TowerItemUpStarCommand("base", 2)), "td_tower_locked");
    EXPECT_EQ(refusalOf(TowerItemUpStarCommand("base", 1)), "");
    // Of 5 items, the star took 3.
    EXPECT_EQ(reply["items"].At(0)["count"].Int(), 2);
    EXPECT_EQ(reply["unlock"]["a_id"].Int(), 2);
    EXPECT_EQ(refusalOf(TowerItemUpStarCommand("base", 1)), "td_tower_highest");
    // Tower 2 now has its first star, but the second costs 3 items and only 2 are left.
    EXPECT_EQ(refusalOf(TowerItemUpStarCommand("base", 2)), "server_lacks_items");
    EXPECT_EQ(refusalOf(ActiveTowerItemCommand("base", 2)), "");
    EXPECT_FALSE(base["abilities"].At(0)["active"].Bool());
    EXPECT_TRUE(base["abilities"].At(1)["active"].Bool());
}

}  // namespace
