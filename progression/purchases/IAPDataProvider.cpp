/*
 * Holds the packs of the shop as the server sends them, and answers what views and popups ask
 * about them. A pack is stored once by its id in mPacks, and the same object is also listed in up
 * to four maps, by group, resource, type and page, so a change to the one must be carried to the
 * others. Lists from the server either replace everything, replace the packs they name, or update
 * those in place; each way ends by sorting the recommended pages and then notifying. Questions
 * return new lists, which a caller may sort or extend freely. Display prices are kept apart from
 * the packs, by product.
 */
#include "progression/purchases/IAPDataProvider.h"

#include <unordered_set>

#include "activities/payments/members/MemberActivity.h"
#include "app/KelSystemManager.h"
#include "app/platform/PublishHelper.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/core/Sort.h"
#include "engine/data/JsonValue.h"
#include "engine/text/Parse.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/rules/HeroSpec.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/ConfigIAPList.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/IapPopupController.h"
#include "progression/purchases/payment/PurchaseRecords.h"

namespace {

using Pack = Ref<GoldExchangeItem>;

// The recommended packs, which are shown in the order of their groups. GetIapList sorts all others when asked.
constexpr EnumPageType sortedPages[] = {EnumPageType::NewUI, EnumPageType::DayRecommand};
// The order counts: GetUsableIapPages lists the pages in it, and GeneralNewIapLimit strings their
// packs together in it, which decides the pack that GetLimitIap returns.
constexpr EnumPageType limitedPages[] = {EnumPageType::TimeLimit, EnumPageType::Daily, EnumPageType::Week,
                                         EnumPageType::Month};

// From product to price. It outlasts a relogin: the store answers once.
Slot<OrderedMap<std::string, std::string>> displayPrices;

// Packs of equal weight are sorted by id: the server sends them again after a purchase, and they mustn't change places
// under his finger.
void SortByWeight(IapList& packs) {
    // The sides are swapped for the weight only, so weights fall while ids rise. Packs b, c and a
    // with weights 5, 9 and 5 come out as c, a, b. Ids are compared as text, so "10" stands before
    // "9".
    SortBy(packs,
           [](const Pack& a, const Pack& b) { return std::tie(b->SortPopup, a->Id) < std::tie(a->SortPopup, b->Id); });
}
void SortByNewest(IapList& packs) {
    SortBy(packs, [](const Pack& a, const Pack& b) { return a->TriggerTime > b->TriggerTime; });
}
void SortPopups(IapList& packs, bool newestFirst) {
    if (newestFirst)
        SortByNewest(packs);
    else
        SortByWeight(packs);
}

// Keeps the order of the packs and copies only the references. The result is a list of its own, so
// sorting it leaves the group it came from as it was.
template <class Filter>
IapList PacksWhere(const IapList& packs, Filter filter) {
    IapList found;
    for (const Pack& pack : packs)
        if (filter(pack)) found.push_back(pack);
    return found;
}
IapList OnSale(const IapList& packs) {
    return PacksWhere(packs, [](const Pack& pack) { return pack->IsSaleing(); });
}
// Tests IsEnd only. Where a pack must also be on sale, the caller checks IsSaleing itself, as the
// lists for heroes and robots do.
IapList NotOverByWeight(const IapList& packs) {
    IapList found = PacksWhere(packs, [](const Pack& pack) { return !pack->IsEnd(); });
    SortByWeight(found);
    return found;
}

// Uses find, as operator[] would add an empty group and can't be called from const methods. The
// reference points into the map, or to a shared empty list if the key is missing, so copy the list
// before changing it or the groups.
template <class Groups, class KEY>
const IapList& PacksUnder(const Groups& groups, KEY key) {
    static const IapList none;
    const auto found = groups.find(key);
    return found == groups.end() ? none : found->second;
}

// The two lists must be different ones: a vector can't insert a range of its own elements.
void Append(IapList& to, const IapList& packs) { to.insert(to.end(), packs.begin(), packs.end()); }

template <class Filter>
bool HasReward(const Pack& pack, Filter filter) {
    return std::ranges::any_of(pack->ItemList(), filter);
}

std::string PriceOfTable(const GoldExchangeItem& pack) {
    return PublishHelper::IsChinaChannel() || PublishHelper::IsKEL_CN() || PublishHelper::IsKEL_Android_CN()
               ? "¥" + ConfigIAPList::GetCNYByProductId(pack.ProductID)
               : "$" + pack.Dollar;
}

// Until the store names the price. A pack that costs gold has no product, and so none to remember.
void RememberPrice(const GoldExchangeItem& pack) {
    // An entry that exists is left alone, so a price from the store survives when the server sends
    // the pack again. UpdateIapItemLocalPrice has no such test and overwrites the price set here.
    if (!pack.ProductID.empty() && !displayPrices->Has(pack.ProductID))
        displayPrices->Set(pack.ProductID, PriceOfTable(pack));
}

// Packs without an id can't be stored, and are reported.
bool HasId(const SFSObject& pack) {
    if (!pack.EnsureGetUtfString("id").empty()) return true;
    CriticalEvent::TraceException("Err! not found Id in:" + pack.ToJson(), std::runtime_error("IapDataError"));
    return false;
}

IapList ReadPacks(const SFSArray& packs) {
    IapList read;
    // Each record has a Guard of its own, rather than one around the loop, so that trouble with
    // one pack is kept apart from the rest.
    for (const SFSObject& data : packs.Objects())
        Guard("a pack of the shop", [&] {
            if (HasId(data) && data.EnsureGetUtfString("id") != ConfigIAPList::Ignore_IAP_ID)
                read.push_back(Make<GoldExchangeItem>(data));
        });
    return read;
}

// An offer may stand in for a plain gold pack only while it can still be bought; once bought or
// over, the plain pack comes back by itself at the next question.
bool CanReplacePlainGold(const Pack& offer) {
    return (offer->Type == EnumIapType::GoldFirst || offer->Type == EnumIapType::GoldDailyLimit) && !offer->Bought() &&
           !offer->IsEnd() && offer->PopupImg.Id != ExchangePopup::ID_New_recharge;
}

// Returns the offer with the highest weight at the same price, or the plain pack if none weighs more.
Pack TryGetPrecedenceGoldItem(const Pack& plain, const IapList& offers) {
    // The plain pack sets the weight to beat, and the comparison is strict. With a plain pack of
    // weight 10 and offers of 10, 30 and 30 at its price, the first offer of 30 wins. If the
    // offers had only 10, the plain pack would stay.
    Pack best = plain;
    for (const Pack& offer : offers)
        if (CanReplacePlainGold(offer) && offer->Dollar == plain->Dollar && offer->SortPopup > best->SortPopup)
            best = offer;
    return best;
}

}  // namespace

