/*
 * Plays the shop through its windows against a simulated server and checks what the player ends up
 * with. A test writes the server's state through Player(), calls Relogin or sends a push so that
 * the client reads it, presses what it finds on the screen, then compares balances, sent commands
 * and visible texts. Many tests log in again at the end, which shows that the server booked the
 * same result as the client displayed. The later ones mostly leave the windows aside and feed
 * pushes or JSON straight into the purchase handlers and data providers.
 */
#include "activities/common/stores/PackButton.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "city/buildings/BuildingSystem.h"
#include "city/troops/TroopsSystem.h"
#include "devserver/DevMood.h"
#include "devserver/PlayTest.h"
#include "devserver/features/progression/ShopHandlers.h"
#include "engine/ui/PressMemory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/legal/JpLawViews.h"
#include "net/Command.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPDiscountDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/MonthCardDataProvider.h"
#include "progression/purchases/TrainGiftDataProvider.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "progression/purchases/views/PaymentChooseView.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"

namespace {

// The shortcuts look their object up at each call instead of keeping a reference, so a test can go
// on using them after Relogin.
class ShopTest : public PlayTest {
protected:
    static IAPSystem& Shop() { return *Systems().IAP(); }
    static IAPDataProvider& Catalogue() { return Shop().DataProvider; }
    static int64_t Points() { return Me().ToyPoints.Value(); }
    static bool IsOffered(const std::string& pack, const IapList& packs) {
        return std::ranges::any_of(packs, [&](const auto& each) { return each->Id == pack; });
    }
    static SFSObject Parsed(const char* json) { return SFSObject::FromJson(json); }
    // This is the server's record of a pack, not the client's item from Catalogue(). A change here
    // reaches the client with the next Relogin or push.
    DevValue& Pack(const char* id) { return Player()["exchange"].Get("id", id); }
};

// Follows one purchase from the lack of gold to the next login. Asking for gold + 1 is the
// smallest amount he can't afford, so the check returns false and offers the way to the shop.
TEST_F(ShopTest, WhoLacksGoldBuysSome) {
    const int64_t gold = Gold(), points = Points();
    EXPECT_FALSE(Shop().ChecGoldAndShowGoToPay(gold + 1));
    SFSCommand::HanlePopDuplicateMsg("E100001");  // a request was refused, too
    Press("Get gold");
    EXPECT_FALSE(Sees("Not enough gold"));
    EXPECT_TRUE(Sees("Only the first time you buy it"));
    Look("shop-gold");
    const Sight::Aim price = Sight().AimAtWords("$4.99");
    // The point was found before the first tap, so the second lands on the same place even if
    // something has opened over it. Neither tap may send an order.
    for (int press = 0; press < 2; ++press) TapAt(*price.point);
    Run(1);
    EXPECT_TRUE(AllSent("pay.action").empty()) << "he is asked before he pays";
    Look("shop-asks");
    Press("Use vouchers");
    EXPECT_EQ(Sent("pay.action").GetUtfString("exchangeId"), "gold_first");
    WaitUntil([=] { return Gold() == gold + 1000; });
    EXPECT_LT(Points(), points);
    // The balance is taken after the delivery and compared again after the login below. A
    // difference would mean that client and server booked different prices.
    const int64_t left = Points();
    Run(3);
    Look("shop-gold-got");
    CloseWindows();

    Relogin();
    EXPECT_EQ(Gold(), gold + 1000);
    EXPECT_EQ(Points(), left);
    Shop().ShowIAPShopViewOfGoldRecharge();
    WaitUntil([] { return Sees("$4.99"); });
    // The first purchase has used up the offer for new buyers, so the same $4.99 now stands there
    // without that note.
    EXPECT_FALSE(Sees("Only the first time you buy it"));
    CloseWindows();

    UIManager::CreateActionBarView<JapanGoldView>();
    // Bought and given gold are counted apart: the 1000 just bought are paid gold, and what he had
    // at the start is still free gold.
    WaitUntil([] { return Sees("Paid gold: 1000"); });
    EXPECT_TRUE(Sees(Format("Free gold: {0}", gold)));
}

// The pack holds 4 speed-ups and 800 gold. It has to leave the catalogue right after the delivery,
// and must not come back when the login reads the catalogue anew.
TEST_F(ShopTest, ARecommendedPackIsBoughtOnce) {
    constexpr int32_t hourSpeedUp = 200230;
    const int64_t owned = Owned(hourSpeedUp), gold = Gold();
    Shop().ShowIAPShopViewOfRecommendGift();
    Look("shop-recommended");
    ScrollTo("War Chest");  // below it
    Press("Contents");
    Look("shop-contents");
    Press("$4.99");
    Press("Use vouchers");
    WaitUntil([=] { return Owned(hourSpeedUp) == owned + 4; });
    Run(1);
    Look("shop-bought");
    EXPECT_EQ(Gold(), gold + 800);
    PressBack();
    EXPECT_FALSE(Sees("Growing Town"));
    EXPECT_FALSE(Catalogue().HasGoldExchangeItem("pack_growth"));
    Relogin();
    EXPECT_EQ(Owned(hourSpeedUp), owned + 4);
    EXPECT_FALSE(Catalogue().HasGoldExchangeItem("pack_growth"));
}

// Reaches the empty page in two ways: by a search that matches no pack, and by removing the
// recommended packs one after the other.
TEST_F(ShopTest, APageWithoutPacksSaysSo) {
    const auto saysSo = [] { return Sees("There are no packs here at the moment."); };
    Shop().ShowPackageListView(std::string("no robot"));
    WaitUntil(saysSo);
    CloseWindows();
    // The list is fetched again after each removal, and the loop ends when it comes back empty.
    // The id is copied so that the argument doesn't refer into the very item that is being
    // removed.
    for (IapList packs; !(packs = Catalogue().GeneralRecommandIapList()).empty();)
        Catalogue().Remove(std::string(packs[0]->Id));
    Shop().ShowIAPShopViewOfRecommendGift();
    WaitUntil(saysSo);
}

TEST_F(ShopTest, WhoLacksPointsIsToldSo) {
    // A $4.99 pack costs 500 vouchers, as the discount test below shows. So 100 covers the case of
    // having some but too few, and 0 that of having none; in both the order must stay unsent.
    for (const int32_t points : {100, 0}) {
        Player()["user"]["points"] = points;
        Relogin();
        Shop().ShowIAPShopViewOfGoldRecharge();
        Press("$4.99");
        EXPECT_TRUE(Sees(Lang::GetString(Lang::TooFewVouchers)));
        EXPECT_TRUE(AllSent("pay.action").empty());
        CloseWindows();
    }
}

// The first round answers after 16 seconds, and twice; the second doesn't answer at all. Either
// way he gets 90 gold once and pays once.
TEST_F(ShopTest, ALateDoubledOrLostAnswerDeliversOnce) {
    constexpr double untilGivenUp = 16;
    for (const DevAnswer& answer : {DevAnswer{.delay = untilGivenUp, .times = 2}, DevAnswer{.times = 0}}) {
        Server->Answer("pay.action", answer);
        const int64_t gold = Gold();
        Shop().ShowIAPShopViewOfGoldRecharge();
        Press("$0.99");
        TapAt(*Sight().AimAtWords("Use vouchers").point);
        EXPECT_TRUE(UIManager::IsWaitingInterfaceVisible()) << "or he would pay twice";
        // In the second round no answer will come, so the gold has to arrive without one. In the
        // first it is here before the late answers are.
        WaitUntil([=] { return Gold() == gold + 90; });
        EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
        const int64_t points = Points();
        // Runs 18 seconds, past the 16 of the delay, so that both late answers have come in before
        // the balances are compared.
        Run(untilGivenUp + 2);
        CloseWindows();
        Relogin();
        EXPECT_EQ(Gold(), gold + 90);
        EXPECT_EQ(Points(), points);
    }
    // One order for each of the two rounds: the client didn't send again when the answer stayed
    // away.
    EXPECT_EQ(AllSent("pay.action").size(), 2u);
}

// The waiting cover belongs to the request that raised it. A pack delivered by a push in the
// meantime must not take it away, or he could press on while his own request is still open.
TEST_F(ShopTest, APackFromElsewhereLeavesWhatHeWaitsForCovered) {
    Server->Answer("exchange.info", {.delay = 3});
    Command("exchange.info").Waiting().Send();
    Player().Push("push.pay", {{"buy_gold_pack", true}, {"status", 0}, {"itemId", "pack_war"}, {"gold", Gold() + 7}});
    // The lambda reads the balance once, when it is made. This relies on Push not having changed
    // it yet: with 50 gold the push brings a total of 57, and the wait ends at 50 + 7.
    WaitUntil([gold = Gold()] { return Gold() == gold + 7; });
    EXPECT_TRUE(UIManager::IsWaitingInterfaceVisible());
    // 3.5 seconds is just beyond the 3 of the delayed answer, which is what lifts the cover.
    Run(3.5);
    EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
}

// Claims two free packs, then checks what is left for him, what a locked pack says, and what the
// next day brings back. The steps build on each other: the later counts include the earlier
// claims.
TEST_F(ShopTest, FreePacksAreClaimed) {
    constexpr int32_t fiveMinutes = 200201, eightHours = 200203;
    const int64_t minutes = Owned(fiveMinutes), hours = Owned(eightHours);
    // The required level is set to just what he has, so this pack is open to him while the next
    // one is still locked.
    Player()["free_exchange"].Get("id", "free_level_1")["level"] = BaseLevel();
    Relogin();
    Shop().ShowIAPShopViewOfRecommendGift();
    EXPECT_TRUE(SeesNode("NodeTips"));
    // The four seconds leave time to scroll and to claim a second pack while the first claim is
    // unanswered. Both must be delivered, although the list has moved in between.
    Server->Answer("general.free.exchange.reward", {.delay = 4});
    TapAt(*Sight().AimAtNode("mBuyButton", "Daily Gift").point);
    Look("shop-claiming");
    Drag(Part(0.5f, 0.3f), Part(0, 0.25f));  // before the answer
    TapAt(*Sight().AimAtNode("mBuyButton", "Left: 3/3").point);
    WaitUntil([=] { return Owned(fiveMinutes) == minutes + 5 && Owned(eightHours) == hours + 1; });
    CloseWindows();
    Shop().ShowIAPShopViewOfRecommendGift();
    EXPECT_FALSE(Sees("Daily Gift"));
    // The next one is for higher levels.
    EXPECT_FALSE(SeesNode("TabTips/NodeTips"));
    EXPECT_FALSE(Catalogue().HasFreeNewIapLimitGift()) << "he has no store where it could be found";
    Press("Free", "Champion's Gift");
    EXPECT_TRUE(Sees("Your Command Centre must reach level 30 first."));
    // The press on the locked pack showed a hint and sent nothing: the single request is that of
    // the earlier claim.
    EXPECT_EQ(AllSent("free.exchange.reward").size(), 1u);
    EXPECT_EQ(Owned(eightHours), hours + 1);
    Player()["free_exchange"].Get("id", "free_level_1")["rewarded"] = 0;
    // The push carries the whole list of free packs, with the claim taken back. The open page has
    // to follow it without being opened again.
    Player().Push("free.exchange.push", {{"free_exchange", Player()["free_exchange"]}});
    Run(1);
    EXPECT_TRUE(Sees("Veteran's Gift")) << "he can claim it again";
    CloseWindows();
    // The hint of the earlier press has to fade first, or the check below would find the old one
    // and prove nothing.
    WaitUntil([] { return !Sees("must reach level 30"); });
    GoldExchangeMoreListView::Open()->ShowIAPListView(Catalogue().GetGoldExchangeItem("free_level_2"), false);
    Tap("m_costBtn");
    EXPECT_TRUE(Sees("must reach level 30")) << "its contents say so, too";

    CloseWindows();
    // Moves a full day on, so the daily pack is due again whatever time of day the test began.
    Skip(24 * 3600);
    Run(1);
    Shop().ShowIAPShopViewOfRecommendGift();
    EXPECT_TRUE(Sees("Daily Gift")) << "it comes once a day";

    CloseWindows();
    constexpr int32_t itsOtherItem = 200600;
    Shop().ShowPackageListView(EnumIAPItemType::TriggerIapType10, std::vector{itsOtherItem});
    // The search by one of the pack's items finds it with two claims left. The claim below
    // delivers the second eight-hour item and brings the count to 1/3.
    WaitUntil([] { return Sees("Left: 2/3"); });
    Press("Free", "Veteran's Gift");
    WaitUntil([=] { return Owned(eightHours) == hours + 2; });
    PressBack();
    EXPECT_TRUE(Sees("Left: 1/3"));
}

TEST_F(ShopTest, TheMainScreenLeadsToTheFreePacksThatTheGoldAnnounces) {
    // Looks the list up at each call, since the login below may build the panel anew.
    const auto icons = [] { return NodeNamed("righttoppanel")->Find("Permanent/activityentrancepanel/Body/mList"); };
    // Child(1) is tapped below, so the list needs at least two icons first.
    WaitUntil([&] { return icons()->ChildCount() > 1; });
    EXPECT_TRUE(SeesNode("goldnewnode/mRedTips"));
    Tap(icons()->Child(1));  // below that of the events
    EXPECT_TRUE(Sees("Daily Gift"));

    // With m_l at 9, below the 10 of c_l, the red dot stays hidden. When m_l rises to 20 the dot
    // must appear on the event alone, without a new login.
    Player()["td_info"] = {{"c_l", 10}, {"m_l", 9}};
    Relogin();
    EXPECT_FALSE(SeesNode("goldnewnode/mRedTips")) << "he may not go to his city yet";
    Player()["td_info"]["m_l"] = 20;
    Player().Raise("td.won", {{"stage", 20}});
    WaitUntil([] { return SeesNode("goldnewnode/mRedTips"); });
}

// Tries both moments at which a sale can end: a second before the login, and five seconds after
// it, while he is playing. Times are in milliseconds, so +5000 is well within the ten seconds that
// run.
TEST_F(ShopTest, ASaleThatIsOverBeginsAnew) {
    const auto isOffered = [] { return IsOffered("pack_wood", Catalogue().GetIapList(EnumIAPResType::Wood)); };
    Pack("pack_wood")["end"] = Player().Now() - 1000;
    Relogin();
    EXPECT_TRUE(isOffered());
    Pack("pack_wood")["end"] = Player().Now() + 5000;
    Relogin();
    Run(10);
    EXPECT_TRUE(isOffered()) << "though he plays on";
}

// A box that has started opens once by itself, and a second login on the same day doesn't open it
// again.
TEST_F(ShopTest, ABlackBoxOpensByItselfOnceADay) {
    Pack("black_box")["start"] = Player().Now() - 1000;
    Relogin();
    WaitUntil([] { return Sees("Secret Stock"); });
    Look("black-box");
    PressBack();
    Relogin();
    Run(5);
    EXPECT_FALSE(Sees("Secret Stock"));
    // The copy differs in id and name but keeps the start time that has passed. The new id makes
    // it a box he hasn't seen, so the window opens once more, now with two boxes to leaf through.
    Player()["exchange"].Add(Pack("black_box").With({{"id", "black_box_2"}, {"name", "shop_general"}}));
    Player().Push("push.exchange", {{"exchange", Player()["exchange"]}});
    Run(4);  // a new one lets him read on for five seconds
    EXPECT_FALSE(Sees("Secret Stock"));
    WaitUntil([] { return Sees("Secret Stock"); });
    Tap("mArrowRight");
    EXPECT_TRUE(Sees("General's Pack"));
}

// The window with the received goods comes up where he may still be pressing. For a moment its
// place to tap must not count, or he would close it unread.
TEST_F(ShopTest, WhatABlackBoxHeldIsReadBeforeAPressClosesIt) {
    Pack("black_box")["start"] = Player().Now() - 1000;
    Relogin();
    WaitUntil([] { return Sees("Secret Stock"); });
    Press("$4.99");
    TapAt(*Sight().AimAtWords("Use vouchers").point);
    WaitUntil([] { return Sees("You received"); });
    Run(0.1);
    // The point is taken while presses there don't count yet. The same point is tapped a second
    // later, so it is the time and not the place that makes the difference.
    const Vector2 place = *Sight().AimAtWords("Tap to continue").point;
    EXPECT_FALSE(PressMemory::Counts(place)) << "an impatient press was meant for the button";
    Run(1);
    EXPECT_FALSE(Sees("Secret Stock"));
    TapAt(place);
    EXPECT_FALSE(Sees("You received"));
}

// The card turns a price of $4.99 into $0.99 for an hour. It is spent as soon as he agrees to use
// it, before he has bought anything.
TEST_F(ShopTest, ADiscountCardMakesAPackCheaperForAWhile) {
    constexpr int32_t card = 211640;
    Player().Item(card)["count"] = 1;
    Relogin();
    Shop().ShowIAPShopViewOfRecommendGift();
    ScrollTo("War Chest");  // below it
    Tap("mBuyButton");
    EXPECT_TRUE(Sees("Use 1 Discount Card to get this pack for $0.99?"));
    Look("shop-discount-card");
    Press("OK");
    EXPECT_EQ(Sent("item.use").GetUtfString("eId"), "pack_growth");
    EXPECT_EQ(Owned(card), 0);
    EXPECT_TRUE(Sees("Discount ends in"));
    EXPECT_TRUE(Sees("$0.99"));
    Look("shop-discount");
    Press("$0.99");
    EXPECT_TRUE(Sees("100 vouchers"));
    // The hour runs out while he is choosing how to pay, so the 100 vouchers he was shown are no
    // longer the price.
    Skip(3600);
    // This press must not order the pack: it shows the full 500 vouchers, and he has to press
    // again to agree to them.
    Press("Use vouchers");
    EXPECT_TRUE(Sees("500 vouchers")) << "he hasn't agreed to that yet";
    EXPECT_TRUE(AllSent("pay.action").empty());
    PressBack();
    EXPECT_FALSE(Sees("Discount ends in"));
    EXPECT_FALSE(Sees("$0.99"));
    EXPECT_TRUE(Sees("$4.99"));

    CloseWindows();
    const Ref<GoldExchangeItem> pack = Catalogue().GetGoldExchangeItem("pack_growth");
    // No price is known for this product, so the page has to show the one that was handed over
    // with it.
    pack->SetDiscountInfo("without a price yet", "0.99");
    GoldExchangeMoreListView::Open()->ShowIAPListView(pack, false);
    Run(1);
    EXPECT_TRUE(Sees("$0.99"));
}

// Buys through a PackOffer, as pages outside the shop do. Using the card is a step of its own: the
// second callback reports the lower price, and the first, for a purchase that has begun, must stay
// silent.
TEST_F(ShopTest, ADiscountCardHoldsForAnEventsPackAndBuysNothingYet) {
    Player().Item(211640).Merge({{"count", 1}, {"para1", "1"}, {"para2", "gold_1|gold_2"}});
    Relogin();
    const PackOffer offer{.PackId = "pack_growth"};
    bool hasBegun = false, isCheaper = false;
    offer.Buy([&] { hasBegun = true; }, [&] { isCheaper = true; });
    Press("OK");
    WaitUntil([&] { return isCheaper; });
    EXPECT_FALSE(hasBegun);
    const PackOffer::Price price = offer.PriceIn({});
    EXPECT_EQ(price.Now + " " + price.Before, "$0.99 $4.99");

    // The discount is kept by the server, so it is still there after a login; then it runs out an
    // hour later.
    Relogin();
    const auto showPack = [] {
        GoldExchangeMoreListView::Open()->ShowIAPListView(Catalogue().GetGoldExchangeItem("pack_growth"), false);
    };
    showPack();
    Run(1);
    EXPECT_TRUE(Sees("$0.99"));
    CloseWindows();
    Skip(3600);
    Run(2);
    showPack();
    Run(1);
    EXPECT_TRUE(Sees("$4.99")) << "the discount is over";

    // The products stand in order, and a discount leads from one to the next. Above, gold_1 was
    // followed by gold_2; here gold_1 comes last, nothing follows it, and the pack keeps gold_1.
    Shop().DiscountProvider.Parse(Parsed(R"({"limit_discount_goods": {
        "product": "gold_2|gold_1", "einfo": [{"eId": "pack_growth", "pt": 5, "et": "9999999999999"}]}})"));
    EXPECT_EQ(Shop().DiscountProvider.GetDiscountProductId(*offer.Pack()), "gold_1") << "there is none below it";
}

