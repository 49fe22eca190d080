/*
 * Keeps the two lists of the exchange shop, works out what the player can pay for and sends his
 * refreshes and exchanges. One reply fills both lists in OnData, which then fires ModelChanged for
 * the page. After a refresh or an exchange the code first updates what the player holds and then
 * asks for the lists again, so rows and counters come from a fresh reply and are not adjusted by
 * hand. CurType tells which list the page shows, and requests that change something send it along.
 */
#include "activities/stores/exchangeshop/ActivityExchangeShop.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/stores/exchangeshop/ActivityExchangeShopView.h"
#include "airforce/core/AirforceSystem.h"
#include "app/localization/Lang.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSpec.h"
#include "city/items/views/ItemViewParts.h"
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"

namespace ExchangeShop {

namespace {

using enum EnumRewardType;

// The key of an item's card among the hero materials.
std::string KeyOfExpCard(int32_t itemId) { return std::to_string(HeroSpec::GetSafeHeroSpecId(itemId)); }

// Pieces that no plane carries.
int64_t CountFreeEquipment(int32_t id) {
    int64_t count = 0;
    for (const auto& [uuid, piece] : Systems().Airforce()->EquipCtr.MapCurAirplaneEquips())
        if (piece->Id == id && piece->PlaneId.Value() == -1) ++count;
    return count;
}

}  // namespace

ACTIVITY_MAKER(ActivityExchangeShop, ActivityExchangeShopView)

// ---- what a row takes ----

void StructExchangeItem::ParseFrom(const SFSObject& data) {
    // An empty object leaves the defaults, so IsNone() holds; this is how a row with a single cost
    // passes through ParseFrom of the model.
    if (data) data.Take("item_id", exchangeId).Take("type", exchangeType).Take("item_count", exchangeNum);
}

int64_t StructExchangeItem::GetCount() const {
    // A type that isn't listed counts as 0, so a row that costs it comes out as not payable
    // instead of as free.
    switch (exchangeType) {
        case R_WOOD:
        case R_STONE:
        case R_IRON:
        case R_FOOD:
        case R_GOLD: return Resources().GetCurResourceByType(RewardSpec::GetWorldResTypeByRewardType(exchangeType));
        case R_GOODS: return Bag().GetItemCount(exchangeId);
        case R_HEROBOX:
            return ItemSpec::IsHeroExpCard(exchangeId)
                       ? Systems().Hero()->HeroMaterialManager.GetMaterialCount(KeyOfExpCard(exchangeId))
                       : 0;  // he can't pay with heroes
        case R_HEROPIECE:
            return Systems().Hero()->HeroPieceManager.GetHeroPieceCount(HeroSpec::GetHeroSpecIdByPieceId(exchangeId));
        case R_AirforceEquip: return CountFreeEquipment(exchangeId);
        case R_PrerechargePoints: return Me().ToyPoints.Value();
        default: return 0;
    }
}

int32_t StructExchangeItem::GetIdByType() const {
    // Together with the type this forms the key under which GetAllCanExchangeItems pools a
    // currency. For kinds outside this list the id is dropped, so two gold costs with different
    // ids still draw on one amount.
    constexpr EnumRewardType kinds[] = {R_GOODS, R_HEROBOX, R_HEROPIECE, R_AirforceEquip};
    return std::ranges::count(kinds, exchangeType) ? exchangeId : 0;
}

Ref<ItemPresenterInfo> StructExchangeItem::Presenter(int64_t count) const {
    return IsNone() ? nullptr : RewardItemFactory::CreateRewardItem(exchangeType, count, std::to_string(exchangeId));
}

// ---- the models ----

namespace {

// How often he can still exchange a row; -1: without a limit.
int32_t ExchangesLeftIn(const SFSObject& row) {
    const int32_t limit = row.EnsureGetInt("total_num");
    // A limit of 5 with 2 exchanges done leaves 3, and with 7 done it leaves 0, not -2. A limit of
    // 0 means none and gives -1, so callers must tell -1 from 0.
    if (limit < 1) return -1;
    if (!row.ContainsKey("num")) return 0;  // the server doesn't tell how often he has done so
    return std::max(limit - row.EnsureGetInt("num"), 0);
}

}  // namespace

void ActivityExchangeShopItemModel::ParseFrom(const SFSObject& data) {
    data.Take("cid", mExchangeId);
    Left = ExchangesLeftIn(data);
    // Sources and Costs grow in step, one entry each per cost that exists. UpdateHeld pairs them
    // by index, so a source must not be added to one without the other.
    for (const char* key : {"sources1", "sources2"}) {
        StructExchangeItem source;
        source.ParseFrom(data.GetSFSObject(key));
        if (source.IsNone()) continue;
        Sources.push_back(source);
        Costs.push_back(source.exchangeType == R_GOODS ? Cost::OfItem(source.exchangeId, source.exchangeNum)
                                                       : Cost{source.Presenter(source.GetCount()), source.exchangeNum});
    }
    StructExchangeItem reward;
    reward.ParseFrom(data.GetSFSObject("sources3"));
    // This is null if the reward has no type; the list's ParseFrom then drops the row.
    Reward = reward.Presenter(reward.exchangeNum);
}

bool ActivityExchangeShopItemModel::TakesEquipment() const {
    return std::ranges::count(Sources, R_AirforceEquip, &StructExchangeItem::exchangeType) > 0;
}

int64_t ActivityExchangeShopItemModel::GetExchangeMaxNum(bool isLimit) const {
    int64_t count = isLimit ? std::max(Left, 0) : std::numeric_limits<int32_t>::max();
    // The scarcest cost decides: with 25 of a thing at 10 each and 9 of another at 3 each, the
    // result is min(2, 3) = 2. Costs of 0 or less are passed over, which also avoids a division by
    // zero.
    for (const StructExchangeItem& source : Sources)
        if (source.exchangeNum > 0) count = std::min(count, source.GetCount() / source.exchangeNum);
    return count;
}

// Goods are those of the bag, and follow it by themselves.
void ActivityExchangeShopItemModel::UpdateHeld() {
    for (size_t i = 0; i < Sources.size(); ++i)
        if (Sources[i].exchangeType != R_GOODS && Costs[i].Held) Costs[i].Held->Count.SetValue(Sources[i].GetCount());
}

void ActivityExchangeShopList::ParseFrom(const SFSObject& data, EnumActivityExchangeShopType type) {
    // Both lists lie side by side in one reply, told apart by the number at the end of the key:
    // for Hero, "com" becomes "com2".
    const auto key = [type](const char* name) { return name + std::to_string(static_cast<int32_t>(type)); };
    *this = {};
    data.Take(key("com"), Rows).Take(key("ft"), FreeRefreshCount);
    data.Take("fmax", FreeRefreshMax);  // the same for both lists
    // The places are given before rows without a reward are erased, because the server counts
    // those too. If the second of three rows is dropped, the third keeps place 2 although its
    // index is now 1.
    for (size_t i = 0; i < Rows.size(); ++i) Rows[i]->Place = static_cast<int32_t>(i);
    std::erase_if(Rows, [](const auto& row) { return !row->Reward; });
    data.Take(key("rc"), RefreshCount).Take(key("rmax"), RefreshMax).TakeSeconds(key("rt"), RefreshTime);
    RefreshCost = std::max(data.EnsureGetInt(key("rg")), 0);
    // A price in points replaces the one in gold: 50 gold and 20 points give 20 points. Without
    // such a price the type stays gold, to which the reset above has returned it.
    if (const int32_t points = data.EnsureGetInt(key("rp")); points > 0) {
        RefreshCost = points;
        RefreshCostType = R_PrerechargePoints;
    }
    // The presence of a key decides, not its value, so a limit of 0 still counts as a limit.
    HasDailyLimit = data.ContainsKey(key("rcbm")) || data.ContainsKey(key("rcbc"));
    data.Take(key("rcbm"), MostToday).Take(key("rcbc"), ExchangedToday);
}

namespace {

using Amounts = std::map<std::pair<EnumRewardType, int32_t>, int64_t>;  // of things, by their type and id

// How often he can pay `price` with what he holds.
int64_t TimesPayable(const Amounts& price, const Amounts& held) {
    // Starting at the largest int32_t keeps the result within the int32_t of ExchangeItem::Num. A
    // price without positive amounts returns this start value, and the caller then cuts it to what
    // is left of the row. Each thing in `price` must already be in `held`, or at() throws.
    int64_t times = std::numeric_limits<int32_t>::max();
    for (const auto& [thing, number] : price)
        if (number > 0) times = std::min(times, held.at(thing) / number);
    return times;
}

}  // namespace

// Rows with the same currency share what he has of it. Rows without a limit are left out: he decides on those himself.
std::vector<ActivityExchangeShopList::ExchangeItem> ActivityExchangeShopList::GetAllCanExchangeItems() const {
    Amounts held;
    std::vector<ExchangeItem> plan;
    for (const auto& row : Rows) {
        Amounts price;
        for (const StructExchangeItem& source : row->Sources) {
            const std::pair thing{source.exchangeType, source.GetIdByType()};
            // Only the first row that needs a thing sets its amount. Later rows find what the
            // earlier ones have left, since try_emplace doesn't overwrite.
            held.try_emplace(thing, source.GetCount());
            // A row may name the same thing in both costs; 3 and 2 of it are then checked as one
            // price of 5.
            price[thing] += std::max<int64_t>(source.exchangeNum, 0);
        }
        // With 10 gold, a first row at 3 gold with 2 exchanges left is taken twice, leaving 4. A
        // second row at 2 gold with 5 left is then also taken twice. An unlimited row has -1 here
        // and falls out at the next line.
        const int64_t times = std::min<int64_t>(row->Left, TimesPayable(price, held));
        if (times < 1) continue;
        for (const auto& [thing, number] : price) held[thing] -= number * times;
        plan.push_back({row->Place, static_cast<int32_t>(times)});
    }
    return plan;
}

std::vector<ActivityExchangeShopList::ExchangeItem> ActivityExchangeShopList::GetAllExchangeItems() const {
    std::vector<ExchangeItem> all;
    for (const auto& row : Rows)
        if (row->Left > 0) all.push_back({row->Place, row->Left});
    return all;
}

// ---- the event ----

std::string ActivityExchangeShop::GetTipStr() { return Lang::GetString("exchange_shop_guild"); }

// If a free refresh has become available, the red dot is on until he sees the page.
void ActivityExchangeShop::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    if (State() != EnumActivityState::Open || User().IsInAnyCrossServerState()) return;
    // The flag is set before the request goes out, so a further call while the reply is pending
    // doesn't ask again. Only askAgain takes it back.
    if (std::exchange(mHasAskedForDot, true)) return;  // after a short loss of the line he may have seen the page
    const auto onInfo = [this](const SFSObject& reply) {
        const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
        // This can only switch the dot on; RefreshView of the page switches it off.
        for (const char* key : {"rt1", "rt2"})  // when each list's next free refresh comes
            if (reply.ContainsKey(key) && reply.EnsureGetLong(key) <= now) BoolNotify().SetValue(true);
    };
    const auto askAgain = [this] { mHasAskedForDot = false; };  // after the next login
    Request("act.change.buy.info").OnNoReply({this, askAgain}).Send({this, onInfo});
}

