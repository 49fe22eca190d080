// Items that are used in the bag, with special rules for each kind. Some can't be bought and used at once: none of the
// windows that do so offers them.

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/BuildingCommands.h"
#include "city/buildings/control/OutputController.h"
#include "city/buildings/effects/BuildEffectProvider.h"
#include "city/items/ItemSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/resources/ResourceSystem.h"
#include "config/general/BuildingTables.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/purchases/PackOffers.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

// Gives the shared record itself, not a copy: what the wall's handler writes through it is seen by
// everyone who reads the city.
CurPlayerWorldInfo& OwnCity() { return Systems().Player()->WorldInfoDataProvider.WorldInfo; }

// Offers to use fewer if the given count would exceed the limit of his stock.
class ItemUseAllHandler : public CountingHandler {
public:
    using CountingHandler::CountingHandler;

    void OnConfrimUsing(const ItemUse& use) override {
        // Steps: find how many items fit, send if the count is within that, else offer the largest
        // count that leaves some room, or say that the stock is full.
        const EnumWorldResourceType resource = ReflectType(*use.Item->Config);
        const int64_t each = NumberOrZero<int64_t>(use.Item->Config->Para);
        // Without a resource or a positive amount there is no limit to work out. This also keeps
        // the divisions below from dividing by zero.
        if (resource == EnumWorldResourceType::NotResource || each <= 0) return SendIfUsable(use);
        const int64_t room = INT32_MAX - Resources().GetCurResourceByType(resource);
        // Compares counts and not amounts, so nothing can overflow. With room for 1050 and 100 in
        // each, up to 10 items pass.
        if (use.Count <= room / each) return SendIfUsable(use);

        ItemUse fewer = use;
        // The reduced count leaves at least one unit free. With room for 1000 and 100 in each, 10
        // items would have passed above, but for 11 the offer is 999 / 100 = 9. The maximum keeps
        // a full stock from giving a negative count. The result is below the count asked for, so
        // the cast is harmless.
        fewer.Count = static_cast<int32_t>(std::max<int64_t>(room - 1, 0) / each);
        if (fewer.Count < 1) {
            UIManager::CreateConfirmAlert(Lang::GetString(165526));  // "Your stock is full."
            return;
        }
        // "Your stock has room for only {0} x {1}. Use that many?"
        UIManager::CreateConfirmAlert(Lang::GetString(165525, fewer.Count, use.Item->Name()),
                                      {this, [this, fewer] { SendIfUsable(fewer); }});
    }

private:
    static EnumWorldResourceType ReflectType(const GoodsConfigLine& row) {
        // Type2 is read as a kind of resource only if the item is of type Res, since for other
        // types the number means something else: for a personal decoration it is the id of a row.
        const bool isCrystal =
            row.Type() == EnumItemType::Res && EnumResItemType{row.Type2} == EnumResItemType::ResItem_ArmyCrystal;
        return isCrystal ? EnumWorldResourceType::ArmyCrystal : ItemType2Spec::BasicResourceIn(row);
    }
};

// Repairs the city's wall. Only OnReadyUseOne is overridden, so a call with a count, or DoUseItem,
// does nothing.
class ItemUseCityDefenseWallHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void OnReadyUseOne(const ItemUse& use) override {
        // Compares the defence as it stands now, with the loss by fire, not the stored value. A
        // burning wall can therefore be repaired although its stored value is still at the
        // maximum.
        if (Defence() < MaxDefence())
            UIManager::CreateConfirmAlert(Lang::GetString(Lang::UseIt, use.Item->Name()),
                                          {this, [this, use] { SendIfUsable(use); }});
        else
            UIManager::CreateConfirmAlert(Lang::GetString(104964));  // "Your wall needs no repair."
    }

    void HandleResponseUseItem(const SFSObject& reply) override {
        ItemUseBaseHandler::HandleResponseUseItem(reply);  // applies the new defence
        // Without effects the wall hasn't changed, so the fire's clock must go on as before.
        if (!reply.ContainsKey("itemEffectObj")) return;
        // Defence() subtracts the loss since this stamp from the stored value. That value is new
        // as of now, so the stamp has to move along, or the loss before the repair would be
        // counted again.
        OwnCity().CityStartFireStamp = TimeHelper::GetWorldTimestampInSec();
        // "Your wall has been repaired."
        UIManager::CreateToast(Lang::GetString(104965), Make<ItemInfo>(reply.EnsureGetInt("itemId"))->Icon());
    }

