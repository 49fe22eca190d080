// Where the line is cut just after the game server has done what he asked, the reply and the pushes are lost. The short
// login that follows must tell the client all that the next full one would.

#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "activities/alliances/turkey/TurkeyComingActivity.h"
#include "activities/battles/fourking/FourKingActivity.h"
#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/battles/worldarena/ActivityWorldArena.h"
#include "activities/games/halloweencollection/HalloweenCollectionActivity.h"
#include "activities/games/newyearinteract/NewYearInteractActivity.h"
#include "activities/games/storybook/StoryBookActivity.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "activities/hunts/newyearwish/NewYearWishActivity.h"
#include "activities/hunts/npccoming/NpcComingActivity.h"
#include "activities/stores/businessmen/Businessmen.h"
#include "activities/stores/businessmen/BusinessmenActivity.h"
#include "activities/stores/pointdiscount/PointDiscountSeasonActivity.h"
#include "activities/tasks/monthcheckin/DeluxeCheckInActivity.h"
#include "app/test/NumbersTest.h"
#include "config/types/AttributeType.h"
#include "config/types/GameEffect.h"
#include "devserver/DevCommands.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "effects/BuffComputationSystem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/MonthCardDataProvider.h"

namespace {

// Holds the client's numbers from before a loss against those after it. Requests are carried out
// while the client is offline, so whatever it knows afterwards must have come with the next login
// or from what it asks then.
class LostLineTest : public NumbersTest {
protected:
    // Adds to the counts of WhatHeHas what purchases and events change without showing there:
    // effects, month cards and the state of three events.
    static Numbers WhatHeKnows() {
        Numbers all = WhatHeHas();
        BuffComputationSystem& effects = *Systems().BuffComputation();
        // Numbers holds integers, so effects are kept in thousandths: 0.125 becomes 125, and a
        // change below half a thousandth may go unseen.
        const auto scaled = [](const EffectValue& value) { return std::llround(value.GetSumValue_Double() * 1000); };
        for (const AttributeType type : EnumValues<AttributeType>())
            all["attribute " + EnumText(type)] = scaled(effects.SumAllEffect(type));
        for (const GameEffect effect : EnumValues<GameEffect>())
            all["effect " + EnumText(effect)] = scaled(effects.SumAllGameEffect(effect));
        for (const auto& [id, card] : Systems().IAP()->MonthCardDataProvider.DataMap)
            all["card " + id] = card->CheckCardDuring();
        all["discount points"] = GetActivity<PointDiscountSeason::PointDiscountSeasonActivity>()->Info.CurPoint.Value();
        all["adventure"] = static_cast<int64_t>(GetActivity<ToyAdventure::ActivityToyAdventure>()->TeamState.Value());
        all["camp's score"] = GetActivity<FourKings::FourKingActivity>()->Info.FourKingScore.Value();
        return all;
    }

    // A name that was missing from the earlier numbers counts as 0, so an entry that has appeared
    // since passes only while its number is 0.
    static void ExpectToKnow(const Numbers& numbers, const char* when) {
        for (const auto& [name, number] : WhatHeKnows()) {
            const auto found = numbers.find(name);
            EXPECT_EQ(found == numbers.end() ? 0 : found->second, number) << name << ' ' << when;
        }
    }

