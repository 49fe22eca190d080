/*
 * Plays a sale from its icon to the poster, the shop and its end, then the start of a sale while
 * the player is online. Both tests look at client objects as well as the screen, since the badges'
 * state lives in the skin controller and a pack's sale times in the shop's data.
 */
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/payments/blackfriday/BlackFridayActivity.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace {

class BlackFridayTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57142, 57093}; }
};

TEST_F(BlackFridayTest, ASaleHasAnIconAPosterAndBadgesUntilItsEnd) {
    constexpr auto dailyPacks = EnumActivityEventType::kEventTypeDailyGift;
    const ActivitySkinController& skins = Systems().Activity()->GetActivitySkinController();
    EXPECT_TRUE(skins.IsInActivityList(dailyPacks) && skins.Gift && skins.Gold);
    SkinActivityInfoV2& info = GetActivity<BlackFriday::BlackFridayActivity>()->Info;
    // The poster uses the festival's name only while Skin equals HasSkin, so both fields are
    // needed to try a festival without texts.
    info.Skin = info.HasSkin;
    info.Festival = "spring2031";  // a live server's, of which we have no texts
    Tap(NodeNamed("righttoppanel")->Find("Hot/activityentrancepanel/Body/mList")->Child(0));
    Run(2);
    Look("black-friday");
    Press("To the shop");
    Run(2);
    Look("black-friday-shop");
    ScrollTo("Half-Price Supplies");
    ScrollTo("$4.99");
    Look("black-friday-packs");
    PressBack();
    // With the end 2 seconds away, the run of 5 covers the change of state, which closes the
    // poster and clears the badges.
    info.EndTime = TimeHelper::GetWorldTimestampInSec() + 2;
    Run(5);
    EXPECT_FALSE(SeesNode("blackfridayview"));
    EXPECT_FALSE(skins.IsInActivityList(dailyPacks) || skins.Gift || skins.Gold);
}

TEST_F(BlackFridayTest, WhoIsOnlineWhenTheSaleBeginsFindsItsPacksInTheShop) {
    const Ref<GoldExchangeItem> pack = Systems().IAP()->DataProvider.GetGoldExchangeItem("sale_pack_1");
    // The pack now has no time on sale, so the wait below needs new times from the event's start.
    pack->End = pack->Start;  // as after an earlier sale
    Player().Raise("activity.begins", {{"id", 57142}});
    WaitUntil([&] { return pack->IsSaleing(); });
}

}  // namespace
