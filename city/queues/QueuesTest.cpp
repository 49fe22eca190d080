/*
 * Plays timed jobs against a development server and checks how often the client asks for their
 * end, what they yield and what the phone is told. A test either pushes a bare job record with
 * Start, whose CountedJob handler notes the finishes, or gives a real order, such as the farm's
 * upgrade, and looks at the product. Prepared answers with an error or a delay stand for a server
 * whose clock is behind or a slow line, and must be set before the request they are to meet. Skip,
 * Run and WaitUntil then move the time on.
 */
#include "app/notifications/NotificationSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/queues/QueueConditions.h"
#include "city/queues/QueueSystem.h"
#include "city/research/ScienceSystem.h"
#include "city/troops/TroopsSystem.h"
#include "devserver/PlayTest.h"
#include "engine/Engine.h"
#include "engine/device/PhoneBridge.h"
#include "login/LoginSystem.h"
#include "settings/PreferenceTypes.h"
#include "settings/SettingController.h"
#include "settings/SettingSystem.h"

namespace {

// A job whose finish the client sends, and whose last five minutes are free.
struct CountedJob : DefaultQueueHandler {
    using DefaultQueueHandler::DefaultQueueHandler;
    // The handler outlives a job, so jobs that follow each other in one queue add to the same
    // list: {false, true} means that the first ran out and the second was sped up.
    std::vector<bool> finishes;  // whether by a speed-up

    // In seconds: a job with 600 left isn't free yet, one with 200 left is.
    int32_t GetSpeedUpFreeTime() override { return 300; }
    bool IsFinishCmdAutoSend() override { return true; }
    void OnNetBackFinish(bool isSpeedUpFinish) override { finishes.push_back(isSpeedUpFinish); }
};

struct QueuesTest : PlayTest {
    // Fits only queues whose handler is a CountedJob, which are the AFFAIRS ones from Start. It
    // returns a copy, so a wait has to call it anew each time.
    static std::vector<bool> Finishes(const Ref<QueueInfo>& queue) {
        return Cast<CountedJob>(queue->Handler)->finishes;
    }

    // Looked up by its place at each call, so that a level is read from the model the city holds
    // now, also after a new login.
    static Ptr<BuildingModel> Farm() { return City().GetBuildModelByPos(50); }
    static void OrderFarm() {
        Systems().Building()->BuildController().TryUpgrade(Farm()->UUID, BuildCommandType::NORMAL, 0);
    }
    // Returns only once the job runs on the client, because the order is answered later and the
    // queue has no end time to test before that.
    static Ref<QueueInfo> UpgradeFarm() {
        OrderFarm();
        WaitUntil([] { return Queues().IsQueueRunning(EnumQueueType::BUILDING); });
        return Queues().GetQueueByTypeAndIndex(EnumQueueType::BUILDING, 1);
    }

    // What jobs make for him.
    struct Work {
        // The command that starts the job and the one that asks for its product. Tests refuse or
        // delay them by these names.
        const char *orderedBy, *askedForBy;
        void (*order)();
        int32_t (*count)();
    };
    template <int32_t id>
    static int32_t Troops() {
        return OwnTroops().GetArmyModelById(std::to_string(id))->Free.Value();
    }
    static void Cure() {
        WoundedController::Counts wounded;
        wounded.Set("107000", 10);
        Systems().Troops()->Wounded().HospitalCureNormal(wounded, /*buysMissing=*/false, 0);
    }
    static constexpr int32_t carpentry = 731000;
    // Each count has to grow when its job is done. That is why the promotion of 107300 counts
    // 107301, the troops it turns into.
    static constexpr Work works[] = {
        {"army.add", "army.complete", [] { OwnTroops().TryTrain("107003", 10, 0); }, &Troops<107003>},
        {"fort.build", "fort.build.done", [] { OwnTroops().TryTrainTrap("107921", 10, false); }, &Troops<107921>},
        {"army.upgrade", "army.upgrade.complete", [] { OwnTroops().SendPromote("107300", 10, 0); }, &Troops<107301>},
        {"hospital.cure", "hospital.cure.done", &Cure, &Troops<107000>},
        {"science.research", "science.upgrade",
         [] { Systems().Science()->DataParser().RequestScienceResearchCmd(carpentry, 0); },
         [] { return Systems().Science()->GetScienceLevel(carpentry); }},
        {"build.upgrade", "queue.finish", &OrderFarm, [] { return Farm()->Level; }}};
    // Troops stay in their queue until they are collected, so a test has to do this before it can
    // count them. It tries all buildings and needn't know which one holds something.
    static void CollectAll() {
        for (const auto& [key, building] : City().AllBuildingModel)
            Systems().Building()->BuildController().TryCollectAnything(*building);
    }

