/*
 * Sends the requests of "The Secret War" and keeps the state that comes back in Model. Opening,
 * choosing, going on and healing share SendAndParse, which updates the model before it calls back.
 * Buying takes another path, and replaces just the store from its reply.
 */
#include "activities/battles/strikeback/RTSStrikeBackHardActivity.h"

#include "activities/common/stores/StoreGoods.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/modes/strikeback/RTSHardStrikeBackContainer.h"

namespace StrikeBack {

ACTIVITY_MAKER(RTSStrikeBackHardActivity)

void RTSStrikeBackHardModel::ParseFrom(const SFSObject& data) {
    if (!data) return;  // a reply without data changes nothing
    data.Take("level", Level).Take("pos", Pos).Read("level_info", LevelInfo);
    const SFSObject event = data.GetSFSObject("level_event_info");
    if (event) event.Take("t", T);
    // Without an event both become null, so a fight or a store from the choice before doesn't stay
    // in the model.
    BattleMap = event ? event.GetSFSObject("m") : nullptr;
    StoreInfo = event ? event.GetSFSObject("store_info") : nullptr;
    data.Take("recovery_times", RecoveryTimes).Take("recovery_limit", RecoveryLimit);
    data.Take("free_recover", FreeRecover).Take("recover_cost", RecoverCost).Take("point", Point);
    Battle = data.GetSFSObject("battle");
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    // Needs both: he may not have chosen a troop yet, and the layer may not exist. Without the
    // layer the troop is kept in Battle alone.
    if (Battle && zone) zone->HardStrikeBackContainer->TroopData.Parse(Battle);
}

void RTSStrikeBackHardActivity::SendAndParse(Command command, Callback<SFSObject> onDone) {
    const auto onReply = [this, onDone](const SFSObject& reply) {
        Model.ParseFrom(reply);
        onDone(reply);
    };
    command.Waiting().Send({this, onReply});
}

void RTSStrikeBackHardActivity::SendOpenView(Callback<> onDone) {
    SendAndParse(Request("rts.war.secret.panel.open"), [onDone] { onDone(); });
}

void RTSStrikeBackHardActivity::SendChooseLevel(int32_t pos, Callback<SFSObject> onDone, Callback<> ifLate) {
    // The caller's callbacks travel with the request through LeadsTo. What SendAndParse runs after
    // updating the model is the Rewarding, which deals with the rewards under "rd" and shows no
    // alert.
    SendAndParse(Request("rts.war.secret.choose").PutInt("pos", pos).LeadsTo(std::move(onDone), std::move(ifLate)),
                 Rewarding("rd", nullptr, EnumRewardAlertType::None));
}

void RTSStrikeBackHardActivity::SendShopForward(Callback<> onDone) {
    SendAndParse(Request("rts.war.secret.forward"), [onDone] { onDone(); });
}

void RTSStrikeBackHardActivity::SendRecoveryTroop(bool isFree, Callback<> onDone) {
    SendAndParse(Request("rts.war.secret.troop.recovery").PutInt("t", isFree ? 1 : 0), [onDone] { onDone(); });
}

void RTSStrikeBackHardActivity::SendBuy(const std::string& configId, int32_t count, Callback<bool> onBought) {
    const auto onReply = [this, onBought](const SFSObject& reply) {
        // Only the store is seen now. When he goes on from it, that reply renews the rest.
        const SFSObject event = reply.GetSFSObject("level_event_info");
        // If the reply has no store, the old one stays and the purchase is still reported as done.
        if (const SFSObject store = event ? event.GetSFSObject("store_info") : nullptr) Model.StoreInfo = store;
        onBought(true);
    };
    // Success and failure both report to onBought: onReply passes true, and errors go through
    // NotBought. That is why the callback is copied into onReply and not moved.
    Request("rts.war.secret.store.buy")
        .PutUtfString("id", configId)
        .PutInt("c", count)
        .OnError(StoreGoods::NotBought(onBought))
        .Waiting()
        .Send(Rewarding("rewards", {this, onReply}, EnumRewardAlertType::None));
}

}  // namespace StrikeBack
