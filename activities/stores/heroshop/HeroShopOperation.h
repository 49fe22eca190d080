#pragma once
// "Heroes in Packs": a page that shows the heroes in the catalogue's packs.

#include "activities/framework/GameActivity.h"

namespace HeroShops {

class HeroShopOperation : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    static RefList<GoldExchangeItem> GetIapList();
    static int64_t GetEndTime();       // world seconds: end of the last sale; 0: none
    static bool IsIapViewEnterShow();  // whether the shop has the page
    static void ShowView();

    void OnAllSystemInitEnd() override;

private:
    void ShowEntry();  // an icon on the main screen while one of the packs is on sale
};

}  // namespace HeroShops
