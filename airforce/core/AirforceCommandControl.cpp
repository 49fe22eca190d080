#include "airforce/core/AirforceCommandControl.h"

#include "activities/common/stores/StoreGoods.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/views/AirforceScienceUpView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/bigbook/BigBookDataProvider.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

void TellDone(const char* key) { UIManager::CreateCommonIconToast(Lang::GetString(key)); }

void ToastPowerChange(int64_t change) {
    UIManager::CreateCommonIconToast(
        Format(change > 0 ? "{0}    +{1}" : "{0}    {1}", Lang::GetString("airforce_power_text"), change));
}

std::vector<std::string> UuidsInBag(const std::vector<int32_t>& itemIds) {
    std::vector<std::string> uuids;
    for (int32_t id : itemIds) uuids.push_back(Bag().GetItemUUID(id));
    return uuids;
}

bool HasLevelUpItemOrTells(int32_t id) {
    if (Bag().GetItemCount(id) > 0) return true;
    UIManager::CreateConfirmAlert(Lang::GetString("rts_climb_refresh_tip"));
    return false;
}

// The item in these replies may lack its id.
void TakeCountOf(int32_t itemId, const SFSObject& reply) {
    if (const SFSObject item = reply.GetSFSObject("item")) Bag().UpdateItemCount(itemId, item.EnsureGetInt("count"));
}

// Cards that only show what recycling would bring.
ItemPresenterInfoList CardsOfYield(const SFSArray& goods) {
    ItemPresenterInfoList cards;
    for (const SFSObject& each : goods.Objects())
        if (const auto card = RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOODS, each.EnsureGetInt("num"),
                                                                  each.EnsureGetUtfString("item_id")))
            cards.push_back(card);
    return cards;
}

// Books them as his, without an alert.
ItemPresenterInfoList TakePrizes(const SFSArray& records) {
    return Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::None);
}

}  // namespace

// ---- what replies share ----

void AirforceCommandControl::Book(const SFSObject& reply, PowerShown shown) {
    Me().UpdateGold(reply);
    if (const SFSObject resources = reply.GetSFSObject("resource")) Resources().SyncResourceFromSfsObject(resources);
    // A single item. Where the key holds a list of new ones, the request takes them itself.
    if (reply.GetData("item").Type() == SFSType::Object) Bag().UpdateItemCount(reply.GetSFSObject("item"));
    for (const SFSObject& item : reply.GetSFSArray("items").Objects()) Bag().UpdateItemCount(item);
    if (const SFSArray pieces = reply.GetSFSArray("airForceEquip")) mParentSystem.EquipCtr.UpdateEquipDict(pieces);
    if (const SFSArray planes = reply.GetSFSArray("airPlanes")) mParentSystem.AirplaneCtl().UpdateAirplaneDict(planes);
    if (const SFSObject piece = reply.GetSFSObject("equip")) mParentSystem.EquipCtr.UpdateOrAddToDict(piece);

    if (reply.ContainsKey("power")) BookPower(Truncate64(reply.EnsureGetDouble("power")), shown);
}

void AirforceCommandControl::BookPower(int64_t power, PowerShown shown) {
    PowerModel& model = Me().PowerModel;
    if (shown == PowerShown::IfChanged) return model.ResetEquipPowerToast(power);
    if (shown == PowerShown::Always) ToastPowerChange(power - model.EquipPower.Value());
    model.EquipPower.SetValue(power);
}

Callback<SFSObject> AirforceCommandControl::BookThen(Callback<> then) {
    return {this, [=, this](const SFSObject& reply) {
                Book(reply);
                then();
            }};
}

// ---- planes ----

void AirforceCommandControl::SendGetMyAirplaneListData(Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        mParentSystem.mAirSupportControl.ParseFromServer(reply);
        callback();
    };
    Command("airforce.get.plane.list").Loading().Send({this, onReply});
}

void AirforceCommandControl::SendAirforceAssembleCommand(const std::string& planeId, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        if (const SFSObject plane = reply.GetSFSObject("plane")) mParentSystem.AirplaneCtl().AddOrUpdateInfo(plane);
        // Here "item" is a list: what is left of the parts.
        for (const SFSObject& item : reply.GetSFSArray("item").Objects()) Bag().UpdateItemInfo(item);
        UIManager::BackToUIMain();
        mParentSystem.UIController.OpenAirplaneShowView();
        callback();
    };
    Command("assemble.air.plane").PutUtfString("plane_id", planeId).Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendAirplaneStationCommand(const std::string& planeId, EnumAirplaneState status,
                                                        Callback<> callback) {
    Command("airforce.station.plane")
        .PutUtfString("plane_id", planeId)
        .PutInt("status", static_cast<int32_t>(status))
        .Waiting()
        .Send(BookThen(callback));
}

