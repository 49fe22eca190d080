/*
 * Checks the rules of events where they are easiest to break: at an event's end, at midnight, on a
 * second try, or when allies act during a fight. A test plants state in the player, his kingdom or
 * the server, then sends a client's command through Answer or raises a server event, and compares
 * the reply or the changed state. Where a test picks the running events, it does so before the
 * login. Tests that send commands log the client in with LogIn(), while some that merely raise
 * events raise "login" instead. Time is moved by planting timestamps relative to Player().Now(),
 * not by waiting.
 */
#include "battle/flow/CurrentBattle.h"
#include "devserver/ServerTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/WorldHandlers.h"
#include "net/Command.h"

namespace {

// Adds to ServerTest what these tests share: sending a command and getting its reply as a value,
// building a fight's result, and reaching the state that a player keeps for an event.
class EventRulesTest : public ServerTest {
protected:
    static DevValue Answer(Command command) {  // or the refusal, with its "errorCode"
        DevValue reply;
        // Both callbacks write to the same local variable, so one of them has to run within the
        // frames below. If neither does, the result is a default DevValue, in which a test finds
        // neither the answer's fields nor an "errorCode".
        command.OnErrorDetail([&](const SFSObject& refusal) { reply = refusal; }).Send([&](const SFSObject& answer) {
            reply = answer;
        });
        Frames(3);
        return reply;
    }
    // What the client reports of a fight. It counts levels from 100 there.
    static Command ResultOf(int32_t level, bool isWon) {
        // The server's level 5001 is thus sent as 4901. Callers pass the server's number and add
        // "pos", "type" or other fields to the command that is returned.
        Command command("rts.send.fight.result.pata");
        command.PutInt("id", level - 100).PutBool("win", isWon);
        return command;
    }
    // Keyed by the event's id as text, such as "57245". It is a reference, so tests can both plant
    // state through it and read what the server has made of it.
    DevValue& StateOf(int32_t event) { return Player().Kept["activities"][std::to_string(event)]; }
};

// Raising the end of the event must clear what belonged to that run: 3 purchases go back to 0, a
// won secret war (-1) to level 1, and 5 recoveries to 0. The store's flag is compared with its
// earlier value, since only the change matters.
TEST_F(EventRulesTest, StrikeBacksBeginAnewAndAlliesLendHeroesAgain) {
    constexpr int32_t strikeBack = 58008;
    JoinAlliance();
    LogIn();
    DevValue &state = Player().Kept["strikeBack"], &war = Player().Kept["secretWar"];
    state["bought"]["200204"] = 3;
    war.Merge({{"level", -1}, {"recovery_times", 5}});
    const auto storeFlag = [] { return Answer(Command("rts.war.game.request.info"))["red_flag"].Bool(); };
    const bool before = storeFlag();
    Player().Raise("activity.over", {{"id", strikeBack}});
    EXPECT_NE(storeFlag(), before) << "the store has something new";
    EXPECT_EQ(state["bought"]["200204"].Int(), 0);
    EXPECT_EQ(war["level"].Int(), 1);
    EXPECT_EQ(war["recovery_times"].Int(), 0);

    const auto lender = [] { return Answer(Command("rts.war.game.request.info"))["list"].At(0); };
    const std::string uid = lender()["uid"].Text();
    // A loan that was asked for once but ran out just before now. The lender has to show status 0
    // again, and a new request then brings him to 1.
    state["loans"][uid] = {{"asked", 1}, {"until", Player().Now() - 1}};
    EXPECT_EQ(lender()["status"].Int(), 0);
    Answer(Command("rts.war.game.request.hero").PutUtfString("uid", uid));
    EXPECT_EQ(lender()["status"].Int(), 1);
}

// Each loop plays the same fight twice. In the first round the event ends between the fight's
// beginning and its result, so nothing may count; in the second it goes on, which proves that the
// same steps do score when nothing interrupts them.
TEST_F(EventRulesTest, AFightThatOutlastsItsEventDoesntCountInTheNextRun) {
    constexpr int32_t strikeBack = 58008, robotBoss = 58009, firstFloor = 6006, damage = 1000;
    LogIn();
    const auto end = [this](int32_t event) { Player().Raise("activity.over", {{"id", event}}); };
    DevValue &state = Player().Kept["strikeBack"], &robot = Player().Kept["robotBoss"];
    // The number is both the expected score and the switch: 0 ends the event in the middle of the
    // fight, 10 lets it run.
    for (const int32_t points : {0, 10}) {
        Player().Raise("rts.begins", {{"level", firstFloor}, {"type", 0}});
        if (points == 0) end(strikeBack);
        Player().Raise("rts.won", {{"level", firstFloor}});
        EXPECT_EQ(state["points"].Int(), points);
    }
    const DevValue& life = Player().Kingdom()["robotBoss"]["hp"];
    const SFSObject result = SFSObject::FromJson(R"({"damaged": [{"id": 1, "d": 1000}]})");
    for (const int32_t dealt : {0, damage}) {
        // Both rounds start without a wait, so the attack of the first can't hold up that of the
        // second.
        robot["wait"] = int64_t{0};
        Answer(Command("rts.robot.boss.attack").PutUtfString("boss_id", "1001").PutInt("type", 2));
        if (dealt == 0) end(robotBoss);
        // Read only after the event may have ended, so that the difference shows what the
        // settlement alone takes from the boss, whatever the end itself does to his life.
        const int32_t before = life.Int();
        Answer(Command("rts.robot.boss.settle").PutSFSArray("damaged", result.GetSFSArray("damaged")));
        EXPECT_EQ(before - life.Int(), dealt);
        EXPECT_EQ(robot["damage"].Int(), dealt);
    }
}

// An old page may still offer a level that is already beaten, so the server has to refuse it when
// the fight begins. The test goes through the kinds of levels in turn: strike back, secret war,
// plugs and the alliance's base.
TEST_F(EventRulesTest, WhatIsBeatenIsntFoughtAgainFromAnOldPage) {
    constexpr int32_t firstFloor = 6006, secondFloor = 6010, secretWar = 7001, base = 5001, plugsOfChapter2 = 8020;
    // Turns a refusal, which is thrown as a DevError, into false. It isn't a mere question: where
    // the fight is allowed it really begins, and so uses up an attack on the base further below.
    const auto mayFight = [this](int32_t level) {
        try {
            Player().Raise("rts.begins", {{"level", level}, {"type", 0}});
            return true;
        } catch (const DevError&) {
            return false;
        }
    };
    LogIn();
    // He stands on the second floor until midnight, so the first counts as beaten and only the
    // second may be fought.
    Player().Kept["strikeBack"].Merge({{"floor", 2}, {"renews", Player().NextMidnight()}});
    EXPECT_FALSE(mayFight(firstFloor));
    EXPECT_TRUE(mayFight(secondFloor));
    // A win on the first floor that is reported late still brings its 10 points, but it must not
    // move him on from floor 2.
    Player().Raise("rts.won", {{"level", firstFloor}});
    EXPECT_EQ(Player().Kept["strikeBack"]["floor"].Int(), 2) << "midnight came during that fight";
    EXPECT_EQ(Player().Kept["strikeBack"]["points"].Int(), 10);
    EXPECT_FALSE(mayFight(secretWar));
    Player().Kept["secretWar"]["fights"] = true;
    EXPECT_TRUE(mayFight(secretWar));
    Player()["rts_plug"].Merge({{"chapter", 2}, {"cur_pos", 3}});
    // In chapter 2 at position 3, level 8022 lies behind him and 8023 is the one to fight.
    EXPECT_FALSE(mayFight(plugsOfChapter2 + 2));
    EXPECT_TRUE(mayFight(plugsOfChapter2 + 3));
    Player()["rts_plug"].Merge({{"chapter", 1}, {"cur_pos", 3}});
    // The same level id is reported twice and only the type tells the two apart. Without a type it
    // is the trial and the position stays at 3; as a plug it is the third level of chapter 1 and
    // moves him on to 4.
    for (const auto& [type, next] :
         {std::pair(EnumRTSGameLevelValue::None, 3), {EnumRTSGameLevelValue::RTS_Plug_Type, 4}}) {
        Answer(ResultOf(CurrentBattle::FIRSTTRY_ID, /*isWon=*/true)
                   .PutInt("pos", 5)
                   .PutInt("type", static_cast<int32_t>(type)));
        EXPECT_EQ(Player()["rts_plug"]["cur_pos"].Int(), next)
            << "its third level has a lent hero, as has the map's trial";
    }

    EXPECT_FALSE(mayFight(base)) << "nobody has opened it";
    JoinAlliance();
    Player().Kingdom()["gve"]["opened"]["a1"] = {{"level", 1}, {"until", Player().Now() + 60'000}};
    // One attack is left until midnight: the first fight takes it and the second is refused.
    // Setting "renews" to the present then stands for midnight, after which he may attack again.
    Player().Kept["gve"].Merge({{"attacks", 1}, {"renews", Player().NextMidnight()}});
    EXPECT_TRUE(mayFight(base));
    EXPECT_FALSE(mayFight(base)) << "it was his last attack";
    Player().Kept["gve"]["renews"] = Player().Now();  // midnight
    EXPECT_TRUE(mayFight(base));
}

// The client reports each building as it saw it, which may be out of date. The server has to take
// the loss ("delta") from its own current value rather than adopt the client's "cur".
TEST_F(EventRulesTest, WhatAlliesDestroyDuringHisFightStaysDestroyed) {
    constexpr int32_t base = 5001;
    LogIn();
    DevValue& lives = Player().Kept["battles"]["lives"][std::to_string(base)];
    // One building that allies have destroyed meanwhile and one that they have halved. The third
    // gets no entry, which means that it is whole.
    lives.Ensure("id", 1)["cur"] = 0.0;
    lives.Ensure("id", 2)["cur"] = 0.5;
    const SFSObject result = SFSObject::FromJson(R"({"damaged": [{"id": 1, "cur": 0.75, "delta": -0.25},
        {"id": 2, "cur": 0.75, "delta": -0.25}, {"id": 3, "cur": 0.75, "delta": -0.25}]})");  // all were whole before
    Answer(ResultOf(base, /*isWon=*/false).PutInt("pos", 1).PutSFSArray("damaged", result.GetSFSArray("damaged")));
    // The destroyed one stays at 0 instead of going below it or back to 0.75. The others come to
    // 0.5 - 0.25 = 0.25 and 1 - 0.25 = 0.75. Quarters are exact in binary, so comparing doubles
    // for equality works here.
    EXPECT_EQ(lives.Get("id", 1)["cur"].Double(), 0);
    EXPECT_EQ(lives.Get("id", 2)["cur"].Double(), 0.25);
    EXPECT_EQ(lives.Get("id", 3)["cur"].Double(), 0.75);
}

TEST_F(EventRulesTest, TheRobotBossWhomAlliesHaveBeatenDuringHisFightComesBackWhole) {
    LogIn();
    DevValue& boss = Player().Kingdom()["robotBoss"];
    // The boss is beaten and returns in a minute, while the player's own fight is still open. His
    // 5000 damage must be noted as his last, yet not taken from the life with which the boss comes
    // back.
    boss["back"] = Player().Now() + 60'000;
    Player().Kept["robotBoss"]["fights"] = true;
    const int32_t life = boss["hp"].Int();
    const SFSObject result = SFSObject::FromJson(R"({"damaged": [{"id": 1, "d": 5000}]})");
    Answer(Command("rts.robot.boss.settle").PutSFSArray("damaged", result.GetSFSArray("damaged")));
    EXPECT_EQ(Player().Kept["robotBoss"]["lastDamage"].Int(), 5000);
    EXPECT_EQ(boss["hp"].Int(), life);
}

TEST_F(EventRulesTest, CheaperGoldIsSoldOnceADay) {
    LogIn();
    // Marks today's purchase as made already, so the payment below is a second one. The test looks
    // at the gold rather than at the reply, because what counts is that nothing is credited.
    Player()["exchange"].Get("id", "gold_daily")["bought"] = true;
    const int64_t gold = Player().Gold();
    Answer(Command("pay.action").PutUtfString("exchangeId", "gold_daily"));
    EXPECT_EQ(Player().Gold(), gold);
}

// The war can be seen only while no floors are left. With floor -1 and a renewal still ahead it
// shows its level and battle; once midnight brings new floors, it has to show level 0 and no
// battle.
TEST_F(EventRulesTest, TheSecretWarPausesWhileFloorsAreLeft) {
    LogIn();
    DevValue &state = Player().Kept["strikeBack"], &war = Player().Kept["secretWar"];
    // Planted once, before the loop. The second round expects the battle again after the first has
    // paused the war, so a pause may hide it but must not delete it.
    war["battle"] = {{"troops", DevValue::List()}};
    const auto secret = [] { return Answer(Command("rts.war.game.request.info"))["secret"]; };
    for (const int32_t level : {4, -1}) {  // he is in it, or has won it
        war["level"] = level;
        state.Merge({{"floor", -1}, {"renews", Player().NextMidnight()}});
        EXPECT_EQ(secret()["level"].Int(), level);
        EXPECT_TRUE(secret().Has("battle"));
        state["renews"] = Player().Now();  // midnight
        EXPECT_EQ(secret()["level"].Int(), 0);
        EXPECT_FALSE(secret().Has("battle"));
    }
}

TEST_F(EventRulesTest, WhoPaysForHealingInTheSecretWarKeepsTheFreeOne) {
    LogIn();
    Player().Kept["strikeBack"]["coins"] = int64_t{100};
    const auto heal = [](bool isFree) {
        return Answer(Command("rts.war.secret.troop.recovery").PutInt("t", isFree ? 1 : 0));
    };
    // The order matters: a paid healing comes first and must leave the free one at 1, the free one
    // then uses it up, and the next free one is refused. Only the paid one costs coins, 20 of the
    // 100, which leaves 80.
    EXPECT_EQ(heal(false)["free_recover"].Int(), 1);
    EXPECT_EQ(heal(true)["free_recover"].Int(), 0);
    EXPECT_EQ(heal(true)["errorCode"].Text(), "secret_war_no_free_heal");
    EXPECT_EQ(Player().Kept["strikeBack"]["coins"].Long(), 80);
}

TEST_F(EventRulesTest, AStrikeBacksFloorCanBeSweptOnceADay) {
    LogIn();
    const auto sweep = [] {
        // Asks for the floor's levels anew at each sweep, so the second sweep of a day names a
        // level of the floor that he has reached by then, not of the one just swept.
        DevValue floor = Answer(Command("rts.war.game.request.info"));
        return Answer(ResultOf(floor["levels"].At(0)["id"].Int(), /*isWon=*/true)
                          .PutInt("pos", 1)
                          .PutUtfString("sweep", "0")
                          .PutInt("type", 6));
    };
    for (int day = 0; day < 2; ++day) {
        // Begins a new day in each round. The first sweep then succeeds and the second is refused,
        // and the floor is 2 after both days, not 3 after the second, because midnight takes him
        // back to the first.
        Player().Kept["strikeBack"]["renews"] = Player().Now();
        EXPECT_TRUE(sweep().Has("reward_array"));
        EXPECT_EQ(sweep()["errorCode"].Text(), "rts_sweep_lacknums");
        EXPECT_EQ(Player().Kept["strikeBack"]["floor"].Int(), 2);
    }
}

TEST_F(EventRulesTest, ATowersEnemiesFightWithTheBonusOfTheirCards) {
    constexpr int32_t tower = 57165, thirdPass = 9203;
    Server->Activities = {tower};
    LogIn();
    // The page and the fight describe the same enemy, the tower's third pass, so the bonus on the
    // page must be the one that the fight applies.
    const DevValue shown = Answer(Command("rts.new.year.tower.level.detail").PutUtfString("id", "3"));
    const DevValue fight = Answer(Command("rts.climb.attack").PutInt("id", thirdPass).PutInt("pos", 0));
    // Makes sure that there is a bonus at all; otherwise the comparison of the attack would also
    // pass with 0 on both sides.
    EXPECT_GT(shown["a"].Double(), 0);
    EXPECT_EQ(fight["buff"]["defender_attack_buff"].Double(), shown["a"].Double());
    EXPECT_EQ(fight["buff"]["defender_hp_buff"].Double(), shown["h"].Double());
}

// The same attack on place 9 is asked for three times: before he holds the mine, while he does,
// and after he has lost it. Only the second may return his own layout.
TEST_F(EventRulesTest, WhoTakesAMineDefendsItInHisOwnWay) {
    LogIn();
    const auto defences = [] {
        return Answer(Command("rts.climb.attack").PutInt("id", 3009).PutInt("pos", 9).PutInt("type", 5))["data"].Text();
    };
    const std::string enemys = defences();
    // His own layout for that place, one building at 30, 30. It stays planted to the end, so the
    // last check shows that the layout alone isn't enough: the mine's "since" decides whose
    // defences are used.
    Player().Kept["battles"]["places"]["9"].Ensure("ID", 1).Merge({{"X", 30}, {"Y", 30}});
    DevValue& mine = Player().Kept["campaign"]["mines"]["9"];
    mine["since"] = Player().Now();
    EXPECT_NE(defences(), enemys);
    mine.Remove("since");
    EXPECT_EQ(defences(), enemys);
}

TEST_F(EventRulesTest, ANeighbourOnAMarchStaysOutOfAMatch) {
    constexpr int32_t loneWolves = 57182, field = 9005;
    Server->Activities = {loneWolves};
    LogIn();
    std::vector<DevPlayer*> others = Server->Players();
    std::erase(others, &Player());
    DevPlayer& away = *others.front();
    // The neighbour's own march is out, so moving him to the field would tear him away from it. He
    // has to stay in his kingdom, and the match must still have its four lords.
    GroundOf(away)["marches"].Add({{"uuid", "away"}, {"ouid", away.GameUid}});
    StateOf(loneWolves)["matched"] = Player().Now();
    EXPECT_TRUE(Answer(Command("battle.royale.access")).Has("serverInfo"));
    EXPECT_NE(away.KingdomId(), field);
    EXPECT_EQ(LordsOn(*Server, field).size(), 4u);
}

TEST_F(EventRulesTest, AMatchThatHeLeavesIsOverForAll) {
    constexpr int32_t loneWolves = 57182, field = 9005;
    Server->Activities = {loneWolves};
    LogIn();
    // The command that enters the match also leaves it when sent again. The second match has to
    // find four lords once more: any who stayed from the first, or didn't get home, could spoil
    // that number.
    for (int match = 0; match < 2; ++match) {
        StateOf(loneWolves)["matched"] = Player().Now();
        Answer(Command("battle.royale.access"));
        EXPECT_EQ(LordsOn(*Server, field).size(), 4u);
        Answer(Command("battle.royale.access"));  // he leaves
    }
}

TEST_F(EventRulesTest, AnEventEndsWhateverItsElementHolds) {
    constexpr int32_t blessing = 57105;  // its "st" isn't a time
    Server->Activities = {blessing};
    LogIn();
    // Moves the end to the present without raising "activity.over", so the refusal has to come
    // from the end time itself.
    RunningActivity(Player(), blessing)["endTime"] = Player().Now();
    EXPECT_EQ(Answer(Command("get.king.blessing.info"))["errorCode"].Text(), "E40047");
}

TEST_F(EventRulesTest, AWaitThatIsOverCostsNothing) {
    constexpr int32_t peakBattle = 57140;
    Server->Activities = {peakBattle};
    LogIn();
    // The wait ends at this very moment, so there is nothing left to clear: the answer is "s"
    // false and no gold is taken.
    StateOf(peakBattle)["next"] = Player().Now();
    const int64_t gold = Player().Gold();
    EXPECT_FALSE(Answer(Command("new.ladder.clear.att.cd").PutInt("t", 0))["s"].Bool());
    EXPECT_EQ(Player().Gold(), gold);
}

// For each event, plants something earned but not claimed, ends the event, and expects exactly one
// mail for what is left: none would lose the reward, two would pay it twice.
TEST_F(EventRulesTest, WhatHeHasEarnedAndNotTakenComesByMailAtTheEnd) {
    // Meant to lie beyond the highest stage of whatever it is used for, so the table needn't know
    // the thresholds.
    constexpr int32_t many = 100'000;
    const DevValue today{{"until", Player().NextMidnight()}, {"att", many}},
        helped{{"uid", "200004"}, {"c_n", many}, {"r_s", 0}};
    // Maps an event to the state that earns something in it. An empty entry relies on what the
    // login or the loop below sets up. Ids must be unique, since a map silently drops a second
    // entry with the same key.
    const std::map<int32_t, DevValue> earned = {
        {57107, {{"draws", 2}}},                           // the cards
        {57134, {{"c", 1}}},                               // the lottery of packs
        {57121, {{"picks", DevValue::List({101})}}},       // the battlefield's treasure
        {57188, {{"left", 30}}},                           // the balloons
        {57051, {{"picks", 1}}},                           // the ladder
        {57140, {{"today", today}}},                       // the peak battle
        {57136, {{"level", 5}}},                           // the pass
        {57122, {{"points", many}}},                       // the secret track
        {57241, {{"score", many}}},                        // the world arena
        {57129, {{"score", many}}},                        // the aliens
        {57017, {{"attacks", many}}},                      // the monsters' camp
        {57234, {{"score", many}}},                        // the wishes
        {57203, {{"draws", many}}},                        // the lucky treasure
        {57245, {{"score", many}}},                        // the printer
        {57195, {{"charges", many}}},                      // the batteries
        {57146, {{"cp", many}}},                           // points for recharges
        {57232, {{"cd", many}}},                           // days with a recharge
        {57229, {{"bought", true}}},                       // the privilege
        {57091, {{"days", many}}},                         // the daily exchange
        {57116, {{"co", many}}},                           // the bounties
        {57184, {{"friends", DevValue::List({helped})}}},  // friends who came back
        {57205, {}},                                       // the gift for his own return
        {59172, {{"draws", 10}}},                          // the wheel of eight presents
        // Boxes for a number of tasks.
        {57212, {}},
        {57216, {}},
        {57179, {}},
        {57110, {}},
        {57137, {}},  // the collection, below
    };
    // All events have to run before "login" is raised, because the tasks that the loop below goes
    // through must exist by then.
    for (const auto& [event, state] : earned) Server->Activities.insert(event);
    Player().Raise("login");
    for (const DevValue& item : Player().Kingdom()["linkCollection"]["board"]) StateOf(57137)["active"].Add(item["i"]);
    for (const auto& [event, state] : earned) {
        StateOf(event).Merge(state);
        // Marks the tasks as claimed, so that no mail for them adds to the count. A daily task
        // holds the time until which it is claimed, another just 1.
        for (DevValue& task : StateOf(event)["tasks"])
            task["taken"] = task["daily"].Bool() ? Player().NextMidnight() : 1;
        RunningActivity(Player(), event)["endTime"] = Player().Now();
        Player().Raise("activity.over", {{"id", event}});
        // Compares the title as well as the contents, since the mails of the events that ended in
        // earlier rounds are still in the list.
        const auto isOfIt = [&](const DevValue& mail) {
            return mail["title"] == ActivityName(event) && mail["contents"] == "event_left_mail";
        };
        EXPECT_EQ(std::ranges::count_if(std::as_const(Player().Kept)["mails"], isOfIt), 1) << event;
    }
}

TEST_F(EventRulesTest, ADayWithoutARechargeLowersTheFinalRewardWhateverElseHeDoes) {
    constexpr int32_t constantRecharge = 59168;
    Server->Activities = {constantRecharge};
    LogIn();
    // Two days are counted, and the recharge of the last has just run out. A deed of another kind
    // must not hide the missed day, so the count has to fall from 2 to 1.
    StateOf(constantRecharge).Merge({{"fold", 2}, {"rechargeDay", {{"until", Player().Now()}}}});
    Player().Raise("deed", {{"kind", "monster"}, {"count", 1}});
    EXPECT_EQ(Answer(Command("continuous.recharge.panel"))["cur_times"].Int(), 1);
}

TEST_F(EventRulesTest, MonstersThatFallTogetherBringAPackOfStickersEach) {
    constexpr int32_t stickers = 57231, pack = 211384;
    Server->Activities = {stickers};
    Player().Raise("login");
    const int64_t packs = Player().Count(EnumRewardType::R_GOODS, pack);
    // A single deed may stand for several monsters, so a count of 2 brings two packs. The 20 that
    // follow bring just one more, as three a day is the limit.
    Player().Raise("deed", {{"kind", "monster"}, {"count", 2}});
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, pack), packs + 2);
    Player().Raise("deed", {{"kind", "monster"}, {"count", 20}});
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, pack), packs + 3) << "no more a day";
}