void FreeExchangeInfo::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("rewarded", Rewarded).Take("level", Level);
    data.Take("total_num", TotalNum).Take("cur_num", CurNum);
}

// ---- from the server ----

void IAPDataProvider::OnLoaded() {
    // The registration is tied to Disposables(), so it doesn't outlast this provider. The stored
    // prices are read in a Guard because they are only a stopgap, and a bad entry shouldn't stop
    // the loading.
    mParentSystem.PurchaseHandler.RegisterPurchaseHandler(this).AddTo(Disposables());
    Guard("the prices of the last run", [this] { UpdateDisplayPriceFromLocal(); });
}

// The two keys are independent: a message without "free_exchange" leaves the free records as they
// are, one without "exchange" leaves the packs. The result tells only whether packs came. Free
// records are read first, so that whoever is notified by ReplaceAllPacks already sees the new
// ones.
bool IAPDataProvider::Parse(const SFSObject& data) {
    const SFSValue records = data.GetData("free_exchange"), packs = data.GetData("exchange");
    if (records) {
        mFreePacks.Clear();
        for (const SFSObject& record : records.Elements().Objects())
            mFreePacks[record.EnsureGetUtfString("id")].ParseFrom(record);
    }
    if (records && !packs) NotifyDataChanaged();  // another free pack is shown now
    if (!packs) return false;
    ReplaceAllPacks(packs.Elements());
    // Comes after ReplaceAllPacks, so that the popups find the new packs grouped and sorted.
    mParentSystem.IapPopupController.OnIapDataInit();
    return true;
}