private:
    static int32_t Defence() {
        const CurPlayerWorldInfo& city = OwnCity();
        const int32_t now = TimeHelper::GetWorldTimestampInSec();
        // No fire is burning if its end isn't after its start, or has already passed. Then the
        // stored value holds as it is.
        if (city.CityStartFireStamp >= city.CityFireStamp || city.CityFireStamp < now) return city.CityDefValue.Value();
        const WorldFire2Model& fire = Tuning().WorldFire2;  // K3 is for plain ground, K1 for any other
        // The rates are per hour. A rate of 360 gives 0.1 a second, so after 600 seconds a stored
        // 1000 has become 940. The cast comes before the division, which would otherwise drop the
        // fraction.
        const float perSecond = static_cast<float>(city.GridType == 0 ? fire.K3 : fire.K1) / 3600;
        return city.CityDefValue.Value() - Truncate32(perSecond * static_cast<float>(now - city.CityStartFireStamp));
    }

    static int32_t MaxDefence() {
        return Systems().BuffComputation()->GetAttributeValue(AttributeType::CityDefenseMaxValue,
                                                              static_cast<int32_t>(BasicWallDefense()));
    }
};

// Doubles the output of one building for a day.
class ItemUseBuildingProductionUpHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void BuyAndUse(const ItemUse&, Callback<bool>) override {}  // not offered
    // Asks twice: whether to use the item, then for which building. The building is looked up only
    // after the first yes, so that it is the one which can be boosted at that moment.
    void OnReadyUseItem(const ItemUse& use) override {
        UIManager::CreateConfirmAlert(Lang::GetString(Lang::UseIt, use.Item->Name()),
                                      {this, [this, item = use.Item] { OnSecondConfirm(item); }});
    }

private:
    // The tables lead from a building to its items, so this searches the other way: the first type
    // that lists the item wins, and _None means that none does.
    static EnumBuildingType GetBuildingTypeById(int32_t boostId) {
        for (EnumBuildingType type : EnumValues<EnumBuildingType>())
            if (std::ranges::count(BuildingUtils::GetBoostItemIdByBuildingType(type), boostId)) return type;
        return EnumBuildingType::_None;
    }

    void OnSecondConfirm(const Ref<ItemInfo>& item) {
        const EnumBuildingType type = GetBuildingTypeById(item->Id);
        // "Boost your level {0} {1}?"
        if (Ref<BuildingModel> building = City().GetCanBoostBuild(type))
            UIManager::CreateConfirmAlert(Lang::GetString(104920, building->Level, building->Name()),
                                          {this, [=, this] { Boost(building, item); }});
        else if (const auto row = BuildingConfig::GetDataById(static_cast<int32_t>(type)))
            ToastOf(104925, Lang::GetString(row->Name));  // "You have no {0} that can be boosted."
    }

    // All but the hospital are handled as resource buildings, and the cast relies on that. The
    // hospital has no output to hand over, so its boost is sent from here.
    void Boost(const Ref<BuildingModel>& building, const Ref<ItemInfo>& item) {
        if (building->Type != EnumBuildingType::HOSPITAL)
            return Systems().Building()->OutputController().BoostOutputWithItem(Cast<ResBuilding>(building), item);
        // Runs only when the server has agreed. If it refuses, neither the building's time nor the
        // bag has changed.
        const auto boosted = [=] {
            // A second less than a day, to begin with 23:59:59.
            building->EffectEndTimestamp = TimeHelper::GetWorldTimestampInSec() + TimeHelper::ONE_DAY - 1;
            // This reply doesn't pass through HandleResponseUseItem, so the used item must be
            // taken from the bag here.
            Bag().ConsumeOneItem(item->Id);
        };
        AddOutputCmd(building->UUID, item->UUID).OnError(&HandleErrorCode).Waiting().Send({this, boosted});
    }
};

class ItemUseBoxWithKeyHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void OnReadyUseItem(const ItemUse& use) override {
        // One key is enough to open the window for the count; whether the keys cover the chosen
        // count is tested on confirming. With 5 boxes and 3 keys he can pick 4, and is then
        // offered more keys. A box without Para does nothing.
        if (!use.Item->Config->Para.empty() && HasKeysOrOffersThem(*use.Item, 1)) AskCount(use);
    }
    void OnConfrimUsing(const ItemUse& use) override {
        if (HasKeysOrOffersThem(*use.Item, use.Count)) SendIfUsable(use);
    }

private:
    // Each box takes one key. When false is returned, he has already been told, so callers just
    // stop.
    bool HasKeysOrOffersThem(const ItemInfo& box, int32_t count) const {
        // The first number of Para2 is the id of the key, so the row of such a box must have at
        // least one.
        const int32_t key = box.Config->Para2IntAry().front();
        if (Bag().IsEnoughItemCount(key, count)) return true;
        UIManager::CreateConfirmAlert(Lang::GetString("challenge_keylack_desc"), [key] {
            // A key without a row in the table can't be in any pack, so he gets a toast in place
            // of an empty offer.
            if (!GoodsConfig::GetDataById(key))
                ToastOf(Lang::NoPackHasIt);
            else
                PackOffers::Show(std::vector{key}, "");
        });
        return false;
    }
};

class ItemUseFreeToChooseHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void BuyAndUse(const ItemUse&, Callback<bool>) override {}  // not offered
    // Builds the list of choices from the pairs of id and count in Para. Pairs whose item doesn't
    // exist are left out, and if none remain, he gets an error instead of an empty window.
    void OnReadyUseOne(const ItemUse& use) override {
        RefList<ChooseItemInfo> offer;
        for (const auto& [id, count] : ParsePairs(use.Item->Config->Para))
            if (auto choice = Make<ChooseItemInfo>(use.Item, id, count); choice->ItemInfo) offer.push_back(choice);
        if (offer.empty()) return ToastOf("item_use_error");
        // The index counts within the filtered offer, not within Para. The lambda keeps its own
        // copy of that list, so the index still fits when he chooses.
        const auto choose = [this, offer](int32_t count, int32_t index) { Choose(*offer.at(index), count); };
        mSystem.ShowFreeToChooseItem(offer, {this, choose}, Bag().GetItemCount(use.Item->Id));
    }

private:
    void Choose(const ChooseItemInfo& choice, int32_t count) {
        // The count is that of the boxes to open. The place of use is always the window of the
        // choice, whatever the caller had named.
        const ItemUse use{choice.UseItemInfo, count, "FreeToChooseView"};
        if (!CanUsing(use)) return;
        // Nothing shows that the game waits, as the window of the choice has closed.
        Send(UseCommand(use).PutUtfString("gid", std::to_string(choice.ConfigId)).PutInt("gnum", choice.mCommonCount));
    }
};

// Finds a rich city without a shield; limited uses per day.
class ItemUseResourceSearchHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void BuyAndUse(const ItemUse&, Callback<bool>) override {}  // not offered
    // The base sends calls without a count here as well. The window opens only when the server has
    // said how many searches are left today.
    void OnReadyUseItem(const ItemUse& use) override {
        // Kept in the handler, as the window and the replies come later and don't bring the item
        // with them. The latest item made ready is the one that counts.
        mItem = use.Item;
        Command("get.search.resource.good.status")
            .LeadsOn()
            .OnError(&HandleErrorCode)
            .Send({this, &ItemUseResourceSearchHandler::ShowSearches});
    }

    // Replaces the base's handling completely, as this reply has another form: a result in "sa",
    // the item's new count in "item", and the searches left.
    void HandleResponseUseItem(const SFSObject& reply) override {
        // "No target matches your search.", "A target was found. The report is in your mail."
        if (reply.ContainsKey("sa")) ToastOf(reply.EnsureGetInt("sa") < 1 ? "new_goods_201825" : "new_goods_201822");
        if (const SFSObject item = reply.GetSFSObject("item")) Bag().UpdateItemCount(item);
        // The reply has the same two numbers as the status, so the window is shown anew with one
        // search fewer.
        ShowSearches(reply);
    }

private:
    void ShowSearches(const SFSObject& reply) {
        // These values stand if the reply doesn't give the numbers: no search left, of 5 in all.
        int32_t left = 0, all = 5;
        reply.Take("last_num", left).Take("all_time", all);
        mSystem.ShowResourceSearchItem(mItem, {this, &ItemUseResourceSearchHandler::Search}, left, all);
    }

    // For a city with much of the resource, up to this power and level, and perhaps of an alliance's member.
    void Search(int32_t resourceId, int32_t maxPower, int32_t maxLevel, bool mayBeAllied) {
        // Tested for one item on each search, since the window stays in use after a search and the
        // last item may be gone.
        if (!CanUsing({mItem})) return;
        // Goes through Send, so that the reply comes to the override of HandleResponseUseItem
        // above.
        Send(Command("search.most.resource.no.protect")
                 .PutInt("rt", resourceId)
                 .PutLong("ft", maxPower)
                 .PutInt("mt", maxLevel)
                 .PutInt("inv", mayBeAllied)
                 .PutInt("item_id", mItem->Id)
                 .Waiting());
    }

    Ref<ItemInfo> mItem;
};

}  // namespace

void RegisterRuledHandlers(ItemUseHandlerAgent& agent, ItemSystem& system) {
    using enum HandlerType;
    // There is one object for each kind, and it lives as long as the agent's map. That is why the
    // search can keep its item between calls, and why other handlers must not keep data of a
    // single use in members.
    agent.RegisterItemUseHandler(UseAll, Make<ItemUseAllHandler>(system));
    agent.RegisterItemUseHandler(CityDefenseWall, Make<ItemUseCityDefenseWallHandler>(system));
    agent.RegisterItemUseHandler(BuildingProductionUp, Make<ItemUseBuildingProductionUpHandler>(system));
    agent.RegisterItemUseHandler(BoxWithKey, Make<ItemUseBoxWithKeyHandler>(system));
    agent.RegisterItemUseHandler(FreeToChoose, Make<ItemUseFreeToChooseHandler>(system));
    agent.RegisterItemUseHandler(ResourceSearch, Make<ItemUseResourceSearchHandler>(system));
}
