/*
 * Reads a pack from the server's data and derives what views show of it: contents, prices, the
 * state of its sale, and whether a free one can be claimed. ParseFrom may run again on the same
 * pack, so what a missing key does differs by field. The kind is settled first, because the later
 * steps of reading depend on it. Rewards are kept as text and only parsed when someone asks for
 * them. Answers about time, discounts and effects are worked out at each call and not stored.
 */
#include "progression/purchases/GoldExchangeItem.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "assets/content/HotImageDownloader.h"
#include "city/buildings/BuildingSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/HotTextureConfig.h"
#include "effects/BuffComputationSystem.h"
#include "engine/core/Log.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/purchases/ConfigIAPList.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPDiscountDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace {

IAPDataProvider& Catalogue() { return Systems().IAP()->DataProvider; }

// "id;count|id;count;1": the last number marks what is extra.
ItemPresenterInfoList RewardsOf(const std::string& packId, const std::string& text) {
    ItemPresenterInfoList rewards;
    for (std::string_view entry : Split(text, '|')) {
        const std::vector<int32_t> numbers = ParseNumbers(entry, ';');
        // An entry without both an id and a count is skipped, so an empty text gives no rewards.
        if (numbers.size() < 2) continue;
        const Ref<ItemPresenterInfo> reward = RewardItemFactory::CreateRewardItem(numbers[0], numbers[1]);
        if (reward) {
            // "5;10;1" is 10 of item 5 as an extra; "5;10" and "5;10;0" are ordinary rewards.
            reward->IsExtra = numbers.size() > 2 && numbers[2] == 1;
            rewards.push_back(reward);
        } else {
            Log::Error("IAP.GoldExchangeItem:{0} ItemPresenterInfo Is Null! itemId: {1}", packId, numbers[0]);
        }
    }
    return rewards;
}

double SumOf(GameEffect effect) {
    Ptr<BuffComputationSystem> effects = Systems().BuffComputation();
    // Without the buff system the sum is 0, which the callers take as no effect.
    return effects ? effects->SumAllGameEffect(effect).GetSumValue_Double() : 0;
}

// Has the picture downloaded by its digest, unless the client already knows it.
void RegisterPicture(const std::string& name, const std::string& digest) {
    HotTextureConfig& pictures = StaticHotImageConfig::Get();
    const HotImageConfig* known = pictures.TryGetHotImageConfig(name);
    if (!known || known->Digest != digest) pictures.AddHashMapping(name, digest, /*fileLength=*/-1);
}

}  // namespace

// ---- its parts ----

void ExchangePopup::Prase(const SFSObject& data) {
    data.Take("popup_image", Id).Take("icon_guid", mIconGuid).Take("all_guid", mPosterAllGuid);
    // Both names are built from the Id as it is now. If the data has no "popup_image", that is the
    // earlier one or the default.
    PosterName = "iap_poster_" + Id;
    IconName = "iap_icon_" + Id;
    RegisterPicture(IconName, mIconGuid);
    RegisterPicture(PosterName, mPosterAllGuid);
}

void ExchangeName::Prase(const SFSObject& data) {
    if (const SFSValue key = data.GetData("name")) {
        NameKey = key.ToUtfString();
        // The text is looked up while parsing and then stored, so it keeps the language of that
        // moment until the pack is parsed again.
        Name = Lang::GetString(NameKey);
    }
    if (const SFSValue key = data.GetData("subname")) {
        // Starts out empty on each parse: without "subparam" the text is formatted with no
        // parameters, not with those of an earlier message.
        std::vector<std::string> parameters;
        data.Take("subparam", parameters);
        Subname = FormatWith(Lang::GetString(key.ToUtfString()), parameters);
    }
    data.Take("resource", Resource).Take("count", Count).Take("resource2", Resource2).Take("count2", Count2);
}

void ExchangeBank::Prase(const SFSObject& data) {
    data.Take("points", Points).Take("daily_points", DailyPoints).Take("interest", Interest).Take("count", NCount);
}

// ---- from the server ----