// The reply is merged by ReplacePacks: packs it doesn't name stay in the shop, unlike with Parse.
// A reply without "exchange" changes nothing and notifies no one.
void IAPDataProvider::SendGetData() {
    const auto onReply = [this](const SFSObject& reply) {
        if (const SFSValue packs = reply.GetData("exchange")) ReplacePacks(packs.Elements());
    };
    Command("exchange.info").Send({this, onReply});
}

// Makes new objects even for ids that were known. Whoever keeps a pack across this call holds one
// that the shop no longer lists, and should look it up again by id. AllReplaced fires when the new
// packs are stored, but before the recommended pages are sorted.
void IAPDataProvider::ReplaceAllPacks(const SFSArray& packs) {
    mPacks.Clear();
    ForEachGroup([](IapList& group) { group.clear(); });
    for (const Pack& pack : ReadPacks(packs)) AddItem(pack);
    AllReplaced.OnNext();
    SortRecommended();
    NotifyDataChanaged();
}

// Takes the old packs out of the groups in one pass at the end, instead of walking all groups for
// each pack. If an id comes twice in the list, the second finds nothing here, and AddItem lets the
// later one win.
void IAPDataProvider::ReplacePacks(const SFSArray& packs) {
    const IapList received = ReadPacks(packs);
    std::vector<const GoldExchangeItem*> replaced;
    for (const Pack& pack : received)
        if (const Pack* old = mPacks.Find(pack->Id)) {
            // Must come before Remove, which destroys the reference that old points to. The pack
            // itself lives on for now, as its resource group still holds it.
            replaced.push_back(old->Raw());
            mPacks.Remove(pack->Id);
        }
    TakeOutOfGroups(replaced);
    for (const Pack& pack : received) AddItem(pack);
    SortRecommended();
    NotifyDataChanaged();
}

// Known packs are updated in place, and stay in their groups.
void IAPDataProvider::UpdateAllExchangeItem(const SFSArray& packs) {
    for (const SFSObject& data : packs.Objects())
        Guard("a pack of the shop", [&] {
            if (!HasId(data)) return;
            if (const Pack pack = GetGoldExchangeItem(data.EnsureGetUtfString("id"))) {
                // Fills the same object, so lists already handed out show the new values too. Its
                // weight may have changed with them, which is why the recommended pages are sorted
                // again after the loop.
                pack->ParseFrom(data);
                RememberPrice(*pack);  // it may be sold as another product now
            } else {
                // Added without forceSort: one sort after the loop serves all new packs.
                AddItem(Make<GoldExchangeItem>(data));
            }
        });
    SortRecommended();
    NotifyDataChanaged();
}

bool IAPDataProvider::HanddleVouchersShop(const SFSObject& data) {
    const SFSValue packs = data.GetData("exchangeArr");
    if (packs) UpdateAllExchangeItem(packs.Elements());
    return bool(packs);
}

// A triggered pack is sold once, unless the server lists it again. A delivery without a list leaves open what is on
// sale now, so the server is asked.
bool IAPDataProvider::HandlePurchase(Ptr<GoldExchangeItem> pack, const SFSObject& data) {
    const SFSValue packs = data.GetData("all_exchange");
    const bool isSoldOnce = pack->Type == EnumIapType::Trigger;
    // Must come before the update below. If the server lists the pack again, it's then added as a
    // new one; the other way round, it would be removed right after it was updated.
    if (isSoldOnce) Remove(pack->Id);
    if (packs) {
        // Only updates and adds. A pack that the list leaves out stays in the shop.
        UpdateAllExchangeItem(packs.Elements());
    } else if (isSoldOnce) {
        // Views drop the sold pack at once instead of waiting for the server. The reply to
        // SendGetData notifies them again if it brings packs.
        NotifyDataChanaged();
        SendGetData();
    }
    return bool(packs);
}

// ---- the groups ----

template <class Change>
void IAPDataProvider::ForEachGroup(Change change) {
    // Clearing and removing both go through here, so a new map of groups has to be added to these
    // loops, or it would keep packs that are gone. Emptied groups stay in the maps, so a key that
    // is present doesn't mean that there are packs.
    for (auto& [key, group] : mPacksByGroup) change(group);
    for (auto& [key, group] : mPacksByResource) change(group);
    for (auto& [key, group] : mPacksByType) change(group);
    for (auto& [key, group] : mPacksByPage) change(group);
}

