/*
 * Plays the assistant against the dev server. Some tests press buttons as a player would, then
 * compare the request, the client's handles and the server's record; others hand a panel's JSON
 * straight to the controller and look at what the handles show or send. Player() is the server's
 * side and Systems() the client's, so state is set up on the first before the press that depends
 * on it.
 */
#include "devserver/PlayTest.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "player/PlayerSystem.h"
#include "player/assistant/AssistantCtrl.h"
#include "player/assistant/AssistantHandle.h"
#include "player/models/WorldInfoDataProvider.h"

namespace {

using enum EnumAssistantType;

class AssistantTest : public PlayTest {
protected:
    static AssistantCtrl& Assistant() { return Systems().Player()->AssistantCtrl; }
    // Goes past the server, which doesn't learn of these entries: its answer to a later press
    // comes from its own record.
    static void Tell(const std::string& panel) { Assistant().ParsePanel(SFSObject::FromJson(panel)); }
    // What a press on that chore's button asks the server.
    SFSObject AskedBy(EnumAssistantType type) {
        // A chore may refuse without a request, and Sent could then return an older one. The count
        // before the press tells them apart; the null object counts as false in the checks.
        const size_t before = AllSent("solider.assistant.action").size();
        Assistant().GetHandle(type)->Handle();
        Run(1);
        return AllSent("solider.assistant.action").size() > before ? Sent("solider.assistant.action")
                                                                   : SFSObject(nullptr);
    }
};

// Goes through a timed chore, a chore with choices and the shield, then logs in again to see what
// the server has kept.
TEST_F(AssistantTest, EachChoreTakesOneTap) {
    Look("assistant-entry");
    Press("Assistant");
    Look("assistant");
    const int64_t held = Player().Count(EnumRewardType::R_GOODS, 200201);
    Tap("mHandleBtn", "supplies");
    Look("assistant-supplies");
    Press("Tap to continue");
    // 3 is AIR_FORCE_SUPPLY, as the enum's values are the server's numbers.
    EXPECT_EQ(Sent("solider.assistant.action").GetInt("type"), 3);
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 200201), held + 2);
    EXPECT_FALSE(Assistant().GetHandle(AIR_FORCE_SUPPLY)->IsReady());

    const int32_t stamina = Systems().Player()->WorldInfoDataProvider.WorldInfo.Stamina.Value();
    const int64_t hunted = Player().Kept["quests"]["deeds"]["monster"].Long();
    const int32_t hunts = Player()["monster_box_info"]["curt"].Int();
    const int64_t wood = Player().Count(EnumRewardType::R_GOODS, 200300);
    EXPECT_TRUE(Sees("Each fight takes stamina"));
    Press("Fight");
    Press("Tap to continue");
    EXPECT_EQ(Sent("solider.assistant.action").GetInt("times"), 5);
    // Five fights at 5 stamina each. This reads the client's value, so it also shows that OnReply
    // took it from the reply.
    EXPECT_EQ(Systems().Player()->WorldInfoDataProvider.WorldInfo.Stamina.Value(), stamina - 25);
    EXPECT_EQ(Player().Kept["quests"]["deeds"]["monster"].Long(), hunted + 5) << "quests count them";
    EXPECT_EQ(Player()["monster_box_info"]["curt"].Int(), hunts + 5);
    // Nothing was chosen, so the level is the first in the list, 2: five monsters with 2 each make
    // 10.
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 200300), wood + 5 * 2) << "as many as their level on the map";

    const auto shield = Assistant().GetHandle(AUTO_SHIELD);
    ScrollTo("Raise a 24-hour shield");
    // Refuses the next request only. The first tap leaves the switch off, as mState waits for a
    // good reply; the second tap turns it on.
    Server->Answer("solider.assistant.action.active", {.errorCode = "E100002"});
    Tap("mCheckRect");
    EXPECT_EQ(shield->IsOn(), false);
    Press("OK");
    Tap("mCheckRect");
    EXPECT_EQ(shield->IsOn(), true);
    Look("assistant-done");

    // The login brings a new panel, so both states checked below come from the server's record.
    Relogin();
    Press("Assistant");
    EXPECT_EQ(Assistant().GetHandle(AUTO_SHIELD)->IsOn(), true);
    EXPECT_FALSE(Assistant().GetHandle(AIR_FORCE_SUPPLY)->IsReady());
}

