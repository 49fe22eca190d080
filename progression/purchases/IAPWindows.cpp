#include "engine/core/Unbuilt.h"
#include "progression/purchases/IAPSystem.h"
void IAPSystem::ShowPackageListView(EnumIAPResType) { Unbuilt(); }
void IAPSystem::ShowPackageListView(const std::vector<EnumIAPResType>&) { Unbuilt(); }
void IAPSystem::ShowPackageListView(EnumIapGroup) { Unbuilt(); }
void IAPSystem::ShowPackageListView(EnumIAPItemType, const std::vector<int32_t>&, const std::string&) { Unbuilt(); }
void IAPSystem::ShowPackageListView(EnumIAPItemType, const std::vector<std::string>&, const std::string&) { Unbuilt(); }
void IAPSystem::ShowPackageListView(const std::vector<std::string>&) { Unbuilt(); }
void IAPSystem::ShowPackageListView(EnumIapType, Function<bool, Ref<GoldExchangeItem>>, const std::string&) {
    Unbuilt();
}
void IAPSystem::ShowPackageListView(const std::vector<int32_t>&, const std::string&) { Unbuilt(); }
void IAPSystem::ShowPackageListView(int32_t) { Unbuilt(); }
void IAPSystem::ShowPackageListView(const std::string&) { Unbuilt(); }
void IAPSystem::ShowPackageListView(const Ref<GoldExchangeItem>&, bool) { Unbuilt(); }
void IAPSystem::ShowPackageListView(Function<Ref<GoldExchangeItem>>) { Unbuilt(); }
void IAPSystem::ShowPackageListViewOfName(const std::string&) { Unbuilt(); }
void IAPSystem::ShowIAPShopView(IAPShopTabEnum, int32_t) { Unbuilt(); }
void IAPSystem::ShowIAPShopViewOfGroup(EnumIapGroup) { Unbuilt(); }
void IAPSystem::ShowIapLimit() { Unbuilt(); }
void IAPSystem::ShowIAPBlackBoxView(const RefList<GoldExchangeItem>&) { Unbuilt(); }
void IAPSystem::ShowIAPMemberBoxView(const RefList<GoldExchangeItem>&, Callback<>) { Unbuilt(); }
bool IAPSystem::ChecGoldAndShowGoToPay(int64_t) { return Unbuilt(); }
void IAPSystem::ShowGoToPayTips(Callback<>) { Unbuilt(); }
void IAPSystem::ShowTrainGiftView() { Unbuilt(); }