TEST_F(ShopTest, ARefusedPackCostsNoDiscountCard) {
    constexpr int32_t card = 211640;
    Player().Item(card).Merge({{"count", 1}, {"para1", "1"}, {"para2", "gold_1|gold_2"}});
    Relogin();
    const Ref<GoldExchangeItem> pack = Catalogue().GetGoldExchangeItem("pack_growth");
    // Set on the client's item after the login, so the card question still appears and the refusal
    // follows it.
    pack->ResType = EnumIAPResType::MemeberExchangePopUp;
    // Whether he wants to use the card or not, the pack is refused to a non-member. The card must
    // not be spent before that is known.
    for (const char* useIt : {"Cancel", "OK"}) {
        IAPShopHandler::PaymentRequest(pack);
        Press(useIt);
        EXPECT_TRUE(Sees("Only members can buy this pack. Would you like to become one?")) << useIt;
        PressBack();
    }
    EXPECT_EQ(Owned(card), 1);
}

TEST_F(ShopTest, OneStoreHoldsTheLimitedPacks) {
    // Has to be set before the login, which is when the client learns that he has this store.
    Player().ExtData["ex_afk"] = DevValue{{"on", 1}};  // he has that store
    Relogin();
    Shop().ShowIAPShopView(IAPShopTabEnum::LimitIAP, static_cast<int32_t>(EnumPageType::Week));
    EXPECT_TRUE(Sees("New packs in"));
    Run(1);
    Look("shop-week");
    Press("Weekly");
    Press("Limited Time");
    EXPECT_TRUE(Sees("Shield Pack"));
    Look("shop-limited");
    Press("Limited Time");
    Press("Daily");
    Look("shop-day");
    Press("Free");
    Look("shop-day-free");
    Press("Free");
    PressBack();
    EXPECT_FALSE(Catalogue().HasFreeNewIapLimitGift());
    EXPECT_FALSE(SeesNode("mRedTips3"));
    // Books the pack as bought on the server, so that the new day has something to reset besides
    // the free packs.
    GivePack(Player(), "gold_daily");
    EXPECT_TRUE(Player()["exchange"].Get("id", "gold_daily")["bought"].Bool());
    BeginNextDay();  // all is there again
    EXPECT_TRUE(Catalogue().HasFreeNewIapLimitGift());
    EXPECT_FALSE(Player()["exchange"].Get("id", "gold_daily")["bought"].Bool());
    EXPECT_FALSE(Sees("New packs in"));

    Shop().ShowIAPShopView(IAPShopTabEnum::LimitIAP, static_cast<int32_t>(EnumPageType::Week));
    EXPECT_TRUE(Sees("New packs in"));
    const int64_t monday = Tuning().IAPIntergrationModel.WeekRefreshSecond();
    // The refresh is given in seconds and the clock in milliseconds. With a refresh at 10,000 and
    // a clock of 9,400,000 this skips 10,000 - 9,400 + 2 = 602 seconds, two past the change of
    // week.
    Skip(static_cast<double>(monday) - static_cast<double>(Player().Now()) / 1000 + 2);
    EXPECT_FALSE(Sees("New packs in"));
}