void AirforceCommandControl::SendAirplaneShowCommand(const std::string& planeId) {
    const auto onReply = [this](const SFSObject& reply) {
        if (const auto shownPlaneId = ParseNumber<int32_t>(reply.EnsureGetUtfString("show_plane")))
            mParentSystem.AirplaneCtl().UpdateShowPlaneId(*shownPlaneId);
    };
    Command("airforce.show.plane").PutUtfString("plane_id", planeId).Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendUpgradePlane(const Ref<AirplaneInfo>& plane, int32_t levelUpItem, int32_t times,
                                              Callback<std::vector<int32_t>> callback) {
    if (!HasLevelUpItemOrTells(levelUpItem)) return;
    const auto onReply = [=, this](const SFSObject& reply) {
        // "The plane has reached its highest level for now: only {0} were used."
        if (reply.ContainsKey("use_num"))
            UIManager::CreateConfirmAlert(Lang::GetString(166312, reply.EnsureGetInt("use_num")));
        Book(reply);
        mParentSystem.AirplaneCtl().UpdatePlane(*plane, reply);
        TakeCountOf(levelUpItem, reply);
        if (reply.ContainsKey("item")) TellDone("airplane_up_level_success");
        std::vector<int32_t> hits;
        reply.Take("hit", hits);
        callback(hits);
    };
    Command("level.up.plane")
        .PutUtfString("plane_id", plane->Config.IDStr)
        .PutUtfString("uuid", Bag().GetItemUUID(levelUpItem))
        .PutInt("times", times)
        .Waiting()
        .Send({this, onReply});
}

void AirforceCommandControl::SendUpgradeStar(const Ref<AirplaneInfo>& plane, const std::vector<int32_t>& upStarItems,
                                             int32_t useNewTool, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        TellDone("evolution_success");
        mParentSystem.AirplaneCtl().UpdatePlane(*plane, reply);
        Book(reply);
        callback();
    };
    Command("star.up.plane")
        .PutUtfString("plane_id", plane->Config.IDStr)
        .PutSFSArray("uuids", UuidsInBag(upStarItems))
        .PutInt("index", useNewTool)
        .Waiting()
        .Send({this, onReply});
}

void AirforceCommandControl::SendActiveCore(const Ref<AirplaneInfo>& plane, const std::string& coreId,
                                            const std::vector<int32_t>& items, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        TellDone("104908");  // "Done! "
        Book(reply);
        plane->UpdateCoreData(reply);
        plane->SyncInfo.Level.SetValueAndForceNotify(plane->SyncInfo.Level.Value());  // its badge shows the first core
        callback();
    };
    Command("plane.core.active")
        .PutUtfString("plane_id", plane->Config.IDStr)
        .PutUtfString("core_id", coreId)
        .PutSFSArray("uuids", UuidsInBag(items))
        .Waiting()
        .Send({this, onReply});
}

void AirforceCommandControl::SendUpgradeCore(const Ref<AirplaneInfo>& plane, const std::string& coreId,
                                             int32_t levelUpItem, int32_t times, Callback<> callback) {
    if (!HasLevelUpItemOrTells(levelUpItem)) return;
    const auto onReply = [=, this](const SFSObject& reply) {
        TellDone("airplane_up_level_success");
        Book(reply);
        plane->UpdateCoreData(reply);
        TakeCountOf(levelUpItem, reply);
        callback();
    };
    Command("plane.core.level.up")
        .PutUtfString("plane_id", plane->Config.IDStr)
        .PutUtfString("core_id", coreId)
        .PutUtfString("uuid", Bag().GetItemUUID(levelUpItem))
        .PutInt("num", times)
        .Waiting()
        .Send({this, onReply});
}

// ---- research ----

