#include "activities/alliances/bigsmash/BigSmashActivity.h"

#include "activities/alliances/bigsmash/BigSmashMainView.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/time/Timer.h"
#include "login/session/AwayRefusals.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace BigSmash {

ACTIVITY_MAKER(BigSmashActivity)

Ref<UIItem> BigSmashActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    if (IsRefusedOnOtherServers()) return nullptr;
    return container.AddSubitemToNode<BigSmashMainView>(parent);
}

std::string BigSmashActivity::GetTipStr() {
    // "Form a troop with members of your alliance, and fight for one..."
    return Lang::GetString("pve_event_1", PanelModel.ChallengeTotal, PanelModel.Pre100Dec, PanelModel.PreKillNum,
                           PanelModel.PreDefDec);
}

bool BigSmashActivity::IsUnlock() { return BaseLevel() >= Info.UnlockMainCityLv; }

// ---- the troops ----

// The last troop that lists him is his: after a change, the old one lists him, too, until the next panel.
BigSmashTroopModel* BigSmashActivity::MyTroop() {
    const auto ownTroop = std::find_if(PanelModel.TroopList.rbegin(), PanelModel.TroopList.rend(),
                                       [](const BigSmashTroopModel& troop) { return troop.Has(Me().Uid); });
    return ownTroop == PanelModel.TroopList.rend() ? nullptr : &*ownTroop;
}

std::vector<BigSmashTroopModel> BigSmashActivity::ShownTroops() {
    std::vector<BigSmashTroopModel> troops = PanelModel.TroopList;
    std::erase_if(troops, [](const BigSmashTroopModel& troop) { return troop.InCopy && !troop.Has(Me().Uid); });
    std::ranges::stable_partition(troops, [](const BigSmashTroopModel& troop) { return troop.Has(Me().Uid); });
    return troops;
}

void BigSmashActivity::OpenPanel() {
    const auto onReply = [this](const SFSObject& reply) {
        PanelModel.ParseFrom(reply);
        PanelChanged.OnNext();
    };
    Request("big.smash.troop.panel").Loading().Send({this, onReply});
}

void BigSmashActivity::ChangeTroop(Command request, const std::string& toast, Callback<> then) {
    const auto onReply = [this, toast, then](const SFSObject& reply) {
        UIManager::CreateToast(toast);
        // The troop is added at once, as `then` shows it before the panel comes.
        if (reply.ContainsKey("troop_id")) OnTroop(reply);
        OpenPanel();
        then();
    };
    request.Waiting().Send({this, onReply});
}

void BigSmashActivity::CreateTroop(Callback<> then) {
    // "You have created a troop."
    ChangeTroop(Request("big.smash.troop.create"), Lang::GetString("pve_event_6"), std::move(then));
}

void BigSmashActivity::JoinTroop(const std::string& troopId, Callback<> then) {
    // "You have joined the troop."
    ChangeTroop(Request("big.smash.troop.join").PutUtfString("troop_id", troopId), Lang::GetString("pve_event_39"),
                std::move(then));
}

void BigSmashActivity::KickOutTroop(const BigSmashTroopMemberModel& member) {
    ChangeTroop(Request("big.smash.troop.kick").PutUtfString("uid_kicked", member.Uid),
                Lang::GetString("pve_event_13", AsTyped(member.Name)));  // "{0} has left your troop."
}

void BigSmashActivity::InviteMembers() {
    const BigSmashTroopModel* troop = MyTroop();
    if (!troop) return;
    // "My troop has {0} of {1} {1:member|members}. Who smashes the centre..."
    const std::string call = Lang::GetString("pve_event_15", troop->Members.size(), PanelModel.MaxMember);
    if (Systems().Chat()->CallAlliance(call, Chat::POST_TYPE_BIGSMASH))
        UIManager::CreateCommonIconToast(Lang::GetString("105552"));  // "Your call is out."
}

// ---- the fight ----

void BigSmashActivity::OpenFight() {
    Request("big.smash.open.request").Waiting().Send({this, &BigSmashActivity::OnFightAnswered});
}