// Looks in all groups, as a pack's kind may have changed since it was added.
void IAPDataProvider::TakeOutOfGroups(const std::vector<const GoldExchangeItem*>& packs) {
    if (packs.empty()) return;
    // Compares objects, not ids, so a new pack with the same id isn't taken out along with the old
    // one. The set keeps the test quick, as it's made for each entry of each group.
    const std::unordered_set<const GoldExchangeItem*> gone(packs.begin(), packs.end());
    ForEachGroup(
        [&](IapList& group) { std::erase_if(group, [&](const Pack& pack) { return gone.contains(pack.Raw()); }); });
}

void IAPDataProvider::AddItem(const Pack& pack, bool forceSort) {
    // Creates an empty place if the id is new, which is how the next line tells a first pack from
    // a replacement. The old pack has to leave the groups before it's overwritten here, or both
    // would be listed. Adding the same object again is fine: it's taken out and sorted into groups
    // by its present kind.
    Pack& place = mPacks[pack->Id];
    if (place) TakeOutOfGroups({place.Raw()});
    place = pack;
    AddToGroups(pack);
    RememberPrice(*pack);
    // For a single pack added by itself. Callers that add many leave it off and sort once. Neither
    // way notifies the views.
    if (forceSort) SortRecommended();
}

// A pack can land in five lists. One of type Trigger with resource type Others, page
// ClassicPermanent and subgroup Hero is listed under its page, its type, the group All, the group
// Hero and its resource type.
void IAPDataProvider::AddToGroups(const Pack& pack) {
    using enum EnumIAPResType;
    // These two are sold only in windows of their own.
    if (pack->ResType != BlackBoxGift && pack->ResType != PackageDiscount1) {
        mPacksByPage[pack->PageType].push_back(pack);
        // A type that the enum doesn't name gets no list by type, but the pack can still be found
        // by page and resource.
        if (IsNamed(pack->Type))
            mPacksByType[pack->Type].push_back(pack);
        else
            Log::Info("IAP not config:{0}", pack->Type);
    }
    if (pack->ResType == Others && pack->PageType == EnumPageType::ClassicPermanent) {
        // The group All isn't the sum of the others: packs of other types appear only under their
        // subgroup.
        if (pack->Type == EnumIapType::Trigger) mPacksByGroup[EnumIapGroup::All].push_back(pack);
        mPacksByGroup[pack->IapSubgroup].push_back(pack);
    }
    // Done for every pack, even the two kinds left out above. The popup lists rely on it, since
    // black box gifts can't be found by page or type.
    mPacksByResource[pack->ResType].push_back(pack);
}

void IAPDataProvider::Remove(const std::string& iapId) {
    // This reference keeps the pack alive to the end of the method. iapId may be the pack's own
    // Id, as in HandlePurchase, and would dangle if the last reference went with the maps.
    const Pack pack = GetGoldExchangeItem(iapId);
    if (!pack) return;
    mPacks.Remove(iapId);
    TakeOutOfGroups({pack.Raw()});
}

void IAPDataProvider::SortRecommended() {
    // GeneralRecommandIapList returns these pages in the order they are stored in, so they must be
    // sorted after each change of packs or weights.
    for (EnumPageType page : sortedPages) SortByWeight(mPacksByPage[page]);
}

// ---- questions ----

Pack IAPDataProvider::GetGoldExchangeItemByName(const std::string& name) const {
    // Walks through all packs and takes either the name or its key. If several packs share a name,
    // the first in the order of mPacks is returned.
    for (const auto& [id, pack] : mPacks)
        if (pack->IapName.Name == name || pack->IapName.NameKey == name) return pack;
    return nullptr;
}

IapList IAPDataProvider::GetIapList(EnumIapGroup iapGroup) const {
    return NotOverByWeight(PacksUnder(mPacksByGroup, iapGroup));
}
IapList IAPDataProvider::GetIapList(EnumIAPResType type) const {
    return NotOverByWeight(PacksUnder(mPacksByResource, type));
}
IapList IAPDataProvider::GetIapList(EnumIapType iapType) const {
    return NotOverByWeight(PacksUnder(mPacksByType, iapType));
}
IapList IAPDataProvider::GetIapList(EnumPageType pageType) const {
    return NotOverByWeight(PacksUnder(mPacksByPage, pageType));
}

