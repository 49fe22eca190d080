/*
 * Plays the three-boss event as a player would and checks it from several sides: the texts on the
 * page, the tiles on the map, the commands sent and the counts after a new login. The tests
 * prepare a situation by changing the stored player or kingdom, then let time pass with Skip and
 * Run. Only the last one also writes straight into the client's model, to try replies that would
 * be hard to bring about by play.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/npccoming/NpcComingActivity.h"
#include "devserver/DevMood.h"
#include "social/mail/MailSystem.h"
#include "social/reports/ReportModels.h"
#include "worldmap/seasonal/FestivalTest.h"
#include "worldmap/seasonal/NpcComingTile.h"

namespace {

class NpcComingTest : public FestivalTest {
protected:
    NpcComingTest() : FestivalTest(57046) {}
    // Looked up at each call, so that no test holds a reference across a Relogin.
    static NpcComings::NpcComingActivity& Event() { return *GetActivity<NpcComings::NpcComingActivity>(); }
    static RapidVector2Int PlaceOf(const NpcComings::NpcModel& boss) {
        // Takes level 20 for the player. If no place suits it, at(0) throws and the test fails
        // here.
        return WorldMapSpec::LocationIdToLogicPosition(boss.PlayerSuitPlaces(20).at(0));
    }
    DevValue& Element() { return Player()["activity"].Get("id", 57046); }
};

TEST_F(NpcComingTest, HeFindsTheVisitorsOnTheMapAndEarnsPointsAgainstThem) {
    OpenEvent();
    EXPECT_TRUE(Sees("for Command Centre levels 11 to 20"));
    Look("visitors-raiders");
    Press("See rewards");
    Look("visitors-best");
    PressBack();
    OpenEvent();
    ScrollTo("Raiders have camps");
    Press("Marshal");
    ScrollTo("every 1.5 hours");
    ScrollTo("See rewards");
    Look("visitors-marshal");
    Press("See rewards");
    Look("visitors-pool");
    PressBack();
    Press("Baron");
    EXPECT_TRUE(Sees("Attacks left: 5"));

    const RapidVector2Int baron = PlaceOf(Event().InfoModel.Npc2);
    Tap("mLblNpcPoint1");
    Arrive(SceneType::BigMap);
    TapTile(baron);
    EXPECT_TRUE(Sees("Iron Baron") && Sees("Normal") && Sees("Amount varies"));
    Look("visitors-baron-tile");
    Press("Attack");
    Run(1);
    CloseWindows();
    // The button above was only tried and its window closed; this is the march that counts.
    SendTroopsTo(baron, EnumMarchMethodType::MeathodNPCComing);
    const RapidVector2Int camp = PlaceOf(Event().InfoModel.Npc);
    for (int blow = 0; blow < 4; ++blow) SendTroopsTo(camp, EnumMarchMethodType::MeathodNPCComing);
    EXPECT_FALSE(At<NpcComingTileModel>(camp));
    MailSystem& mails = *Systems().Mail();
    // The newest report is that of the last blow, the one that destroyed the camp.
    const auto report = Cast<Mail::MailBattleReportInfoModel>(
        std::ranges::max(mails.DataProvider.GetMailsByChannelID(Mail::EnumMailChannelID::CHANNELID_FIGHT), {},
                         [](const auto& mail) { return mail->CreateTime; }));
    ASSERT_TRUE(report);
    EXPECT_GT(report->KillNum, 0);
    // The same losses must appear in three places: the kill count, the army's total and the single
    // entry of the report.
    EXPECT_EQ(report->KillNum, report->Def.ArmyTotal.Dead);
    ASSERT_EQ(report->Def.Report.size(), 1);
    EXPECT_EQ(report->Def.Report[0].Dead, report->KillNum);
    mails.ShowMailReadView(report);
    Run(1);
    EXPECT_TRUE(Sees("The raiders are beaten"));
    Look("visitors-report");
    CloseWindows();

    Relogin();
    // Five less the one attack on the baron; the four blows at the camp don't use them up.
    EXPECT_EQ(Event().Info.NPC2RemainingAttacks, 4);
    OpenEvent();
    // 750 in all: 50 for the march to the baron, four times 50 for the blows at the camp, and 500
    // for its destruction.
    EXPECT_EQ(Event().InfoModel.Score, 50 + 4 * 50 + 500);
    Press("Rewards");
    Look("visitors-points");
    EXPECT_TRUE(Sees("Phase "));
    Press("Personal");
    Run(1);
    EXPECT_FALSE(Sees("Phase ")) << "the ranking lasts until the event's end";
    Look("visitors-ranking");
}

TEST_F(NpcComingTest, ItsPageCountsDownToTheStartAndThenGoesOnByItself) {
    // Cut to whole seconds, as the client keeps the start in seconds: 12,345 ms becomes 12,000,
    // and with the minute added 72,000. The end below follows 59 minutes after the start.
    const int64_t start = Player().Now() / 1000 * 1000 + 60'000;
    Element().Merge({{"startTime", start}, {"endTime", start + 3'540'000}});
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("Three visitors come"));
    Look("visitors-ahead");
    EXPECT_TRUE(AllSent("npc.coming.new.score").empty());
    DevMood::Current().LateMs = 2000;  // it begins a moment later than it was told
    // Together 62 seconds, enough for the minute until the start and the 2 seconds of delay.
    // Nothing is pressed in between, so the page must change by itself.
    Skip(50);
    Run(12);
    ScrollTo("Raiders have camps");
    // The event lasts 3,540 seconds, so this goes past its end.
    Skip(3600);
    Run(2);
    EXPECT_FALSE(Event().CanShow()) << "the events' window no longer lists it";
}

TEST_F(NpcComingTest, AFallenBossComesBackAlsoIfNobodyOpensThePage) {
    const auto marshals = [this] {
        return std::ranges::count_if(std::as_const(Player().Kingdom())["tiles"], [this](const DevValue& tile) {
            // A tile whose time has run out isn't counted, even if it is still stored.
            return tile["t1"].Text() == "903003" && tile["until"].Long() > Player().Now();
        });
    };
    DevWorld world(Player());
    const DevValue marshal = *std::as_const(Player().Kingdom())["tiles"].Find("t1", "903003");
    // With mchp at 1, a single march is enough to fell him.
    world.Put(marshal.With({{"mchp", 1}}));
    SendTroopsTo(WorldMapSpec::LocationIdToLogicPosition(marshal["i"].Long()), EnumMarchMethodType::MeathodNPCComing);
    EXPECT_EQ(marshals(), 0);
    // 5,400 seconds are the 1.5 hours that the page names. Neither the event's page nor a new
    // login helps the return along.
    Skip(5'400);
    Run(1);
    EXPECT_EQ(marshals(), 1);
}

TEST_F(NpcComingTest, ABossThatIsGoneSaysWhenItComesBack) {
    OpenEvent();
    const int64_t marshal = Event().InfoModel.Npc3.P;
    // Read before the attack, so that the treasure can be checked as a difference.
    const int32_t before = Player().Item(200204)["count"].Int();
    DevWorld world(Player());
    world.Put(world.TileAt(marshal).With({{"mchp", 1}}));
    SendTroopsTo(WorldMapSpec::LocationIdToLogicPosition(marshal), EnumMarchMethodType::MeathodNPCComing);
    EXPECT_EQ(Player().Item(200204)["count"].Int(), before + 3) << "his treasure";
    CloseWindows();
    OpenEvent();
    Press("Marshal");
    EXPECT_TRUE(Sees("Back soon: 01:"));
    Press("Raiders");

    const auto tell = [](const DevValue& npc) {
        // Fills the model and signals the change directly, without a request, then gives the page
        // a moment to redraw.
        Event().InfoModel.Npc.ParseFrom(npc.ToObject());
        Event().DataChanged.OnNext();
        Run(0.1);
    };
    const auto returns = [this](int64_t seconds) {
        return DevValue::List({{{"min", 1}, {"max", 30}, {"nrt", Player().Now() + seconds * 1000}}});
    };
    tell({{"info", DevValue::List()}, {"refresh_info", returns(600)}});
    EXPECT_TRUE(Sees("Back soon: 00:"));
    // With 600 seconds left the page counts down, with 240 it only says that they come soon, so
    // its limit lies between the two.
    tell({{"info", DevValue::List()}, {"refresh_info", returns(240)}});
    EXPECT_TRUE(Sees("Back soon"));
    EXPECT_FALSE(Sees("Back soon:"));
    tell({{"info", DevValue::List()}});
    EXPECT_TRUE(Sees("They will be back soon."));

    tell({{"info", DevValue::List()}, {"refresh_info", returns(10)}});
    Press("Rewards");
    const size_t asked = AllSent("npc.coming.new.score").size();
    // The return falls due after 10 of these 30 seconds, so a page that still waited for it would
    // have asked by then.
    Run(30);
    EXPECT_EQ(AllSent("npc.coming.new.score").size(), asked) << "on this tab nobody waits for them";
}

}  // namespace
