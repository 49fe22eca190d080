/*
 * Sends the air force's commands and books their replies into the models. A typical request builds
 * a Command, adds its parameters and handles the reply in a closure that updates the state and
 * runs the caller's callback last, so the callback finds the new values. Book takes the parts that
 * many replies share, such as gold, resources, items, pieces, planes and power; the handlers add
 * what is special to their request. The results go to the parent system's controls, the bag, the
 * resources and the player.
 */
#include "airforce/core/AirforceCommandControl.h"

#include "airforce/core/AirforceSystem.h"
#include "airforce/views/AirforceScienceUpView.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceSystem.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "player/bigbook/BigBookDataProvider.h"
#include "player/models/PlayerModel.h"
#include "ui/core/UIManager.h"

namespace {

void TellDone(const char* key) { UIManager::CreateCommonIconToast(Lang::GetString(key)); }

// A loss brings its minus sign along with the number, so only a gain needs a sign added: 120 gives
// "+120", -50 gives "-50", and 0 stands without one.
void ToastPowerChange(int64_t change) {
    UIManager::CreateCommonIconToast(
        Format(change > 0 ? "{0}    +{1}" : "{0}    {1}", Lang::GetString("airforce_power_text"), change));
}

// Keeps the order and the length of the list, so an id that is given twice yields two entries.
std::vector<std::string> UuidsInBag(const std::vector<int32_t>& itemIds) {
    std::vector<std::string> uuids;
    for (int32_t id : itemIds) uuids.push_back(Bag().GetItemUUID(id));
    return uuids;
}

// Guards a request before it is sent. On false the player has already been told and the caller
// just returns, so neither the command nor its callback runs.
bool HasLevelUpItemOrTells(int32_t id) {
    if (Bag().GetItemCount(id) > 0) return true;
    UIManager::CreateConfirmAlert(Lang::GetString("rts_climb_refresh_tip"));
    return false;
}

// The item in these replies may lack its id.
void TakeCountOf(int32_t itemId, const SFSObject& reply) {
    // The id comes from the request that was sent. Without an item in the reply the bag is left
    // alone.
    if (const SFSObject item = reply.GetSFSObject("item")) Bag().UpdateItemCount(itemId, item.EnsureGetInt("count"));
}

}  // namespace

// ---- what replies share ----

void AirforceCommandControl::Book(const SFSObject& reply, PowerShown shown) {
    Me().UpdateGold(reply);
    // From here on each key is optional: a missing one leaves its part of the state as it was,
    // which lets replies to different requests share this method.
    if (const SFSObject resources = reply.GetSFSObject("resource")) Resources().SyncResourceFromSfsObject(resources);
    // A single item. Where the key holds a list of new ones, the request takes them itself.
    if (reply.GetData("item").Type() == SFSType::Object) Bag().UpdateItemCount(reply.GetSFSObject("item"));
    for (const SFSObject& item : reply.GetSFSArray("items").Objects()) Bag().UpdateItemCount(item);
    if (const SFSArray pieces = reply.GetSFSArray("airForceEquip")) mParentSystem.EquipCtr.UpdateEquipDict(pieces);
    if (const SFSArray planes = reply.GetSFSArray("airPlanes")) mParentSystem.AirplaneCtl().UpdateAirplaneDict(planes);
    if (const SFSObject piece = reply.GetSFSObject("equip")) mParentSystem.EquipCtr.UpdateOrAddToDict(piece);

    // The power arrives as a floating-point number and is cut to a whole one. Without the key the
    // old power stays and nothing is told, whatever `shown` says.
    if (reply.ContainsKey("power")) BookPower(Truncate64(reply.EnsureGetDouble("power")), shown);
}

// Takes over the new power and settles what the player sees of it. IfChanged hands the number to
// the power model and ends there, while Silently goes straight to the last line.
void AirforceCommandControl::BookPower(int64_t power, PowerShown shown) {
    PowerModel& model = Me().PowerModel;
    if (shown == PowerShown::IfChanged) return model.ResetEquipPowerToast(power);
    // Has to come before the value is set, because it needs the old one: from 1000 to 1250 it
    // tells +250, while afterwards the difference would be 0.
    if (shown == PowerShown::Always) ToastPowerChange(power - model.EquipPower.Value());
    model.EquipPower.SetValue(power);
}

// Makes the reply handler for requests that need nothing beyond Book. `then` is copied into it, so
// it outlasts this call.
Callback<SFSObject> AirforceCommandControl::BookThen(Callback<> then) {
    return {this, [=, this](const SFSObject& reply) {
                Book(reply);
                then();
            }};
}

// ---- planes ----