void GoldExchangeItem::ParseFrom(const SFSObject& data) {
    // An Id that is set stays, so a later message for the same pack can't rename it.
    if (Id.empty()) data.Take("id", Id);
    TriggerTime = TimeHelper::GetWorldTimestampInSec();
    data.Read("popup", SortPopup);
    // Has to come before the check of the kind below, which looks at the picture's Id.
    PopupImg.Prase(data);
    data.Read("type", Type);
    // A first purchase with a picture to pop up is sold like any triggered pack.
    if (Type == EnumIapType::GoldFirst && PopupImg.Id != ExchangePopup::ID_Close) Type = EnumIapType::Trigger;

    // From here on Type is final. ReadSale drops the cycle of a first purchase and ignores
    // "bought" for a gold pack, and ReadPlaceInShop picks the group by it. A first purchase that
    // was turned into a triggered pack above therefore keeps its cycle.
    ReadPrice(data);
    ReadContents(data);
    ReadSale(data);
    ReadPlaceInShop(data);
    IapName.Prase(data);
    IapBank.Prase(data);
    data.Read("stamp", Stamp).Take("discount", Discount).Take("worth", Worth);
    data.Take("plane_id", AirPlanetID).Take("robot_id", RobotID).Take("gif", Gif);
    data.TakeFlag("limit", IsFreeGiftLimit);
    IsActivityIap = data.EnsureGetInt("activity") == 1;
    BuyMore = data.EnsureGetInt("sales") == 1;
}

void GoldExchangeItem::ReadPrice(const SFSObject& data) {
    data.Read("dollar", Dollar).Read("product_id", ProductID);
    // Needs both the free product and a price of "0". It is worked out anew on each parse, so a
    // pack can stop being a free gift.
    IsFreeGift = ProductID == FreeIapProductID && Dollar == "0";
    data.Take("goldprice", GoldPrice).Take("gold_need", GoldPrice);  // the second counts if both are there
    data.Take("no_prepaid", CantUsePoint);
    if (const SFSValue coupon = data.GetData("discount_coupon")) CanUsingDiscountCard = coupon.ToUtfString() == "1";
    data.Take("original_dollar", ShopDayOriginalDollar).Take("original_product_id", ShopDayOriginalProductId);
    // Goes by the presence of the key, not by its value.
    if (data.ContainsKey("original_product_id")) ShopDayOriginalDollar.clear();  // the product has the price
}

void GoldExchangeItem::ReadContents(const SFSObject& data) {
    data.Read("gold_doller", GoldDoller).Take("price", Price);
    // ReadRewards only appends, so without this a pack that is sent again would show its rewards
    // twice. A list that ItemList handed out before is emptied along with it, as it is the same
    // object.
    mItemList.clear();
    mAllianceItemList.clear();
    data.Read("item", mItemsText).Take("alliance_item", mAllianceItemsText);
}

void GoldExchangeItem::ReadSale(const SFSObject& data) {
    data.Read("time", Time);
    if (Type == EnumIapType::GoldFirst) Time = 0;  // a first purchase has no sale that comes again
    // Goes through SetBought and not straight to the field, so that the exception for gold packs
    // holds here too.
    if (const SFSValue bought = data.GetData("bought")) SetBought(bought.ToBool());
    // The server sends milliseconds: 1500000 becomes 1500 seconds.
    if (const SFSValue start = data.GetData("start")) Start = start.ToLong() / 1000;
    if (const SFSValue end = data.GetData("end")) End = end.ToLong() / 1000;
    data.Take("times", LimitTimes).Take("limit_times", PucharseLimitTimes);
    data.Take("global_cost_num", ShopDayBoughtCount).Take("global_all_num", ShopDayBoughtLimit);
}

void GoldExchangeItem::ReadPlaceInShop(const SFSObject& data) {
    // Must come first, as the condition below needs ResType.
    ReadResType(data);
    data.Take("page_type", PageType).Take("subgroup", IapSubgroup);
    // Only fills in for a group that the server didn't name. This also replaces a group that an
    // earlier message had set.
    if (!data.ContainsKey("subgroup") && PageType == EnumPageType::ClassicPermanent && Type == EnumIapType::Trigger &&
        ResType == EnumIAPResType::Others)
        IapSubgroup = EnumIapGroup::Other;
}

