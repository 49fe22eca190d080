// Applies the changes that a used item has made outside the bag.
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/notifications/NotificationSystem.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/TroopsSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/status/BuffSystem.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/vip/VipDataProvider.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "ui/core/UIManager.h"
#include "ui/main/UIMainTD.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

namespace {

// An id of 0 means that the reply named no status.
struct BegunStatus {
    int32_t id = 0;
    int64_t start = 0, end = 0;  // world milliseconds
};

bool IsShield(int32_t statusId) {
    // Both ends belong to the range, so the ids of the shields must lie between these two
    // constants, with no other status among them.
    return statusId >= GameEffectGeneralProvider::PLAYER_PROTECTED_TIME1 &&
           statusId <= GameEffectGeneralProvider::PLAYER_PROTECTED_TIME6;
}

// Begins every status that the reply names, and returns the last one.
BegunStatus BeginStatuses(const SFSObject& effectState) {
    // "startTime" lies in the same object as the statuses and holds for all of them.
    BegunStatus last{.start = effectState.EnsureGetLong("startTime")};
    for (const SFSValue& each : effectState) {
        // The key is the status id and the value its end. {"startTime": 1000000, "501": 4600000}
        // gives id 501 with end 4600000; "startTime" is no number and is skipped.
        const std::optional<int32_t> id = ParseNumber<int32_t>(each.Key());
        if (!id) continue;
        last.id = *id;
        last.end = each.ToLong();
        // Wants seconds: 4600999 ms become 4600, as the division is done in integers before the
        // cast.
        GameEffects().AddOrUpdateStatus(*id, static_cast<double>(last.end / 1000));
        if (!IsShield(*id)) continue;
        // The main bar needn't exist at this moment; the status has been added all the same.
        if (Ptr<UIMainTD> main = UIManager::ActionBarViewMgr().GetActionBarView<UIMainTD>())
            main->UpdateViewFragments();
    }
    return last;
}

// How often the status takes effect before it ends; 0: it lasts for a time.
int32_t UsesOf(int32_t statusId, const SFSObject& effects) {
    for (const SFSValue& each : effects.GetSFSArray("status")) {
        const SFSObject state = each.As<SFSObject>();
        if (state.EnsureGetInt("stateId") == statusId) return state.EnsureGetInt("effect_times");
    }
    return 0;
}

void UpdateStatusEffect(const SFSObject& effects, const BegunStatus& status, const ItemInfo& item) {
    BuffSystemDataController& statuses = Systems().Buff()->DataController();
    const EnumItemStatusType type{item.Config->Type2};
    // A status that counts uses is stored with that number, and its start and end are dropped. One
    // without uses gets both times.
    if (const int32_t uses = UsesOf(status.id, effects))
        statuses.UpdateEffectTimeToolStatus(status.id, uses, type);
    else
        statuses.AddOrUpdateStatusItem(type, status.id, status.start, status.end);
}

void RemindOfEnd(const BegunStatus& status, const ItemInfo& item) {
    // The end is in milliseconds, the world clock in seconds: an end of 4600000 at 4000 leaves
    // 600. If nothing is left, no notification is planned.
    const int64_t remaining = status.end / 1000 - TimeHelper::GetWorldTimestampInSec();
    if (remaining <= 0) return;
    // "Your {0} has run out."
    Systems().Notification()->GetNotifyCtrl().SendNotification(NotifyIdProviderFactory::OtherNotifyIdProvider(item.Id),
                                                               Lang::GetString("push04", item.Name()), remaining);
    Systems().Net()->SendClientDebugCommand(Format("Shield TimeOut {0}", item.Id),
                                            Format("{0} seconds before the shield expires", remaining));
}

}  // namespace

// Balances come first, then the old status is finished, and only then do the new ones begin.
// Finishing it later would end the new status at once if both had the same id.
void ItemUseBaseHandler::HandleUseBuffItem(ItemInfo& item, const SFSObject& effects) {
    UpdateRelativeData(effects);
    if (effects.ContainsKey("oldStatus")) GameEffects().FinishStatus(effects.EnsureGetInt("oldStatus"));
    if (const SFSObject effectState = effects.GetSFSObject("effectState")) {
        const BegunStatus status = BeginStatuses(effectState);
        // Other items can begin a status as well, but only a status item is entered in the buff
        // data and gets a reminder. If the reply names several statuses, both go by the last one.
        if (item.Config->Type() == EnumItemType::StatusEffect) {
            UpdateStatusEffect(effects, status, item);
            RemindOfEnd(status, item);
        }
    }
    // Tested for its type, as "status" needn't be a list. The entries are the ones in which UsesOf
    // looks for the uses.
    if (const SFSValue states = effects.GetData("status"); states.Is<SFSArray>())
        for (const SFSValue& state : states.Elements()) GameEffects().AddEffectState(state.As<SFSObject>());
}

// Takes over whatever balances the effects carry. The VIP and troop parts run only if their key is
// there, since an item usually changes just some of these.
void ItemUseBaseHandler::UpdateRelativeData(const SFSObject& effects) {
    PlayerSystem& player = *Systems().Player();
    player.WorldInfoDataProvider.WorldInfo.UpdateFrom(effects);
    player.PlayerInfo.UpdateRemainGold(effects);
    if (effects.ContainsKey("vip")) VipData().OnReceiveActiveVipWithItem(effects);
    if (effects.ContainsKey("armyId")) {
        OwnTroops().UpdateArmyCount(effects.EnsureGetUtfString("armyId"), effects.EnsureGetInt("free"));
        // The home layer is looked up and used directly, so this must stay behind the test for the
        // home scene.
        if (Scenes().CurrentSceneType() == SceneType::Home)
            LayerFinderProperty<HomeLayer>::TryFindLayer()->OnHomeTroopDisplayChanged();
    }
    // Vouchers: live servers may send them under either name.
    effects.Take(effects.ContainsKey("prepaid_points") ? "prepaid_points" : "points", player.PlayerInfo.ToyPoints);

    ResourceInfoModel& stock = Resources();
    effects.Take("bullet_count", stock.BulletCount);
    // The balance of sand coins comes under the name "sand_score" and is written straight into the
    // stock.
    effects.Take("sand_score", stock.GetResPropertyByType(EnumWorldResourceType::SandCoin));
    Systems().WorldMap()->ThroneController().TakeKingScore(effects);
}
