#pragma once
// "Heroes in Packs": the packs of the catalogue that hold heroes, and a page that shows whom.

#include "activities/framework/GameActivity.h"

namespace HeroShops {

class HeroShopOperation : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    static RefList<GoldExchangeItem> GetIapList();
    static int64_t GetEndTime();       // of the last sale, in world seconds; 0 for none
    static bool IsIapViewEnterShow();  // the shop offers the page
    static void ShowView();

    void OnAllSystemInitEnd() override;

private:
    void ShowEntry();  // on the main screen, while one of them is on sale
};

}  // namespace HeroShops