void AirforceCommandControl::SendScienceTrainCommand() {
    const auto onReply = [this](const SFSObject& reply) {
        // A game server may name the request that it answers, which the included one never does.
        if (reply.ContainsKey("cmd") && reply.EnsureGetUtfString("cmd") != "airforce.train") return;
        BookTraining(reply);
        if (reply.ContainsKey("critical") && reply.ContainsKey("points"))
            AirforceTechTrainAni::Open(reply.EnsureGetInt("critical"), reply.EnsureGetInt("points"));
    };
    Command("airforce.train").Waiting().Send({this, onReply});
}

void AirforceCommandControl::BookTraining(const SFSObject& reply) {
    reply.Take("collect_times", mParentSystem.AfScienceDataProvider.AirforceChance);
    mParentSystem.AfScienceDataProvider.ParserAirforceTrainTime(reply);
    if (reply.ContainsKey("pointsTotal"))
        Resources().SetResPropertyByType(EnumWorldResourceType::SkyPoint, reply.EnsureGetLong("pointsTotal"));
}

void AirforceCommandControl::SendAirforceScienceUpgradeCommand(const std::string& scienceId, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        Book(reply, PowerShown::Silently);
        mParentSystem.AfScienceDataProvider.UpdateData(reply);
        TellDone("airforce_tech_finish");
        const int32_t id = NumberOrZero(scienceId);
        if (const auto science = mParentSystem.AfScienceDataProvider.GetAfScienceModelById(id))
            UIManager::CreateToast(
                Lang::GetString("airforce_tech_finish_desc", Lang::GetString(science->Config->Name), science->Level),
                "icon_airforce_train");
        callback();
    };
    Command("airforce.science.unlock").PutUtfString("itemId", scienceId).Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendBigBookSkillUpgradeCommand(const std::string& scienceId, Callback<> callback) {
    City().BigBook->SendSkillUpgradeCommand(scienceId, callback);
}

void AirforceCommandControl::SendScienceResetCommand(const std::string& planeId, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        Book(reply, PowerShown::Silently);
        if (reply.ContainsKey("back_res")) AirforceTechTrainAni::Open(/*critical=*/1, reply.EnsureGetLong("back_res"));
        mParentSystem.AfScienceDataProvider.UpdateData(reply);
        callback();
    };
    Command("air.force.science.reset").PutUtfString("p_id", planeId).Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendAirforceUseActiveSkillCommand(const std::string& scienceSkillId, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        mParentSystem.AfScienceDataProvider.UpdateData(reply);
        callback();
    };
    Command("airforce.use.active.skill").PutUtfString("id", scienceSkillId).Waiting().Send({this, onReply});
}

// ---- equipment ----

void AirforceCommandControl::SendAirplaneChangeEquip(const std::string& uuid, int32_t pos, int32_t planeId,
                                                     Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        mParentSystem.EquipCtr.MoveEquip(uuid, planeId);  // first, while the piece still knows the plane that it leaves
        Book(reply, PowerShown::Always);                  // also tells that a swap has changed nothing
        UIManager::AlertViewManager().CloseAllView();
        callback();
    };
    Command("puton.air.force.equips")
        .PutUtfString("uuid", uuid)
        .PutInt("pos", pos)
        .PutUtfString("plane_id", std::to_string(planeId))
        .Waiting()
        .Send({this, onReply});
}

void AirforceCommandControl::SendApEquipStrengthenCommand(const std::string& equipUuid, const std::string& itemUuid,
                                                          int32_t levels, Callback<SFSObject> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        TellDone("161827");  // "Strengthened!"
        Book(reply);
        callback(reply);
    };
    Command command("air.equips.strengthen");
    command.PutUtfString("equip_uuid", equipUuid).PutUtfString("item_uuid", itemUuid);
    if (levels > 0) command.PutInt("t", levels);  // without it, one level
    command.Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendAirplaneEquipRefineCommand(const Uuids& materials, const std::string& uuid) {
    const auto onReply = [=, this](const SFSObject& reply) {
        ToastOf(166223);  // "The equipment has been refined."
        for (const std::string& material : materials) mParentSystem.EquipCtr.RemoveEquipInfo(material);
        Book(reply);
    };
    Command("air.equips.strengthen.breakthrough")
        .PutSFSArray("materials", materials)
        .PutUtfString("uuid", uuid)
        .Waiting()
        .Send({this, onReply});
}

