/*
 * Plays through the purchase of a self-chosen pack, once on the event's page and once in the shop
 * without the event. The first test meets the refusals before it pays, and its steps build on each
 * other: picks made early are still there at the purchase.
 */
#include "devserver/PlayTest.h"
#include "engine/device/Input.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/tools/Sight.h"

namespace {

class OptionalStoreTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57035}; }
    static void Pick(int index) {
        Tap(NodeNamed("optionalstoreview/mGridTableView/Viewport/Content")->Child(index));
        Run(1);
    }
    // Aims at the card itself and keeps the finger down for 1.5 seconds, so that it counts as a
    // long press.
    static void Hold(int index) {
        const Vector2 place =
            Sight().AimAt(NodeNamed("optionalstoreview/mGridTableView/Viewport/Content")->Child(index)).point.value();
        Input::FingerDown(place);
        Run(1.5);
        Input::FingerUp(place);
        Run(0.5);
    }
    int64_t Count(int32_t item) { return Player().Item(item)["count"].Long(); }
};

TEST_F(OptionalStoreTest, HePaysForWhatHePicks) {
    OpenEvent();
    Look("optional");
    Tap("m_costBtn");
    EXPECT_TRUE(Sees("Pick something first."));
    PressBack();
    // The four picks are worth 4350 against a limit of 4000. Picking index 9 again below takes it
    // back and brings the total within the limit.
    for (int index : {0, 1, 5, 9}) Pick(index);
    EXPECT_TRUE(Sees("4350/4000"));
    Tap("m_costBtn");
    EXPECT_TRUE(Sees("That is more than this pack can hold."));
    PressBack();
    Pick(9);
    Look("optional-picked");
    Hold(3);
    Look("optional-details");
    Tap("m_mainNode");
    Press("Picked");
    Run(1);
    Look("optional-list");
    PressBack();
    // The catalogue comes anew without one entry. The page answers a replaced catalogue by adding
    // its packs again, so the purchase must still work.
    DevValue catalogue = Player()["exchange"];
    catalogue.RemoveWhere("id", "57351");
    Player().Push("push.exchange", {{"exchange", catalogue}});
    Run(1);
    const int64_t first = Count(200203), second = Count(200204), gold = Player().Gold();
    Tap("m_costBtn");
    Press("Use vouchers");
    WaitUntil([&] { return Count(200203) == first + 5; });
    EXPECT_EQ(Count(200204), second + 2);
    EXPECT_EQ(Player().Gold(), gold + 500);
}

// Sets no activities on the server, so the page has to work from the shop alone.
class OptionalStoreOfShopTest : public OptionalStoreTest {
    void BeforeLogin() override {}
};

TEST_F(OptionalStoreOfShopTest, ItSellsThemWithoutTheEvent) {
    Systems().IAP()->ShowIAPShopViewOfTab4(IAPShopTab4Enum::OptionalStore);
    Run(2);
    Look("optional-shop");
    Pick(0);
    Tap("m_costBtn");
    Run(1);
    EXPECT_TRUE(Sent("thanks.gift.send.pick").EnsureGetBool("is_iap"));
    const int64_t first = Count(200203);
    Press("Use vouchers");
    WaitUntil([&] { return Count(200203) == first + 5; });
}

}  // namespace