TEST_F(EventRulesTest, UnclaimedTasksFillTheToyPrinterAtTheEnd) {
    constexpr int32_t printer = 57245;
    Server->Activities = {printer};
    Player().Raise("login");
    // The score has to come to 30 + 30 + 40 = 100 before the print is settled, so the unclaimed
    // tasks must be paid first.
    StateOf(printer).Merge({{"score", 30}, {"deeds", {{"monster", 3}, {"built", 2}}}});  // 30 and 40 more
    RunningActivity(Player(), printer)["endTime"] = Player().Now();
    Player().Raise("activity.over", {{"id", printer}});
    const auto isOfIt = [](const DevValue& mail) { return mail["title"] == ActivityName(printer); };
    EXPECT_EQ(std::ranges::count_if(std::as_const(Player().Kept)["mails"], isOfIt), 2) << "the tasks', and the print";
}

// Claiming tasks at the end may itself reach further rewards, so the tasks have to be settled
// before the level and the points are read for the final mail.
TEST_F(EventRulesTest, UnclaimedTasksRaiseThePassAndTheBountiesRankAtTheEnd) {
    constexpr int32_t pass = 57136, bounties = 57116;
    Server->Activities = {pass, bounties};
    Player().Raise("login");
    // The three tasks of a group, with its own score: 3 x 40 + 100; a level needs 100.
    StateOf(pass)["deeds"] = {{"train", 100}, {"monster", 2}, {"campaign", 2}};
    StateOf(bounties).Merge({{"deeds", {{"monster", 5}}}, {"co", 4}});
    for (const int32_t event : {pass, bounties}) {
        RunningActivity(Player(), event)["endTime"] = Player().Now();
        Player().Raise("activity.over", {{"id", event}});
    }
    // The 220 points are worth two levels of 100, which take the pass from level 1 to 3; the
    // remaining 20 aren't enough for another.
    EXPECT_EQ(StateOf(pass)["level"].Int(), 3);
    EXPECT_EQ(StateOf(bounties)["points"].Int(), 100);
    const auto isOfBounties = [](const DevValue& mail) {
        return mail["title"] == ActivityName(bounties) && mail["contents"] == "event_left_mail";
    };
    EXPECT_EQ(std::ranges::count_if(std::as_const(Player().Kept)["mails"], isOfBounties), 2) << "the task, and the box";
}

