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

namespace {

enum class FightAnswer { MembersFight = 0, NoFightsLeft = 1, Begins = 2, TroopsAreOut = 3 };

// Only live servers refuse like this. Ours sends an error, whose text is shown by itself.
const char* RefusalOf(FightAnswer answer) {
    switch (answer) {
        case FightAnswer::MembersFight: return "pve_event_45";  // "They are in another fight: {0}"
        case FightAnswer::NoFightsLeft: return "pve_event_50";  // "They have no fights left: {0}"
        case FightAnswer::TroopsAreOut: return "pve_event_53";  // "Their troops are still out: {0}"
        default: return nullptr;
    }
}

std::string MemberNames(const SFSValue& names) {
    std::string text;
    for (const SFSValue& name : names.Elements()) text += (text.empty() ? "" : ",") + AsTyped(name.ToUtfString());
    return text;
}

}  // namespace

Ref<UIItem> BigSmashActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    if (IsRefusedOnOtherServers()) return nullptr;
    return container.AddSubitemToNode<BigSmashMainView>(parent);
}

std::string BigSmashActivity::GetTipStr() {
    // "Form a team with members of your alliance, and fight for one..."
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
    const auto onPanel = [this](const SFSObject& reply) {
        PanelModel.ParseFrom(reply);
        PanelChanged.OnNext();
    };
    Request("big.smash.troop.panel").Loading().Send({this, onPanel});
}

void BigSmashActivity::ChangeTroop(Command request, const std::string& toast, Callback<> then) {
    const auto onChanged = [this, toast](const SFSObject& reply) {
        UIManager::CreateToast(toast);
        // The troop is added at once, as `then` shows it before the panel comes.
        if (reply.ContainsKey("troop_id")) OnTroop(reply);
        OpenPanel();
    };
    request.Waiting().LeadsTo([then] { then(); }).Send({this, onChanged});
}

void BigSmashActivity::CreateTroop(Callback<> then) {
    // "You have created a team."
    ChangeTroop(Request("big.smash.troop.create"), Lang::GetString("pve_event_6"), std::move(then));
}

void BigSmashActivity::JoinTroop(const std::string& troopId, Callback<> then) {
    // "You have joined the team."
    ChangeTroop(Request("big.smash.troop.join").PutUtfString("troop_id", troopId), Lang::GetString("pve_event_39"),
                std::move(then));
}

void BigSmashActivity::LeaveTroop() {
    // "You have left the team."
    ChangeTroop(Request("big.smash.troop.left"), Lang::GetString("pve_event_41"));
}

void BigSmashActivity::DeleteTroop() {
    // "Your team is disbanded."
    ChangeTroop(Request("big.smash.troop.delete"), Lang::GetString("pve_event_17"));
}

void BigSmashActivity::KickOutTroop(const BigSmashTroopMemberModel& member) {
    ChangeTroop(Request("big.smash.troop.kick").PutUtfString("uid_kicked", member.Uid),
                Lang::GetString("pve_event_13", AsTyped(member.Name)));  // "{0} has left your team."
}

void BigSmashActivity::InviteMembers() {
    const BigSmashTroopModel* troop = MyTroop();
    if (!troop) return;
    // "My team has {0} of {1} {1:member|members}. Who will smash the..."
    const std::string call = Lang::GetString("pve_event_15", troop->Members.size(), PanelModel.MaxMember);
    if (Systems().Chat()->CallAlliance(call, Chat::POST_TYPE_BIGSMASH))
        UIManager::CreateCommonIconToast(Lang::GetString("105552"));  // "Your call has been sent."
}

// ---- the fight ----

void BigSmashActivity::OpenFight() {
    Request("big.smash.open.request").LeadsOn().Send({this, &BigSmashActivity::OnFightAnswered});
}

void BigSmashActivity::OnFightAnswered(const SFSObject& reply) {
    constexpr float secondsUntilItBegins = 10;  // at most
    FightAnswer answer{-1};
    reply.Take("s", answer);
    if (answer == FightAnswer::Begins) {
        SetInCopy(true);
        // The screen opens in the next frame, as the request's own waiting screen closes first.
        mCover = Timer::NextFrame([] { UIManager::ShowWaitInterface(secondsUntilItBegins); });
        return;
    }
    const char* refusal = RefusalOf(answer);
    if (refusal && reply.ContainsKey("n")) ToastOf(refusal, MemberNames(reply.GetData("n")));
}

void BigSmashActivity::RequestStagesLeft(Callback<SFSObject> onStages) {
    Request("big.smash.user.info").Loading().Send(std::move(onStages));
}

void BigSmashActivity::Restart() {
    const auto onTroop = [this](const SFSObject& reply) {
        const auto troop =
            std::ranges::find(PanelModel.TroopList, reply.EnsureGetUtfString("troop_id"), &BigSmashTroopModel::TroopId);
        if (troop != PanelModel.TroopList.end()) troop->ParseFrom(reply);
        PanelChanged.OnNext();
        OpenPanel();  // for the number of fights that are left
    };
    Request("big.smash.restart").Waiting().Send({this, onTroop});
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
    const auto onBegun = [this] {
        OnFightNews(/*isFighting=*/true);
        MoveToCopy();
    };
    AddPushHandler("push.big.smash.open", {this, onBegun});
    AddPushHandler("push.big.smash.end.status", {this, [this] { OnFightNews(/*isFighting=*/false); }});
    AddPushHandler("push.big.smash.troop.change", {this, &BigSmashActivity::OnTroop});
    AddPushHandler("push.big.smash.troop.delete", {this, &BigSmashActivity::OnTroopDeleted});
    // Live servers may send these. On ours, only the player sends others away or disbands his troop.
    AddPushHandler("push.big.smash.troop.kick", toast("pve_event_40"));     // "You are no longer in a team."
    AddPushHandler("push.big.smash.troop.dismiss", toast("pve_event_42"));  // "Your team is disbanded."
}

void BigSmashActivity::OnFightNews(bool isFighting) {
    mCover.Dispose();
    UIManager::HideWaitInterface();
    SetInCopy(isFighting);
    RefreshSoon();  // how many fights are left, and stages won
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