// Compares the time for the same 10,000 soldiers before and after the gift is activated. The
// gift's effect counts from the press on, not from its arrival.
TEST_F(ShopTest, TheTrainingGiftMakesTrainingFaster) {
    const auto secondsFor = [] { return OwnTroops().GetTrainTime(10'000, *OwnTroops().GetArmyModelById("107000")); };
    constexpr int32_t trainingSpeedUp = 200231;
    const int64_t owned = Owned(trainingSpeedUp);
    const int32_t before = secondsFor();
    Shop().ShowTrainGiftView();
    Look("training-gift");
    Tap("mBtnGetItemReward");
    EXPECT_EQ(Owned(trainingSpeedUp), owned + 3);
    Press("Activate");
    EXPECT_LT(secondsFor(), before);
    EXPECT_TRUE(Sees("Go"));
    const int64_t gold = Gold();
    ScrollTo("Barracks Training Pack");
    Press("$4.99", "Barracks Training Pack");  // it is in no catalogue
    Press("Use vouchers");
    // 3 speed-ups came free with the gift and 12 come with the pack, so the total tells whether
    // both were delivered.
    WaitUntil([=] { return Owned(trainingSpeedUp) == owned + 3 + 12; });
    EXPECT_EQ(Gold(), gold + 700);
    CloseWindows();
    Relogin();
    // The login reads the gift anew from the server: it must know that the effect is active and
    // the free reward taken.
    EXPECT_LT(secondsFor(), before);
    EXPECT_FALSE(Shop().TrainGiftDataProvider.ItemRewardStatus);
}

// ---- deliveries ----

struct Hearer : IPurchaseHandler {
    // Has to be set before a purchase arrives, since calling an empty function throws.
    std::function<void(const GoldExchangeItem&)> heard;
    // The comma runs the callback first and then returns true. If the callback throws, nothing is
    // returned and the exception goes on to the caller.
    bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject&) override { return heard(*item), true; }
};

// Three listeners hear of each delivery: one leaves during its own call, one throws, and the last
// must be reached all the same. The listeners are declared before their registrations, so they are
// destroyed after them.
TEST_F(ShopTest, WhatWasPaidIsBookedWhoeverFails) {
    std::string heard;
    Hearer leaving, broken, last;
    Disposable stay = Shop().PurchaseHandler.RegisterPurchaseHandler(&leaving);
    leaving.heard = [&](const auto&) { stay.Dispose(), heard += "a"; };
    broken.heard = [&](const auto&) { throw std::runtime_error("a fault of its own"); };
    last.heard = [&](const auto& item) { heard += item.Id; };
    const Disposable second = Shop().PurchaseHandler.RegisterPurchaseHandler(&broken);
    const Disposable third = Shop().PurchaseHandler.RegisterPurchaseHandler(&last);
    // The fault is to be reported, not swallowed. Without this line the report would count against
    // the test.
    ExpectError("a fault of its own");

    // The catalogue doesn't know this pack any more.
    const int64_t owned = Owned(200201), gold = Gold();
    // The gold is a total and not an increase, so handling the same message twice ends at gold + 7
    // both times.
    const DevValue paid{{"buy_gold_pack", true},
                        {"status", 0},
                        {"itemId", "gone"},
                        {"reward", Player().Give({DevReward::Goods(200201, 2)})},
                        {"gold", gold + 7}};
    Player().Push("push.pay", paid);
    Run(1);
    // "a" is from the listener that leaves, "gone" is the pack's id from the last one. The second
    // push adds only the id, as the first listener is no longer registered.
    EXPECT_EQ(heard, "agone");
    EXPECT_EQ(Owned(200201), owned + 2);
    EXPECT_EQ(Gold(), gold + 7);
    // A push that comes twice brings totals: nothing is credited again. Nor is an order that was delivered before.
    Player().Push("push.pay", paid);
    Run(1);
    EXPECT_EQ(heard, "agonegone");
    EXPECT_EQ(Owned(200201), owned + 2);
    EXPECT_EQ(Gold(), gold + 7);
    // Status 2 marks an order that was delivered before. The listeners stay silent, and even the
    // new total of gold + 14 is ignored.
    Player().Push("push.pay", paid.With({{"status", 2}, {"gold", gold + 14}}));
    Run(1);
    EXPECT_EQ(heard, "agonegone");
    EXPECT_EQ(Gold(), gold + 7);
}

TEST_F(ShopTest, WhatIsSoldOnceLeavesTheShopAlsoIfTheDeliveryListsNoPacks) {
    // Takes the list of packs out of the delivery, so the client has to decide for itself whether
    // the bought pack stays on sale.
    DevMood::Current().Change = [](const std::string& name, SFSObject data) {
        if (name == "push.pay") data.RemoveElement("all_exchange");
        return data;
    };
    Pack("pack_war")["always"] = true;
    for (const char* id : {"pack_growth", "pack_war"}) {
        const int64_t gold = Gold();
        IAPShopHandler::PaymentRequest(Catalogue().GetGoldExchangeItem(id));
        Press("Use vouchers");
        // Waits for more gold instead of a fixed amount, since the two packs bring different sums.
        WaitUntil([=] { return Gold() > gold; });
        Run(1);
        CloseWindows();
    }
    EXPECT_FALSE(Catalogue().HasGoldExchangeItem("pack_growth"));
    EXPECT_TRUE(Catalogue().HasGoldExchangeItem("pack_war")) << "he may buy it again";
}

TEST_F(ShopTest, ACardThatHasLeftTheShopSinceHeOrderedItRunsAllTheSame) {
    // The order goes out but is answered with an error, so the card is still owed to him when it
    // leaves the shop.
    Server->Answer("pay.action", {.errorCode = "E000002"});  // it isn't delivered yet
    IAPShopHandler::PaymentRequest(Catalogue().GetGoldExchangeItem("9100"));
    Press("Use vouchers");
    Player()["exchange"].RemoveWhere("id", "9100");
    Relogin();
    EXPECT_FALSE(Catalogue().HasGoldExchangeItem("9100"));
    Player().Push("push.pay", {{"buy_gold_pack", true}, {"status", 0}, {"itemId", "9100"}, {"gold", Gold() + 150}});
    Run(1);
    // Its seven days start with the delivery, although the catalogue has no item for it. The
    // card's own provider has to know it without the catalogue.
    EXPECT_EQ(Shop().WeekCardDataProvider.DataMap.Get("9100")->GetLeftDays(), 7);
    EXPECT_FALSE(Catalogue().HasGoldExchangeItem("9100")) << "nobody sells it again";
}

// Each block parses a small catalogue that replaces the one before, so the ids may be used again.
// The expected texts show the order as well as the content.
TEST_F(ShopTest, ThePacksFollowEachKindOfUpdate) {
    const auto ids = [](const IapList& packs) {
        std::string text;
        for (const auto& pack : packs) text += pack->Id + " ";
        return text;
    };
    Catalogue().Parse(Parsed(R"({"exchange": [
        {"id": "9999"}, {"id": "a", "type": "10", "subgroup": "2", "popup": "1"},
        {"id": "b", "type": "1", "subgroup": "2", "popup": "2"}, {"id": "c", "type": "10", "res_type": 71}]})"));
    // "a" and "b" share subgroup 2, and the higher popup comes first: 2 before 1. "c" is found by
    // its res_type instead, and "9999", which has nothing but an id, turns up in none of these
    // lists.
    EXPECT_EQ(ids(Catalogue().GetIapList(EnumIapGroup::Hero)), "b a ");
    EXPECT_EQ(ids(Catalogue().GetIapList(EnumIapGroup::All)), "a ");
    EXPECT_EQ(ids(Catalogue().GetIapList(EnumIapType::Trigger)), "a ");
    EXPECT_EQ(ids(Catalogue().GetIapList(EnumIAPResType::BlackBoxGift)), "c ");

    // In place: it stays where it was filed, and goes from there when it is removed.
    const Ref<GoldExchangeItem> kept = Catalogue().GetGoldExchangeItem("a");
    Catalogue().UpdateAllExchangeItem(
        Parsed(R"({"all_exchange": [{"id": "a", "page_type": "1", "popup": "9"}]})").GetSFSArray("all_exchange"));
    // Compares the objects, not their contents: who holds the item must see the update. Its popup
    // is now 9, which puts it before "b".
    EXPECT_EQ(Catalogue().GetGoldExchangeItem("a"), kept);
    EXPECT_EQ(ids(Catalogue().GetIapList(EnumIapGroup::Hero)), "a b ");
    Catalogue().Remove("a");
    EXPECT_EQ(ids(Catalogue().GetIapList(EnumIapGroup::Hero)), "b ");
    EXPECT_EQ(ids(Catalogue().GetIapList(EnumPageType::ClassicPermanent)), "b ");

    // An offer takes the place of plain gold for as long as it is one.
    Catalogue().Parse(Parsed(R"({"exchange": [
        {"id": "g", "type": "1"}, {"id": "f", "type": "3", "popup": "5", "popup_image": "close"}]})"));
    // The offer "f" hides the plain gold "g". Once the update turns it into type 10 it is no such
    // offer any more, and "g" comes back.
    EXPECT_EQ(ids(Catalogue().GeneralRecommandGoldIapList()), "f ");
    Catalogue().UpdateAllExchangeItem(
        Parsed(R"({"all_exchange": [{"id": "f", "type": "10"}]})").GetSFSArray("all_exchange"));
    EXPECT_EQ(ids(Catalogue().GeneralRecommandGoldIapList()), "g ");

    // The price before may be that of a pack that comes later.
    Catalogue().Parse(Parsed(R"({"exchange": [
        {"id": "a", "type": "10", "original_product_id": "dearer"},
        {"id": "b", "type": "10", "product_id": "dearer", "dollar": "7.99"}]})"));
    // "a" names its former product before the pack with that product has been read. Looking the
    // price up during the parsing of "a" would find nothing.
    EXPECT_EQ(Catalogue().GetGoldExchangeItem("a")->FormerPrice(), "$7.99");
    Catalogue().UpdateAllExchangeItem(
        Parsed(R"({"all_exchange": [{"id": "b", "product_id": "cheaper", "dollar": "3.99"}]})")
            .GetSFSArray("all_exchange"));
    EXPECT_EQ(Catalogue().GetGoldExchangeItem("b")->DisplayDollar(), "$3.99");
    EXPECT_EQ(IAPDataProvider::GetDisplayPrice(""), "") << "a pack without a product has no price";

    // What is over neither hides the plain gold nor leads to an empty page.
    Catalogue().Parse(Parsed(R"({"exchange": [
        {"id": "g", "type": "1"}, {"id": "d", "type": "2", "popup": "5", "end": 1000},
        {"id": "w", "type": "10", "page_type": "5", "product_id": "gold_0", "dollar": "0", "end": 1000}]})"));
    // An end of 1000 is one second after the epoch, so "d" and "w" are long over. "d" would
    // outrank the plain gold by its popup, and "w" would count as a free pack, if their end
    // weren't checked.
    EXPECT_EQ(ids(Catalogue().GeneralRecommandGoldIapList()), "g ");
    EXPECT_FALSE(Catalogue().HasFreeNewIapLimitGift());
    EXPECT_FALSE(Catalogue().GetLimitIap());
    EXPECT_TRUE(Catalogue().GetUsableIapPages().empty());
}