void AirforceCommandControl::SendAirplaneEquipNewToolRefineCommand(const std::string& uuid) {
    const auto onReply = [this](const SFSObject& reply) {
        ToastOf(166223);  // "The equipment has been refined."
        if (const SFSObject tool = reply.GetSFSObject("item_info")) Bag().UpdateItemInfo(tool);
        Book(reply);
    };
    Command("air.equips.item.strengthen.breakthrough").PutUtfString("uuid", uuid).Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendAirplaneEquipIdentifyCommand(const std::string& uuid, Callback<int64_t> callback,
                                                              Callback<> onEnd) {
    const auto onReply = [=, this](const SFSObject& reply) {
        // Pays first, as the reply may bring the next price. So does a reset.
        if (const auto piece = mParentSystem.EquipCtr.GetInfoForCurAirplaneEquipsDict(uuid))
            Bag().ConsumeManyItem(ITEM_AIRFORCE_EQUIP_IDENTIFY_ITEM, piece->IdentificationNeedItemCount.Value());
        const PowerModel::Part& power = Me().PowerModel.EquipPower;
        const int64_t powerBefore = power.Value();
        Book(reply, PowerShown::Silently);
        callback(power.Value() - powerBefore);
    };
    Command("air.force.equip.identify").PutUtfString("uuid", uuid).Finally(onEnd).Send({this, onReply});
}

void AirforceCommandControl::SendAirplaneEquipResetIdentifyCommand(const std::string& uuid, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        if (const auto piece = mParentSystem.EquipCtr.GetInfoForCurAirplaneEquipsDict(uuid))
            Bag().ConsumeManyItem(piece->ResetIdentificationNeedItemId.Value(),
                                  piece->ResetIdentificationNeedItemCount.Value());
        Book(reply);
        callback();
    };
    Command("air.force.equip.reset.identify").PutUtfString("uuid", uuid).Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendResolveAirForceEquipBatchCommand(const Uuids& uuids, bool preview,
                                                                  Callback<bool, Cards> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        // Only after recycling the server sends the pieces that are left.
        if (!reply.ContainsKey("airForceEquip")) return callback(false, CardsOfYield(reply.GetSFSArray("goods")));
        mParentSystem.EquipCtr.UpdateEquipDict(reply.GetSFSArray("airForceEquip"));
        ItemSystem& items = *Systems().Item();
        if (reply.ContainsKey("goods"))
            items.FlyRewardItemWithAni(items.GetRewardController().HandleMyRewardsWithSFSObj(reply, /*isSum=*/false));
        callback(true, {});
    };
    Command("resolve.air.force.equip.batch")
        .PutSFSArray("uuids", uuids)
        .PutBool("preview", preview)
        .Waiting()
        .Send({this, onReply});
}

// ---- components ----

void AirforceCommandControl::SendBuildTetrisCommand(const SFSArray& tetris, int32_t planeId, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        ToastOf("tetrisAttributes_buildOk");
        Book(reply);
        mParentSystem.PluginsCtl.ApplyLayout(planeId, tetris);
        callback();
    };
    Command("airforce.build.tetris")
        .PutSFSArray("tetris", tetris)
        .PutInt("plane", planeId)
        .Waiting()
        .Send({this, onReply});
}

void AirforceCommandControl::SendResolveAirForceComponetBatchCommand(const Uuids& uuids, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        for (const std::string& uuid : uuids) mParentSystem.PluginsCtl.DeleteInfoFromDict(uuid);
        Cards fused;
        for (const SFSObject& record : reply.GetSFSArray("reward").Objects())
            if (const auto component = mParentSystem.PluginsCtl.UpdateOrAddToDict(record.GetSFSObject("value")))
                fused.push_back(component);
        if (!fused.empty()) Systems().Item()->FlyRewardItemWithAni(fused);
        callback();
    };
    Command("resolve.air.force.tetris.batch").PutSFSArray("uuids", uuids).Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendResolveAirForceTetrisRewardPoolCommand(Callback<Cards> callback) {
    Command("resolve.air.force.tetris.reward.pool").Waiting().Send([=](const SFSObject& reply) {
        Cards pool;
        for (const SFSObject& record : reply.GetSFSArray("reward").Objects()) {
            const SFSObject value = record.GetSFSObject("value");
            if (!value.ContainsKey("id")) continue;
            const auto type = static_cast<EnumRewardType>(record.EnsureGetInt("type"));
            if (const auto card = RewardItemFactory::CreateRewardItem(type, 1, value.EnsureGetUtfString("id")))
                pool.push_back(card);
        }
        callback(pool);
    });
}

