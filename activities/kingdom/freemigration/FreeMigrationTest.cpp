/*
 * Plays a move to another kingdom from the choice to the payment, and the purchase of a pack of
 * permits. The checks rest on the requests sent and on the player's count of item 211330.
 */
#include "devserver/PlayTest.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "scene/core/SceneTypes.h"

namespace {

class FreeMigrationTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57235}; }
};

TEST_F(FreeMigrationTest, HisCityMovesForTheWholePriceOfTheKingdom) {
    const int32_t permits = Player().Item(211330)["count"].Int();
    OpenEvent();
    Tap("BtnConfirm");  // none is chosen
    EXPECT_TRUE(AllSent("free.migration.calculate").empty());
    Press("VRX-S3");
    Run(1);
    Look("migration-too-dear");
    Tap("BtnConfirm");
    Run(1);
    Look("migration-packs");
    PressBack();

    // This request fails, so the kingdom is chosen but has no price.
    Server->Answer("free.migration.calculate", {.errorCode = "E100020"});
    Press("VRX-S2");
    Run(1);
    PressBack();
    Tap("BtnConfirm");  // without a price it is asked for again
    Run(1);
    // One request for VRX-S3, the failed one for VRX-S2, and the one that the button sent instead
    // of moving.
    EXPECT_EQ(AllSent("free.migration.calculate").size(), 3u);
    Look("migration");
    Tap("BtnConfirm");
    Press("OK");
    Arrive(SceneType::BigMap);
    WaitUntil([] { return SeesNode("BtnMove"); });
    Run(1);
    Look("migration-place");
    Tap("BtnMove");
    Press("OK");
    WaitUntil([this] { return Player().KingdomId() == 2; });
    // Kingdom 2 costs 3 permits, all taken by the move.
    EXPECT_EQ(Player().Item(211330)["count"].Int(), permits - 3);
}

TEST_F(FreeMigrationTest, PermitsAreSoldWhileItRuns) {
    const int32_t permits = Player().Item(211330)["count"].Int();
    IAPShopHandler::PaymentRequest(Systems().IAP()->DataProvider.GetGoldExchangeItem("free_migration_pack"));
    Press("Use vouchers");
    // The pack is paid with vouchers and holds 3 permits.
    WaitUntil([=, this] { return Player().Item(211330)["count"].Int() == permits + 3; });
}

}  // namespace