    // Only pointers are kept, so a string built for a body must outlive the call to
    // DoWithoutALine.
    struct Deed {
        const char *command, *body;
    };
    // Cuts the line, has the server carry out the deeds in order as if he had sent them, and
    // returns once he is online again and the client has had 6 seconds to catch up. An empty list
    // gives a bare loss with its short login.
    void DoWithoutALine(const std::vector<Deed>& deeds) {
        Server->Drop("unknown");
        // The server must have noticed the loss first. While it still counts him as online, pushes
        // from the deeds could reach the client, and the test would prove nothing.
        WaitUntil([&] { return !Server->IsOnline(Player()); });
        DevCommands commands(*Server);
        for (const auto& [command, body] : deeds)
            commands.Reply(Player(), {SFSKind::Message, command, SFSObject::FromJson(body)});
        WaitUntil([&] { return Server->IsOnline(Player()); });
        Run(6);
    }
};

TEST_F(LostLineTest, WhatWasDoneWithoutALineIsKnownOnceItIsBack) {
    Server->Activities = {57105, 57138, 57159, 57167, 57205, 57209, 57229, 57230, 57232};
    JoinAlliance();                                                   // for its adventure
    Player().Give({{EnumRewardType::R_PrerechargePoints, 100'000}});  // vouchers, for the packs
    Relogin();
    ActivityState(Player(), 57230)["points"] = 80;  // for the discount
    ActivityState(Player(), 57167)["score"] = 1000;
    const Numbers before = WhatHeKnows();
    DoWithoutALine({
        {"pay.action", R"({"exchangeId": "9100"})"},              // a month card
        {"pay.action", R"({"exchangeId": "winter_privilege"})"},  // these three have effects
        {"pay.action", R"({"exchangeId": "christmas_pass"})"},
        {"pay.action", R"({"exchangeId": "member_pack"})"},
        {"pay.action", R"({"exchangeId": "gold_pack_2"})"},  // enough for a free pack
        {"exchange.discount", R"({"n_p": 80, "e_id": "pack_war"})"},
        {"back.flow.login.reward", "{}"},
        {"four.kingdoms.buff.upgrade", R"({"e_id": "68"})"},
        {"king.blessing.lottery", "{}"},
        {"create.adventure.team", "{}"},
        {"achieve.reward", R"({"id": "710103"})"},
    });
    const Numbers known = WhatHeKnows();
    // Guards the comparisons below: had the deeds changed nothing, they would hold even if the
    // short login told nothing.
    EXPECT_NE(known, before);
    // A second loss without deeds: what the first short login taught must survive the next one.
    DoWithoutALine({});
    ExpectToKnow(known, "after a second loss");
    // The full login is the measure: a number that it corrects is one that the short login got
    // wrong or left out.
    Relogin();
    Run(4);
    ExpectToKnow(known, "after a full login");
}

TEST_F(LostLineTest, WhatEventsShowFollowsTheShortLogin) {
    using enum EnumActivityEventType;
    // One event whose login data changes while he is offline. A row must be chosen so that shown
    // gives different numbers for before and after, as the end of the test demands.
    struct Case {
        EnumActivityEventType event;
        DevValue before, after;  // what the login tells of it
        std::function<int64_t()> shown;
    };
    // In milliseconds, an hour from now and one second ago, which puts the end of an event on
    // either side of the present.
    const int64_t soon = Player().Now() + 3'600'000, past = Player().Now() - 1000;
    const auto dot = [](EnumActivityEventType event) { return [event] { return HasDot(event); }; };
    const std::vector<Case> cases{
        {KEventTypeBattlefieldPass,
         {{"bulb", false}, {"task_bulb", false}},
         {{"bulb", false}, {"task_bulb", true}},
         dot(KEventTypeBattlefieldPass)},
        {kEventTypeSevenDayTrain, {{"bulb", true}}, {{"bulb", false}}, dot(kEventTypeSevenDayTrain)},
        {kEventDeluxeCheckIn, {{"bulb", true}}, {{"bulb", false}}, &MonthCheckIn::DeluxeCheckInActivity::ShowsRedTip},
        {kEventTypeNewYearRts, {{"bulb", true}}, {{"bulb", false}}, dot(kEventTypeNewYearRts)},
        {kEventTypeTenLevel, {{"ladder_challenge", 1}}, {{"ladder_challenge", 0}}, dot(kEventTypeTenLevel)},
        {kEventTypeHalloweenCollection,
         {{"display", true}},
         {{"display", false}, {"bulb", false}},
         &HalloweenCollection::DisplayBubble},
        {kEventTypeTurkeyComing, {{"op", false}}, {{"op", true}}, [] { return TurkeyComing::CurrentChoice().IsOpen; }},
        {KEventWorldArena,
         {{"stage_ra", false}},
         {{"stage_ra", true}},
         [] { return GetActivity<WorldArena::ActivityWorldArena>()->HasRankLevelReward(); }},
        {kEventTypeFirstRecharge,
         {{"endTime", soon}},
         {{"endTime", past}},
         [] { return IsActivityOpen(kEventTypeFirstRecharge); }},
        {kEventNewYearInteractActivity,
         {{"day_remain", 1}},
         {{"day_remain", 0}},
         [] { return GetActivity<NewYearInteract::NewYearInteractActivity>()->Model.LeftFreeTimes; }},
        {kEventTypeHeroSpecialTrain,
         {{"bulb", true}, {"evolveCurNum", 1}},
         {{"bulb", false}, {"evolveCurNum", 0}},
         dot(kEventTypeHeroSpecialTrain)},
        {kEventNewYearWish, {{"a_m_t", 0}}, {{"a_m_t", 3}}, &NewYearWish::HasUsedUpAttacks},
        {kEventTypeNPCComing,
         {{"npc2_left_times", 1}},
         {{"npc2_left_times", 0}},
         [] { return GetActivity<NpcComings::NpcComingActivity>()->Info.NPC2RemainingAttacks; }},
    };
    // The same sum switches an event on and finds its entry in the login's activity list, so the
    // two can't drift apart.
    const auto panelId = [](EnumActivityEventType event) { return 57000 + static_cast<int32_t>(event); };
    for (const Case& each : cases) Server->Activities.insert(panelId(each.event));
    // The login handler holds a copy of this pointer, so setting the flag in the test changes what
    // later logins tell.
    const auto isAfter = std::make_shared<bool>(false);
    // The test relies on this running at the short login as well as at the full ones. It merges
    // the row's fields over the event's entry and leaves the other fields as they are.
    Server->On("login", [=](DevPlayer& player, const DevValue&) {
        for (const Case& each : cases)
            player["activity"].Get("id", panelId(each.event)).Merge(*isAfter ? each.after : each.before);
    });
    const auto shown = [&] {
        std::vector<int64_t> all;
        for (const Case& each : cases) all.push_back(each.shown());
        return all;
    };
    JoinAlliance();
    Relogin();
    const Ref<NewYearRts::NewYearRTSActivity> giants = GetActivity<NewYearRts::NewYearRTSActivity>();
    giants->SendNewYearRTSInfoCommand();  // he can open one
    Run(3);
    const std::vector<int64_t> before = shown();
    *isAfter = true;
    DoWithoutALine({});
    const std::vector<int64_t> known = shown();
    // The list was asked for before the loss, and the short login must leave it standing.
    EXPECT_FALSE(giants->Info.ListDatas.empty()) << "he may be fighting one of them";
    Relogin();
    Run(3);
    const std::vector<int64_t> full = shown();
    for (size_t i = 0; i < cases.size(); ++i) {
        // Each row must change through the short login alone, and then agree with the full one.
        // The first check also catches a row whose before and after look alike.
        EXPECT_NE(known[i], before[i]) << EnumText(cases[i].event);
        EXPECT_EQ(known[i], full[i]) << EnumText(cases[i].event);
    }
}

// He has read the book, and looked at the trader's last goods.
TEST_F(LostLineTest, AClaimedPictureLeavesTheBubbleAndANewTraderBringsOne) {
    Server->Activities = {57179, 58023};
    Relogin();
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});
    const Ref<StoryBook::StoryBookActivity> book = GetActivity<StoryBook::StoryBookActivity>();
    book->SendCmdInit();
    WaitUntil([&] { return book->GetComicRewardViewIndex() > 0; });
    const int32_t picture = book->Model->ChapterInfos[0]->ComicInfos[0]->TaskId;
    // Marks the trader as already looked at, so that news after a bare loss would mean that this
    // was forgotten.
    GetActivity<Businessmen::BusinessmenActivity>()->HasOpenView = true;
    DoWithoutALine({});
    EXPECT_FALSE(Businessmen::HasNews()) << "it is still the same one";
    EXPECT_TRUE(StoryBook::HasReward());

    // Moves et on by 86'400'000 ms, a day, at each login from here on, which the client must take
    // for a new trader.
    Server->On("login", [](DevPlayer& player, const DevValue&) { player["carriage"]["et"] += 86'400'000; });
    const std::string claim = R"({"task_id": )" + std::to_string(picture) + "}";
    DoWithoutALine({{"comicbook.task.reward", claim.c_str()}, {"comicbook.sum.reward", R"({"type": 2, "id": 0})"}});
    EXPECT_TRUE(Businessmen::HasNews());
    EXPECT_FALSE(StoryBook::HasReward());
    EXPECT_FALSE(book->Model->ChapterInfos.empty()) << "the next chapter may open with a reward";
}

// Compares the names of the commands that follow each kind of login. Only one direction is
// checked: the short login may ask for more than the full one.
TEST_F(LostLineTest, TheShortLoginAsksForAllThatTheFullOneDoes) {
    // These would light dots again that he has put out by looking, or the page asks for them.
    const std::set<std::string> onlyOnce{"act.change.buy.info", "open.monster.crusade.camp", "power.guide.reward.check",
                                         "get.shelter.info", "client.debug"};
    const auto asked = [&](const std::function<void()>& login) {
        Server->Received.clear();
        login();
        Run(10);
        std::set<std::string> names;
        for (const SFSFrame& frame : Server->Received) names.insert(frame.Name);
        return names;
    };
    AllEvents::Run(*Server);
    // Initialised from left to right: the full login is recorded first, and the line is cut only
    // after that.
    const std::set<std::string> full = asked([] { Relogin(); }), again = asked([&] { Server->Drop("unknown"); });
    for (const std::string& name : full) EXPECT_TRUE(again.contains(name) || onlyOnce.contains(name)) << name;
}

TEST_F(LostLineTest, WhatIsAskedOnceIsAskedAgainUntilItIsAnswered) {
    Server->Activities = {57017, 57060};
    const auto once = {"act.change.buy.info", "open.monster.crusade.camp"};
    for (const char* name : once) {
        // The first request gets no answer and the next one gets an error, in the order of these
        // two calls.
        Server->Answer(name, {.times = 0});
        Server->Answer(name, {.errorCode = "E1"});  // an answer, too: he needn't read it after each loss
    }
    Relogin();
    Run(4);
    // After the first loss each command has been sent twice, at the login and again because no
    // answer had come. The error then counts as an answer, so the second loss leaves the number at
    // 2.
    for (const size_t asked : {2, 2}) {
        Server->Drop("unknown");
        Run(8);
        for (const char* name : once) EXPECT_EQ(AllSent(name).size(), asked) << name;
    }
}

}  // namespace