void GoldExchangeItem::ReadResType(const SFSObject& data) {
    const SFSValue value = data.GetData("res_type");
    if (!value) return;
    constexpr int32_t unknown = -2;  // a bool would otherwise be wood or stone
    const EnumIAPResType type{value.Type() == SFSType::Bool ? unknown : value.ToInt()};
    // A number that the enum doesn't name counts as an item of an event, while a missing key has
    // left the old value in place above.
    ResType = IsNamed(type) ? type : EnumIAPResType::ActivityItem;
    // Has the last word: for these kinds the server's number doesn't matter.
    if (IAPConvertSpec::IsResType2AirplaneId(Type)) ResType = EnumIAPResType::Others;
}

// ---- its price ----

void GoldExchangeItem::SetDiscountInfo(const std::string& productId, const std::string& dollar) {
    DiscountProductID = productId;
    DiscountDollar = dollar;
}

std::string GoldExchangeItem::DisplayDollar() const { return IAPDataProvider::GetDisplayPrice(ProductID); }

std::string GoldExchangeItem::DisplayDollarDiscount() const {
    const IAPDiscountDataProvider& discounts = Systems().IAP()->DiscountProvider;
    return IAPDataProvider::GetDisplayPrice(discounts.GetDiscountProductId(*this), discounts.GetDiscountDollar(*this));
}

// Asked for late: a pack that comes with the product's price may be read after this one.
std::string GoldExchangeItem::FormerPrice() const {
    // A product wins over the text, which only counts when there is no product.
    return ShopDayOriginalProductId.empty() ? ShopDayOriginalDollar
                                            : IAPDataProvider::GetDisplayPrice(ShopDayOriginalProductId);
}

int32_t GoldExchangeItem::ToyPoints() const {
    return IAPConvertSpec::GetConfigToyPointsByDollar(Systems().IAP()->DiscountProvider.GetDiscountDollar(*this));
}

bool GoldExchangeItem::CanUsingToyPoints2Purchase() const {
    // Either one is enough to refuse: the server's flag for this pack, or the list of kinds.
    return !CantUsePoint && ConfigIAPList::CanUsingToyPoints2Purchase(Type);
}

// ---- what is in it ----

// Live servers may grant the effects that add gold. They are only shown here: the server books the gold.
bool GoldExchangeItem::HasBuyGoldBuff() const { return SumOf(GameEffect::BUY_GOLD_RATE) > 0; }

int32_t GoldExchangeItem::GetExtraAddGold() const {
    // The multiple applies to all of the gold, and what exceeds the base is the bonus. With 1000
    // gold, 200 of it bonus, the base is 800, and a multiple of 2 gives 2000 - 800 = 1200. If this
    // effect is there, the percentage below isn't looked at.
    if (const double times = SumOf(GameEffect::BUY_GOLD_RATE); times > 0)
        return GoldDoller * Truncate32(times) - GetBaseGold();
    const double percent = SumOf(GameEffect::SUPER_VIP_BUY_GOLD);
    // The percentage applies to the base alone: with the same pack, 25 percent adds 200 to the
    // 200, which makes 400.
    return percent > 0 ? Price + Truncate32(percent * GetBaseGold() / 100) : Price;
}

void GoldExchangeItem::ReadRewards() {
    // Taking the text out leaves it empty, so later calls find nothing to parse and the lists
    // don't grow.
    for (const auto& reward : RewardsOf(Id, std::exchange(mItemsText, ""))) mItemList.push_back(reward);
    for (const auto& reward : RewardsOf(Id, std::exchange(mAllianceItemsText, ""))) {
        // Both lists hold the same object, so a change to the reward, such as its Multiple, shows
        // in both.
        mAllianceItemList.push_back(reward);
        mItemList.push_back(reward);
    }
}

const ItemPresenterInfoList& GoldExchangeItem::ItemList() {
    ReadRewards();
    return mItemList;
}

const ItemPresenterInfoList& GoldExchangeItem::AllianceItemList() {
    ReadRewards();
    return mAllianceItemList;
}

ItemPresenterInfoList GoldExchangeItem::Contents(int32_t multiple) {
    // Writes to the pack's own rewards, not to copies: the value stays until the next call sets
    // another, and rewards handed out earlier change too. The gold is created afterwards and gets
    // no multiple here.
    for (const Ref<ItemPresenterInfo>& reward : ItemList()) reward->Multiple = multiple;
    return WithGold(ItemList());
}

