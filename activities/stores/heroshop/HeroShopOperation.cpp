#include "activities/stores/heroshop/HeroShopOperation.h"

#include "activities/stores/heroshop/HeroShopView.h"
#include "app/KelSystemManager.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace HeroShops {

ACTIVITY_MAKER(HeroShopOperation)

RefList<GoldExchangeItem> HeroShopOperation::GetIapList() {
    return Systems().IAP()->DataProvider.GetIapList(EnumIAPResType::HeroShop);
}

int64_t HeroShopOperation::GetEndTime() {
    int64_t end = 0;
    for (const Ref<GoldExchangeItem>& pack : GetIapList())
        if (!pack->ItemList().empty()) end = std::max(end, pack->End);
    return end;
}

bool HeroShopOperation::IsIapViewEnterShow() { return TimeHelper::GetWorldTimestampInSec() < GetEndTime(); }

void HeroShopOperation::ShowView() { HeroShopView::Open(); }

}  // namespace HeroShops
