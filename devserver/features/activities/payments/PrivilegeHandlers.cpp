// The festival's privilege: its buyers have its effects until the event ends, and a reward each day. The client adds up
// all effects that it receives, so they are sent only once: at the login, or with the purchase.

#include "devserver/features/activities/payments/PrivilegeHandlers.h"

#include "config/types/GameEffect.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Parse.h"

namespace {

constexpr int32_t privilegeId = 57229;

bool HasPrivilegeReward(DevPlayer& player) {
    const DevValue& state = ActivityState(player, privilegeId);
    return state["bought"].Bool() && state["next"].Long() <= player.Now();
}

DevValue TellPrivilege(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, privilegeId);
    return RunningActivity(player, privilegeId)
        .Only({"e_id", "h_l", "e_l"})
        .With({{"b", state["bought"].Bool()},
               {"n_t", state["next"].Long() / 1000},
               {"display", state["display"]},
               {"ra", state["reward"]}});
}

DevValue ClaimPrivilege(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, privilegeId);
    if (!HasPrivilegeReward(player)) throw DevError(claimedAlready);
    state["next"] = player.NextMidnight();
    return {{"n_t", state["next"].Long() / 1000}, {"ra", player.Give(FromRecords(state["reward"]))}};
}

// He claims a day's reward until the next one comes. None comes at the event's end.
DevRewards LeftReward(DevPlayer& player) {
    const DevValue& state = ActivityState(player, privilegeId);
    const bool waits =
        state["bought"].Bool() && state["next"].Long() < RunningActivity(player, privilegeId)["endTime"].Long();
    return waits ? FromRecords(state["reward"]) : DevRewards();
}

DevValue OfferPrivilege(DevPlayer& player, const DevValue&) {
    if (ActivityState(player, privilegeId)["bought"].Bool()) throw DevError(soldOutForNow);
    return {};
}

DevValue DeliverPrivilege(DevPlayer& player, const DevValue& pack) {
    OfferPrivilege(player, pack);  // refuses a second one: the client would add its effects to those of the first
    DevValue& state = ActivityState(player, privilegeId);
    state["bought"] = true;
    if (!pack["late"].Bool()) return {{"e", state["effects"]}};
    MailWhatIsLeft(player, privilegeId, LeftReward(player));  // paid after the event's end, and with it the effects'
    return {};
}

// The effect is doubled for an `id` that the event names under the key `list`.
double PercentOfPrivilege(DevPlayer& player, GameEffect wantedEffect, const char* list, int32_t id) {
    if (!IsActivityRunning(player, privilegeId)) return 0;
    const DevValue& state = ActivityState(player, privilegeId);
    const DevValue* effect = state["effects"].Find("id", wantedEffect);
    if (!state["bought"].Bool() || !effect) return 0;
    const std::string listed = RunningActivity(player, privilegeId)[list].Text();
    return (*effect)["v"].Double() * (std::ranges::count(ParseNumbers(listed, ';'), id) > 0 ? 2 : 1);
}

}  // namespace

double PrivilegeOfEquipment(DevPlayer& player, int32_t equipId) {
    return PercentOfPrivilege(player, GameEffect::AIR_FORCE_EQUIPMENT_ATTRIBUTE_INCREASE, "e_l", equipId);
}

double PrivilegeOfHero(DevPlayer& player, int32_t specId) {
    return PercentOfPrivilege(player, GameEffect::HERO_SKILL_ATTRIBUTE_INCREASED, "h_l", specId);
}

void AddPrivilegeHandlers(DevServer& server) {
    server.Handle("christmas.2020.privilege.panel", TellPrivilege);
    server.Handle("christmas.2020.privilege.reward", ClaimPrivilege);
    server.OnPack(privilegeId, {.Offer = OfferPrivilege, .Deliver = DeliverPrivilege});
    OnActivityLogin(server, privilegeId, [](DevPlayer&, DevValue& element, DevValue& state) {
        const bool isBought = state["bought"].Bool();
        element["b"] = isBought;
        element["e"] = isBought ? state["effects"] : DevValue();
    });
    MailWhatIsLeft(server, privilegeId, LeftReward);
    KeepBulb(server, privilegeId, HasPrivilegeReward);
}
