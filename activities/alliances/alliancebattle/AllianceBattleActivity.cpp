/*
 * Talks to the server for the event and keeps what it answers. Each reply to SendGetInfo replaces
 * Model and then raises ModelChanged, on which the open page redraws itself. A change of state, a
 * successful sign-up and the push handled by onNews all lead back to that one request, so no other
 * path builds a model. State changes and that push ask only while the page is open, since the page
 * asks by itself when it is made.
 */
#include "activities/alliances/alliancebattle/AllianceBattleActivity.h"

#include "activities/alliances/alliancebattle/AllianceBattleMainView.h"
#include "activities/alliances/alliancebattle/AllianceBattleSeasonViews.h"
#include "city/queues/QueueSystem.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/WoundedController.h"
#include "engine/text/Join.h"
#include "login/session/AwayRefusals.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace AllianceBattles {

ACTIVITY_MAKER(AllianceBattleActivity)

// ---- requests ----

void AllianceBattleActivity::SendGetInfo() {
    const auto onPanel = [this](const SFSObject& reply) {
        // A new object for each reply: ParseFrom appends the season's rewards and keeps matches it
        // already has, so parsing into the old model would double the rewards and leave old
        // results standing.
        Model = Make<AllianceBattleInfoModel>();
        Model->ParseFrom(reply);
        // Raised only once Model is filled, because the page's listener reads it at once without
        // testing for none.
        ModelChanged.OnNext();
    };
    Request("alliance.race.panel.info.get").Loading().Send({this, onPanel});
}

void AllianceBattleActivity::SendGetMembers(Callback<RefList<AllianceBattleMemberInfoModel>> onDone) {
    const auto onMembers = [onDone](const SFSObject& reply) {
        RefList<AllianceBattleMemberInfoModel> members;
        reply.Take("ms", members);
        onDone(members);
    };
    Request("alliance.race.alliance.memeber.get").Loading().Send({this, onMembers});
}

void AllianceBattleActivity::SendSignUp(const std::string& periodId, const std::vector<std::string>& uids,
                                        Callback<bool> onDone) {
    const std::string list = Join(uids, ",");
    const auto onAnswer = [this, onDone](const SFSObject& reply) {
        // Status 0 calls back with false and then stops at the next test; 1 calls back with true
        // and fetches the model anew, so that the page shows the sign-up. With another status the
        // caller hears nothing.
        constexpr int32_t taken = 0, signedUp = 1;
        int32_t status = -1;
        reply.Take("sta", status);
        if (status == taken) onDone(false);
        if (status != signedUp) return;
        onDone(true);
        SendGetInfo();
    };
    Request("alliance.race.sign.up")
        .PutUtfString("r_id", periodId)
        .PutUtfString("uids", list)
        .Waiting()
        .Send({this, onAnswer});
}

void AllianceBattleActivity::CrossBattlefield() {
    // No direction is passed, so the caller has to know where the city is now.
    Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(0, {},
                                                                             EnumCrossServerType::AllianceBattle);
}

bool AllianceBattleActivity::HasWounded() {
    // A running hospital queue is enough, even when no wounded are left waiting.
    return Queues().IsQueueRunning(EnumQueueType::HOSPITAL) || Systems().Troops()->Wounded().TotalWoundedArmy() > 0;
}

// ---- its life ----

void AllianceBattleDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("sid", Sid);
}

void AllianceBattleActivity::OnEnterState(EnumActivityState) {
    if (Page()) SendGetInfo();
}

// The event is listed before it starts, too: that is when alliances sign up.
bool AllianceBattleActivity::CanShow() {
    return !Info.IsOffline && (State() == EnumActivityState::PendingStart || State() == EnumActivityState::Open);
}

Ref<UIItem> AllianceBattleActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    if (IsRefusedOnOtherServers()) return nullptr;
    return container.AddSubitemToNode<AllianceBattleMainView>(parent);
}

// ---- pushes ----

void AllianceBattleActivity::OnAddPushCommandHandler() {
    // Both of these come when an opponent is found. The first one also comes when an officer of his alliance has signed
    // it up, and refreshes the page.
    const auto onNews = [this](const SFSObject& push) {
        push.Take("sid", Info.Sid);
        if (Page()) SendGetInfo();
    };
    const auto onMatched = [this](const SFSObject& push) {
        // Before the first reply there is no model to update.
        if (Model) push.Take("sid", Model->Sid);
    };
    AddPushHandler("push.alliance.arena.march.suc", {this, onNews});
    AddPushHandler("alliance.arena.matching.finish.push", {this, onMatched});
    const auto showResult = [](const SFSObject& push) {
        // A push without "suc" opens no window.
        if (push.ContainsKey("suc")) AllianceBattleResultView::Open(push.EnsureGetInt("suc") == 1);
    };
    AddPushHandler("push.alliance.arena.fight.result", {this, showResult});
}

}  // namespace AllianceBattles
