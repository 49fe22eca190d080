/*
 * Turns the data of a purchase from one form into another. A pack and a channel become the line
 * the player chooses from, a pack becomes an order with its product id, and the JSON that the
 * phone sends becomes a PurchaseResult or a list of prices. The helpers at the top undo the
 * escaping of signed receipts, whose text has to match what the store signed.
 */
#include "progression/purchases/payment/PurchaseRecords.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/data/JsonValue.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDiscountDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace {

// How many digits of a character's code follow.
size_t DigitsAfter(char sign) {
    if (sign == 'u') return 4;
    return sign == 'x' ? 2 : 0;
}

// A sign without a meaning of its own stands for itself, which covers quotes, slashes and the
// backslash.
char MeaningOf(char sign) {
    switch (sign) {
        case 'n': return '\n';
        case 't': return '\t';
        case 'r': return '\r';
        default: return sign;
    }
}

std::optional<uint32_t> ParseHex(std::string_view digits) {
    uint32_t number = 0;
    const char* end = digits.data() + digits.size();
    // The whole text must be hexadecimal: "4g" stops at the g and gives nothing. Empty text gives
    // nothing either, which Unescape relies on for signs without digits.
    if (digits.empty() || std::from_chars(digits.data(), end, number, 16).ptr != end) return std::nullopt;
    return number;
}

// A receipt comes with its quotes and slashes escaped once more.
std::string Unescape(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        const char first = text[0];
        text.remove_prefix(1);
        // A backslash at the very end has nothing to escape and is kept.
        if (first != '\\' || text.empty()) {
            plain += first;
            continue;
        }
        const char sign = text[0];
        text.remove_prefix(1);
        const size_t digits = DigitsAfter(sign);
        const std::optional<uint32_t> code = text.size() < digits ? std::nullopt : ParseHex(text.substr(0, digits));
        if (code) {
            AppendCodePoint(plain, *code);
            text.remove_prefix(digits);
        } else {
            plain += MeaningOf(sign);
        }
    }
    return plain;
}

}  // namespace

Ref<PaymentInfo> PaymentInfo::CreatePaymentWay(EnumPayChannel payType, const Ref<GoldExchangeItem>& item) {
    using enum EnumPayChannel;
    const Ref<PaymentInfo> payment = Make<PaymentInfo>();
    payment->PayWay = payType;
    payment->ExchangeItem = item;
    const auto show = [&](std::string icon, std::string desc, std::string price) {
        payment->Icon = std::move(icon);
        payment->Desc = std::move(desc);
        payment->PriceInfo = std::move(price);
    };
    // AliPay, WeChat and both of the game's currencies have their own look; all other channels
    // share the cash icon and the price in money.
    switch (payType) {
        // Alipay: paid safely. WeChat: the choice of millions, faster and safer.
        case AliPay: show("icon_ali", "支付宝安全支付", "支付宝  " + item->DisplayDollarDiscount()); break;
        case WechatPay:
            show("icon_wechat", "亿万用户的选择, 更快更安全", "微信  " + item->DisplayDollarDiscount());
            break;
        case Virturl_ToyPoints: {
            const int64_t ownPoints = Me().ToyPoints.Value();
            // The one case that can clear IsEnough; for the other ways it stays true. Owning
            // exactly the price is enough.
            payment->IsEnough = ownPoints >= item->ToyPoints();
            show("VoucherCoins", Lang::GetString(Lang::Have, NumberText(ownPoints, "N0")),
                 Lang::GetString("payment_choose_vouchercoin", item->ToyPoints()));
            break;
        }
        case Virturl_Gold: show("ui_gold", Lang::GetString(Lang::Gold), NumberText(item->GoldPrice, "N0")); break;
        default: show("icon_cash", Lang::GetString("pay_by_money"), item->DisplayDollarDiscount()); break;
    }
    return payment;
}

PurchaseOrder::PurchaseOrder(std::string productId, std::string exchangeItemId)
    : ProductId(std::move(productId)),
      ExchangeItemId(std::move(exchangeItemId)),
      PurhcaseTime(TimeHelper::GetWorldTimestampInMilliSec()) {}

// The product can differ from the pack's usual one while a discount applies, but the pack's id
// stays the same.
PurchaseOrder::PurchaseOrder(const GoldExchangeItem& item)
    : PurchaseOrder(Systems().IAP()->DiscountProvider.GetDiscountProductId(item), item.Id) {}

// Leaves ExchangeItemId as it was if the payload has no parts, so a caller can set a pack
// beforehand.
void PurchaseResult::SetProperty(const JsonValue& successInfo) {
    const auto text = [&](const char* key) { return successInfo[key].ToText(); };
    PayChannel = static_cast<EnumPayChannel>(successInfo["PayChannel"].ToInt());
    OrderId = text("OrderId");
    PurchaseTime = text("PurchaseTime");
    ProductId = text("ProductId");
    // Just the receipt and its signature are unescaped; the other fields are taken as they come.
    SignData = Unescape(text("SignData"));
    Signature = Unescape(text("Signature"));
    DevelopPayload = text("DevelopPayload");
    // What the order gave the store: "prefix|pack", or only the pack.
    if (const std::vector<std::string_view> parts = Split(DevelopPayload, '|'); !parts.empty())
        ExchangeItemId = parts[parts.size() > 1 ? 1 : 0];
    ProductType = text("ProductType");
    AmazonUserId = text("AmazonUserId");
    PurchaseId = text("PurchaseId");
}

std::string PurchaseResult::ToString() const {
    return Format("PayChannel:{0},OrderId{1} ProductId:{2}", PayChannel, OrderId, ProductId);
}

std::vector<PurchasePriceInfo> PurchasePriceInfo::ListOf(const JsonValue& products) {
    std::vector<PurchasePriceInfo> prices;
    // An answer that isn't a list counts as no prices.
    if (products.GetKind() != JsonValue::Kind::List) return prices;
    for (const JsonValue& each : products.Items())
        prices.push_back({each["ProductId"].ToText(), each["DisplayPrice"].ToText(), each["CurrencyCode"].ToText()});
    return prices;
}