// A card grants one reward a day for as long as it runs. Days left and rewards left are counted
// apart, because today's may have been taken already.
TEST_F(ShopTest, CardsGiveOnceADay) {
    MonthCardDataProvider& cards = Shop().MonthCardDataProvider;
    const Ref<IAPCardInfo> weekCard = Shop().WeekCardDataProvider.DataMap.Get("9100");
    IAPShopHandler::PaymentRequest(Catalogue().GetGoldExchangeItem("9100"));
    Press("Use vouchers");
    WaitUntil([=] { return weekCard->GetLeftDays() == 7; });
    EXPECT_FALSE(cards.IsMonthCardEffect());
    // Tomorrow's start minus one day is the start of today, in seconds; buyTime wants
    // milliseconds.
    const int64_t today = TimeHelper::GetTomorrowTimeInSec() - int64_t{TimeHelper::ONE_DAY};
    SFSObject data = Parsed(R"({"itemId": "9006", "count": 3, "accepted": true})");
    data.PutLong("buyTime", today * 1000);
    cards.ResetCardData(data);
    const Ref<IAPCardInfo> card = cards.DataMap.Get("9006");
    EXPECT_TRUE(cards.IsMonthCardEffect());
    EXPECT_EQ(card->GetLeftDays(), 3);
    // Three days from today on, with today's reward accepted, leave two to take. So nothing is
    // waiting and no bubble shows.
    EXPECT_EQ(card->GetLeftGetRewardCount(), 2);
    EXPECT_FALSE(cards.CheckShowPaoPao());

    // Goes two seconds past the end of the card's waiting time. The day's reward can be taken now,
    // but hasn't been, so two are still left.
    Skip(static_cast<double>(card->CDLeftTime.Value()) + 2);
    EXPECT_TRUE(cards.CheckShowPaoPao());
    EXPECT_EQ(card->GetLeftGetRewardCount(), 2);
    card->BuyCard(30);  // it runs
    EXPECT_EQ(card->Count, 3);
    // Makes the card one that ran out long ago. Buying now starts it afresh with 30 days and 30
    // rewards, whereas the purchase above left the running card at 3.
    card->BuyTime = 0;
    card->BuyCard(30);
    EXPECT_EQ(card->GetLeftGetRewardCount(), 30);

    cards.ResetCardData(
        Parsed(R"({"itemId": "9006", "reward": [{"type": 7, "value": {"itemId": "200300", "count": 12}}]})"));
    EXPECT_EQ(card->Rewards().size(), 1u);
    // A message without rewards keeps the known ones, while an empty list below removes them.
    cards.ResetCardData(Parsed(R"({"itemId": "9006"})"));
    EXPECT_EQ(card->Rewards().size(), 1u);
    cards.ResetCardData(Parsed(R"({"itemId": "9006", "reward": []})"));
    EXPECT_TRUE(card->Rewards().empty());
}