void ActivityExchangeShop::UpdateHeld() {
    for (const auto& [type, list] : mLists)
        for (const auto& row : list.Rows) row->UpdateHeld();
}

void ActivityExchangeShop::SendGetInfoCommand() {
    Request("act.change.buy.info").Loading().Send({this, &ActivityExchangeShop::OnData});
}

void ActivityExchangeShop::OnData(const SFSObject& reply) {
    // Both lists are filled before the signal, which is why the page can change tabs without a
    // request.
    for (auto& [type, list] : mLists) list.ParseFrom(reply, type);
    ModelChanged.OnNext();
}

void ActivityExchangeShop::SendRefreshCommand() {
    const auto onRefreshed = [this](const SFSObject& reply) {
        CurrentPlayerModel& player = Me();
        player.UpdateGold(reply);
        reply.Take("point", player.ToyPoints);
        player.UpdateToyPoint(reply);  // if the reply has the keys of the push
        // The new rows aren't read from this reply; they come with the lists requested here.
        SendGetInfoCommand();
    };
    Request("act.change.buy.refresh")
        .PutInt("t", static_cast<int32_t>(CurType))
        .PutInt("new", 1)  // always 1; only live servers may read it
        .Waiting()
        .Send({this, onRefreshed});
}

void ActivityExchangeShop::SendExchangeCommand(const ActivityExchangeShopItemModel& row) {
    // HasDailyLimit has to be tested as well: without a limit both counters stay 0, so
    // ExchangesLeft() is 0 and each exchange would be refused.
    if (List().HasDailyLimit && List().ExchangesLeft() == 0)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("exchange_max_tips")));
    Request("act.change.buy.compose")
        .PutInt("cid", row.mExchangeId)
        .PutInt("t", static_cast<int32_t>(CurType))
        .PutInt("n", 1)
        .Waiting()
        .Send(Rewarding("rewards", {this, &ActivityExchangeShop::OnExchanged}));
}