// ---- lotteries, the store and the bag ----

void AirforceCommandControl::SendGetEquipsSellInfoCommand(Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        mParentSystem.AfEquipsSellControll.ParseFromServer(reply);
        callback();
    };
    Command("get.equips.sell.info").Loading().Send({this, onReply});
}

void AirforceCommandControl::SendAirplaneEquipSaleCommand(const std::string& uuid, int32_t times, bool free,
                                                          Callback<Cards, std::string> callback, Callback<> onEnd) {
    const auto onReply = [=, this](const SFSObject& reply) {
        // Only a single draw can be free.
        if (times != 1 || !free) Bag().ConsumeManyItem(ITEM_AIRFORCE_EQUIP_LOTTERY_CARD, times);
        mParentSystem.AirforceDataProvider.TakeNextFree(reply);
        mParentSystem.AfEquipsSellControll.UpdatePermanentLotteryModel(reply);
        Cards prizes = TakePrizes(reply.GetSFSArray("extra_reward"));
        std::ranges::reverse(prizes);  // the last extra prize is shown first
        for (const auto& prize : TakePrizes(reply.GetSFSArray("lottery_reward"))) prizes.push_back(prize);
        callback(prizes, "");
    };
    Command("air.equips.lottery")
        .PutUtfString("uuid", uuid)
        .PutInt("times", times)
        .PutBool("free", free)
        .OnError([=](const std::string& code) { callback({}, code); })
        .Finally(onEnd)
        .Send({this, onReply});
}

void AirforceCommandControl::SendAirEquipsActivityLotteryCommand(const std::string& uuid, int32_t type,
                                                                 Callback<Cards> callback, Callback<> onEnd) {
    const auto onReply = [=, this](const SFSObject& reply) {
        Book(reply);
        callback(TakePrizes(reply.GetSFSArray("reward")));
    };
    Command("air.equips.schedule.lottery")
        .PutUtfString("uuid", uuid)
        .PutInt("type", type)
        .Finally(onEnd)
        .Send({this, onReply});
}

void AirforceCommandControl::SendEquipStoreOpenCommand(Callback<SFSObject> callback) {
    Command("air.force.equip.shop.open").Loading().Send(callback);
}

void AirforceCommandControl::SendEquipStoreBuyCommand(const std::string& itemId, int32_t count, int32_t price,
                                                      Callback<bool> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        for (const SFSObject& record : reply.GetSFSArray("goods").Objects()) {
            const auto type = static_cast<EnumRewardType>(record.EnsureGetInt("type"));
            if (type == EnumRewardType::R_AirforceEquip)
                mParentSystem.EquipCtr.UpdateOrAddToDict(record.GetSFSObject("value"));
            if (type == EnumRewardType::R_GOODS) Bag().UpdateItemInfo(record.GetSFSObject("value"));
        }
        Bag().ConsumeManyItem(ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM, int64_t{count} * price);
        callback(true);
    };
    Command("air.force.equip.shop.buy")
        .PutUtfString("item_id", itemId)
        .PutInt("item_count", count)
        .OnError(StoreGoods::NotBought(callback))
        .Waiting()
        .Send({this, onReply});
}

void AirforceCommandControl::SendBuyEquipSpaceCommand(Callback<bool> callback) {
    const auto onReply = [=, this] {
        TellDone("119522");  // "Your store has more room now."
        AirforceDataProviderControl& bag = mParentSystem.AirforceDataProvider;
        auto& gold = Me().Gold;
        gold.SetValue(gold.Value() - bag.BuySpaceGold);
        bag.MaxBagNum.SetValue(bag.MaxBagNum.Value() + bag.BuySpaceNum);
        callback(true);
    };
    Command("buy.air.force.equip.space").Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendEquipExchangeHandleCommand(int32_t type, const std::string& firstId,
                                                            const std::string& secondId, Callback<SFSObject> onReply) {
    // To the server, the first piece is "m_id".
    Command("air.force.equip.exchange.handle")
        .PutInt("type", type)
        .PutUtfString("h_id", secondId)
        .PutUtfString("m_id", firstId)
        .Waiting()
        .Send(onReply);
}