void AirforceCommandControl::SendGetMyAirplaneListData(Callback<> callback) {
    // Book is not used for this list: the air support control reads the whole reply before the
    // callback runs.
    const auto onReply = [=, this](const SFSObject& reply) {
        mParentSystem.mAirSupportControl.ParseFromServer(reply);
        callback();
    };
    Command("airforce.get.plane.list").Loading().Send({this, onReply});
}

void AirforceCommandControl::SendAirforceAssembleCommand(const std::string& planeId, Callback<> callback) {
    // Book would pass over "item" in this reply, since it accepts only a single object under that
    // key. So the handler takes the plane and the parts itself.
    const auto onReply = [=, this](const SFSObject& reply) {
        if (const SFSObject plane = reply.GetSFSObject("plane")) mParentSystem.AirplaneCtl().AddOrUpdateInfo(plane);
        // Here "item" is a list: what is left of the parts.
        for (const SFSObject& item : reply.GetSFSArray("item").Objects()) Bag().UpdateItemInfo(item);
        callback();
    };
    // Goes back to the main screen first, then opens the planes on the default tab, which holds
    // the player's own.
    const auto showPlanes = [this] {
        UIManager::BackToUIMain();
        mParentSystem.UIController.OpenAirplaneShowView();
    };
    Command("assemble.air.plane")
        .PutUtfString("plane_id", planeId)
        .Waiting()
        .LeadsTo({this, showPlanes})
        .Send({this, onReply});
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
        // The reply decides which plane is shown, not the request. Its id comes as text; if that
        // is not a number, the shown plane stays as it is.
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
        // The shared parts come first, then the plane, which reads its values from the same reply.
        // TakeCountOf follows because Book cannot tell which item is meant when the id is missing.
        Book(reply);
        mParentSystem.AirplaneCtl().UpdatePlane(*plane, reply);
        TakeCountOf(levelUpItem, reply);
        // The message depends on "item": a reply without it still updates the plane but announces
        // no success.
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

// The items go out as uuids in the order given, and useNewTool travels under the key "index".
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
        // Activating a core does not change the level, so the same value is set again with a
        // forced notice to make its observers redraw.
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

// Works like SendUpgradePlane, with the same check of the bag and the same use of TakeCountOf
// after Book. It differs in naming a core, in sending the count as "num" instead of "times", and
// in passing no hits to the callback.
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
        // Booked before the animation opens, so the models are up to date by then. The animation
        // needs both numbers; a reply that lacks one is booked all the same.
        BookTraining(reply);
        if (reply.ContainsKey("critical") && reply.ContainsKey("points"))
            AirforceTechTrainAni::Open(reply.EnsureGetInt("critical"), reply.EnsureGetInt("points"));
    };
    Command("airforce.train").Waiting().Send({this, onReply});
}

void AirforceCommandControl::BookTraining(const SFSObject& reply) {
    reply.Take("collect_times", mParentSystem.AfScienceDataProvider.AirforceChance);
    mParentSystem.AfScienceDataProvider.ParserAirforceTrainTime(reply);
    // This is the new total and not a gain, so it replaces the amount; booking the same reply
    // twice gives the same result.
    if (reply.ContainsKey("pointsTotal"))
        Resources().SetResPropertyByType(EnumWorldResourceType::SkyPoint, reply.EnsureGetLong("pointsTotal"));
}

void AirforceCommandControl::SendAirforceScienceUpgradeCommand(const std::string& scienceId, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        // Silently keeps a change of power from adding its own message to the ones below.
        Book(reply, PowerShown::Silently);
        // Must come before the message is built, since the level named there is read from the
        // model.
        mParentSystem.AfScienceDataProvider.UpdateData(reply);
        TellDone("airforce_tech_finish");
        // Text that is not a number becomes 0. If no research has the id, only the detailed
        // message is left out, and the callback still runs.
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
    // The big book sends this request and gets the callback too, so no reply is booked here.
    City().BigBook->SendSkillUpgradeCommand(scienceId, callback);
}

void AirforceCommandControl::SendScienceResetCommand(const std::string& planeId, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        Book(reply, PowerShown::Silently);
        // Reuses the training animation for what is given back, with a fixed 1 as its critical
        // value. This only displays the amount; the resources themselves are booked above.
        if (reply.ContainsKey("back_res")) AirforceTechTrainAni::Open(/*critical=*/1, reply.EnsureGetLong("back_res"));
        mParentSystem.AfScienceDataProvider.UpdateData(reply);
        callback();
    };
    Command("air.force.science.reset").PutUtfString("p_id", planeId).Waiting().Send({this, onReply});
}

void AirforceCommandControl::SendAirforceUseActiveSkillCommand(const std::string& scienceSkillId, Callback<> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        // Book is not called here: only the research data takes something from this reply.
        mParentSystem.AfScienceDataProvider.UpdateData(reply);
        callback();
    };
    Command("airforce.use.active.skill").PutUtfString("id", scienceSkillId).Waiting().Send({this, onReply});
}