IapList IAPDataProvider::GetIapList(EnumIapType iapType, const Function<bool, Pack>& filter) const {
    // The filter alone decides here: packs that are over are included unless it rejects them.
    IapList found = PacksWhere(PacksUnder(mPacksByType, iapType), filter);
    SortByWeight(found);
    return found;
}

IapList IAPDataProvider::GetIapList(const std::vector<std::string>& iapNames) const {
    // Searches all packs, not a group, so those sold only in windows of their own are found too.
    // Only the key of the name is compared.
    return NotOverByWeight(PacksWhere(mPacks.Values(), [&](const Pack& pack) {
        return std::ranges::find(iapNames, pack->IapName.NameKey) != iapNames.end();
    }));
}

IapList IAPDataProvider::GetIapList(int32_t heroSpecId) const {
    // A pack belongs to a hero if it holds the hero or pieces of him. The two kinds of reward have
    // ids of their own, so each is first converted to the hero's spec id.
    const auto isOfHero = [=](const Ref<ItemPresenterInfo>& reward) {
        using enum EnumItemPresenterCategory;
        return (reward->Category == Hero && HeroSpec::GetSafeHeroSpecId(reward->Id) == heroSpecId) ||
               (reward->Category == HeroPiece && HeroSpec::GetHeroSpecIdByPieceId(reward->Id) == heroSpecId);
    };
    return PacksWhere(GetIapList(EnumIAPResType::HeroShop),
                      [&](const Pack& pack) { return pack->IsSaleing() && HasReward(pack, isOfHero); });
}

IapList IAPDataProvider::GetIapList(const std::string& robotId) const {
    return PacksWhere(GetIapList(EnumIapType::Robot),
                      [&](const Pack& pack) { return pack->IsSaleing() && pack->RobotID == robotId; });
}

// One wanted reward is enough: for the items 7 and 9, a pack with 9 and 12 matches. Without items
// nothing does. The result is unsorted, and the callers put it through NotOverByWeight for the
// order.
IapList IAPDataProvider::ListOfMatching(EnumIAPResType resType, const std::vector<int32_t>& itemIds) const {
    const std::unordered_set<int32_t> wanted(itemIds.begin(), itemIds.end());
    return PacksWhere(PacksUnder(mPacksByType, EnumIapType::Trigger), [&](const Pack& pack) {
        return pack->ResType == resType && !pack->IsEnd() && !pack->IsActivityIap &&
               HasReward(pack, [&](const Ref<ItemPresenterInfo>& reward) { return wanted.contains(reward->Id); });
    });
}

IapList IAPDataProvider::GetIapList(EnumIAPItemType type, const std::vector<int32_t>& itemIds) const {
    switch (type) {
        case EnumIAPItemType::TriggerIapType10: return NotOverByWeight(ListOfMatching(EnumIAPResType::Others, itemIds));
        case EnumIAPItemType::ActivityItem:
            return NotOverByWeight(ListOfMatching(EnumIAPResType::ActivityItem, itemIds));
        default: {
            std::vector<std::string> ids;
            for (int32_t id : itemIds) ids.push_back(std::to_string(id));
            return GetIapList(type, ids);
        }
    }
}

IapList IAPDataProvider::GetIapList(EnumIAPItemType type, const std::vector<std::string>& ids) const {
    if (type != EnumIAPItemType::GiftItem) {
        std::vector<int32_t> itemIds;
        for (const std::string& id : ids) itemIds.push_back(NumberOrZero(id));
        return GetIapList(type, itemIds);
    }
    // For GiftItem the ids are those of packs, not of items in them. Unknown ids are skipped, and
    // the result is ordered by weight, not as the ids were given.
    IapList found;
    for (const std::string& packId : ids) {
        const Pack pack = GetGoldExchangeItem(packId);
        if (pack && pack->IsSaleing() && !pack->IsActivityIap && pack->Type == EnumIapType::Trigger)
            found.push_back(pack);
    }
    return NotOverByWeight(found);
}

// ---- the shop's pages ----

std::vector<EnumIapGroup> IAPDataProvider::GetUsableIapGroups() const {
    using enum EnumIapGroup;
    // The groups are returned in the order written below, not in that of the enum. A group whose
    // packs are all over counts as empty.
    std::vector<EnumIapGroup> usable;
    for (EnumIapGroup group :
         {All, Building, Hero, HeroCultivation, Battle, Solider, AirForce, Res, Tech, Privilege, WeaponDesign, Other})
        if (!GetIapList(group).empty()) usable.push_back(group);
    return usable;
}

