/*
 * Plays the buff windows as a player would, by taps on a client that talks to a development
 * server, and checks the texts on the screen, the commands sent and the values that the client
 * holds. Most tests first change what the server keeps or answers, then log in again or open a
 * view, because the client learns of such a change only from a login or a reply. Skip moves the
 * time on to reach the ends of shields, boosts and days. Look takes the named pictures on the way.
 */
#include "activities/battles/ladder/LadderBuffInfoModel.h"
#include "devserver/PlayTest.h"
#include "effects/BuffComputationSystem.h"
#include "effects/status/StatusParts.h"
#include "effects/status/views/BuffEntranceView.h"
#include "effects/status/views/Christmas2018PrivilegeView.h"
#include "effects/status/views/ItemStatusView.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/DataConfigModel.h"
#include "ui/core/UIManager.h"

namespace {

class StatusTest : public PlayTest {
protected:
    static constexpr int32_t twoHourShield = 200412, gatheringBoost = 200473;

    void BeforeLogin() override {
        Player().Give({DevReward::Goods(twoHourShield, 1), DevReward::Goods(gatheringBoost, 1)});
    }
    static int32_t ShieldLeft() { return Buffs::Statuses().GetLeftTimeToolStatus(EnumItemStatusType::Aegis); }
    static float Gathering() {
        return Systems().BuffComputation()->SumAllGameEffect(GameEffect::COLLECT_SPEED).FloatValue();
    }
    static void OpenBuffs() {
        TapBuilding(EnumBuildingType::MAIN);
        Tap("HQBuffs");
    }
    // The handler runs long after this call, so it holds its own copy of the reply and gives the
    // same one to each request.
    void Answer(const std::string& command, const DevValue& reply) {
        Server->Handle(command, [reply](DevPlayer&, const SFSObject&) { return reply; });
    }
};

TEST_F(StatusTest, AShieldCountsDownAndADailyOneIsBooked) {
    Player()["effectState"] = DevValue::Object();
    Relogin();
    OpenBuffs();
    Look("buffs");
    Press("Shield");
    EXPECT_TRUE(Sent("set.order.shield.time").GetBool("auto"));
    // He has chosen no time yet, so opening the panel books one for him: 1800 seconds before the
    // next midnight, sent in milliseconds.
    EXPECT_EQ(Sent("set.order.shield.time").GetLong("time"),
              (TimeHelper::GetTomorrowTimeInSec() - int64_t{1800}) * 1000);
    Press("Use", "2-Hour Shield");
    // Ten seconds less than the two hours, which shows that the countdown moves and doesn't just
    // print the item's duration.
    WaitUntil([] { return Sees("Time left: 01:59:50"); });
    Look("buffs-shield");

    Press("Change");
    Tap("mImageBtnSub1");  // from 00:00 to 23:00
    Tap("mImageBtnAdd2");  // to 23:01
    // The booked shield stands for 8 hours and runs past midnight: 23:01 and 8 hours make 31:01,
    // shown as 07:01.
    EXPECT_TRUE(Sees("Ends: 07:01"));
    Look("buffs-booking");
    Tap("mBtnOk");
    Press("OK");
    const int64_t booked = Sent("set.order.shield.time").GetLong("time");
    // The booking travels as a moment of world time. Turned back into his local time it must fall
    // on second 82860 of the day, which is 23:01, whatever the date.
    EXPECT_EQ(TimeHelper::Utc2LocalTimeByDaylightOffset(booked / 1000) % 86400, 23 * 3600 + 60);
    EXPECT_TRUE(Sees("Starts: 23:01"));
    Press("Change");
    // The booking has just set LimitTime, so this tap on Change brings the toast and not the
    // dialog.
    WaitUntil([] { return Sees("once in 12 hours"); });
    Run(8);
    PressBack();
    EXPECT_TRUE(Sees("2-Hour Shield"));
    Look("buffs-running");
    Press("Battlefield");
    EXPECT_TRUE(Sees("Your troops gather 10% faster."));
    Look("buffs-weather");

    Relogin();
    // Two hours are 7200 seconds. With more than 7000 left after the login, the item's shield has
    // come back from the server with its old end.
    WaitUntil([] { return ShieldLeft() > 7000; });
    // Goes to 5 seconds after the booked start. Both times are milliseconds, while Skip takes
    // seconds.
    Skip(static_cast<double>(booked - Player().Now()) / 1000 + 5);
    WaitUntil([] { return GameEffects().IsActivedStatus(500000); });

    Systems().Buff()->ShowUseItemStatusView(EnumItemStatusType::Aegis);
    EXPECT_TRUE(Sees("Starts: 23:01"));
    Tap("mImageBtnSwitch");
    Press("OK");
    Tap("mImageBtnSwitch");  // too soon
    // SwitchShield ignores a second switch within 3 seconds, so only the first tap sends a command
    // and the server keeps the shield off.
    ASSERT_EQ(AllSent("set.order.shield.status").size(), 1u);
    EXPECT_FALSE(Player().Kept["order_shield"]["on"].Bool());
}

TEST_F(StatusTest, ABoostCountsOnceAndEnds) {
    const float before = Gathering();
    Systems().Buff()->ShowUseItemStatusView(EnumItemStatusType::GatheringSpeedBonus);
    Press("Use");
    Press("OK");
    EXPECT_EQ(Gathering(), before + 25);
    Relogin();
    // The login brings the running boost again. It must replace the one that the client knew from
    // its use: before + 25, not before + 50.
    EXPECT_EQ(Gathering(), before + 25);
    Skip(12 * 3600);
    // Not an exact match, because other boosts that were part of the earlier sum may have ended in
    // these 12 hours too.
    EXPECT_LE(Gathering(), before);
}

TEST_F(StatusTest, APackHoldsTheBoostThatTheStoreLacks) {
    Systems().Buff()->ShowUseItemStatusView(EnumItemStatusType::DeploymentCapacityUp);
    Run(1);
    Look("march-size");
    Press("Get more", "Great March Size Boost");
    Run(1);
    EXPECT_TRUE(Sees("Great March Pack"));
}

TEST_F(StatusTest, StealthScoutsStayUsedUntilTheServerNamesOthers) {
    EXPECT_EQ(Buffs::Statuses().ToolUseTimes.ToolLastUseTimes, 3);
    Player().Kept["stealthScouts"] = {{"until", Player().NextMidnight()}, {"left", 1}};
    Relogin();
    EXPECT_EQ(Buffs::Statuses().ToolUseTimes.ToolLastUseTimes, 1);
    Player().Kept["stealthScouts"]["left"] = 0;  // the reply to the last one is lost with the line
    Server->Drop("unknown");
    WaitUntil([] { return Buffs::Statuses().ToolUseTimes.ToolLastUseTimes == 0; });
    // Midnight alone doesn't refill the count on the client. It stays at 0 until the next login
    // brings the new day's 3.
    Skip(TimeHelper::GetTomorrowTimeInSec() - TimeHelper::GetWorldTimestampInSec());
    EXPECT_EQ(Buffs::Statuses().ToolUseTimes.ToolLastUseTimes, 0);
    Relogin();
    EXPECT_EQ(Buffs::Statuses().ToolUseTimes.ToolLastUseTimes, 3);
}

TEST_F(StatusTest, EachReplyRebuildsThePortalsRows) {
    // Effects and their values; of two for the same effect the last counts.
    Answer("show.status.item", {{"time_space_door", "73;5|x|73;9;1"}, {"state_effect_times", {{"500100", 2}}}});
    Server->Answer("show.status.item", {.delay = 1});
    BuffEntranceView::Open();
    // The reply is delayed, so this change is announced while the view still waits for it. The
    // rows must come out once all the same.
    Buffs::Statuses().NotifyItemStatusTypeDataChanged(EnumItemStatusType::Aegis);
    Run(3);
    const std::string seen = WhatHeSees();
    ASSERT_TRUE(Sees("Hospitals hold 9 more wounded."));
    // The first and the last match are the same one, so the row stands there once. The ASSERT
    // above rules out that both searches found nothing.
    EXPECT_EQ(seen.find("Hospitals hold"), seen.rfind("Hospitals hold"));
    EXPECT_TRUE(Sees("2 left"));
    Look("buffs-portal");
}

TEST_F(StatusTest, ALadderBuffThatRunsAsksTwice) {
    const Ref<LadderBuffInfoModel> buff = Make<LadderBuffInfoModel>();
    buff->Id = "7";
    buff->Gold = 30;
    buff->End = TimeHelper::GetWorldTimestampInSec() + 100;
    buff->Config = {.Name = "world_buff_build", .Desc = "world_buff_build_desc", .Icon = "world_buff_build.png"};
    const Ref<ItemStatusTypeCell> cell = OpenAlert<ItemStatusTypeCell>();
    std::string bought;
    cell->BtnBuyLadderBuffCallBack = [&](const std::string& id) { bought = id; };
    cell->Binding(Make<ItemStatusTypeData>(buff));
    Tap("mBtnBuy");
    Press("OK");
    // The buff has 100 seconds left, so OK only leads to a second question. The callback gets the
    // id after Buy.
    EXPECT_EQ(bought, "");
    Press("Buy");
    EXPECT_EQ(bought, "7");
}

TEST_F(StatusTest, TheBattlefieldShowsWhatRuns) {
    const int64_t end = Player().Now() + 600'000;
    Player()["world_buff_info"] =
        DevValue::List({{{"buff_id", 502603}, {"buff_val", 100}, {"et", end}, {"il", 1}, {"al", 30}},
                        {{"buff_id", 502604}, {"buff_val", 95000}, {"et", end}}});
    Player().Kingdom()["granted"].Add({{"buff_id", 101}, {"end_time", end}});
    Answer("kingdom.officers",
           {{"resIndex", 2},
            {"officers", DevValue::List({{{"positionId", "216000"}, {"time", end}}})},
            {"king_buff", DevValue::List({{{"id", "101"}, {"b", 15}, {"lm", 3600}, {"g", 500}}, {{"id", "102"}}})}});
    Relogin();
    BuffEntranceView::Open()->ShowView(BuffEntranceView::INDEX_TABTYPE_BATTLEFIELD_BUFF);
    Run(1);
    EXPECT_TRUE(Sees("healed 100% faster"));
    Tap("mBtnTip", "Building Boom");
    // 100% faster means twice the speed, so the work takes 1 / (1 + 1) of its time: half of it is
    // saved.
    EXPECT_TRUE(Sees("This saves 50% of the time."));
    PressBack();
    ScrollTo("Year of Food");
    EXPECT_TRUE(Sees("Everybody builds 15% faster."));
    // Being listed isn't enough for a row: 102 stands in king_buff without a grant, and of the
    // resources only number 2 is decreed.
    EXPECT_FALSE(Sees("Royal Favour"));
    EXPECT_FALSE(Sees("Year of Wood"));
    Look("buffs-battlefield");

    PressBack();
    // An end of 0 stops 502603 at once. Its row must go, while the one of 502604 stays.
    GameEffects().AddOrUpdateStatus(502603, 0);
    BuffEntranceView::Open()->ShowView(BuffEntranceView::INDEX_TABTYPE_BATTLEFIELD_BUFF);
    EXPECT_TRUE(Sees("healed 100% faster"));
    EXPECT_FALSE(Sees("Building Boom"));
}

TEST_F(StatusTest, Gallery) {
    // 4000 seconds are 1 hour, 6 minutes and 40 seconds, so the text still says 1H if the pictures
    // before it take some minutes.
    Tuning().christmas2018Privilege = {true, TimeHelper::GetWorldTimestampInSec() + 4000};
    Gallery({
        {"buffs-alliance", [] { BuffEntranceView::Open()->ShowView(1); }, "No territory boost works"},
        {"buffs-christmas", &Christmas2018PrivilegeView::Open, "Ends in 1H"},
        {"buffs-attributes", [] { Systems().Buff()->ShowDebugBuffView(); }, "HeroSpace"},
        {"buffs-sources", [] { Systems().Buff()->ShowDebugBuffViewDetail(AttributeType::BuildSpeed, nullptr); },
         "TotalValue=5"},
    });
}

}  // namespace
