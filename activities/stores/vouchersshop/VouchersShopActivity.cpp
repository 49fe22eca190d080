/*
 * Keeps the packs that vouchers make cheaper, and the ladder of prices they move down. The ladder
 * comes with the event's own data, while the packs and their current prices come from SendGetData.
 * Using vouchers updates the bag and just the one pack from the reply, and PacksChanged then tells
 * the page, as it does after a whole new list.
 */
#include "activities/stores/vouchersshop/VouchersShopActivity.h"

#include <ranges>

#include "activities/stores/vouchersshop/VouchersShopView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "engine/text/Parse.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace VouchersShop {

ACTIVITY_MAKER(VouchersShopActivity, VouchersShopView)

void VouchersShopDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("item", VouchersItemId);
    // Data without the ladder leave the known one as it is.
    if (!data.ContainsKey("product")) return;
    VouchersShopData.clear();
    const std::string products = data.EnsureGetUtfString("product");
    // The pieces only point into `products`, so it has to outlive the loop, and the ids are copied
    // out of them.
    for (std::string_view entry : Split(products, '|')) {  // "PRODUCT;VOUCHERS"
        const std::vector<std::string_view> words = Split(entry, ';');
        // An entry without a voucher count is left out.
        if (words.size() > 1) VouchersShopData.push_back({std::string(words[0]), NumberOrZero(words[1])});
    }
}

VoucherStep VouchersShopDataCom::StepBelow(const std::string& productId) const {
    const auto now = std::ranges::find(VouchersShopData, productId, &VoucherStep::ProductId);
    // With "a;0|b;2|c;3", b leads to a for 2 vouchers and c to b for 3: the product is the entry
    // before, the count its own. The first entry and an unknown product give an empty step with 0
    // vouchers.
    if (now == VouchersShopData.begin() || now == VouchersShopData.end()) return {};
    return {std::prev(now)->ProductId, now->NeedVouchers};
}

void VouchersShopModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("times", Times).Take("user_times", UserTimes).Take("user_dollar", UserDollar);
    data.Take("user_product_id", UserProductId).Take("min_product_id", MinProductId);
}

// ---- requests ----

void VouchersShopActivity::SendGetData() {
    Request("activity.voucher.info").Loading().Send({this, &VouchersShopActivity::OnPacks});
}

void VouchersShopActivity::OnPacks(const SFSObject& reply) {
    Packs.clear();
    reply.Take("exchangeArr", Packs);
    // The catalogue takes the reply before the page is told, as the page looks its packs up there.
    Systems().IAP()->DataProvider.HanddleVouchersShop(reply);
    PacksChanged.OnNext();
}

void VouchersShopActivity::SendUseItem(const Ref<VouchersShopModel>& pack) {
    const auto onUsed = [this, id = pack->Id](const SFSObject& reply) {
        if (const SFSObject vouchers = reply.GetSFSObject("item")) Bag().UpdateItemCount(vouchers);
        // The list may have come anew since he was asked.
        if (const auto used = std::ranges::find(Packs, id, &VouchersShopModel::Id); used != Packs.end())
            reply.Take("new_product_id", (*used)->UserProductId).Take("new_dollar", (*used)->UserDollar);
        PacksChanged.OnNext();
    };
    Request("activity.voucher.use").PutUtfString("exchange_id", pack->Id).Waiting().Send({this, onUsed});
}

// ---- the framework's hooks ----

// The text takes five prices, the highest first, and then the vouchers needed from each to the next.
std::string VouchersShopActivity::GetTipStr() {
    constexpr size_t prices = 5;
    // Five prices and the four steps between them. With a shorter ladder, the remaining words stay
    // empty.
    std::array<std::string, 2 * prices - 1> words;
    size_t place = 0;
    for (const VoucherStep& step : Info.VouchersShopData | std::views::reverse | std::views::take(prices)) {
        words[place] = IAPDataProvider::GetDisplayPrice(step.ProductId);
        // The first four prices put their vouchers in places 5 to 8. The fifth has no step in the
        // text, and its place would be 9, past the end.
        if (place + 1 < prices) words[prices + place] = std::to_string(step.NeedVouchers);
        ++place;
    }
    // "Discount Vouchers make a pack cheaper, a step at a time..."
    return std::apply([](const auto&... each) { return Lang::GetString("vouchers_shop_desc5", each...); }, words);
}

void VouchersShopActivity::HandlePurchase(GoldExchangeItem&, const SFSObject&) {
    // Without the page nothing needs the new counts, and it requests them itself when it opens.
    if (Page()) SendGetData();
}

}  // namespace VouchersShop
