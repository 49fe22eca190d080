// Items that are used in the bag, with special rules for each kind.
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassActivity.h"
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
#include "config/general/PresentationTables.h"
#include "config/types/ItemIds.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/status/BuffSystem.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/purchases/PackOffers.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

CurPlayerWorldInfo& OwnCity() { return Systems().Player()->WorldInfoDataProvider.WorldInfo; }

// Asks for the count unless it is clear.
class CountingHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void OnReadyUseOne(const ItemUse& use) override {
        if (use.Item->Count.Value() == 1)
            OnConfrimUsing(use);
        else
            AskCount(use);
    }
    void OnReadyUseItem(const ItemUse& use) override {
        if (use.Item->Count.Value() < use.Count)
            AskCount(use);
        else
            OnConfrimUsing(use);
    }
};

// Offers to use fewer if the given count would exceed the limit of his stock.
class ItemUseAllHandler : public CountingHandler {
public:
    using CountingHandler::CountingHandler;

    void OnConfrimUsing(const ItemUse& use) override {
        const EnumWorldResourceType resource = ReflectType(*use.Item->Config);
        const int64_t each = NumberOrZero<int64_t>(use.Item->Config->Para);
        if (resource == EnumWorldResourceType::NotResource || each <= 0) return SendIfUsable(use);
        const int64_t room = INT32_MAX - Resources().GetCurResourceByType(resource);
        if (use.Count <= room / each) return SendIfUsable(use);

        ItemUse fewer = use;
        fewer.Count = static_cast<int32_t>(std::max<int64_t>(room - 1, 0) / each);
        if (fewer.Count < 1) {
            UIManager::CreateConfirmAlert(Lang::GetString(165526));  // "Your stock is full."
            return;
        }
        // "Your stock has room for only {0} x {1}. Use so many?"
        UIManager::CreateConfirmAlert(Lang::GetString(165525, fewer.Count, use.Item->Name()),
                                      {this, [this, fewer] { SendIfUsable(fewer); }});
    }

private:
    static EnumWorldResourceType ReflectType(const GoodsConfigLine& row) {
        const bool isCrystal =
            row.Type() == EnumItemType::Res && EnumResItemType{row.Type2} == EnumResItemType::ResItem_ArmyCrystal;
        return isCrystal ? EnumWorldResourceType::ArmyCrystal : ItemType2Spec::BasicResourceIn(row);
    }
};

// Items that give a status are used one at a time, without the common checks.
class ItemUseEffectStatusHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void OnReadyUseItem(const ItemUse& use) override {
        const int32_t id = use.Item->Id;
        if ((id == ItemIds::ArenaBoost1 || id == ItemIds::ArenaBoost2) && !User().IsCrossingArena())
            ToastOf("crossArena_buff_desc2");  // "This works only in the arena."
        else if (id == ItemIds::StealthScout)
            ToastOf("new_goods_201816");  // "Use this item on the map, at a city under a..."
        else
            Ask({use.Item, 1, use.Reffer});
    }
    void OnConfrimUsing(const ItemUse& use) override { SendItemUseCommand(use); }
};

// A status lasts for a time, or for a number of uses.
bool IsStatusRunning(const StatusConfigLine& status) {
    if (status.Effect_Times < 1) return GameEffects().IsActivedStatus(status.Id);
    return Systems().Buff()->DataController().GetLeftEffectCountsToolStatus(status.Id) > 0;
}

// The first running status of the same group. In a Group number the hundreds are the group, the rest is the rank.
Ptr<const StatusConfigLine> RunningRival(const StatusConfigLine& status) {
    for (const StatusConfigLine& other : StatusConfig::DataList())
        if (other.Group / 100 == status.Group / 100 && IsStatusRunning(other)) return &other;
    return nullptr;
}

bool IsOwnCityInRelic() {
    return WorldMapSpec::IsTileInRelic(WorldMapSpec::LocationIdToLogicPosition(OwnCity().SelfLocationId));
}

class ItemUseCityDefenseWallHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void OnReadyUseOne(const ItemUse& use) override {
        if (Defence() < MaxDefence())
            UIManager::CreateConfirmAlert(Lang::GetString(Lang::UseIt, use.Item->Name()),
                                          {this, [this, use] { SendIfUsable(use); }});
        else
            UIManager::CreateConfirmAlert(Lang::GetString(104964));  // "Your wall needs no repair."
    }

    void HandleResponseUseItem(const SFSObject& reply) override {
        ItemUseBaseHandler::HandleResponseUseItem(reply);  // applies the new defence
        if (!reply.ContainsKey("itemEffectObj")) return;
        OwnCity().CityStartFireStamp = TimeHelper::GetWorldTimestampInSec();
        // "Your wall has been repaired."
        UIManager::CreateToast(Lang::GetString(104965), Make<ItemInfo>(reply.EnsureGetInt("itemId"))->Icon());
    }

