#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/equipswitch/StrengthenLevel.h"
#include "airforce/core/AirforceSystem.h"
#include "devserver/PlayTest.h"

namespace {

class EquipSwitchTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57226}; }
    static void OpenPage() {
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeAirplaneEquipSwitch);
        Run(1);
    }
    static int32_t LevelOf(const char* uuid) {
        return Systems().Airforce()->EquipCtr.GetInfoForCurAirplaneEquipsDict(uuid)->StrengthenLevel.Value();
    }
};

TEST(StrengthenLevelTest, APartIsRoundedUp) {
    for (const auto& [level, rate, expected] : {std::tuple{10, 80.0, 8}, {11, 80.0, 9}, {0, 80.0, 0}, {7, 100.0, 7}})
        EXPECT_EQ(EquipSwitch::LevelTakenOver(level, rate), expected);
}

TEST_F(EquipSwitchTest, TwoPiecesTakeOverEachOthersStrengthening) {
    Player()["airForceEquips"].Get("uuid", "equip-7")["s_level"] = 11;
    Player()["airForceEquips"].Get("uuid", "equip-8")["s_level"] = 2;
    Relogin();
    OpenPage();
    Look("equip-exchange");
    Tap("mBtnSwitch1");
    EXPECT_TRUE(Sees("Choose both pieces first."));
    for (const char* level : {"11", "2"}) {
        Tap(level[0] == '1' ? "Place1/mBtnSelect" : "Place2/mBtnSelect");
        Run(1);
        Press(level);
        Look("equip-exchange-pick");
        Press("OK");
        Run(0.5);
    }
    Look("equip-exchange-chosen");
    Tap("mBtnPreview");
    Look("equip-exchange-preview");
    PressBack();
    Tap("mBtnSwitch1");
    Press("OK");
    Run(3);
    Look("equip-exchange-done");
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(std::pair(LevelOf("equip-7"), LevelOf("equip-8")), std::pair(2, 9));
        Relogin();
    }
    OpenPage();
    EXPECT_TRUE(Sees("Exchanges: 1/5") && Sees("0/1"));
}

}  // namespace