TEST_F(EventRulesTest, AToyAdventureThatEndsWithItsEventIsPaid) {
    constexpr int32_t adventure = 57209, away = 3;
    Server->Activities = {adventure};
    LogIn();
    StateOf(adventure).Merge({{"status", away}, {"run", {{"since", 1}, {"quality", 1}, {"deeds", {{"win", 1}}}}}});
    // The event's time is up while the adventure still runs, so its reward must not depend on the
    // event being open.
    RunningActivity(Player(), adventure)["endTime"] = Player().Now();
    const int64_t gold = Player().Gold();
    // Raised twice for the same run, while the gold may grow only once: 500 for the adventure and
    // 50 for the task.
    for (int time = 0; time < 2; ++time) Player().Raise("adventure.over", {{"since", 1}});
    EXPECT_EQ(Player().Gold(), gold + 500 + 50) << "with the task that he had done and not claimed";
}

TEST_F(EventRulesTest, AToyAdventureThatHeEndsHimselfIsPaid) {
    constexpr int32_t adventure = 57209, away = 3;
    Server->Activities = {adventure};
    LogIn();
    StateOf(adventure)["status"] = away;
    // A run without any cells visited or taken, which he breaks off at once. It still pays 500,
    // and the status must go back to 0, or he would stay on the way.
    StateOf(adventure)["run"] = {{"since", 1},
                                 {"at", Player().Now()},
                                 {"quality", -1},
                                 {"cells", DevValue::List()},
                                 {"taken", DevValue::List()}};
    const int64_t gold = Player().Gold();
    EXPECT_FALSE(Answer(Command("adventure.terminate")).Has("errorCode"));
    EXPECT_EQ(Player().Gold(), gold + 500);
    EXPECT_EQ(StateOf(adventure)["status"].Int(), 0) << "he can begin another one";
}