bool IAPDataProvider::IsUsableIapGroup(EnumIapGroup iapGroup) const {
    const std::vector<EnumIapGroup> usable = GetUsableIapGroups();
    return std::ranges::find(usable, iapGroup) != usable.end();
}

std::vector<EnumPageType> IAPDataProvider::GetUsableIapPages() const {
    std::vector<EnumPageType> usable;
    for (EnumPageType page : limitedPages)
        if (!GetIapList(page).empty()) usable.push_back(page);
    return usable;
}

IapList IAPDataProvider::GeneralRecommandGoldIapList() const {
    // A copy, as the other offers are appended to it. Those of GoldFirst stand first and so win
    // against GoldDailyLimit at equal weight.
    IapList offers = PacksUnder(mPacksByType, EnumIapType::GoldFirst);
    Append(offers, PacksUnder(mPacksByType, EnumIapType::GoldDailyLimit));
    IapList gold;
    // Yields one pack for each plain one, in the same order. With plain packs at 4.99 and 9.99 and
    // a heavier offer at 9.99, the result is the plain pack and then the offer. An offer without a
    // plain pack at its price isn't shown.
    for (const Pack& plain : PacksUnder(mPacksByType, EnumIapType::GoldPack))
        gold.push_back(TryGetPrecedenceGoldItem(plain, offers));
    return gold;
}

IapList IAPDataProvider::GeneralRecommandIapList() const {
    const bool isNew = Tuning().Switch.ItemSwitch.ExchangePageTypeSwitch;
    return PacksWhere(
        PacksUnder(mPacksByPage, isNew ? EnumPageType::NewUI : EnumPageType::DayRecommand), [](const Pack& pack) {
            // The last test matters only for free gifts with a limit; other packs need just be on
            // sale.
            return pack->IsSaleing() && (!pack->IsFreeGift || !pack->IsFreeGiftLimit || pack->IsFreeGiftLimitShow());
        });
}

IapList IAPDataProvider::GeneralNewIapLimit() const {
    IapList packs;
    // Each page is sorted by weight, but the whole isn't: a light pack of TimeLimit stands before
    // a heavy one of Daily.
    for (EnumPageType page : limitedPages) Append(packs, GetIapList(page));
    return packs;
}

Pack IAPDataProvider::GetMinLeftTimeRecommandIap() const {
    const IapList packs = GeneralRecommandIapList();
    // The list is kept in a variable because the iterator points into it. Among packs with the
    // same time left the first wins, which is the one with the higher weight.
    const auto soonest = std::ranges::min_element(packs, {}, [](const Pack& pack) { return pack->GetLeftTime(); });
    return soonest == packs.end() ? nullptr : *soonest;
}

Pack IAPDataProvider::GetLimitIap() const {
    const IapList packs = GeneralNewIapLimit();
    return packs.empty() ? nullptr : packs.front();
}

bool IAPDataProvider::HasFreeRecommendGift() const {
    return std::ranges::any_of(GeneralRecommandIapList(), [](const Pack& pack) { return pack->IsFreeAtHisLevel(); });
}

bool IAPDataProvider::HasFreeNewIapLimitGift() const {
    return std::ranges::any_of(GeneralNewIapLimit(), [](const Pack& pack) { return pack->IsFreeGift; });
}

int32_t IAPDataProvider::GetOriginalGoldNum(const std::string& productId) const {
    // Only plain packs that aren't over are compared. The 0 below tells ContentsWithGold that
    // there is nothing to compare with.
    for (const Pack& pack : GetIapList(EnumIapType::GoldPack))
        if (pack->ProductID == productId) return pack->GoldDoller;
    return 0;
}