private:
    static int32_t Defence() {
        const CurPlayerWorldInfo& city = OwnCity();
        const int32_t now = TimeHelper::GetWorldTimestampInSec();
        if (city.CityStartFireStamp >= city.CityFireStamp || city.CityFireStamp < now) return city.CityDefValue.Value();
        const WorldFire2Model& fire = Tuning().WorldFire2;  // K3 is for plain ground, K1 for any other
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

    // Here and below: none of the windows that sell items and use them at once offers such an item.
    void BuyAndUse(const ItemUse&, Callback<bool>) override {}
    void OnReadyUseItem(const ItemUse& use) override {
        UIManager::CreateConfirmAlert(Lang::GetString(Lang::UseIt, use.Item->Name()),
                                      {this, [this, item = use.Item] { OnSecondConfirm(item); }});
    }

private:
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

    void Boost(const Ref<BuildingModel>& building, const Ref<ItemInfo>& item) {
        if (building->Type != EnumBuildingType::HOSPITAL)
            return Systems().Building()->OutputController().BoostOutputWithItem(Cast<ResBuilding>(building), item);
        const auto boosted = [=] {
            // A second less than a day, to begin with 23:59:59.
            building->EffectEndTimestamp = TimeHelper::GetWorldTimestampInSec() + TimeHelper::ONE_DAY - 1;
            Bag().ConsumeOneItem(item->Id);
        };
        AddOutputCmd(building->UUID, item->UUID).OnError(&HandleErrorCode).Waiting().Send({this, boosted});
    }
};

class ItemUseBoxWithKeyHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void OnReadyUseItem(const ItemUse& use) override {
        if (!use.Item->Config->Para.empty() && HasKeysOrOffersThem(*use.Item, 1)) AskCount(use);
    }
    void OnConfrimUsing(const ItemUse& use) override {
        if (HasKeysOrOffersThem(*use.Item, use.Count)) SendIfUsable(use);
    }

private:
    bool HasKeysOrOffersThem(const ItemInfo& box, int32_t count) const {
        const int32_t key = box.Config->Para2IntAry().front();
        if (Bag().IsEnoughItemCount(key, count)) return true;
        UIManager::CreateConfirmAlert(Lang::GetString("challenge_keylack_desc"), [key] {
            if (!GoodsConfig::GetDataById(key))
                ToastOf(Lang::NoPackHasIt);
            else
                PackOffers::Show(std::vector{key}, "");
        });
        return false;
    }
};

// Handed out in the alliance's chat.
class ItemUseRedPackageHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;
    static constexpr auto event = EnumActivityEventType::kEventTypeUniversalCelebration;

    bool CanUsing(const ItemUse&) override {
        if (!IsActivityOpen(event)) ToastOf("blog_activity_not_open");
        return IsActivityOpen(event);
    }
    void OnReadyUseItem(const ItemUse& use) override {
        if (Me().IsInAlliance())
            OnConfrimUsing(use);
        else
            UIManager::CreateConfirmAlert(Lang::GetString("E100057"));  // "Join an alliance first."
    }
    void OnConfrimUsing(const ItemUse& use) override { SendIfUsable(use); }

    void HandleResponseUseItem(const SFSObject& reply) override {
        ItemUseBaseHandler::HandleResponseUseItem(reply);
        const SFSObject effects = reply.GetSFSObject("itemEffectObj");
        const std::string uuid = effects ? effects.EnsureGetUtfString("uuid") : "";
        Ptr<ChatSystem> chat = Systems().Chat();
        if (uuid.empty() || !IsActivityOpen(event)) return;
        SFSObject packet;
        packet.PutUtfString("red_envelope_uuid", uuid);
        // "I sent a red packet. Be quick!"
        const std::string text = Lang::GetString("welfare_event_17");
        chat->SendAllianceSystemMessage(text, Chat::POST_TYPE_RED_PACKAGE, packet, text);
        chat->ShowChatView(Chat::EnumChatTab::Alliance);
    }
};

// Gives points for the pass, which then opens and shows the progress from the old points.
class ItemUseBattlefieldPassHandler : public CountingHandler {
public:
    using CountingHandler::CountingHandler;
    static constexpr auto event = EnumActivityEventType::KEventTypeBattlefieldPass;

    void OnConfrimUsing(const ItemUse& use) override {
        // "The Battlefield Pass isn't running."
        if (!IsActivityOpen(event)) return ToastOf("SA_paid_5");
        if (!CanUsing(use)) return;
        const Callback<> send(this, [this, use] {
            mBefore = Pass().BattlefieldPassInfoModel->Progress;
            SendItemUseCommand(use);
        });
        if (Pass().BattlefieldPassInfoModel)
            send();
        else
            Pass().SendBattlefieldPassPanelInfoGetCommand(send);
    }

    void HandleResponseUseItem(const SFSObject& reply) override {
        const SFSObject effects = reply.GetSFSObject("itemEffectObj");
        const auto before = std::exchange(mBefore, {});
        if (before && effects && IsActivityOpen(event)) Pass().OnScoreGained(*before, effects);
        Bag().UpdateItemCount(reply.EnsureGetInt("itemId"), reply.EnsureGetInt("count"), /*isAni=*/true);
    }

private:
    static BattlefieldPass::BattlefieldPassActivity& Pass() {
        return *GetActivity<BattlefieldPass::BattlefieldPassActivity>();
    }