void BigSmashActivity::OnFightAnswered(const SFSObject& reply) {
    constexpr int32_t isOpen = 2;
    constexpr float secondsUntilItBegins = 10;  // at most
    int32_t status = -1;
    reply.Take("s", status);
    if (status == isOpen) {
        SetInCopy(true);
        // The screen opens in the next frame, as the request's own waiting screen closes first.
        mCover = Timer::NextFrame([] { UIManager::ShowWaitInterface(secondsUntilItBegins); });
        return;
    }
    if (!reply.ContainsKey("n")) return;
    std::string names;
    for (const SFSValue& name : reply.GetData("n").Elements())
        names += (names.empty() ? "" : ",") + AsTyped(name.ToUtfString());
    // Only live servers refuse like this. Ours sends an error, whose text is shown by itself.
    constexpr std::pair<int32_t, const char*> refusals[] = {{0, "pve_event_45"},   // "They are in another fight: {0}"
                                                            {1, "pve_event_50"},   // "They have no fights left: {0}"
                                                            {3, "pve_event_53"}};  // "Their troops are still out: {0}"
    for (const auto& [refusal, text] : refusals)
        if (refusal == status) ToastOf(text, names);
}

void BigSmashActivity::Restart() {
    const auto onReply = [this](const SFSObject& reply) {
        const auto troop =
            std::ranges::find(PanelModel.TroopList, reply.EnsureGetUtfString("troop_id"), &BigSmashTroopModel::TroopId);
        if (troop != PanelModel.TroopList.end()) troop->ParseFrom(reply);
        PanelChanged.OnNext();
        OpenPanel();  // for the number of fights that are left
    };
    Request("big.smash.restart").Waiting().Send({this, onReply});
}

void BigSmashActivity::SetInCopy(bool isFighting) {
    if (BigSmashTroopModel* troop = MyTroop()) troop->InCopy = isFighting;
    PanelChanged.OnNext();
}

void BigSmashActivity::MoveToCopy() {
    UIManager::CreateConfirmAlert(Lang::GetString("pve_event_24"), [] {  // "The fight has begun! Move your city to..."
        UIManager::BackToUIMain();
        // Whoever is there already only sees his city: the same request would bring it home.
        if (User().IsBigSmash()) return Systems().WorldMap()->EnterWorldWithCheck();
        CrossBattlefield();
    });
}

void BigSmashActivity::CrossBattlefield() {
    Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(0, {}, EnumCrossServerType::BigSmash);
}

// ---- pushes ----

void BigSmashActivity::OnAddPushCommandHandler() {
    const auto toast = [](const char* key) { return Callback<SFSObject>([key] { ToastOf(key); }); };
    const auto follow = [this](bool isFighting) {
        mCover.Dispose();
        UIManager::HideWaitInterface();
        SetInCopy(isFighting);
        RefreshSoon();  // how many fights are left, and stages won
    };
    AddPushHandler("push.big.smash.open", {this, [follow] {
                                               follow(/*isFighting=*/true);
                                               MoveToCopy();
                                           }});
    AddPushHandler("push.big.smash.end.status", {this, [follow] { follow(/*isFighting=*/false); }});
    AddPushHandler("push.big.smash.troop.change", {this, &BigSmashActivity::OnTroop});
    AddPushHandler("push.big.smash.troop.delete", {this, &BigSmashActivity::OnTroopDeleted});
    // Live servers may send these. On ours, only the player sends others away or disbands his troop.
    AddPushHandler("push.big.smash.troop.kick", toast("pve_event_40"));     // "You are no longer in a troop."
    AddPushHandler("push.big.smash.troop.dismiss", toast("pve_event_42"));  // "Your troop is disbanded."
}

// Other players' troops that are full leave the list: nobody can join them.
void BigSmashActivity::OnTroop(const SFSObject& push) {
    BigSmashTroopModel changed;
    changed.ParseFrom(push);
    std::erase_if(PanelModel.TroopList,
                  [&](const BigSmashTroopModel& troop) { return troop.TroopId == changed.TroopId; });
    if (changed.Has(Me().Uid) || std::ssize(changed.Members) < PanelModel.MaxMember)
        PanelModel.TroopList.push_back(changed);
    PanelChanged.OnNext();
}

void BigSmashActivity::OnTroopDeleted(const SFSObject& push) {
    const std::string id = push.EnsureGetUtfString("troop_id");
    std::erase_if(PanelModel.TroopList, [&](const BigSmashTroopModel& troop) { return troop.TroopId == id; });
    PanelChanged.OnNext();
}

}  // namespace BigSmash
