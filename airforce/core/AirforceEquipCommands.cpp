// The requests for planes' equipment and components, and for the store and lotteries that sell them.
#include "airforce/core/AirforceCommandControl.h"

#include "activities/common/stores/StoreGoods.h"
#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "net/Command.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"

namespace {

// Cards that only show what recycling would bring.
ItemPresenterInfoList CardsOfYield(const SFSArray& goods) {
    ItemPresenterInfoList cards;
    // The factory may return no card for an id. Such goods are left out, so there can be fewer
    // cards than records.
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

// ---- equipment ----

void AirforceCommandControl::SendAirplaneChangeEquip(const std::string& uuid, int32_t pos, int32_t planeId,
                                                     Callback<> callback) {
    // The reply comes after this method has returned, so the lambda keeps its own copies of the
    // uuid, the plane and the callback. A capture by reference would dangle.
    const auto onReply = [=, this](const SFSObject& reply) {
        mParentSystem.EquipCtr.MoveEquip(uuid, planeId);  // first, while the piece still knows the plane that it leaves
        Book(reply, PowerShown::Always);                  // also tells that a swap has changed nothing
        callback();
    };
    // The place goes out as a number but the plane as text, so taking a piece off sends "-1".
    Command("puton.air.force.equips")
        .PutUtfString("uuid", uuid)
        .PutInt("pos", pos)
        .PutUtfString("plane_id", std::to_string(planeId))
        .Waiting()
        .LeadsTo([] { UIManager::AlertViewManager().CloseAllView(); })
        .Send({this, onReply});
}

void AirforceCommandControl::SendApEquipStrengthenCommand(const std::string& equipUuid, const std::string& itemUuid,
                                                          int32_t levels, Callback<SFSObject> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        UIManager::CreateCommonIconToast(Lang::GetString(161827));  // "Strengthened!"
        // Booked before the caller hears of it, so that a view can read the new values from the
        // models as well as from the raw reply.
        Book(reply);
        callback(reply);
    };
    Command command("air.equips.strengthen");
    command.PutUtfString("equip_uuid", equipUuid).PutUtfString("item_uuid", itemUuid);
    // A count of 0 or less isn't refused but leaves the field out, while 5 sends "t" as 5. This
    // optional field is why the command isn't built in one chain.
    if (levels > 0) command.PutInt("t", levels);  // without it, one level
    command.Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendAirplaneEquipRefineCommand(const Uuids& materials, const std::string& uuid) {
    const auto onReply = [=, this](const SFSObject& reply) {
        ToastOf(166223);  // "The equipment has been refined."
        // The pieces used up are removed by the uuids that were sent, and only once the server has
        // agreed. Removing them on sending would lose them from the store after a refusal.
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
        // The tool is paid for by taking over the server's record of it, not by subtracting a
        // count as identifying does. Without "item_info" the bag stays as it is.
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
        // A reference, so that the second reading below sees the power after booking. The number
        // before it must be copied out first: 1000 before and 1250 after give the callback 250.
        const PowerModel::Part& power = Me().PowerModel.EquipPower;
        const int64_t powerBefore = power.Value();
        // Silent because the caller shows the change himself. Any other mode could announce it
        // before his animation ends.
        Book(reply, PowerShown::Silently);
        callback(power.Value() - powerBefore);
    };
    // A refusal skips the callback but still reaches `onEnd`, so whatever must happen in both
    // cases, such as unlocking a button, belongs there.
    Command("air.force.equip.identify").PutUtfString("uuid", uuid).Finally(onEnd).Send({this, onReply});
}

void AirforceCommandControl::SendAirplaneEquipResetIdentifyCommand(const std::string& uuid, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        // Both the item and its count come from the piece, so they are read before Book can change
        // them. If the piece is no longer in the store, nothing is paid here, but the reply is
        // still booked.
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
    // One handler serves the preview and the recycling. The content of the reply decides between
    // them, not `preview`, so a preview leaves the store and the bag untouched.
    const auto onReply = [=, this](const SFSObject& reply) {
        // Only after recycling the server sends the pieces that are left.
        if (!reply.ContainsKey("airForceEquip")) return callback(false, CardsOfYield(reply.GetSFSArray("goods")));
        // The list tells what is left, so the recycled uuids aren't removed one by one as in
        // refining.
        mParentSystem.EquipCtr.UpdateEquipDict(reply.GetSFSArray("airForceEquip"));
        ItemSystem& items = *Systems().Item();
        if (reply.ContainsKey("goods"))
            items.FlyRewardItemWithAni(items.GetRewardController().HandleMyRewardsWithSFSObj(reply, /*isSum=*/false));
        // No cards are handed over here, as the yield has already been booked and has flown to the
        // bag. A caller who booked or showed it again would double it.
        callback(true, {});
    };
    Command command("resolve.air.force.equip.batch");
    command.PutSFSArray("uuids", uuids).PutBool("preview", preview);
    (preview ? command.LeadsOn() : command.Waiting()).Send({this, onReply});
}

// ---- components ----

void AirforceCommandControl::SendBuildTetrisCommand(const SFSArray& tetris, int32_t planeId, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        ToastOf("tetrisAttributes_buildOk");
        Book(reply);
        // The board takes the layout that was sent, not one from the reply. It must therefore wait
        // for the server's consent, or a refused layout would stay on the board.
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
        // Deleting comes before adding. The other way round, a result that came back under one of
        // the sent uuids would be deleted at once.
        for (const std::string& uuid : uuids) mParentSystem.PluginsCtl.DeleteInfoFromDict(uuid);
        Cards fused;
        // A record that gives no component is skipped. The callback below runs even if none is
        // left to fly.
        for (const SFSObject& record : reply.GetSFSArray("reward").Objects())
            if (const auto component = mParentSystem.PluginsCtl.UpdateOrAddToDict(record.GetSFSObject("value")))
                fused.push_back(component);
        if (!fused.empty()) Systems().Item()->FlyRewardItemWithAni(fused);
        callback();
    };
    Command("resolve.air.force.tetris.batch").PutSFSArray("uuids", uuids).Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendResolveAirForceTetrisRewardPoolCommand(Callback<Cards> callback) {
    // Only builds cards for display and changes no model, so the handler needs the callback but
    // not this controller.
    Command("resolve.air.force.tetris.reward.pool").LeadsOn().Send([=](const SFSObject& reply) {
        Cards pool;
        for (const SFSObject& record : reply.GetSFSArray("reward").Objects()) {
            const SFSObject value = record.GetSFSObject("value");
            // The card is made from the id alone, so an entry without one can't be shown. The
            // count is 1 for each, since the pool tells what may come and not how much.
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
        // Parsed before the callback, so that the caller can read the lotteries from the models;
        // he gets no data himself.
        mParentSystem.AfEquipsSellControll.ParseFromServer(reply);
        callback();
    };
    Command("get.equips.sell.info").Loading().Send({this, onReply});
}

void AirforceCommandControl::SendAirplaneEquipSaleCommand(const std::string& uuid, int32_t times, bool free,
                                                          Callback<Cards, std::string> callback, Callback<> onEnd) {
    // The price is one ticket per draw. Ten draws cost 10 even if `free` is set, one draw costs 1,
    // and only one draw with `free` costs nothing.
    const auto onReply = [=, this](const SFSObject& reply) {
        // Only a single draw can be free.
        if (times != 1 || !free) Bag().ConsumeManyItem(ITEM_AIRFORCE_EQUIP_LOTTERY_CARD, times);
        // Leaves the time of the next free draw alone if the reply doesn't mention it.
        mParentSystem.AirforceDataProvider.TakeNextFree(reply);
        mParentSystem.AfEquipsSellControll.UpdatePermanentLotteryModel(reply);
        // Both arrays are booked, and only the list for display is rearranged: extra prizes A, B
        // and lottery prizes C, D are shown as B, A, C, D.
        Cards prizes = TakePrizes(reply.GetSFSArray("extra_reward"));
        std::ranges::reverse(prizes);  // the last extra prize is shown first
        for (const auto& prize : TakePrizes(reply.GetSFSArray("lottery_reward"))) prizes.push_back(prize);
        // The empty code marks success. After an error the callback gets no prizes but a code, so
        // callers should look at the code and not at the number of prizes.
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
    // Unlike the permanent lottery, this one subtracts no tickets itself and passes on no error
    // code: after a refusal the caller hears only `onEnd`.
    Command("air.equips.schedule.lottery")
        .PutUtfString("uuid", uuid)
        .PutInt("type", type)
        .Finally(onEnd)
        .Send({this, onReply});
}

void AirforceCommandControl::SendEquipStoreOpenCommand(Callback<SFSObject> callback) {
    // Nothing is kept in the models: the raw reply goes straight to the caller.
    Command("air.force.equip.shop.open").Loading().Send(callback);
}

void AirforceCommandControl::SendEquipStoreBuyCommand(const std::string& itemId, int32_t count, int32_t price,
                                                      Callback<bool> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        for (const SFSObject& record : reply.GetSFSArray("goods").Objects()) {
            // Pieces go to the equipment store and goods to the bag. Records of other types are
            // passed over.
            const auto type = static_cast<EnumRewardType>(record.EnsureGetInt("type"));
            if (type == EnumRewardType::R_AirforceEquip)
                mParentSystem.EquipCtr.UpdateOrAddToDict(record.GetSFSObject("value"));
            if (type == EnumRewardType::R_GOODS) Bag().UpdateItemInfo(record.GetSFSObject("value"));
        }
        // Widened before multiplying, as the product may not fit 32 bits: 50000 pieces at 50000
        // make 2500000000, above the limit of 2147483647.
        Bag().ConsumeManyItem(ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM, int64_t{count} * price);
        callback(true);
    };
    // The price isn't sent. It serves only to subtract the cost above, so the caller must pass the
    // price of one piece and not the total.
    Command("air.force.equip.shop.buy")
        .PutUtfString("item_id", itemId)
        .PutInt("item_count", count)
        .OnError(StoreGoods::NotBought(callback))
        .Waiting()
        .Send({this, onReply});
}

void AirforceCommandControl::SendBuyEquipSpaceCommand(Callback<bool> callback) {
    // The reply isn't read: cost and gain come from the settings, so ParseOnInit must have run, as
    // both are -1 before. With 500 gold, a price of 100 and 20 places on top of 200, he ends with
    // 400 gold and 220 places.
    const auto onReply = [=, this] {
        UIManager::CreateCommonIconToast(Lang::GetString(119522));  // "Your store has more room now."
        AirforceDataProviderControl& bag = mParentSystem.AirforceDataProvider;
        // Must be a reference, or the new amount would be set on a copy and the player's gold
        // would stay the same.
        auto& gold = Me().Gold;
        gold.SetValue(gold.Value() - bag.BuySpaceGold);
        bag.MaxBagNum.SetValue(bag.MaxBagNum.Value() + bag.BuySpaceNum);
        callback(true);
    };
    Command("buy.air.force.equip.space").Waiting().Send({this, onReply});
}

// Static and without any booking: the reply goes to `onReply` as it came, and what follows from it
// is up to the caller.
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