// The shield is the server's work, so the wish is written straight into its record and the
// client's row isn't used.
TEST_F(AssistantTest, HeRaisesAShieldWhenAnEnemySetsOut) {
    constexpr int32_t dayShield = 200409, price = 600;
    // Clears the effects first, or the shield of the call before would count for this one. Then an
    // enemy marches on the player's own point.
    const auto isSavedFromAttack = [&] {
        Player()["effectState"] = DevValue::Object();
        Server->Player("200003").Raise("march.attack", {{"point", Player()["world"]["point"]}});
        return DevMarches::HasShield(Player());
    };
    EXPECT_FALSE(isSavedFromAttack()) << "nobody has asked for it";
    // One shield in the bag and leave to buy: the first attack uses up the item and costs no gold,
    // the second finds none and costs 600. Without "a_g" the third gets no shield.
    Player().Item(dayShield)["count"] = 1;
    Player().Kept["assistant"]["shield"] = {{"a", 1}, {"a_g", 1}};
    const int64_t gold = Player().Gold();
    EXPECT_TRUE(isSavedFromAttack());
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, dayShield), 0);
    EXPECT_EQ(Player().Gold(), gold);
    EXPECT_TRUE(isSavedFromAttack());
    EXPECT_EQ(Player().Gold(), gold - price);
    Player().Kept["assistant"]["shield"]["a_g"] = 0;
    EXPECT_FALSE(isSavedFromAttack());
}

TEST_F(AssistantTest, HeAlsoSweepsBattlesWhileHeIsPaid) {
    // One of the campaign, a personal boss's, and one of the strike-backs.
    for (const int32_t level : {101, 9102, 6002}) Player().Raise("rts.won", {{"level", level}});
    // Without a damage of his own the robot chore would answer with an alert and send nothing.
    Player().Kept["robotBoss"]["lastDamage"] = 1'250'000;
    const int64_t won = Player().Kept["quests"]["deeds"]["campaign"].Long();
    Press("Assistant");
    Press("Premium");
    Look("assistant-unpaid");
    Press("$4.99");
    Press("Use vouchers");
    Press("OK");
    EXPECT_TRUE(Assistant().Model.IsPaid());
    Look("assistant-paid");
    Tap("mHandleBtn", "campaign");
    Press("Tap to continue");
    EXPECT_EQ(Sent("solider.assistant.action").GetInt("type"), 7);
    // The reply has set mSweptUntil to midnight, so the campaign is closed for the day.
    EXPECT_FALSE(Assistant().GetHandle(RTS_ATK)->CanUsed());
    Tap("mHandleBtn", "Strike-Back");
    Press("Tap to continue");
    EXPECT_EQ(Sent("solider.assistant.action").GetInt("type"), 6);
    EXPECT_EQ(Player().Kept["quests"]["deeds"]["campaign"].Long(), won + 2) << "tasks count them";

    // The wait is in milliseconds, so 90 seconds are left. The server answers the first press with
    // the offer; "Attack" pays and repeats the sweep, and a single attack is counted in the end.
    Player().Kept["robotBoss"]["wait"] = Player().Now() + 90'000;
    const int64_t gold = Player().Gold();
    Tap("mHandleBtn", "robot");
    Look("assistant-robot");
    Press("Attack");
    Press("Tap to continue");
    EXPECT_LT(Player().Gold(), gold);
    EXPECT_FALSE(Assistant().GetHandle(RTS_ROBOT)->IsReady());
    EXPECT_EQ(Player().Kept["robotBoss"]["attacks"].Int(), 1);
    EXPECT_GT(Player().Kept["robotBoss"]["damage"].Long(), 0) << "it counts for his place, too";
}

