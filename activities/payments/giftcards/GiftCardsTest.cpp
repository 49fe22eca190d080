/*
 * Plays the gift card event against the development server, from choosing a target to finding the
 * gain after a new login. Some tests press the buttons of the page, others send the purchase
 * directly or hand HandlePurchase a reply made by hand, to reach cases that the page can't easily
 * produce. The tests change the server's player data through Player() and compare it with what the
 * client's models show. Since the client has its own copy, a change on the server counts there
 * only after a relogin or a message.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "activities/payments/giftcards/ActivityChristmasGiftCardActivity.h"
#include "airforce/core/AirforceSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/queues/QueueModel.h"
#include "devserver/PlayTest.h"
#include "effects/GameEffectGeneralProvider.h"
#include "heroes/core/HeroListMgr.h"
#include "net/NetSystem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"

namespace {

using namespace ChristmasGiftCard;

// Sets up one player for all tests: a robot just below its highest level, a piece of equipment
// near its cap, and enough points to pay with vouchers.
class GiftCardsTest : public PlayTest {
protected:
    void BeforeLogin() override {
        Server->Activities = {57158};
        Player().Kept["robots"]["own"]["10100"] = {{"level", 4}};  // one below its highest
        // Chosen so that the equipment card of 10 leads past the cap of 20; the table test relies
        // on this.
        Player()["airForceEquips"].Get("uuid", "equip-3")["s_level"] = 15;
        Player().Give({{EnumRewardType::R_PrerechargePoints, 1'000'000}});
    }
    static ActivityChristmasGiftCardActivity& Cards() { return *GetActivity<ActivityChristmasGiftCardActivity>(); }
    void OpenPage() {
        OpenEvent();
        // The cards come with a reply from the server, and CardOf needs them to be there.
        WaitUntil([] { return !Cards().Models.empty(); });
        Run(1);
    }
    // Returns the first card of the kind and dereferences the result unchecked, so the page must
    // have been opened and the event must sell such a card.
    static Ref<ActivityChristmasGiftCardModel> CardOf(ChristmasGiftCardEnum type) {
        return *std::ranges::find(Cards().Models, type, &ActivityChristmasGiftCardModel::Type);
    }
    // A card for a building is delivered after its pack has left the catalogue; `news` is what the server then tells of
    // it.
    static void Raise(const BuildingModel& building, const DevValue& news) {
        // Builds the server's message without a purchase. The pack passed on is blank, so card and
        // building are named in the gift alone.
        const Ref<ActivityChristmasGiftCardModel> card = CardOf(ChristmasGiftCardEnum::Build);
        DevValue gift{{"id", card->Id}, {"uuid", building.UUID}};
        gift.Merge(news);
        Cards().HandlePurchase(*Make<GoldExchangeItem>(), DevValue{{"giftCard", gift}}.ToObject());
    }
    static Ref<HeroCardInfo> Hero() { return OwnHeroes().GetHeroByUUID("hero-3"); }
    static Ref<AirplaneInfo> Plane() { return Systems().Airforce()->AirplaneCtl().GetAirplaneInfo(1); }
};

TEST_F(GiftCardsTest, HeChoosesAHeroAndSeesHimRise) {
    OpenPage();
    Look("gift-cards");
    ScrollTo("Hero's Lessons");
    // Pressed before a hero is chosen, so the check has to refuse with a toast instead of starting
    // a payment.
    Press("$4.99", "Hero's Lessons");
    EXPECT_TRUE(Sees("Choose a hero first"));
    Run(3);
    Tap("mNodeContent", "Hero's Lessons");
    Look("gift-card-heroes");
    Tap("itempresenter", "24");
    Tap("itempresenter", "20");  // in place of the other
    Press("OK");
    Run(1);
    Look("gift-card-chosen");
    // The tile was found by its text, so this confirms that hero-3 is still at 20 before the
    // purchase. The card then adds 5, which gives 25.
    ASSERT_EQ(Hero()->Level(), 20);
    Press("$4.99", "Hero's Lessons");
    Press("Use vouchers");
    WaitUntil([] { return Hero()->Level() == 25; });
    Look("gift-card-turns", {"squashes"});
    WaitUntil([] { return SeesNode("heropromotionview"); });
    Run(3);
    Look("gift-card-risen");
    // Loads everything anew from the server, which shows that the level is stored and not merely
    // displayed.
    Relogin();
    EXPECT_EQ(Hero()->Level(), 25);
}

// Whatever he has paid for stands at once, also with the page closed, and after a relogin.
TEST_F(GiftCardsTest, EachCardBringsWhatItPromises) {
    // One purchase: `value` reads the property that the card should raise by at least `gain`. An
    // empty `target` means that the card brings its own or needs none.
    struct Case {
        ChristmasGiftCardEnum type;
        const char* target;
        std::function<int64_t()> value;
        int64_t gain;
    };
    const auto building = [] { return City().GetMaxLvOfBuildByType(EnumBuildingType::BARRACK1); };
    const auto pieceInfo = [] { return Systems().Airforce()->EquipCtr.GetInfoForCurAirplaneEquipsDict("equip-3"); };
    const auto piece = [=] { return pieceInfo()->StrengthenLevel.Value(); };
    // Makes a reader for one status. False and true become 0 and 1, so an activated buff counts as
    // a gain of 1.
    const auto status = [](int32_t id) { return [id] { return GameEffects().IsActivedStatus(id); }; };
    const auto robot = [] { return CrazyRobot::GetRobot("10100"); };
    using enum ChristmasGiftCardEnum;
    // The order matters. The robot starts at level 4, and its weapon card needs the highest level,
    // 5, so RobotLevel has to be bought before RobotWeapon.
    const Case cases[] = {
        {Build, "", building, 1},
        {Res, "", &Wood, 500000},
        {Solider, "", status(502859), 1},
        {Battle, "", status(502858), 1},
        {HeroStar, "hero-3", [] { return Hero()->Star(); }, 1},
        {HeroRank, "hero-3", [] { return Hero()->RankLevel(); }, 1},
        {AirplaneLevel, "1", [] { return Plane()->SyncInfo.Level.Value(); }, 5},
        {AirplaneStar, "1", [] { return Plane()->SyncInfo.Star.Value(); }, 1},
        {Equip, "equip-3", piece, 10},
        {DesignatedAirplaneLevel, "", [] { return Plane()->SyncInfo.Level.Value(); }, 5},
        {RobotLevel, "", [=] { return robot()->L; }, 1},
        {RobotReform, "", [=] { return robot()->Rs.size(); }, 1},
        {RobotWeapon, "", [=] { return robot()->Wl; }, 1},
    };
    OpenPage();
    CloseWindows();
    std::vector<int64_t> reached;
    for (const Case& each : cases) {
        SCOPED_TRACE(static_cast<int32_t>(each.type));
        const int64_t before = each.value();
        const auto card = CardOf(each.type);
        // Stands in for the choice on the page, which is closed here.
        if (*each.target) card->Uuid = each.target;
        // The payment starts only in the callback, once the command with the card's target has
        // been dealt with.
        Cards().SendCardBuyCommand(*card, [id = card->ExchangeId] {
            IAPShopHandler::PaymentRequest(Systems().IAP()->DataProvider.GetGoldExchangeItem(id));
        });
        Press("Use vouchers");
        WaitUntil([&] { return each.value() >= before + each.gain; });
        // Stores the promised value, not the one seen, as the later comparison asks for a minimum.
        reached.push_back(before + each.gain);
        Run(1);
        CloseWindows();
    }
    Relogin();
    // Later cards may raise the same value again: two of them add 5 levels to one plane, so from
    // level 10 the first entry expects 15 while the plane stands at 20. Hence GE and not EQ.
    for (size_t i = 0; i < reached.size(); ++i) EXPECT_GE(cases[i].value(), reached[i]) << i;
    // 15 + 10 = 25 lies above the old cap of 20, so the piece must have been refined once to take
    // all the levels.
    EXPECT_EQ(pieceInfo()->RefineLevel.Value(), 1) << "its cap was level 20";
}

// Live servers may tell only of what it brings.
TEST_F(GiftCardsTest, ACardThatIsDeliveredBeforeItsPageOpensIsFoundInTheListThatComesWithIt) {
    // The page is never opened in this test, so the client has no list of cards. The gift names
    // its card and the amounts, but not the resource.
    const auto deliver = [](const DevValue& more) {
        const DevValue gift{{"id", "2"}, {"type", 2}, {"gcResource", {{"add_num", 5}, {"all_num", int64_t{777}}}}};
        const auto pack = Make<GoldExchangeItem>();
        pack->Type = EnumIapType::ChristmasGiftCard;
        Cards().HandlePurchase(*pack, DevValue{{"giftCard", gift.With(more)}}.ToObject());
    };
    const int64_t wood = Wood();
    deliver(DevValue::Object());
    EXPECT_EQ(Wood(), wood) << "nobody knows which resource it is";
    const DevValue card{{"id", "2"}, {"type", 2}, {"para1", "3"}, {"para2", "5"}};
    // This time the message carries the list as well, and the card in it says which resource is
    // meant.
    deliver({{"info", {{"cards", DevValue::List({card})}}}});
    EXPECT_EQ(Wood(), wood);
    // The amount equals all_num, the new total, rather than the old stock plus the 5 of add_num.
    EXPECT_EQ(Food(), 777);
}

TEST_F(GiftCardsTest, AWeaponIsSoldOnlyForARobotOfTheHighestLevel) {
    OpenPage();
    const auto card = CardOf(ChristmasGiftCardEnum::RobotWeapon);
    std::string refusal;
    const auto ask = [&] {
        // Without this the second call would still show the code of the first.
        refusal.clear();
        // Sends the command past the client's own checks, so that the answer is the server's rule.
        Command("christmas.gift.card.buy")
            .PutUtfString("gift_id", card->Id)
            .PutUtfString("id", "")
            .OnError([&](const std::string& code) { refusal = code; })
            .Send();
        Run(1);
    };
    ask();
    EXPECT_EQ(refusal, "E100020");
    // Raises the robot in the server's data alone, which is enough because the server decides
    // here.
    Player().Kept["robots"]["own"]["10100"]["level"] = 5;
    ask();
    EXPECT_EQ(refusal, "");
}

TEST_F(GiftCardsTest, ABuildingThatIsBeingRaisedReachesTheLevelThatItsCardNames) {
    OpenPage();
    const Ref<BuildingModel> farm = City().GetBuildModelByPos(50);
    const int32_t level = farm->Level;
    Systems().Building()->BuildController().TryUpgrade(farm->UUID, BuildCommandType::NORMAL, 0);
    // The work has to be under way, with its queue known to the client, before the card can end
    // it.
    WaitUntil([&] { return !farm->QueueUUid.empty(); });
    DevValue queue = Player().QueueByUuid(farm->QueueUUid).With({{"finished", true}, {"updateTime", Player().Now()}});
    // Two levels up instead of one, so that the result can't be mistaken for the plain end of the
    // upgrade.
    queue["itemObj"]["level"] = level + 2;

    Raise(*farm, {{"buildSpeedQueue", queue}});
    EXPECT_EQ(farm->Level, level + 2);
    // The building must also let go of its queue, or it would still count as busy.
    EXPECT_TRUE(farm->QueueUUid.empty());
}

TEST_F(GiftCardsTest, ABarracksThatIsRaisedGoesOnTraining) {
    Player().StartQueue(Player().Queue(EnumQueueType::SOLDIER), 3600, {{"itemId", "107000"}, {"num", 20}});
    // The queue was started on the server only; the client learns of it with the new login.
    Relogin();
    OpenPage();
    const Ref<BuildingModel> barracks = City().GetBuildModelByPos(21);
    const int32_t level = barracks->Level;
    // Without a running queue the last check would prove nothing.
    ASSERT_TRUE(barracks->IsQueueRunning());
    const DevValue raised = Player()["building"].Get("pos", 21).With({{"level", level + 1}});
    Raise(*barracks, {{"buildUpgrade", raised}});
    EXPECT_EQ(barracks->Level, level + 1);
    EXPECT_TRUE(barracks->IsQueueRunning());
}

TEST_F(GiftCardsTest, ABarracksThatIsRaisedWhileItIsPackedStillGoesIntoStorage) {
    OpenPage();
    const BuildingDataProvider& city = City();
    const Ref<BuildingModel> barracks = city.GetBuildModelByPos(21);
    const int32_t level = barracks->Level;
    Systems().Building()->BuildController().Pack(*barracks);
    // The card has to arrive in the middle of the packing, so wait until the client shows that
    // state.
    WaitUntil([&] { return barracks->OperationType == EnumServerOpType::PACKING; });
    const DevValue raised = Player()["building"].Get("pos", 21).With({{"level", level + 1}});
    Raise(*barracks, {{"buildUpgrade", raised}});
    EXPECT_EQ(barracks->Level, level + 1);
    Skip(30);
    // The new building data must not wipe out the packing: after the time has passed, the barracks
    // is found in storage.
    WaitUntil([&] { return city.PackedBuildingModels.Has(barracks->UUID); });
}

TEST_F(GiftCardsTest, TheChosenHeroRisesThoughTheLineIsLostBeforeTheDelivery) {
    // Cuts the connection once the server has booked the purchase, so the client doesn't hear of
    // the delivery.
    Server->On("bought", [](DevPlayer&, const DevValue&) { Systems().Net()->SFS().disconnect("test"); });
    OpenPage();
    ScrollTo("Hero's Lessons");
    Tap("mNodeContent", "Hero's Lessons");
    Tap("itempresenter", "20");
    Press("OK");
    Run(1);
    Press("$4.99", "Hero's Lessons");
    Press("Use vouchers");
    // Proves that the loss took place; otherwise the 25 after the relogin could have come by the
    // ordinary way.
    EXPECT_EQ(Hero()->Level(), 20);
    Relogin();
    EXPECT_EQ(Hero()->Level(), 25);
}

}  // namespace