ItemPresenterInfoList IAPDataProvider::ContentsWithGold(GoldExchangeItem& pack) const {
    // Splits the gold into the usual amount and what this pack adds. With 800 gold against a plain
    // 500 there are two rows, 500 and an extra 300. With no plain pack, or with 400 against 500,
    // the extra is 0 and all gold stands in one row.
    const int32_t plain = GetOriginalGoldNum(pack.ProductID);
    const int32_t extra = plain > 0 ? std::max(pack.GoldDoller - plain, 0) : 0;
    ItemPresenterInfoList contents;
    const auto addGold = [&contents](int32_t gold, bool isExtra) {
        // Leaves out rows of zero, so a pack without gold starts with its items.
        if (gold < 1) return;
        contents.push_back(RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOLD, gold, ""));
        contents.back()->IsExtra = isExtra;
    };
    addGold(pack.GoldDoller - extra, /*isExtra=*/false);
    addGold(extra, /*isExtra=*/true);
    contents.insert(contents.end(), pack.ItemList().begin(), pack.ItemList().end());
    return contents;
}

// ---- those that pop up ----

IapList IAPDataProvider::GetBlackBoxGiftList(bool sortWithTrigger, bool isLogin) const {
    using enum EnumIAPResType;
    IapList packs = PacksUnder(mPacksByResource, BlackBoxGift);
    // At login the packs for members are included without asking whether he is one. They are
    // sorted together with the black box gifts, unlike the diamond packs in GetPopupGiftList.
    if (isLogin)
        for (EnumIAPResType forMembers : {MemeberExchangePopUp, MemeberExchangeDiamondPopUp})
            Append(packs, PacksUnder(mPacksByResource, forMembers));
    packs = OnSale(packs);
    SortPopups(packs, /*newestFirst=*/sortWithTrigger);
    return packs;
}

IapList IAPDataProvider::GetPopupGiftList(bool sortWithTrigger) const {
    using enum EnumIAPResType;
    IapList packs = OnSale(PacksUnder(mPacksByResource, BlackBoxGift));
    if (MemberActivity::IsActivityVip()) Append(packs, OnSale(PacksUnder(mPacksByResource, MemeberExchangePopUp)));
    // Sorted before the diamond packs go in, as a later sort would scatter them.
    SortPopups(packs, /*newestFirst=*/sortWithTrigger);
    // Packs for diamond members stand right before those for all members.
    if (MemberActivity::IsDiamondVip()) {
        const IapList diamond = OnSale(PacksUnder(mPacksByResource, MemeberExchangeDiamondPopUp));
        const auto member = std::ranges::find(packs, MemeberExchangePopUp, &GoldExchangeItem::ResType);
        // They go in as one block before the first member pack: box, member, box becomes box,
        // diamond, member, box. If there is no member pack, they go to the very front. Among
        // themselves they keep the order of their group.
        packs.insert(member == packs.end() ? packs.begin() : member, diamond.begin(), diamond.end());
    }
    return packs;
}

std::vector<std::string> IAPDataProvider::GenBlackBoxGiftIdSets() const {
    std::vector<std::string> ids;
    for (const Pack& pack : OnSale(PacksUnder(mPacksByResource, EnumIAPResType::BlackBoxGift))) ids.push_back(pack->Id);
    return ids;
}

// ---- prices ----

std::string IAPDataProvider::GetDisplayPrice(const std::string& productId, const std::string& dollar) {
    const std::string price = displayPrices->Get(productId);
    // Used when no price is remembered for the product: "4.99" is shown as "$4.99". With no dollar
    // price either, the result is empty.
    return price.empty() && !dollar.empty() ? "$" + dollar : price;
}

void IAPDataProvider::UpdateIapItemLocalPrice(const std::vector<PurchasePriceInfo>& priceList) {
    // An empty list doesn't count as an answer: mHasPrices stays as it was, and stored prices can
    // still be loaded.
    if (priceList.empty()) return;
    mHasPrices = true;
    // One currency is kept for the whole shop, that of the first entry.
    CurrencyCode = priceList.front().CurrencyCode;
    for (const PurchasePriceInfo& price : priceList) displayPrices->Set(price.ProductId, price.DisplayPrice);
}

void IAPDataProvider::UpdateDisplayPriceFromLocal() {
    // Stored prices are from an earlier run and mustn't overwrite newer ones. Loading them sets
    // mHasPrices as well, so a second call does nothing.
    if (mHasPrices) return;
    const std::string stored = UserDefaultSecured::GetStringForKey("IAP_PRICE");
    if (!stored.empty()) UpdateIapItemLocalPrice(PurchasePriceInfo::ListOf(JsonValue::Parse(stored)));
}
