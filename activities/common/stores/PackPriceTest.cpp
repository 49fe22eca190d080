// A pack's own price, an event's, a discount card and the discount season: wherever they meet, the page and the
// question name the price that he pays.

#include "activities/framework/ActivityTypes.h"
#include "config/types/ItemIds.h"
#include "devserver/PlayTest.h"
#include "devserver/features/progression/ShopHandlers.h"
#include "player/models/PlayerModel.h"

namespace {

// Both events run from the login of every test here; a test that needs others sets
// Server->Activities anew.
constexpr int32_t blessings = 57124, season = 57230;

class PackPriceTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {blessings, season}; }
    // Hands out a reference into what is kept for the player, so a test writes to it in place. The
    // tests do so before Relogin(), and look at the page after it.
    DevValue& StateOf(int32_t event) { return Player().Kept["activities"][std::to_string(event)]; }
    // Our server marks none of its events' packs for discount cards.
    DevValue& MarkForCards(const char* pack) {
        // Returns the pack's own entry, so a caller can merge more into it, as
        // OpenPagesFollowACard does with product and price.
        return Player()["exchange"].Get("id", pack).Merge({{"discount_coupon", "1"}});
    }
};

// All cases run on one player and one server, so whatever a case changes stays for the next one.
// Each round therefore sets the blessing, the discount and both card counts anew, also where the
// case has none of them.
TEST_F(PackPriceTest, PageQuestionAndPaymentAgree) {
    constexpr const char *pack = "anniversary_2", *row = "Blessing of Arms";                      // $9.99
    constexpr int32_t smallCard = ItemIds::DiscountCard, greatCard = ItemIds::GreatDiscountCard;  // $4.99, $0.99
    // The vouchers follow from the last price he sees, 100 to the dollar and rounded up: $4.99
    // costs 500, $0.99 costs 100. With `offered` that is the card's price, else the one under
    // `reads`.
    const struct {
        const char *what, *blessed, *inSeason;  // as these products
        int32_t discountSteps, card;            // a discount that runs already, and a card that he has
        const char *reads, *offered;            // `offered`: for which price the card is offered
        int32_t vouchers;                       // that he pays
    } cases[] = {
        {"in the season, which takes no cards", nullptr, "gold_1", 0, greatCard, "$4.99", nullptr, 500},
        {"cheaper by the season than by a card", nullptr, "gold_8", 1, 0, "$0.99", nullptr, 100},
        {"cheaper by a card than by the season", nullptr, "gold_1", 2, 0, "$0.99", nullptr, 100},
        {"blessed", "gold_1", nullptr, 0, 0, "$4.99", nullptr, 500},
        {"a cheaper card", "gold_1", nullptr, 0, greatCard, "$4.99", "$0.99", 100},
        {"a card that saves nothing", "gold_1", nullptr, 0, smallCard, "$4.99", nullptr, 500},
        {"a dearer card", "gold_8", nullptr, 0, smallCard, "$0.99", nullptr, 100},
        {"cheaper since he used a card", "gold_8", nullptr, 1, greatCard, "$0.99", nullptr, 100},
        {"blessed, and cheaper by a card", "gold_1", nullptr, 2, 0, "$0.99", nullptr, 100},
        {"not blessed any more", nullptr, nullptr, 0, smallCard, "$9.99", "$4.99", 500},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        // The season is never put back, so a case with `inSeason` has to stand before the first
        // one without.
        if (!each.inSeason) Server->Activities.erase(season);  // its cases come first
        MarkForCards(pack);
        DevValue& blessing = StateOf(blessings)["sets"].At(0)["ei"].Get("e_id", pack);
        // Only "at" switches the blessing off; "p_id" keeps the product of an earlier case. So the
        // last case still has "gold_1" there, and must read $9.99 all the same.
        blessing["at"] = each.blessed ? 0 : 1;
        if (each.blessed) blessing["p_id"] = each.blessed;
        if (each.inSeason) StateOf(season)["reduced"][pack] = each.inSeason;
        // Without this the two steps of the third case would still run in "blessed", which would
        // then read $0.99 and not $4.99.
        Player()["limit_discount_goods"]["einfo"] = DevValue::List();
        if (each.discountSteps > 0) DiscountPack(Player(), pack, each.discountSteps);
        // Gives him one of the case's card and none of the other. A `card` of 0 matches neither,
        // so both counts become 0.
        for (const int32_t card : {smallCard, greatCard}) Player().Item(card)["count"] = int32_t{card == each.card};
        Relogin();
        OpenEvent(EnumActivityEventType::kEventTypeAnniversaryRecharge);

        const auto press = [&](const char* price) {
            Press(price, row);
            if (!each.blessed) Press("OK");  // at its full price
        };
        press(each.reads);
        // Using the card doesn't pay yet: the page then shows the card's price, and he presses
        // again. In "a cheaper card" he presses $4.99, accepts $0.99, presses $0.99 and pays 100.
        // Where nothing is offered, the question about vouchers must follow the first press at
        // once.
        if (each.offered) {
            EXPECT_TRUE(Sees(Format("to get this pack for {0}?", each.offered)));
            Press("OK");
            press(each.offered);
        }
        const int64_t before = Me().ToyPoints.Value();
        EXPECT_TRUE(Sees(Format("{0:N0} vouchers", each.vouchers)));
        Press("Use vouchers");
        // The payment takes a while, so this waits for any drop, and the next line checks its
        // size.
        WaitUntil([=] { return Me().ToyPoints.Value() < before; });
        EXPECT_EQ(before - Me().ToyPoints.Value(), each.vouchers);
    }
}

TEST_F(PackPriceTest, OpenPagesFollowACard) {
    const struct {
        int32_t event;
        const char* pack;
        bool isAsked;
    } pages[] = {{57093, "daily_gift_3", false}, {57134, "charge_lottery", true}, {57218, "trial_hero_1", false}};
    for (const auto& [event, pack, isAsked] : pages) {
        SCOPED_TRACE(pack);
        Server->Activities = {event};
        // The same price for all three packs, so that one card leads to $9.99 on each page.
        MarkForCards(pack).Merge({{"product_id", "gold_3"}, {"dollar", "19.99"}});
        Player().Item(ItemIds::DiscountCard)["count"] = 1;
        Relogin();
        OpenEvent();
        if (event == 57218) Tap("mBtnRight");
        Run(1);
        Press("$19.99");
        if (isAsked) Press("OK");
        EXPECT_TRUE(Sees("to get this pack for $9.99?"));
        Press("OK");
        // The page isn't opened again: the one that is already open has to show the new price.
        Run(1);
        EXPECT_TRUE(Sees("$9.99"));
        Look(Format("cheaper-{0}", pack));
    }
}

TEST_F(PackPriceTest, AnOpenPageFollowsTheEndOfADiscount) {
    // With the blessing off, the low price can come only from the discount, and has to go with it.
    // Nothing logs in or opens the event again after Skip(), so the page must notice the end by
    // itself.
    StateOf(blessings)["sets"].At(0)["ei"].Get("e_id", "anniversary_2")["at"] = 1;
    DiscountPack(Player(), "anniversary_2", 2);
    Relogin();
    OpenEvent(EnumActivityEventType::kEventTypeAnniversaryRecharge);
    EXPECT_TRUE(Sees("$0.99"));
    Skip(3600);
    Run(2);
    EXPECT_FALSE(Sees("$0.99"));
}

}  // namespace