void ActivityExchangeShop::SendExchangeAllCommand(const std::vector<ActivityExchangeShopList::ExchangeItem>& rows) {
    SFSArray data;
    for (const auto& row : rows) {
        SFSObject each;
        each.PutInt("cids", row.Id);
        each.PutInt("n", row.Num);
        each.PutInt("t", static_cast<int32_t>(CurType));
        data.AddSFSObject(each);
    }
    Request("act.change.buy.all.compose")
        .PutSFSArray("data", data)
        .Waiting()
        .Send(Rewarding("rewards", {this, &ActivityExchangeShop::OnExchanged}));
}

void ActivityExchangeShop::OnExchanged(const SFSObject& reply) {
    for (const char* key : {"sources1", "sources2"})  // of a single row
        if (const SFSObject left = reply.GetSFSObject(key)) UpdateConsumeData(left);
    for (const SFSObject& left : reply.GetSFSArray("sources").Objects()) UpdateConsumeData(left);  // of all rows
    if (reply.ContainsKey("rewards")) ToastOf("exchange_shop_done");
    // The rows still have their old number of exchanges left; the new lists bring the current one.
    SendGetInfoCommand();
}

// For cards and pieces the count is what remains after the exchange, not what was taken. Equipment
// ignores it and goes by the uuids.
void ActivityExchangeShop::UpdateConsumeData(const SFSObject& data) {
    const int32_t id = data.EnsureGetInt("item_id"), count = data.EnsureGetInt("item_count");
    switch (EnumRewardType{data.EnsureGetInt("type")}) {
        case R_HEROBOX:
            // Other hero boxes are skipped, in line with GetCount, which counts them as 0.
            if (ItemSpec::IsHeroExpCard(id))
                Systems().Hero()->HeroMaterialManager.SetCount2MaterialCard(KeyOfExpCard(id), count);
            break;
        case R_HEROPIECE: {
            HeroPieceMgr& pieces = Systems().Hero()->HeroPieceManager;
            const int32_t hero = HeroSpec::GetHeroSpecIdByPieceId(id);
            // The remaining count is turned into a difference, because pieces are changed here by
            // adding: with 30 held and 10 remaining, -20 is added.
            pieces.AddPieceCount(hero, count - pieces.GetHeroPieceCount(hero));
            break;
        }
        case R_AirforceEquip:
            for (const SFSValue& uuid : data.GetSFSArray("uuids"))
                Systems().Airforce()->EquipCtr.RemoveEquipInfo(uuid.ToUtfString());
            break;
        default: Bag().HandleUpdateResAndItem(data);
    }
}

}  // namespace ExchangeShop