// Soldiers who recover between opening the page and sending the choice must be counted. The army
// has 10 + 5 + 5 = 20, and the 3 wounded have had a minute to get well, so 23 are there to be
// divided.
TEST_F(EventRulesTest, ToySoldiersWhoGetWellWhileHeChoosesTheirKindsJoinHisArmy) {
    constexpr int32_t adventure = 57209, away = 3;
    Server->Activities = {adventure};
    LogIn();
    StateOf(adventure)["status"] = away;
    StateOf(adventure)["run"] = {{"at", Player().Now() - 60'000},
                                 {"army", {{"0", 10}, {"1", 5}, {"2", 5}}},
                                 {"hurt", {{"0", 0}, {"1", 3}, {"2", 0}}},
                                 {"cells", DevValue::List()}};
    // Names a number for kind 1 alone and leaves the rest to the server.
    const auto adjust = [](int32_t tanks) {
        SFSObject some;
        some.PutInt("t", 1);
        some.PutInt("n", tanks);
        SFSArray army;
        army.AddSFSObject(some);
        return Answer(Command("adventure.adjust.soldier").PutSFSArray("army", army));
    };
    const DevValue army = adjust(20)["army"];
    // He asks for 20 of kind 1, and the other 3 of the 23 have to end up in kind 0. Only "n" is
    // compared, so further fields of an entry don't matter.
    EXPECT_EQ(army.Find("t", 1)->Only({"n"}), (DevValue{{"n", 20}}));
    EXPECT_EQ(army.Find("t", 0)->Only({"n"}), (DevValue{{"n", 3}}));
    // One more than he has, which shows that the total is exactly 23. The wounded have joined the
    // army, so there is also nobody left whose cure could be sped up.
    EXPECT_TRUE(adjust(24).Has("errorCode")) << "he has 23";
    EXPECT_TRUE(Answer(Command("adventure.hurt.speed")).Has("errorCode")) << "nobody is wounded";
}

TEST_F(EventRulesTest, WhoeverLeavesHisAllianceHasNoTeamForTheToyAdventure) {
    constexpr int32_t adventure = 57209;
    Server->Activities = {adventure};
    JoinAlliance();
    LogIn();
    Answer(Command("create.adventure.team"));
    EXPECT_EQ(StateOf(adventure)["status"].Int(), 1);
    // The team belongs to the alliance, so leaving must also take the event's status from 1 back
    // to 0.
    Answer(Command("al.leave.v2"));
    EXPECT_EQ(StateOf(adventure)["status"].Int(), 0);
}

TEST_F(EventRulesTest, ABatterysLastMissionIsMailedThoughItsDayEndsWithTheEvent) {
    constexpr int32_t batteries = 57195;
    Server->Activities = {batteries};
    LogIn();
    const int64_t end = Player().Now();
    RunningActivity(Player(), batteries)["endTime"] = end;
    // Plants a day with 5 charges that ends at the given time, ends the event, and counts all
    // mails of this kind so far. The second call's result is its own only because the first has to
    // bring none.
    const auto mails = [&](int64_t midnight) {
        StateOf(batteries)["today"] = {{"until", midnight}, {"charges", 5}};
        Player().Raise("activity.over", {{"id", batteries}});
        return std::ranges::count_if(std::as_const(Player().Kept)["mails"],
                                     [](const DevValue& mail) { return mail["contents"] == "event_left_mail"; });
    };
    EXPECT_EQ(mails(end - 86'400'000), 0) << "that day's has lapsed";
    // The day ends at the same moment as the event. This limit still counts as that day, whereas
    // one that ended 24 hours earlier doesn't.
    EXPECT_EQ(mails(end), 1);
}

TEST_F(EventRulesTest, AskingTwiceForAMatchDoesntFindOthersFaster) {
    constexpr int32_t loneWolves = 57182;
    Server->Activities = {loneWolves};
    Player().Kept["teams"]["battle.royale.set.troop"] = DevValue::Object();
    LogIn();
    // Three requests in a row must start a single search. If each had its own, more players would
    // have come by the time that Run(4) is over, and the count would be above 2.
    for (int32_t press = 0; press < 3; ++press) Answer(Command("battle.royale.roll.request"));
    Run(4);
    EXPECT_EQ(StateOf(loneWolves)["waiting"].Int(), 2) << "he, and the first who has come";
}

TEST_F(EventRulesTest, TheKingdomsAuctionLastsAsLongAsItsEvent) {
    constexpr int32_t smileys = 57250, coin = 210623, halfAnHour = 1'800'000;
    Server->Activities = {smileys};
    LogIn();
    Player().Give({DevReward::Goods(coin, 1000)});
    // Only half an hour is left, and the auction still has to accept bids. The bid of 300 is
    // covered by the 1000 coins given above.
    RunningActivity(Player(), smileys)["endTime"] = Player().Now() + halfAnHour;
    EXPECT_TRUE(Answer(Command("smiling.face.add.price").PutUtfString("uuid", "4").PutInt("price", 300)).Has("coin"));
    EXPECT_EQ(Answer(Command("smiling.face.world.bidding"))["list"].Size(), 2) << "a bid doesn't buy it yet";
}

TEST_F(EventRulesTest, ASmileyThatIsCalledLateLeavesWhenTheAuctionBegins) {
    constexpr int32_t smileys = 57250, aDayAndAMinute = 86'460'000;
    Server->Activities = {smileys};
    JoinAlliance();
    LogIn();
    // The event ends in a day and a minute, so a smiley that is called now would meet the
    // beginning of the auction. Its stay must be cut to end exactly there.
    RunningActivity(Player(), smileys)["endTime"] = Player().Now() + aDayAndAMinute;
    Player().Raise("smiley.called");
    const DevValue panel = Answer(Command("smiling.face.main.panel"));
    // Shows that the smiley has really come; without it, two missing times could pass as equal
    // below.
    EXPECT_GT(panel["boss_start"].Long(), 0);
    EXPECT_EQ(panel["boss_end"].Long(), panel["bidding_start"].Long());
}

TEST_F(EventRulesTest, WhoeverLeavesHisAllianceTakesHisBidsAndHisHonourAlong) {
    constexpr int32_t smileys = 57250, coin = 210623, twoHours = 7'200'000;
    Server->Activities = {smileys};
    JoinAlliance();
    LogIn();
    Player().Give({DevReward::Goods(coin, 1000), {EnumRewardType::R_HONOR, 70}});
    RunningActivity(Player(), smileys)["endTime"] = Player().Now() + twoHours;
    // Counted after the gift and before the bid. The bid must lower it, and leaving must bring
    // back the whole amount.
    const int64_t coins = Player().Count(EnumRewardType::R_GOODS, coin);
    // Kept as a value of its own, because he leaves the membership it is read from and gets a new
    // one in another alliance, where the honour has to be the same.
    const DevValue honour = DevAlliances::Membership(Player())["accPoint"];
    Answer(Command("smiling.face.add.price").PutUtfString("uuid", "1").PutInt("price", 100));
    EXPECT_LT(Player().Count(EnumRewardType::R_GOODS, coin), coins);
    Answer(Command("al.leave.v2"));
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, coin), coins);
    JoinAlliance("a3");
    EXPECT_EQ(DevAlliances::Membership(Player())["accPoint"], honour);
}

