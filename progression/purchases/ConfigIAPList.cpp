/*
 * Holds fixed price tables for the gold products and looks up one property of a product by
 * another. Each lookup goes through a small constant array and takes the first match; an unknown
 * key gives 0 or an empty text, not an error. A separate rule decides by the kind of pack whether
 * toy points may be offered.
 */
#include "progression/purchases/ConfigIAPList.h"

#include <algorithm>
#include <iterator>

namespace {

// Prices are texts and are matched letter by letter: "4.99" is found, "4.990" is not.
struct DollarPrice {
    const char *dollar, *product;
    int32_t goldPicture;  // the number of the one that shows so much gold
};
// Prices and products are each unique here, so the lookups by either of them reverse each other.
// Pictures are shared: gold_3 and gold_6 both show number 3.
constexpr DollarPrice dollarPrices[] = {{"4.99", "gold_1", 1},  {"9.99", "gold_2", 2},  {"19.99", "gold_3", 3},
                                        {"49.99", "gold_4", 4}, {"99.99", "gold_5", 5}, {"24.99", "gold_6", 3},
                                        {"0.99", "gold_8", 1}};

struct YuanPrice {
    const char* product;
    int32_t price;
};
// Whole yuan. Has more products than the table in dollars, so a product may have a price here and
// none there.
constexpr YuanPrice yuanPrices[] = {
    {"gold_1", 30},   {"gold_2", 68},  {"gold_3", 128}, {"gold_4", 328},   {"gold_5", 648}, {"gold_6", 163},
    {"gold_7", 6498}, {"gold_8", 6},   {"gold_9", 788}, {"gold_10", 1888}, {"gold_20", 1},  {"gold_21", 3},
    {"gold_22", 8},   {"gold_23", 12}, {"gold_24", 18}, {"gold_25", 28},   {"gold_26", 30}};

// Leaves out gold_7, gold_9 and gold_10, though they have a price in yuan.
constexpr const char* productsToQuery[] = {"gold_1",  "gold_2",  "gold_3",  "gold_4",  "gold_5",  "gold_6",  "gold_8",
                                           "gold_20", "gold_21", "gold_22", "gold_23", "gold_24", "gold_25", "gold_26"};

template <class Row, size_t N, class Key>
const Row* Find(const Row (&rows)[N], Key Row::* key, std::string_view value) {
    // The value must stay a string_view: that makes the comparison go by content, while two plain
    // char pointers would be compared by address.
    const auto found = std::ranges::find(rows, value, key);
    return found == std::end(rows) ? nullptr : found;
}

int32_t YuanOf(std::string_view productId) {
    const YuanPrice* row = Find(yuanPrices, &YuanPrice::product, productId);
    return row ? row->price : 0;
}

}  // namespace

std::span<const char* const> ConfigIAPList::AllList() { return productsToQuery; }

int32_t ConfigIAPList::GetIapCategoryIndex(std::string_view dollar) {
    const DollarPrice* row = Find(dollarPrices, &DollarPrice::dollar, dollar);
    return row ? row->goldPicture : 0;
}

// Compares in yuan, as half of the products have no price in dollars here.
bool ConfigIAPList::IsValidDiscount(std::string_view origionProductId, std::string_view discountProductId) {
    // Equal prices are no discount: gold_1 (30) is one for gold_2 (68), but gold_26 (30) is none
    // for gold_1.
    return YuanOf(discountProductId) < YuanOf(origionProductId);
}

// Lists the packs that vouchers can't pay for. It only decides whether the client offers vouchers: nothing else
// depends on it. For a single pack the server's "no_prepaid" hides them, too.
bool ConfigIAPList::CanUsingToyPoints2Purchase(EnumIapType iapType) {
    using enum EnumIapType;
    // A kind that isn't listed here accepts vouchers, so a new one that must not has to be added.
    switch (iapType) {
        case DailySpecial:
        case ToyPoints:
        case CityGrowthFund:
        case Investment_Plan_7_Day:
        case DailySpecialOfferPack:
        case Poker_1_Dollar:
        case LotteryBox:
        case GloryCode:
        case Unkove:
        case ToyPoints_PayOthers:
        case ChargeLottery:
        case CamelStore:
        case BattlePass: return false;
        default: return true;
    }
}

std::string ConfigIAPList::GetProductIdByDollar(std::string_view dollar) {
    const DollarPrice* row = Find(dollarPrices, &DollarPrice::dollar, dollar);
    return row ? row->product : "";
}

std::string ConfigIAPList::GetDollarByProductId(std::string_view productId) {
    const DollarPrice* row = Find(dollarPrices, &DollarPrice::product, productId);
    return row ? row->dollar : "";
}

std::string ConfigIAPList::GetCNYByProductId(std::string_view productId) { return std::to_string(YuanOf(productId)); }
