#include "devserver/PlayTest.h"
#include "progression/purchases/IAPSystem.h"

namespace {

class HeroShopTest : public PlayTest {};

TEST_F(HeroShopTest, TheShopShowsTheHeroesInItsPacks) {
    Systems().IAP()->ShowIAPShopViewOfTab4(IAPShopTab4Enum::HeroShop);
    Run(2);
    Look("hero-shop");
    Tap(NodeNamed("heroshopcell"));
    Run(2);
    Look("hero-shop-hero");
}

}  // namespace