TEST_F(EventRulesTest, AnItemThatCanDoNothingNowStaysInTheBag) {
    constexpr int32_t orderOfAttack = 211854, image = 211774;
    LogIn();                                                                        // without aliens
    for (const auto& [item, usedUp] : {std::pair{orderOfAttack, 0}, {image, 1}}) {  // he needs the image only once
        // Gives two of each, so that one is still in the bag at the second use of the image. That
        // it stays there is then due to the rule and not to an empty bag.
        Player().Give({DevReward::Goods(item, 2)});
        const int64_t had = Player().Count(EnumRewardType::R_GOODS, item);
        const std::string uuid = Player().Item(item)["uuid"].Text();
        for (int time = 0; time < 2; ++time) Answer(Command("item.use").PutUtfString("uuid", uuid).PutInt("num", 1));
        EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, item), had - usedUp) << item;
    }
}

TEST_F(EventRulesTest, ACureInTheFieldHospitalGoesOnAtHome) {
    constexpr int32_t fourKings = 57167, footman = 107000;
    Server->Activities = {fourKings};
    Player().Raise("login");
    // The 20 are being cured in the field hospital when the event ends, and they must be found
    // under the same id in the hospital at home.
    Player()["hospital_virtual"].Ensure("id", footman)["heal"] = 20;
    Player().Raise("four.kings.over");
    EXPECT_EQ(Player()["hospital"].Get("id", footman)["heal"].Int(), 20);
}

