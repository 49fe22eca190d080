/*
 * Opens the hero page in both ways, by the icon on the main screen and by the tab of the shop, and
 * then a hero's details from a card.
 */
#include "devserver/PlayTest.h"
#include "progression/purchases/IAPSystem.h"

namespace {

class HeroShopTest : public PlayTest {
    void BeforeLogin() override { Server->Activities = {58024}; }
};

TEST_F(HeroShopTest, TheShopShowsTheHeroesInItsPacks) {
    Look("hero-shop-icon");
    Tap(NodeNamed("righttoppanel")->Find("Hot/activityentrancepanel/Body/mList")->Child(0));
    EXPECT_TRUE(SeesNode("heroshopview"));
    CloseWindows();
    // The windows were closed before, so the cards tapped below belong to the shop's tab.
    Systems().IAP()->ShowIAPShopViewOfTab4(IAPShopTab4Enum::HeroShop);
    Run(2);
    Look("hero-shop");
    Tap(NodeNamed("heroshopcell"));
    Run(2);
    Look("hero-shop-hero");
}

}  // namespace
