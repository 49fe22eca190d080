/*
 * Plays the player's features through the real client against the development server. A typical
 * test alters the server's copy of the player, or pushes a message, lets frames or seconds go by
 * and then compares the client's models and windows with what was told. A relogin makes the client
 * read the server's copy afresh, which shows whether both sides agree and whether something is
 * counted or paid twice. The checks on pack dates and gold prices at the end work on models made
 * on the spot.
 */
#include "app/audio/AudioSystem.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/resources/ResourceModel.h"
#include "config/general/GoodsTables.h"
#include "devserver/PlayTest.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "effects/BuffComputationSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/controllers/PlayerLevelUpCtrl.h"
#include "player/controllers/SearchDataProvider.h"
#include "player/models/BirthDayModel.h"
#include "player/models/GoldConvertions.h"
#include "player/models/LordInfo.h"
#include "player/models/WorldInfoDataProvider.h"
#include "player/power/FightingPowerCellConfig.h"
#include "player/power/PlayerPowerCtrl.h"
#include "player/profile/LordDetailConfigProvider.h"
#include "scene/core/SceneContext.h"
#include "scene/ground/GroundLayer.h"
#include "scene/home/HomeLayer.h"
#include "ui/core/UIManager.h"

namespace {

class PlayerTest : public PlayTest {
protected:
    // Looks the player system up on each call. After a relogin, call it again instead of keeping a
    // reference from before.
    static PlayerSystem& System() { return *Systems().Player(); }
    static int64_t Power() { return Me().PowerModel.TotalPower.Value(); }
    static int32_t Stamina() { return System().WorldInfoDataProvider.WorldInfo.Stamina.Value(); }
    // Runs three frames after the push, so that a test may check the result on its next line.
    void Push(const std::string& name, const DevValue& data) {
        Player().Push(name, data);
        Frames(3);
    }
};

TEST_F(PlayerTest, GoldSoundsWhenItFallsAndStaysAboveZero) {
    const auto sounds = [] { return Systems().Audio()->GetPlayingAudioByName("use_gold") > 0; };
    EXPECT_EQ(Me().Gold.Value(), Player().Gold());
    // Six billion doesn't fit into 32 bits, so this also checks that gold stays 64 bits wide all
    // the way from the message to the model. A rise makes no sound.
    Push("player.info", {{"gold", int64_t(6'000'000'000)}});
    EXPECT_EQ(Me().Gold.Value(), 6'000'000'000);
    EXPECT_FALSE(sounds());
    // A total below zero is stored as 0. As that is less than before, the sound for spending
    // plays.
    Push("player.info", {{"gold", -5}});
    EXPECT_EQ(Me().Gold.Value(), 0);
    EXPECT_TRUE(sounds());
}

TEST_F(PlayerTest, PowerCountsWhenItHasArrivedAndAgreesWithTheServer) {
    // Both figures are noted before anything changes, because the later expectations are reckoned
    // from them.
    const int64_t before = Power(), army = Me().PowerModel.ArmyPower.Value();
    EXPECT_EQ(before, TotalPower(Player()));
    SetPower(Player(), "armyPower", army + 100);
    // Both messages carry totals, not gains. The second replaces the first, so the sum ends at
    // +300 and not at +400. Half a second later the old sum still stands; one second more and the
    // gain is in.
    SetPower(Player(), "armyPower", army + 300);
    Run(0.5);
    EXPECT_EQ(Power(), before);
    Run(1);
    EXPECT_EQ(Power(), before + 300);

    Player()["army"] = DevValue::List();
    SetPower(Player(), "armyPower", 0);
    SetPower(Player(), "airForcePower", 250);
    Run(0.5);
    // The army's whole power goes, including the 300 gained above, and 250 arrive. With 1000
    // before, of which 400 were the army's, 850 remain.
    EXPECT_EQ(Power(), before - army + 250) << "losses and totals count at once";
    EXPECT_TRUE(Sees("Air force power      +250"));

    Ptr<BuildingLogic> wall = Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::WALL);
    wall->BModel()->Level += 1;
    // The wall is raised on the server as well as in the client's model. Otherwise the relogin
    // below would bring back the power of the old level and the comparison would fail.
    Player()["building"].Get("uuid", wall->BModel()->UUID)["level"] += 1;
    System().PowerCtrl.HandleBuildingUpgradePowerAdd(*wall->BModel());
    Run(2.5);
    // The exact gain depends on the building tables, so the test notes the figure the client
    // reached and asks that the server's data give the same one after the login.
    const int64_t counted = Power();
    EXPECT_GT(counted, before - army + 250);
    Relogin();
    EXPECT_EQ(Power(), counted);
    EXPECT_EQ(FightingPowerCellConfig::CellConfigs().size(), 3u) << "troops, buildings and traps";
}

TEST_F(PlayerTest, WhatHappensWhileTheLineIsLostIsKnownAfterwardsAndCountsOnce) {
    SetPower(Player(), "armyPower", Me().PowerModel.ArmyPower.Value() + 100);
    Run(2);
    // The changes that follow are made on the server without a push. The client can learn of them
    // only by fetching its data again, and the new name is the sign that it has.
    Server->Drop("unknown");
    Player()["user"]["name"] = "Marshal";
    Player()["army"] = DevValue::List();
    WaitUntil([] { return Me().Name.Value() == "Marshal"; });
    SetPower(Player(), "armyPower", 300);
    Run(2);
    // The 100 gained before the line was lost must not be added to the new total: exactly 300 is
    // right.
    EXPECT_EQ(Me().PowerModel.ArmyPower.Value(), 300);

    LoginSystem::Relogin(ShowLoadingView | QuickCrossingServer, EnumLoginJumpTarget::Home, "moved");
    // Waits for the old home to go first, so that ComeHome() is about the new login and not about
    // the scene being left. The second loss then checks that recovery still works after such a
    // move.
    WaitUntil([] { return !IsHome(); });
    ComeHome();
    Run(1);
    Server->Drop("unknown");
    Player()["user"]["name"] = "General";
    WaitUntil([] { return Me().Name.Value() == "General"; });
}

TEST_F(PlayerTest, StaminaComesBackUpToItsMaximum) {
    const int32_t before = Stamina();
    // Moving the last count back by 600'000 is worth ten points, one for each 60'000. The relogin
    // shows that the server arrives at the same number and that the ten aren't given again.
    Player()["world"]["lastStaminaTime"] -= 600'000;
    System().WorldInfoDataProvider.WorldInfo.UpdateFrom(Player()["world"].ToObject());
    Run(0.5);
    EXPECT_EQ(Stamina(), before + 10);
    Relogin();
    EXPECT_EQ(Stamina(), before + 10);
    // Long enough to fill the stamina completely, so the result is the maximum of 100 whatever it
    // was before.
    Skip(2 * 3600);
    Run(0.5);
    EXPECT_EQ(Stamina(), 100);
    // 130 is above the maximum. The time skipped afterwards must neither add to it nor cut it down
    // to 100.
    Push("push.stamina.rollback", {{"stamina", 130}});
    Skip(600);
    Run(0.5);
    EXPECT_EQ(Stamina(), 130) << "what items gave stays";
}

TEST_F(PlayerTest, LevelsAreClaimedOneByOneAndARefusedOneAgainAfterALogin) {
    Player()["user"]["level"] = 4;
    Player()["lord"]["levelUp"] = 3;
    Relogin();
    Player()["user"]["level"] = 5;
    // In talent_res, kind 1 goes to silver and kind 2 to gold. Kind 2 comes twice here and the
    // first entry counts: 10, not 99.
    Push("push.user.update", {{"level", 5}, {"maxExp", 900}, {"power", "40"}, {"talent_res", "1;30|2;10|2;99"}});
    PlayerLevelUpCtrl& levels = System().LevelUpCtrl;
    EXPECT_EQ(levels.UpgradeModel.Power, Power() + 40);
    EXPECT_EQ(std::pair(levels.UpgradeModel.SilverValue, levels.UpgradeModel.GoldValue), std::pair(30, 10));

    // The server refuses the claim for level 4 and so still has 3 on record, while the client
    // moves on to 4. After the relogin the client starts from the server's 3 again.
    Server->Answer("levelUp.reward", {.errorCode = "player_nothing_to_claim"});
    levels.SendRewardCommand();
    Run(0.5);
    EXPECT_TRUE(Sees("nothing to claim"));
    EXPECT_EQ(System().LordInfo.LevelUp, 4) << "the next window is for the next level";
    Relogin();
    // One call more than there are levels left: 4 and 5 are claimed, and the third call sends
    // nothing.
    for (int claim = 0; claim < 3; ++claim) {
        System().LevelUpCtrl.SendRewardCommand();
        Run(0.5);
    }
    std::vector<int32_t> asked;
    for (const SFSObject& body : AllSent("levelUp.reward")) asked.push_back(body.GetInt("level"));
    // The first 4 is the refused one, the second is its repetition after the login, and then comes
    // 5.
    EXPECT_EQ(asked, (std::vector{4, 4, 5}));
    EXPECT_EQ(Player()["lord"]["levelUp"].Int(), 5);
}

TEST_F(PlayerTest, ALevelsWindowPaysItsRewardsAndLeadsToTheTalents) {
    // The name contains what looks like markup. The window has to show it letter by letter, not
    // turn it into italics.
    Player()["user"]["name"] = "Al<i>";
    Player()["user"]["level"] = 5;
    // With level 5 reached and 3 claimed, two windows are due, for level 4 and then level 5.
    Player()["lord"]["levelUp"] = 3;
    Relogin();
    const auto talentPoints = [] {
        return Resources().GetCurResourceByType(EnumWorldResourceType::LordTalentBuildPoint);
    };
    const int64_t points = talentPoints();
    WaitUntil([] { return SeesNode("mBtnClaim"); });
    Run(0.5);
    Look("lord-level-up");
    EXPECT_TRUE(Sees("Level 4"));
    EXPECT_TRUE(Sees("Al<i>'s power"));
    EXPECT_TRUE(Sees("Command Talent Points: 6"));
    Tap("mBtnClaim");
    WaitUntil([] { return Sees("Level 5"); });
    EXPECT_EQ(System().LevelUpCtrl.UpgradeModel.LevelItem, RoleConfig::GetDataById(100104)->Level_Item);
    Tap("_mBtnGoto");
    Run(4);
    Look("lord-level-talents");
    // The claim button was tapped for level 4 only. Level 5 is on record too, so going to the
    // talents from its window doesn't forfeit the reward.
    EXPECT_EQ(Player()["lord"]["levelUp"].Int(), 5);
    // Six points for each of the two levels.
    EXPECT_EQ(talentPoints(), points + 2 * 6);
    CloseWindows();
    Relogin();
    // Gives a window that was wrongly due time to appear before the test states that there is
    // none.
    Run(5);
    EXPECT_FALSE(SeesNode("mBtnClaim"));
}

TEST_F(PlayerTest, AnOfficeGrantsItsEffectsWhileItIsHeld) {
    const auto attack = [] {
        return Systems().BuffComputation()->SumAllGameEffect(GameEffect(1011)).GetSumValue_Double();
    };
    const double plain = attack();
    // Somebody else's appointment is announced but leaves the player's own effects alone. The same
    // message with his uid grants them.
    Push("push.kingdom.officer.add", {{"uid", "7"}, {"officer", "216002"}, {"o", "Ann"}});
    Run(1);
    EXPECT_TRUE(Sees("Ann has been appointed Marshal"));
    EXPECT_EQ(attack(), plain);
    Push("push.kingdom.officer.add", {{"uid", Me().Uid}, {"officer", "216000"}});
    EXPECT_GT(attack(), plain);
    EXPECT_TRUE(User().IsOfficerKing());
    Push("push.kingdom.officer.cls", {{"uid", Me().Uid}});
    // Exactly the old value, so losing the office leaves nothing of its effects behind.
    EXPECT_EQ(attack(), plain);
}

TEST_F(PlayerTest, FeaturesOpenWithTheMainBuilding) {
    using enum EnumUnlockType;
    UnlockDataProvider& unlocks = System().UnlockDataProvider;
    // The login has already told the level for JS. This later 1 must be ignored, or JS would be
    // open at level 6 below.
    unlocks.ParseOnInitExt(SFSObject::FromJson(R"({"new_unlock_level": {"js": 1}})"));
    City().BaseLevel.SetValue(6);
    EXPECT_TRUE(unlocks.IsNewUnlockLevelUnlocked(DJHC));
    // Passing true also tells the player what is missing, which is the hint about level 7 seen
    // half a second later.
    EXPECT_FALSE(unlocks.IsNewUnlockLevelUnlocked(JS, true)) << "the first level told stays";
    Run(0.5);
    EXPECT_TRUE(Sees("Centre level 7"));
    // An entrance can be visible before its feature opens: JS is still locked at level 6 but
    // shown, whereas FJSD is hidden.
    EXPECT_TRUE(unlocks.IsEntranceShown(JS));
    EXPECT_FALSE(unlocks.IsEntranceShown(FJSD));
    // With this switch off the level no longer matters: FJSD counts as open and its level is given
    // as 0.
    Tuning().Switch.UnGroupedSwitch.UnlockLevelSwitch = false;
    EXPECT_TRUE(unlocks.IsNewUnlockLevelUnlocked(FJSD));
    EXPECT_EQ(unlocks.GetNewUnlockLevel(FJSD), 0);
}

TEST_F(PlayerTest, EachSwitchHasItsOwnRule) {
    SwitchModel& switches = Tuning().Switch;
    // The same number means different things: 2 turns Nsep and TrainSoldierSwitch on, but leaves
    // PrepaidShop and HeroCultivationJump off. Don't merge these rules into one helper.
    const SFSObject data = SFSObject::FromJson(R"({
        "item_switch": {"prepaid_shop": 2, "nsep": 2, "pib": "1", "zmxs": -1,
                        "hero_share_fb": {"switch": 1, "fb_url": ""}},
        "clientLogSwitches": {"heroCultivationJump": 2, "trainSoldier": 2}, "birthday_date": "x|15"})");
    System().ParseSomeOtherInfo2(data);
    System().ParseInitItems(data);
    const ItemSwitchModel& item = switches.ItemSwitch;
    const ClientSwitchesModel& client = switches.ClientSwitches;
    EXPECT_TRUE(item.Nsep && item.HeroRecruitDisplaySwitch && client.TrainSoldierSwitch);
    EXPECT_FALSE(item.PrepaidShop || item.NoShowClimbRoomRes1 || client.HeroCultivationJump);
    EXPECT_FALSE(item.HeroShareSwitch) << "there is no link";
    EXPECT_TRUE(item.VisitHomeSwitch && client.MarchRecord) << "these stay when they aren't told";
    EXPECT_FALSE(client.WeatherTabSwitch) << "this one doesn't";
    EXPECT_TRUE(switches.RetainTest_ExchangeShow);
    // The month can't be read as a number, yet the day after it is still taken.
    EXPECT_EQ(System().Birthday_Day, 15);
}

TEST_F(PlayerTest, WhatIsOffSaleIsSoldAgainWhenTheNextLoginDoesntNameIt) {
    const auto price = [] { return GoodsConfig::GetDataById(200001)->Price(); };
    System().ParseInitItems(SFSObject::FromJson(R"({"item_pressure": {"g_a": "", "g_i": "200001"}})"));
    // A part that doesn't mention item_pressure must not put the goods back on sale; a new login
    // without it does.
    System().ParseInitItems(SFSObject::FromJson(R"({"global_chat": {}})"));  // the data come in several parts
    EXPECT_EQ(price(), 0);
    Relogin();
    EXPECT_GT(price(), 0);
}

TEST_F(PlayerTest, OthersAreFoundAndLookedAt) {
    DevPlayer& other = Server->Player("300001");
    other["user"]["name"] = "Quixote";
    other["playerInfo"] = {{"battleWin", 1}, {"battleLose", 2}};
    RefList<SearchResultPlayer> found;
    // The search takes part of a name and ignores case: "quix" finds "Quixote". The reply fills
    // the list later, hence the wait before it is checked.
    System().SearchDataProvider.SearchPlayer("quix", 1, [&](const auto& result) { found = result.ResultList; });
    Run(0.5);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0]->GetFormatedName(), "Quixote");

    std::string lines;
    // Asks for a player who exists and for one who doesn't. The waiting screen must be gone after
    // the refusal too, or the game would stay blocked.
    for (const std::string& uid : {found[0]->Uid, std::string("nobody")}) {
        System().SearchDataProvider.RequestPlayerInfo(uid, [&](const Ref<PlayerModel>& player, auto, auto) {
            for (const RoleCellModel& line : LordDetailConfigProvider::GetLordAttrListBattleStatus(*player))
                lines += line.Label + "=" + line.Value + ";";
        });
        Run(0.5);
        EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
    }
    EXPECT_TRUE(lines.starts_with("Battles against players=;Battles won=1;Battles lost=2;")) << lines;
    // One battle won out of three, 1 / (1 + 2), shown without decimals.
    EXPECT_NE(lines.find("Win rate=33%"), lines.npos);
    EXPECT_TRUE(Sees("no such commander"));
}

TEST_F(PlayerTest, TheServersFigureReplacesTheClientsOwn) {
    using enum EnumLordDetailsAreaType;
    LordDetailConfigProvider& details = System().LordDetaiDataProvider;
    // Until the server has been asked, the client shows a figure it worked out itself.
    EXPECT_EQ(details.GetLordAttrListByAreaType(Development).at(1).Value, "+5%");
    EXPECT_TRUE(details.GetLordAttrListByAreaType(Resources).empty());
    // The bare 7 in the list isn't an effect. It must be passed over without losing the entry
    // after it. 12.25 is exact in a float, so the text below can be compared literally.
    Server->Handle("get.lord.effect", [](DevPlayer&, const SFSObject&) -> DevValue {
        return {{"ea", DevValue::List({7, {{"id", "19"}, {"ev", 12.25f}}})}};
    });
    int told = 0;
    details.GetLordDetailData([&] { ++told; });
    Run(0.5);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(details.GetLordAttrListByAreaType(Development).at(1).Value, "+12.25%");
    EXPECT_EQ(details.GetLordAttrListByAreaType(Development).at(2).Value, "+13%") << "the laboratory's";
}

TEST_F(PlayerTest, TheBirthdayPresentIsClaimedOnce) {
    const DateTime today{Player().Now()};
    // Takes the day from the server's clock, with two digits each: the 5th of March becomes
    // "03|05".
    Player()["birthday_date"] = Format("{0:00}|{1:00}", today.GetMonth(), today.GetDay());
    const int64_t gold = Player().Gold();
    Relogin();
    Look("birthday");
    Press("Claim");
    EXPECT_TRUE(Sees("Claimed"));
    PressBack();
    SceneObjectContext& scenes = Scenes();
    // Changing the skin brings a new ground, on which the cake has to be put up again.
    EXPECT_TRUE(scenes.Layer<HomeLayer>()->SwitchHomeSkin(8002));
    EXPECT_TRUE(scenes.Layer<GroundLayer>()->CurrentGround()->ScenceDecoration()->FindDeep("dangao")->IsActive())
        << "the cake stands on a new ground, too";
    Relogin();
    EXPECT_FALSE(Sees("Happy birthday, Commander!"));
    // Counts the requests from before and after the relogin, so a second claim would show here as
    // well as in the gold.
    EXPECT_EQ(AllSent("birthday.reward.get").size(), 1u);
    EXPECT_EQ(Player().Gold(), gold + 100);
}

TEST_F(PlayerTest, LimitedPacksComeAgainWithTheWeekAndTheMonth) {
    const auto at = [](int year, int month, int day) { return DateTime::Of(year, month, day).Seconds(); };
    User().SetWorldTimestamp(DateTime::Of(2025, 12, 15, 9).ms);  // a Monday
    IAPIntergrationModel packs;
    // From Monday the 15th the next week starts on Monday the 22nd, and the next month lies in the
    // following year.
    EXPECT_EQ(packs.WeekRefreshSecond(), at(2025, 12, 22));
    EXPECT_EQ(packs.MonthRefreshSecond(), at(2026, 1, 1));
    packs.ParseFrom(SFSObject::FromJson(R"({"ex_afk": {}, "weekType": 2})"));
    // With weekType 2 the week starts on Sunday, so the packs return a day earlier, on the 21st.
    EXPECT_EQ(packs.WeekRefreshSecond(), at(2025, 12, 21));
}

TEST(GoldPriceTest, TimeHasItsPrice) {
    // At 60 gold for 3600 seconds, 30 seconds would be worth half a coin and cost 1. No time left
    // costs nothing, unless isInstant is set, which makes it 1. Even with both factors at 0,
    // remaining time costs 1.
    const struct {
        int32_t k1, k2, seconds;
        bool isInstant;
        int32_t gold;
    } cases[] = {{60, 0, 3600, false, 60}, {60, 0, 30, false, 1}, {100, 50, 14400, false, 72},
                 {60, 0, 0, false, 0},     {60, 0, 0, true, 1},   {0, 0, 50, false, 1}};
    for (const auto& each : cases) {
        // A new object for each case, so that no factor is left over from the case before. The
        // factors are handed over as text.
        TimeToGoldConvertion prices;
        prices.ParseData(
            DevValue{{"cd_gold", {{"k1", std::to_string(each.k1)}, {"k2", std::to_string(each.k2)}}}}.ToObject());
        EXPECT_EQ(prices.getGoldByTime(each.seconds, each.isInstant), each.gold) << each.seconds;
    }
}

}  // namespace