TEST_F(ShopTest, OfSeveralWaysToPayOneIsChosen) {
    using enum EnumPayChannel;
    const Ref<GoldExchangeItem> pack = Catalogue().GetGoldExchangeItem("pack_war");
    EnumPayChannel chosen{};
    PaymentChooseView::Open(
        {pack}, {PaymentInfo::CreatePaymentWay(Virturl_ToyPoints, pack), PaymentInfo::CreatePaymentWay(Oppo, pack)},
        [&](const Ref<PaymentInfo>& way) { chosen = way->PayWay; });
    Run(1);
    Look("payment-choice");
    Press("$9.99");
    // Changes the price behind the open window. The first press on the button may only show the
    // new $4.99, and the second one confirms it.
    pack->DiscountProductID = "gold_1";  // he sees the new price before he pays
    Tap("mBtnOK");
    EXPECT_TRUE(Sees("$4.99"));
    Run(1);
    Tap("mBtnOK");
    EXPECT_EQ(chosen, Oppo);
    EXPECT_FALSE(SeesNode("mBtnOK"));
}

TEST_F(ShopTest, Gallery) {
    // Copies its arguments into the function it returns, since the gallery calls that later, when
    // the temporaries passed here are gone.
    const auto show = [](auto... which) { return [=] { Shop().ShowPackageListView(which...); }; };
    Gallery({
        {"packs-wood", show(EnumIAPResType::Wood), "Wood Pack"},
        {"packs-wings", show(EnumIapGroup::AirForce), "Hangar Pack"},
        {"packs-of-an-item", show(EnumIAPItemType::TriggerIapType10, std::vector<int32_t>{200410}), "Siege Pack"},
        {"packs-none", show(std::string("no robot")), "There are no packs here"},
        {"shop-group", [] { Shop().ShowIAPShopViewOfGroup(EnumIapGroup::Tech); }, "Science Pack"},
        {"vip-box",
         [] {
             GoldExchangeMoreListView::Open()->SetVipBoxView(Catalogue().GetGoldExchangeItem("pack_war"), "VIP 3",
                                                             GoldExchangeMoreListView::E_VipBoxState::Lock);
         },
         "Get VIP points"},
        {"shop-gold-chinese",
         [] {
             // The language isn't set back here, which is why this entry stands last: those above
             // wait for English words. Its own text is a price and reads the same in Chinese.
             LocalizationService::Instance().SetCurrentLanguageAbbr("zh_CN");
             Shop().ShowIAPShopViewOfGoldRecharge();
         },
         "$4.99"},
    });
}

}  // namespace