// A leader's share depends on his own points, not just on his alliance's victory. The same war is
// therefore ended twice, once with 199 points and once with the 200 that are needed.
TEST_F(EventRulesTest, ALeaderHasAShareOfHisOwnInABuildingOfTheToySoldiers) {
    constexpr int32_t toySoldiers = 57239, field = 9007;
    Server->Activities = {toySoldiers};
    DevValue& alliance = *DevAlliances::Find(*Server, "a1");
    alliance["members"].Get("uid", "200004")["rank"] = 4;
    DevAlliances::Join(Player(), alliance, 5);
    Player().Raise("login");
    DevValue& war = Server->Kingdom(field)["war"];
    // His alliance alone attacks building 1, and so wins it.
    for (const int32_t kingdom : Server->KingdomIds())
        for (const DevValue& other : std::as_const(Server->Kingdom(kingdom))["alliances"])
            war["declared"][other["uid"].Text()] = 2;
    // Must follow the loop, which sends every alliance that it finds to building 2 and would
    // otherwise overwrite this one's choice.
    war["declared"]["a1"] = 1;
    war["points"][Player().GameUid] = 199;
    Player().Raise("toy.war.over");
    EXPECT_FALSE(Player().Kept["mails"].Find("contents", "toy_soldier_hq17|1")) << "he needs 200 points for it";
    war["points"][Player().GameUid] = 200;
    Player().Raise("toy.war.over");
    // Five entries in one mail: the share of his own comes with the other rewards for the building
    // instead of in a second mail.
    EXPECT_EQ(Player().Kept["mails"].Get("contents", "toy_soldier_hq17|1")["ra"].Size(), 3 + 2);
}

TEST_F(EventRulesTest, OfficersActForAPlayerWithoutARankInHisAlliance) {
    constexpr int32_t smileys = 57250, battle = 59171, league = 57199, isFighting = 2;
    Server->Activities = {smileys, battle, league};
    JoinAlliance();
    Player().Raise("login");
    // Nobody has sent a command for these three, so they stand for what the officers do. The
    // panels that he opens afterwards must show the fight and both registrations as if he had
    // arranged them.
    for (const char* event : {"smiley.called", "alliance.battle.signed.up", "battle.league.signed.up"})
        Player().Raise(event);
    LogIn();
    EXPECT_EQ(Answer(Command("smiling.face.main.panel"))["status"].Int(), isFighting);
    EXPECT_EQ(Answer(Command("alliance.race.panel.info.get"))["ap"].Int(), 1);
    EXPECT_EQ(Answer(Command("battle.league.sign.up.user.get"))["s_u"].Size(), 1);
}

}  // namespace