class AssistantAtEventsTest : public AssistantTest {
    // The activities must be set before the login, as both chores are shown only while their
    // events are open.
    void BeforeLogin() override { Server->Activities = {57117, 57165}; }
};

TEST_F(AssistantAtEventsTest, HeSweepsTheTowerAndTheGiantsThatThePlayerHasFought) {
    constexpr int32_t key = 213650;
    // Paid for another hour, in seconds, which spares the test the purchase.
    Player().Kept["assistant"]["until"] = static_cast<int32_t>(Player().Now() / 1000 + 3600);
    // The fights of his own: a tower floor passed, and damage to one giant, which is enough for
    // that chore.
    Player().Kept["activities"]["57165"]["passes"]["1"] = {{"star", 3}, {"time", 40}};
    Player().Kept["activities"]["57117"]["hurt"]["71001"] = 30;
    const int64_t keys = Player().Count(EnumRewardType::R_GOODS, key);
    const int64_t won = Player().Kept["quests"]["deeds"]["campaign"].Long();
    Press("Assistant");
    EXPECT_FALSE(Assistant().GetHandle(RTS_PERSONAL_BOSS)->IsShow()) << "its event doesn't run";
    for (const EnumAssistantType type : {RTS_NEW_YEAR_GO_GO, RTS_ALLIANCE_BOSS}) {
        EXPECT_TRUE(AskedBy(type)) << static_cast<int32_t>(type);
        EXPECT_TRUE(Sees("Tap to continue")) << static_cast<int32_t>(type);
        CloseWindows();
    }
    // Only the giants cost a key. The tower adds the single campaign win below.
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, key), keys - 1);
    EXPECT_EQ(Player().Kept["quests"]["deeds"]["campaign"].Long(), won + 1) << "giants aren't of the campaign";
}

// The client sends the request even at 0 stamina. The server's refusal brings the alert, and its
// button leads to the items.
TEST_F(AssistantTest, WhoIsTiredIsLedToHisStaminaItems) {
    Player()["world"]["stamina"] = 0;
    Press("Assistant");
    Press("Fight");
    Press("Get more");
    Look("assistant-tired");
    EXPECT_TRUE(Sees("Stamina"));
}

TEST_F(AssistantTest, StaminaThatHasComeBackSinceTheLoginCounts) {
    Player()["world"]["stamina"] = 0;
    // Moves the last count an hour back, in milliseconds. The server has to add what has grown
    // since then before it judges the fight.
    Player()["world"]["lastStaminaTime"] -= 3'600'000;
    Press("Assistant");
    Press("Fight");
    Press("Tap to continue");
    EXPECT_GT(Player()["world"]["stamina"].Int(), 0);
}

// Heroes, tactics, cargo and the day's prize come with replies of their own.
TEST_F(AssistantTest, WhatHeBringsIsBooked) {
    Press("Assistant");
    for (const EnumAssistantType type : {CARGO_REWARD, SINGLE_HERO_LOTTERY, AIR_FORCE_TACTICS, DAILY_LUCKY}) {
        EXPECT_TRUE(AskedBy(type)) << static_cast<int32_t>(type);
        Look(Format("assistant-reward-{0}", static_cast<int32_t>(type)));
        CloseWindows();
    }
    // The first draw moved NextTime ahead, so the client refuses the second by itself.
    EXPECT_FALSE(AskedBy(DAILY_LUCKY));
    EXPECT_TRUE(Sees("Come back tomorrow"));
}