    Ref<QueueInfo> Start(double seconds, EnumQueueType type = EnumQueueType::AFFAIRS) {
        // Has to come before the push: the queue takes its handler with its first record, and a
        // later registration wouldn't change it. Other types keep the handlers they have.
        Queues().RegisterHandler<CountedJob>(EnumQueueType::AFFAIRS);
        const DevValue& record = Player().StartQueue(Player().Queue(type), seconds);
        Player().PushQueue(record);
        WaitUntil([&] { return Queues().IsQueueRunning(type); });
        return Queues().GetQueue(record["uuid"].Text());
    }
};

TEST_F(QueuesTest, ThePhoneTellsOfAJobsEndAlsoWhenHeHasLookedInMeanwhile) {
    // Stands for the phone's own list of pending reminders: the three answers below add to it,
    // take from it and empty it as the phone would.
    std::set<int32_t> reminders;
    const auto onPhone = [&](const char* method, const std::function<void(int32_t)>& action) {
        PhoneBridge::Answer("com.petrel.notifylib.GameActivity", method, [=](const BridgeArguments& arguments) {
            // CancelAllNotification may come without arguments, so the id falls back to 0, which
            // its action ignores.
            action(arguments.empty() ? 0 : arguments[0].ToInt());
            return JsonValue();
        });
    };
    onPhone("PushNotification", [&](int32_t id) { reminders.insert(id); });
    onPhone("CancelNotification", [&](int32_t id) { reminders.erase(id); });
    onPhone("CancelAllNotification", [&](int32_t) { reminders.clear(); });
    const int32_t ofTheFarm = NotifyIdProviderFactory::QueueIdProvider(0, 1).id;
    UpgradeFarm();
    // The second round starts after a new login, which must have set the reminder again without a
    // new order.
    for (int visit = 0; visit < 2; ++visit) {
        EXPECT_TRUE(reminders.contains(ofTheFarm));
        Engine::Pause(true);
        EXPECT_TRUE(reminders.contains(ofTheFarm));
        Engine::Pause(false);
        // While he is in the game nothing is left pending, so leaving it once more has to set the
        // reminder anew, which the next pause checks.
        EXPECT_TRUE(reminders.empty());
        Engine::Pause(true);
        EXPECT_TRUE(reminders.contains(ofTheFarm));
        Engine::Pause(false);
        SettingController& settings = Systems().Setting()->Controller;
        // Ends with true, so that the reminder is wanted again for the next round and for the
        // cancel at the end.
        for (bool wantsThem : {false, true}) {
            settings.SetIsEnable(settings.GetPrefer(EnumUserPreference::UpgradeTrain), wantsThem);
            Run(1);
            Engine::Pause(true);
            EXPECT_EQ(reminders.contains(ofTheFarm), wantsThem);
            Engine::Pause(false);
        }
        Relogin();
    }
    Queues().CancelQueue(Queues().GetQueueByTypeAndIndex(EnumQueueType::BUILDING, 1)->Uuid, nullptr);
    WaitUntil([&] { return !Queues().IsQueueRunning(EnumQueueType::BUILDING); });
    EXPECT_FALSE(reminders.contains(ofTheFarm));
}

TEST_F(QueuesTest, ThePhoneTellsOfTheNewEndOfAJobThatIsSpedUp) {
    int32_t delay = 0;
    PhoneBridge::Answer("com.petrel.notifylib.GameActivity", "PushNotification", [&](const BridgeArguments& arguments) {
        delay = arguments.at(1).ToInt();
        return JsonValue();
    });
    const Ref<QueueInfo> queue = UpgradeFarm();
    // Set back to 0 so that only a second notification can fill it.
    const int32_t before = std::exchange(delay, 0);
    // Half of more than 10 is at least 5, so a delay still at 0 can't pass the check below, which
    // allows 2.
    ASSERT_GT(before, 10);
    // Half of the seconds left, in milliseconds: with 60 left, 60 * 500 moves the end forward by
    // 30,000 and leaves 30.
    queue->UpdateFinishTimeAndDecideState(queue->FinishTimeMillSeconds - before * 500, /*isHelp=*/true);
    EXPECT_NEAR(delay, before / 2, 2);
}

TEST_F(QueuesTest, ALateTickFinishesOnce) {
    const Ref<QueueInfo> queue = Start(600);
    EXPECT_FALSE(queue->CanFreeSpeedup());
    // Leaves about 200 of the 600 seconds, which is within the 300 that are free.
    Skip(400);
    WaitUntil([&] { return queue->CanFreeSpeedup(); }, 2);
    // Jumps far past the end in one go, so no tick falls on the end itself.
    Skip(900);
    WaitUntil([&] { return !Finishes(queue).empty(); });
    // An extra tick after the finish, which must not send a second one.
    Queues().Tick();
    Skip(2);
    EXPECT_EQ(AllSent("queue.finish").size(), 1u);
    EXPECT_EQ(Finishes(queue), std::vector{false});
    EXPECT_EQ(queue->State.CurState(), EnumQueueState::Idle);
}

TEST_F(QueuesTest, AFinishThatIsRefusedIsAskedForOnceMore) {
    Server->Answer("queue.finish", {.errorCode = "server_queue_not_done"});  // its clock is behind
    const Ref<QueueInfo> queue = Start(2);
    // Two seconds of work and five until the second ask make seven, so ten are enough.
    WaitUntil([&] { return Finishes(queue) == std::vector{false}; }, 10);
    // More refusals than the client may use up: it has to give up after its second ask, though the
    // 20 seconds below leave time for more.
    Server->Answer("queue.finish", {.times = 5, .errorCode = "server_queue_not_done"});
    Start(2);
    Run(20);
    // Two for the first job, refused and then granted, and two for the second, both refused.
    EXPECT_EQ(AllSent("queue.finish").size(), 4u);
}

TEST_F(QueuesTest, WhatAJobHasMadeComesThoughTheServersClockIsBehind) {
    for (const Work& work : works) {
        SCOPED_TRACE(work.askedForBy);
        Server->Answer(work.askedForBy, {.errorCode = "server_queue_not_done"});
        const int32_t before = work.count();
        work.order();
        Skip(4000);
        CollectAll();
        WaitUntil([&] { return work.count() > before; });
        // The first refusal must stay hidden from the player.
        EXPECT_FALSE(Sees("isn't finished"));
    }
}

TEST_F(QueuesTest, WhatAJobHasMadeComesThoughItsOrderIsAnsweredAfterItsEnd) {
    for (const Work& work : works) {
        SCOPED_TRACE(work.orderedBy);
        // The order's answer comes 3,900 seconds late and the job is over by then, so the client
        // learns of the job and of its end at once.
        Server->Answer(work.orderedBy, {.delay = 3900});
        const int32_t before = work.count();
        work.order();
        Skip(4000);
        CollectAll();
        WaitUntil([&] { return work.count() > before; });
    }
}

TEST_F(QueuesTest, TroopsThatAreRefusedAgainWaitToBeCollected) {
    const auto refuseTwice = [&] {
        // One refusal for the first ask and one for the repeat five seconds later. Only after both
        // do the troops go back to waiting.
        for (int ask = 0; ask < 2; ++ask) Server->Answer("army.complete", {.errorCode = "E000000"});
    };
    refuseTwice();
    const int32_t before = Troops<107003>();
    OwnTroops().InstantTrain("107003", 10, /*sendMax=*/true, /*shownPrice=*/1000, nullptr);
    WaitUntil([] { return Queues().IsQueueInCollectState(EnumQueueType::SOLDIER); });
    refuseTwice();
    CollectAll();
    // Collecting takes the queue out of this state at once, before any answer, so the wait below
    // can only be met by the second refusal.
    EXPECT_FALSE(Queues().IsQueueInCollectState(EnumQueueType::SOLDIER));
    WaitUntil([] { return Queues().IsQueueInCollectState(EnumQueueType::SOLDIER); });
    CollectAll();
    // Exactly ten more: four refused asks must not have added any.
    WaitUntil([&] { return Troops<107003>() == before + 10; });
}

TEST_F(QueuesTest, TroopsAreAskedForOnceThoughTheLineIsLostAfterARefusal) {
    const int32_t before = Troops<107003>();
    OwnTroops().TryTrain("107003", 10, 0);
    Skip(500);
    Server->Answer("army.complete", {.errorCode = "server_queue_not_done"});
    CollectAll();
    // Long enough for the refusal to arrive, but short of the five seconds after which the client
    // asks again.
    Run(1);
    Server->Drop("unknown");
    WaitUntil([&] { return Troops<107003>() == before + 10; });
    // Outlasts those five seconds, so a repeat left over from before the loss would show up as a
    // third request.
    Run(6);
    EXPECT_EQ(AllSent("army.complete").size(), 2u);
}

TEST_F(QueuesTest, WhatWasRefusedIsNotAskedForOnTheServerToWhichHeMoves) {
    Server->Answer("queue.finish", {.errorCode = "server_queue_not_done"});
    Start(2);
    WaitUntil([this] { return bool(Sent("queue.finish")); });
    // The refusal has come in and the repeat is still pending when he moves.
    Run(0.5);
    LoginSystem::Relogin(ShowLoadingView | QuickCrossingServer, EnumLoginJumpTarget::Home, "moved");
    WaitUntil([] { return !IsHome(); });
    ComeHome();
    Run(6);
    EXPECT_EQ(AllSent("queue.finish").size(), 1u);
}

TEST_F(QueuesTest, AFinishCountsHoweverLateItIsAnswered) {
    Server->Answer("queue.finish", {.delay = 20});
    const Ref<QueueInfo> queue = Start(2);
    // The job ends after 2 seconds and its answer takes 20, so 25 cover both. No second request
    // may go out while the first is unanswered.
    Run(25);
    EXPECT_EQ(AllSent("queue.finish").size(), 1u);
    EXPECT_EQ(Finishes(queue), std::vector{false});
    EXPECT_EQ(queue->State.CurState(), EnumQueueState::Idle);
}

TEST_F(QueuesTest, AJobThatEndsWithoutALineIsFinishedOnceItIsBack) {
    const Ref<QueueInfo> queue = Start(2);
    Server->Reach = DevReach::Refused;
    Server->Drop("unknown");
    Run(3);
    // The two seconds are over, but without an answer to its finish the job still counts as
    // running.
    EXPECT_TRUE(queue->IsRunning());
    Server->Reach = DevReach::Open;
    WaitUntil([&] { return !Finishes(queue).empty(); }, 10);
    EXPECT_FALSE(queue->IsRunning());
}

TEST_F(QueuesTest, AnIdleQueueMayKeepTheEndOfItsLastJob) {
    const Ref<QueueInfo> queue = Start(2);
    WaitUntil([&] { return !Finishes(queue).empty(); });
    Server->On("login", [&](DevPlayer& player, const DevValue&) {
        // An end time five seconds ago on a queue without a job. Taken for a job that has just
        // ended, it would cause a second finish.
        player.QueueByUuid(queue->Uuid)["updateTime"] = player.Now() - 5000;
    });
    Server->Drop("unknown");
    Run(5);
    EXPECT_EQ(AllSent("queue.finish").size(), 1u);
}

TEST_F(QueuesTest, ItemsShortenItAndGoldEndsIt) {
    const Ref<QueueInfo> queue = Start(4 * 3600);
    Player().QueueByUuid(queue->Uuid)["isHelped"] = 1;
    Player().PushQueue(Player().QueueByUuid(queue->Uuid));
    WaitUntil([&] { return queue->IsHelped == 1; });
    Queues().SpeedUpWithItem(queue->Uuid, Bag().GetItemUUID(200203), 2);
    WaitUntil([] { return Bag().GetItemCount(200203) == 2; });
    // Two items have taken two of the four hours, while the duration keeps the full length.
    EXPECT_NEAR(queue->LeftTimeSeconds.Value(), 2 * 3600, 5);
    EXPECT_EQ(queue->Duration, 4 * 3600);

    // Two hours are far more than the free minutes, so the server refuses and the job goes on.
    Queues().SpeedUpFree(queue->Uuid);
    WaitUntil([] { return bool(Sees("isn't finished")); });
    Queues().SpeedUp(queue->Uuid, 400);
    WaitUntil([&] { return !queue->IsRunning(); });
    EXPECT_EQ(Finishes(queue), std::vector{true});
    EXPECT_EQ(queue->IsHelped, 0) << "he may ask for help with the next job";
    // The speed-up's own reply ends the job, so no separate finish may be sent.
    EXPECT_FALSE(Sent("queue.finish"));
    EXPECT_EQ(Gold(), 4'600);
}

TEST_F(QueuesTest, AJobThatEndsWhileASpeedUpIsAnsweredIsFinished) {
    const Ref<QueueInfo> queue = Start(3602);
    // The item cuts the 3,602 seconds to about two, and its answer takes four: the job is over
    // before the client hears of the new end.
    Server->Answer("queue.ccd", {.delay = 4});
    Queues().SpeedUpWithItem(queue->Uuid, Bag().GetItemUUID(200203), 1);  // leaves less than two seconds
    WaitUntil([&] { return !Finishes(queue).empty(); });
    // It ran out by itself, so it doesn't count as finished by the speed-up.
    EXPECT_EQ(Finishes(queue), std::vector{false});
    EXPECT_FALSE(DevPlayer::IsBusy(Player().Queue(EnumQueueType::AFFAIRS)));

    Start(600);
    Queues().OnAdSpeedUp(Player().QueueByUuid(queue->Uuid).With({{"updateTime", 0}, {"finished", false}}).ToObject());
    EXPECT_EQ(Finishes(queue), (std::vector{false, true})) << "a time of 0 is an end, whatever else the reply says";
}

TEST_F(QueuesTest, HelpThatEndsAJobFinishesItAndACancelIsRemembered) {
    Ref<QueueInfo> queue = Start(1);
    Queues().OnResponseQueueHelpUpdate(
        DevValue{{"queueId", queue->Uuid}, {"updateTime", Player().Now() - 5000}}.ToObject());
    // Half a second leaves no room for a repeat after five, so the first finish has to do.
    WaitUntil([&] { return !Finishes(queue).empty(); }, 0.5);

    queue = Start(600);
    constexpr int32_t spent = 200203;
    // Written to the server's record only. The client learns of the two items when the cancel
    // gives them back.
    Player().QueueByUuid(queue->Uuid)["paidItems"] = AsRecords({DevReward::Goods(spent, 2)});
    const int64_t had = Bag().GetItemCount(spent);
    Queues().CancelQueue(queue->Uuid);
    WaitUntil([&] { return Queues().IsQueueCancel(queue->Uuid); });
    EXPECT_FALSE(queue->IsRunning());
    EXPECT_EQ(Bag().GetItemCount(spent), had + 2) << "what it has cost in items comes back";
}

TEST_F(QueuesTest, ABuilderIsWaitedOutAlsoWhileThePlayerIsAway) {
    const int32_t level = Farm()->Level;
    Skip(static_cast<double>(UpgradeFarm()->Duration) + 120);
    WaitUntil([&] { return Farm()->Level == level + 1; }, 5);
    Run(3);
    EXPECT_EQ(AllSent("queue.finish").size(), 1u);

    // Only the server's record is changed, so the client finds out at login that the upgrade is
    // over.
    Player().QueueByUuid(UpgradeFarm()->Uuid)["updateTime"] = Player().Now() - 1000;
    Relogin();
    // Checked without a wait: the level must be there when the login is done.
    EXPECT_EQ(Farm()->Level, level + 2);
    EXPECT_FALSE(DevPlayer::IsBusy(Player().Queue(EnumQueueType::BUILDING)));
}

TEST_F(QueuesTest, ABusyBuilderLeadsToHisSpeedUpsAndHisLastMinutesAreFree) {
    const int32_t level = Farm()->Level;
    const Ref<QueueInfo> queue = UpgradeFarm();
    const auto busy = Make<UpgradeConditionQueue>(queue, [](EnumBuildingType) { return false; });
    const auto row = Make<UpgradeConditionQueueAdapter>(busy);
    EXPECT_TRUE(busy->ShouldShowInUIItem());
    row->GetOperationCallback()();
    Run(0.5);
    Look("building-speed-up");
    // Leaves a minute, which lies within the free time, so the button offers it for nothing.
    Skip(static_cast<double>(queue->LeftTimeSeconds.Value()) - 60);
    Press("Free");
    EXPECT_EQ(Sent("queue.ccd").GetInt("isGold"), 0);
    EXPECT_EQ(Farm()->Level, level + 1);
    EXPECT_EQ(Gold(), 5'000);
    EXPECT_TRUE(busy->IsConditionOk);
    EXPECT_FALSE(SeesNode("LbTimeBar"));
}

TEST_F(QueuesTest, TroopsWaitToBeCollected) {
    const Ref<QueueInfo> queue = Start(60, EnumQueueType::BOW_SOLDIER);
    Skip(61);
    WaitUntil([] { return Queues().IsQueueInCollectState(EnumQueueType::BOW_SOLDIER); }, 3);
    // A job that waits to be collected can't be cancelled any more, so no request may go out.
    Queues().CancelQueue(queue->Uuid);  // it ended while he was asked
    Run(1);
    EXPECT_FALSE(Sent("queue.cancel"));
    Relogin();
    EXPECT_TRUE(Queues().IsQueueInCollectState(EnumQueueType::BOW_SOLDIER));
}

TEST_F(QueuesTest, TheSecondBuilderTakesThePlaceholdersPlaceForTwoDays) {
    const Ref<QueueInfo> second = Queues().GetQueue("temp_BUILDING_2");
    EXPECT_EQ(second->State.CurState(), EnumQueueState::Invalid);
    Systems().Item()->GetItemUseHandlerAgent().OnReadyUseItem(Bag().EnsureGetItemById(200101), "");
    Press("OK");
    EXPECT_EQ(second->State.CurState(), EnumQueueState::Idle);
    EXPECT_EQ(Queues().GetValidQueueListByType(EnumQueueType::BUILDING).back(), second);
    // The same QueueInfo now goes by the server's uuid, so the old key must find nothing, or the
    // slot would be listed twice.
    EXPECT_FALSE(Queues().GetQueue("temp_BUILDING_2"));
    // Five seconds past the two days: 2 * 86,400 + 5 = 172,805.
    Skip(2 * 86400 + 5);
    WaitUntil([&] { return second->State.CurState() == EnumQueueState::Invalid; }, 3);
}

}  // namespace