    std::optional<BattlefieldPass::PassProgress> mBefore;
};

class ItemUseFreeToChooseHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void BuyAndUse(const ItemUse&, Callback<bool>) override {}
    void OnReadyUseOne(const ItemUse& use) override {
        RefList<ChooseItemInfo> offer;
        for (const auto& [id, count] : ParsePairs(use.Item->Config->Para))
            if (auto choice = Make<ChooseItemInfo>(use.Item, id, count); choice->ItemInfo) offer.push_back(choice);
        if (offer.empty()) return ToastOf("item_use_error");
        const auto choose = [this, offer](int32_t count, int32_t index) { Choose(*offer.at(index), count); };
        mSystem.ShowFreeToChooseItem(offer, {this, choose}, Bag().GetItemCount(use.Item->Id));
    }

private:
    void Choose(const ChooseItemInfo& choice, int32_t count) {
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

    void BuyAndUse(const ItemUse&, Callback<bool>) override {}
    void OnReadyUseItem(const ItemUse& use) override {
        mItem = use.Item;
        Command("get.search.resource.good.status")
            .Waiting()
            .OnError(&HandleErrorCode)
            .Send({this, &ItemUseResourceSearchHandler::ShowSearches});
    }

    void HandleResponseUseItem(const SFSObject& reply) override {
        // "No target matches your search.", "A target was found. The report is in your mail."
        if (reply.ContainsKey("sa")) ToastOf(reply.EnsureGetInt("sa") < 1 ? "new_goods_201825" : "new_goods_201822");
        if (const SFSObject item = reply.GetSFSObject("item")) Bag().UpdateItemCount(item);
        ShowSearches(reply);
    }

private:
    void ShowSearches(const SFSObject& reply) {
        int32_t left = 0, all = 5;
        reply.Take("last_num", left).Take("all_time", all);
        mSystem.ShowResourceSearchItem(mItem, {this, &ItemUseResourceSearchHandler::Search}, left, all);
    }

    void Search(int32_t resourceId, int32_t powerLimited, int32_t lvLimited, bool isAlliance) {
        if (!CanUsing({mItem})) return;
        Send(Command("search.most.resource.no.protect")
                 .PutInt("rt", resourceId)
                 .PutLong("ft", powerLimited)
                 .PutInt("mt", lvLimited)
                 .PutInt("inv", isAlliance)
                 .PutInt("item_id", mItem->Id)
                 .Waiting());
    }

    Ref<ItemInfo> mItem;
};

void AskToReplace(const StatusConfigLine& running, const ItemInfo& item, Callback<> replace) {
    const auto goods = GoodsConfig::GetDataById(running.Goodid);
    const std::string name = Lang::GetString(goods ? goods->Name : running.Name);
    // "{0} is still active. Replace it with {1}?..."
    UIManager::CreateConfirmAlert(Lang::GetString(162086, name, item.Name()), std::move(replace));
}

}  // namespace

bool CheckUseStateTool(const ItemInfo& item, Callback<> goOn) {
    // What a running status of its group means; 1: nothing. All statuses of ours are ranked.
    enum Overlap { Ranked = 0, Stacks = 2, Excludes = 3 };
    const auto status = StatusConfig::GetDataById(item.GetBuffStatus());
    if (!status) return false;
    const int32_t overlap = status->Overlap;
    const auto rival = overlap == Ranked || overlap == Stacks || overlap == Excludes ? RunningRival(*status) : nullptr;
    if (rival && overlap == Stacks) return false;
    if (item.Config->IsProtectItem() && IsOwnCityInRelic()) {
        ToastOf("E40018");  // "No shield can be raised on this ground."
        return true;
    }
    if (!rival) return false;
    if (overlap == Excludes || status->Group < rival->Group)
        UIManager::CreateConfirmAlert(Lang::GetString(101433));  // "A stronger effect of this kind is already active."
    else
        AskToReplace(*rival, item, std::move(goOn));
    return true;
}

void RegisterRuledHandlers(ItemUseHandlerAgent& agent, ItemSystem& system) {
    using enum HandlerType;
    agent.RegisterItemUseHandler(UseAll, Make<ItemUseAllHandler>(system));
    agent.RegisterItemUseHandler(UseEffectStatus, Make<ItemUseEffectStatusHandler>(system));
    agent.RegisterItemUseHandler(CityDefenseWall, Make<ItemUseCityDefenseWallHandler>(system));
    agent.RegisterItemUseHandler(BuildingProductionUp, Make<ItemUseBuildingProductionUpHandler>(system));
    agent.RegisterItemUseHandler(BoxWithKey, Make<ItemUseBoxWithKeyHandler>(system));
    agent.RegisterItemUseHandler(RedPackage, Make<ItemUseRedPackageHandler>(system));
    agent.RegisterItemUseHandler(HandlerType::BattlefieldPass, Make<ItemUseBattlefieldPassHandler>(system));
    agent.RegisterItemUseHandler(FreeToChoose, Make<ItemUseFreeToChooseHandler>(system));
    agent.RegisterItemUseHandler(ResourceSearch, Make<ItemUseResourceSearchHandler>(system));
}
