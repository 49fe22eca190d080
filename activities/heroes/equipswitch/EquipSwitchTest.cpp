/*
 * Tests the exchange of strengthening, first the rounding alone and then the page, played through
 * against a test server. Where a test needs certain levels, it changes the player's stored pieces
 * and logs in again before it opens the event. Results are read from the screen, the client's
 * pieces and the commands sent.
 */
#include "activities/heroes/equipswitch/StrengthenLevel.h"
#include "airforce/core/AirforceSystem.h"
#include "devserver/PlayTest.h"

namespace {

class EquipSwitchTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57226}; }
    // The piece is found by the level on its card. Two pieces of the same level work as well: the
    // one in the first place is left out of the list for the second.
    static void Choose(const char* place, const char* level) {
        Tap(std::string(place) + "/mBtnSelect");
        Run(1);
        Press(level);
        Look("equip-exchange-pick");
        Press("OK");
        Run(0.5);
    }
    static Ref<AirplaneEquipInfo> Piece(const char* uuid) {
        return Systems().Airforce()->EquipCtr.GetInfoForCurAirplaneEquipsDict(uuid);
    }
    static int32_t LevelOf(const char* uuid) { return Piece(uuid)->StrengthenLevel.Value(); }
};

TEST(StrengthenLevelTest, APartIsRoundedUp) {
    // 80 per cent of 11 is 8.8 and becomes 9, while 80 per cent of 10 is exactly 8 and stays so.
    for (const auto& [level, rate, expected] : {std::tuple{10, 80.0, 8}, {11, 80.0, 9}, {0, 80.0, 0}, {7, 100.0, 7}})
        EXPECT_EQ(EquipSwitch::LevelTakenOver(level, rate), expected);
}

TEST_F(EquipSwitchTest, TwoPiecesTakeOverEachOthersStrengthening) {
    Player()["airForceEquips"].Get("uuid", "equip-7").Merge({{"s_level", 11}, {"s_b_l", 1}});
    Player()["airForceEquips"].Get("uuid", "equip-8")["s_level"] = 2;
    Relogin();
    OpenEvent();
    Look("equip-exchange");
    Tap("mBtnSwitch1");
    EXPECT_TRUE(Sees("Choose both pieces first."));
    Choose("Place1", "11");
    Choose("Place2", "2");
    Look("equip-exchange-chosen");
    Tap("mBtnPreview");
    Look("equip-exchange-preview");
    PressBack();
    Tap("mBtnSwitch1");
    Press("OK");
    Run(3);
    Look("equip-exchange-done");
    // The first round checks what the reply has changed in the client, the second, after a new
    // login, what the server has stored.
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(std::pair(LevelOf("equip-7"), LevelOf("equip-8")), std::pair(2, 9));
        EXPECT_EQ(Piece("equip-8")->RefineLevel.Value(), 1);
        Relogin();
    }
    OpenEvent();
    EXPECT_TRUE(Sees("Exchanges: 1/5") && Sees("0/1"));
}

TEST_F(EquipSwitchTest, WithoutItsTermsThePageOffersToTryAgain) {
    // The error has to meet only the first request, since the last check expects the second one to
    // succeed.
    Server->Answer("air.force.equip.exchange.panel", {.errorCode = "E100002"});
    OpenEvent();
    Press("OK");
    EXPECT_TRUE(Sees("could not be loaded"));
    Press("Try again");
    EXPECT_FALSE(Sees("could not be loaded"));
}

TEST_F(EquipSwitchTest, NobodyPaysWhereNothingWouldChange) {
    for (const char* uuid : {"equip-7", "equip-8"}) Player()["airForceEquips"].Get("uuid", uuid)["s_level"] = 11;
    Relogin();
    OpenEvent();
    Choose("Place1", "11");
    Choose("Place2", "11");
    Tap("mBtnSwitch2");
    EXPECT_TRUE(Sees("Neither of them would change."));
    EXPECT_FALSE(Sent("air.force.equip.exchange.handle"));
    // A full exchange of 11 for 11 changes nothing, but in part both levels would become 9, so
    // this button still asks.
    Tap("mBtnSwitch1");
    EXPECT_TRUE(Sees("Exchange in part for 1 x Refit Card?"));
}

}  // namespace