TEST_F(AssistantTest, ChoresFollowThePanel) {
    // Type 14 has no row in the table; the entry is reported and the others are still taken.
    ExpectError("no such action: 14");
    Tell(R"({"a": [{"t": 5, "m_t": "5;x;20"}, {"t": 14}, {"t": 0, "u_lv": 99}, {"t": 7, "valid": 0}]})");
    const auto monsters = Assistant().GetHandle(FIGHT_FIELD_MONSTER);
    // The cargo needs level 99 and ends up at the back of the list.
    EXPECT_EQ(Assistant().GetShowList(EnumAssistantTabType::Free).back()->Spec.Type, CARGO_REWARD);
    EXPECT_EQ(monsters->GenerateData()[2].Selections, (std::vector<std::string>{"5", "20"}));
    // Nothing is stored yet, so the kind is the default at index 1, not the first.
    EXPECT_EQ(monsters->GenerateData()[0].SelectedIndex, 1);

    monsters->OnSelect(0, 0);  // strays have one level
    EXPECT_EQ(monsters->GenerateData()[1].Selections, std::vector<std::string>{"1"});
    EXPECT_EQ(AskedBy(FIGHT_FIELD_MONSTER).GetInt("m_lv"), 1);
    monsters->OnSelect(0, 2);
    // Index 3 is level 5. The next panel has no "m_t" and reuses the same handle; the level comes
    // back from the store, and OrderId follows the place in the new panel.
    monsters->OnSelect(1, 3);
    Tell(R"({"a": [{"t": 0}, {"t": 5}]})");
    EXPECT_EQ(monsters, Assistant().GetHandle(FIGHT_FIELD_MONSTER));
    EXPECT_EQ(monsters->OrderId, 1);
    EXPECT_EQ(AskedBy(FIGHT_FIELD_MONSTER).GetInt("m_lv"), 5);
}

// The robot's line is only words and stays, the monsters' drop-downs go, and the shield's choice
// stays because its ShowsLock is false.
TEST_F(AssistantTest, ALockedChoreLeavesOnlyItsChoicesOut) {
    Press("Assistant");
    Tell(R"({"a": [{"t": 9, "u_lv": 99, "open": 1, "damage": 4000}, {"t": 5, "u_lv": 99}, {"t": 13, "u_lv": 99}]})");
    Run(0.5);
    Look("assistant-locked");
    EXPECT_TRUE(Sees("Opens at Command Centre level 99"));
    EXPECT_TRUE(Sees("Damage last time"));
    EXPECT_FALSE(Sees("Monsters"));
    EXPECT_TRUE(Sees("Your answer when no shield is left"));
}

TEST_F(AssistantTest, SweepsNeedAFightOfHisOwn) {
    struct Case {
        const char* entry;
        EnumAssistantType type;
        bool asks;
    };
    // The order matters, as the handles live on from case to case: the level 3 of the fifth case
    // is kept in the sixth, which therefore asks although its entry has no "h_p".
    for (const Case& each : std::initializer_list<Case>{
             {R"({"t": 7, "valid": 0})", RTS_ATK, false},
             {R"({"t": 7, "valid": 1})", RTS_ATK, true},
             {R"({"t": 9, "damage": 0})", RTS_ROBOT, false},
             {R"({"t": 10, "valid": 1})", RTS_PERSONAL_BOSS, false},
             {R"({"t": 10, "valid": 0, "h_p": 3})", RTS_PERSONAL_BOSS, false},
             {R"({"t": 10, "valid": 1})", RTS_PERSONAL_BOSS, true},
             {R"({"t": 11})", RTS_NEW_YEAR_GO_GO, true},
             {R"({"t": 12, "o_d": 0})", RTS_ALLIANCE_BOSS, false},
             {R"({"t": 12, "n_d": 0.5})", RTS_ALLIANCE_BOSS, true},
             {R"({"t": 8, "m_t": "10"})", ATTACK_MONSTER, false},
         }) {
        Tell(R"({"a": [)" + std::string(each.entry) + "]}");
        EXPECT_EQ(bool(AskedBy(each.type)), each.asks) << each.entry;
        // Closes the alert or the rewards, so that they don't stand in the way of the next case.
        CloseWindows();
    }
}

}  // namespace