// Works on its own copy of the list, so the caller's stays as it is. Without gold it comes back
// unchanged.
ItemPresenterInfoList GoldExchangeItem::WithGold(ItemPresenterInfoList rewards) const {
    if (GoldDoller > 0)
        rewards.insert(rewards.begin(), RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOLD, GoldDoller, ""));
    return rewards;
}

// ---- its sale ----

bool GoldExchangeItem::IsEnd() const { return End > 0 && End < TimeHelper::GetWorldTimestampInSec(); }

bool GoldExchangeItem::IsSaleing() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Both ends are excluded. In the very second of End the pack is no longer on sale, while IsEnd
    // only turns true one second later.
    return Start < now && now < End;
}

int64_t GoldExchangeItem::GetLeftTime() const { return IsSaleing() ? End - TimeHelper::GetWorldTimestampInSec() : 0; }

int64_t GoldExchangeItem::CountdownEnd() const {
    if (End <= 0 || Time <= 0) return End;
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Widened before the multiplication, so that a large number of hours can't overflow 32 bits.
    const int64_t cycle = Time * int64_t{TimeHelper::ONE_HOUR};
    // Cycles are counted back from End, so the last one ends with the sale. With a cycle of 3600
    // and 5000 seconds left, 4999 % 3600 + 1 = 1400 seconds remain. Taking 1 off and adding it
    // again keeps the rest between 1 and the full cycle: 7200 left gives 3600, not 0.
    return End <= now ? End : now + (End - now - 1) % cycle + 1;  // when one is over, the next has begun
}

void GoldExchangeItem::SetBought(bool value) {
    // For a gold pack the call does nothing, whichever value it brings.
    if (Type != EnumIapType::GoldPack) mWasBought = value;
}

// The limit for all players together only holds for packs that show a former price.
bool GoldExchangeItem::IsLimitedForAll() const { return !FormerPrice().empty() && ShopDayBoughtLimit > 0; }

// Reaching the limit is enough: 100 bought of 100 is sold out.
bool GoldExchangeItem::IsSoldOutToday() const { return IsLimitedForAll() && ShopDayBoughtLimit <= ShopDayBoughtCount; }

// ---- free ones ----

// A level of 0 gives way to any other offer.
std::string GoldExchangeItem::GetDisplayFreeExchangeID() {
    const FreeExchangeInfo* lowestLevelOffer = nullptr;
    for (const auto& [id, info] : Catalogue().FreeExchanges()) {
        // An offer that is used up, or whose pack the catalogue doesn't have, is passed over, so
        // it can't keep another one from being shown.
        if (!info.IsLeft() || !Catalogue().HasGoldExchangeItem(id)) continue;
        if (!lowestLevelOffer || lowestLevelOffer->Level == 0 || info.Level < lowestLevelOffer->Level)
            lowestLevelOffer = &info;
    }
    return lowestLevelOffer ? lowestLevelOffer->Id : "";
}

bool GoldExchangeItem::IsFreeGiftLimitShow() const {
    return IsFreeGift && IsFreeGiftLimit && GetDisplayFreeExchangeID() == Id;
}

bool GoldExchangeItem::IsFreeGiftLimitLvUnlock() const {
    const FreeExchangeInfo* info = Catalogue().GetFreeExchangeInfo(Id);
    // Reaching the level exactly is enough. A pack without an entry among the free exchanges
    // counts as locked.
    return info && BaseLevel() >= info->Level;
}

bool GoldExchangeItem::IsFreeAtHisLevel() const {
    // The level only matters for gifts with a limit; other gifts are free at any level.
    return IsFreeGift && (!IsFreeGiftLimit || IsFreeGiftLimitLvUnlock());
}

std::string GoldExchangeItem::ToString() const {
    // The number of items counts only rewards that were already parsed, so it is 0 before anyone
    // has asked for them.
    std::string text = Format("{0}.", SortPopup);
    for (const std::string& part :
         {Id, EnumText(Type), std::to_string(GoldDoller), Dollar, std::to_string(mItemList.size()), IapName.Name,
          ProductID, std::to_string(Start), std::to_string(End), std::to_string(Time),
          std::string(mWasBought ? "1" : "0"), PopupImg.Id, std::to_string(static_cast<int32_t>(Stamp)),
          std::to_string(GoldPrice), IapName.Subname, IapName.Resource, IapName.Count})
        text += part + ",";
    return text;
}
