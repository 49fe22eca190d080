/*
 * Handles help among allies: requests for their queues, heroes lent for real-time battles, and
 * troops and resources. Queue and hero requests are kept in lists that a reply refills and a push
 * extends; a request that he answers or deletes leaves its list when the server has replied.
 * Lending heroes starts a wait, and a tick each second works out what is left of it. The count of
 * hero requests is 0 during that wait. Troops aren't kept here but handed on to the subscribers.
 * Without an alliance, both lists and the wait are cleared.
 */
#include "alliance/cooperation/AllianceHelpCtrl.h"

#include "alliance/cooperation/AllianceResourceTrade.h"
#include "alliance/core/AllianceCommon.h"
#include "alliance/war/territory/YuanJunDetailView.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingPara.h"
#include "effects/BuffComputationSystem.h"
#include "engine/core/Log.h"
#include "engine/time/Timer.h"
#include "net/Command.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

// Trade with allies goes through it, and it houses their troops.
Ptr<BuildingModel> Embassy() { return City().getMaxLvBuildByType(EnumBuildingType::STABLE); }

}  // namespace

void HelpsModel::ParseFrom(const SFSObject& data) {
    data.Take("helpId", HelpId).Take("uid", Uid).Take("senderId", SenderId).Take("name", Name).Take("pic", Pic);
    data.Take("picVer", PicVer).Take("qType", QType).Take("itemId", ItemId).Take("level", Level);
    data.Take("maxcount", Maxcount).Take("nowcount", Nowcount).Take("updateTime", UpdateTime);
    data.Take("recvId", RecvId).Take("content", Content).Take("allianceId", AllianceId).Take("isvalid", Isvalid);
    data.Take("stats", Stats).Take("startTime", StartTime);
}

// The push spells the counts differently than the list.
void HelpsModel::OnPushUpdate(const SFSObject& data) {
    data.Take("senderId", SenderId).Take("helpId", HelpId).Take("level", Level).Take("updateTime", UpdateTime);
    data.Take("maxCount", Maxcount).Take("nowCount", Nowcount);
}

bool HelpsModel::IsSelf() const { return SenderId == Me().Uid; }

void AllianceHelpCtrl::OnLoaded() {
    Timer::Every(1, {this, &AllianceHelpCtrl::Tick}).AddTo(Disposables());
    Alliances::WhenWithoutAlliance({this, &AllianceHelpCtrl::PurgeData}).AddTo(Disposables());
}

void AllianceHelpCtrl::PurgeData() {
    HelpsModelList.Clear();
    AssistHelpModels.Clear();
    // The end of the wait must be cleared along with the time left, or the next tick would work
    // out the same time again.
    RtsNextHelp = 0;
    LeftHelpAssistsLimitTime.SetValue(0);
    AssistHelpObservableCount.SetValue(0);
}

// ---- queues ----

void AllianceHelpCtrl::RequestHelpsListData() {
    Command("al.showhelp").Loading().Send({this, &AllianceHelpCtrl::OnReceiveHelpsData});
}

void AllianceHelpCtrl::OnReceiveHelpsData(const SFSObject& reply) {
    RefList<HelpsModel> helps;
    reply.Read("helps", helps);
    // His own requests are listed but not counted: 5 requests, 2 of them his own, give 3. The
    // count is taken first, as the list is moved away in the next step.
    const auto helpsOfOthers = std::ranges::count_if(helps, [](const auto& help) { return !help->IsSelf(); });
    HelpsModelList.Refill(std::move(helps));
    Alliances::Mine().Helpcount.SetValue(static_cast<int32_t>(helpsOfOthers));
}

// Sends Uid, or HelpId if Uid is empty. IsHelping blocks a second press on the same request until
// the first has ended.
void AllianceHelpCtrl::HelpOther(const Ref<HelpsModel>& help) {
    const std::string& id = help->Uid.empty() ? help->HelpId : help->Uid;
    if (id.empty()) return Log::Error("a request for help has no id");
    if (help->IsHelping.Value()) return;
    help->IsHelping.SetValue(true);
    // Remove tells whether the request was still listed. If HellAll was quicker, it has set
    // Helpcount to 0 as well, and nothing more may be taken off.
    const auto onReply = [this, help] {
        // "Help everybody" may have removed it already.
        if (HelpsModelList.Remove(help)) Alliances::Mine().SubtractHelpCount();
    };
    Command("al.renderhelp")
        .PutUtfString("helpId", id)
        .Finally([help] { help->IsHelping.SetValue(false); })
        .Send({this, onReply});
}

// Drops the requests of others and keeps his own. Helpcount leaves his own out, so it becomes 0
// even if some remain in the list.
void AllianceHelpCtrl::HellAll() {
    const auto onReply = [this] {
        RefList<HelpsModel> ownHelps = HelpsModelList.Items();
        std::erase_if(ownHelps, [](const auto& help) { return !help->IsSelf(); });
        HelpsModelList.Refill(std::move(ownHelps));
        Alliances::Mine().Helpcount.SetValue(0);
    };
    Command("al.helpall").Waiting().Send({this, onReply});
}

// Pushes: AllianceDataHandler has already changed Helpcount.
void AllianceHelpCtrl::OnReceiveNewHelpRequest(const SFSObject& data) {
    const auto help = Make<HelpsModel>();
    help->ParseFrom(data);
    HelpsModelList.Add(help);
}

// The request with the latest update comes last.
void AllianceHelpCtrl::OnReceiveHelpUpdate(const SFSObject& data) {
    const SFSValue id = data.GetData("helpId");
    if (!id) return;
    const auto& helps = HelpsModelList.Items();
    const auto found =
        std::ranges::find(helps, id.ToUtfString(), [](const auto& help) -> const std::string& { return help->HelpId; });
    if (found == helps.end()) return;
    // Needs a Ref of its own before the move: found points to a place in the list, and after the
    // move another request may be there.
    const Ref<HelpsModel> help = *found;
    HelpsModelList.Move(static_cast<int>(found - helps.begin()), HelpsModelList.Count() - 1);
    help->OnPushUpdate(data);
}

// ---- heroes for real-time battles ----

void AllianceHelpCtrl::RequestAssistsListData(bool isPageWaiting) {
    // Across servers nothing is requested, and the list stays as it was.
    if (Alliances::IsCrossServer()) return;
    Command request("rts.war.game.assist.info");
    if (isPageWaiting) request.Loading();
    request.Send({this, &AllianceHelpCtrl::OnAssists});
}

void AllianceHelpCtrl::OnAssists(const SFSObject& reply) {
    RefList<RtsAssistHelpModel> requests;
    reply.Read("list", requests).Read("cd", RtsHelpCD);
    // The reply has milliseconds, while RtsNextHelp is compared with a clock in seconds.
    RtsNextHelp = reply.EnsureGetLong("time") / 1000;
    AssistHelpModels.Refill(std::move(requests));
    // Called at once, so that the time left and the count fit the new data without waiting for the
    // next second.
    Tick();
}

void AllianceHelpCtrl::OnReceiveAssistsHelpRequest(const SFSObject& data) {
    const auto request = Make<RtsAssistHelpModel>();
    request->ParseFrom(data);
    AssistHelpModels.Add(request);
    RefreshAssistObservableCount();
}

void AllianceHelpCtrl::HelpAssist(const Ref<RtsAssistHelpModel>& request, const std::vector<std::string>& heroUuids) {
    auto onLent = [this, request] {
        AssistHelpModels.Remove(request);
        // RtsHelpCD is in minutes and the clock in seconds: with a wait of 30, heroes lent at
        // second 1000 allow the next help at 1000 + 30 * 60 = 2800.
        RtsNextHelp = TimeHelper::GetWorldTimestampInSec() + RtsHelpCD * TimeHelper::ONE_MINUTE;
        Tick();
    };
    Command("rts.war.game.assist.hero")
        .PutUtfString("uid", request->Uid)
        .PutSFSArray("uuid", heroUuids)
        .Waiting()
        .Send({this, onLent});
}

void AllianceHelpCtrl::TryDeleteAssist(const Ref<RtsAssistHelpModel>& request) {
    UIManager::CreateConfirmAndCancelAlert(
        Lang::GetString("rts_war_game_help_delete"), {this, [this, request] { DeleteAssist(request); }}, nullptr,
        Lang::GetString("confirm"), Lang::GetString("cancel_btn_label"), {ViewLayer::Notice});
}

void AllianceHelpCtrl::DeleteAssist(const Ref<RtsAssistHelpModel>& request) {
    auto onDeleted = [this, request] {
        AssistHelpModels.Remove(request);
        // Deleting a request starts no wait, unlike lending heroes, so the count alone needs a
        // refresh.
        RefreshAssistObservableCount();
    };
    Command("rts.war.game.remove.assist").PutUtfString("uid", request->Uid).Waiting().Send({this, onDeleted});
}

// Counts the requests that he can answer now: with 3 listed and 40 seconds left it is 0, and it
// becomes 3 with the tick that finds the wait over.
void AllianceHelpCtrl::RefreshAssistObservableCount() {
    AssistHelpObservableCount.SetValue(LeftHelpAssistsLimitTime.Value() > 0 ? 0 : AssistHelpModels.Count());
}

// By the clock: while the client sleeps, no tick comes.
void AllianceHelpCtrl::Tick() {
    // A time in the past counts as 0: if the next help is at 2800, the clock at 2770 leaves 30,
    // and at 2900 it leaves 0 instead of -100.
    LeftHelpAssistsLimitTime.SetValue(std::max<int64_t>(RtsNextHelp - TimeHelper::GetWorldTimestampInSec(), 0));
    RefreshAssistObservableCount();
}

// ---- troops and resources ----

int32_t AllianceHelpCtrl::GetMaxYuanJunNum() const {
    const Ptr<BuildingModel> embassy = Embassy();
    // Without an embassy, no troops of allies can be housed, so the limit is 0 and the buffs
    // aren't asked.
    if (!embassy) return 0;
    return Systems().BuffComputation()->GetAttributeValue(
        AttributeType::AllianceMemberMax, static_cast<int32_t>(embassy->Para(BuildingPara::StableGuests)));
}

void AllianceHelpCtrl::SendAllianceRallyListCommand() {
    // Each reply makes a new model for the subscribers, so they never see one that is half
    // updated.
    const auto onReply = [this](const SFSObject& reply) {
        const auto troops = Make<YuanJunModel>();
        troops->ParseFrom(reply);
        RefreshYuanJunModel.OnNext(troops);
    };
    Command("al.ref.list").Loading().Send({this, onReply});
}

// The reply leads to a new request for the list, so the subscribers learn of the return from the
// server's own state and not from a local edit.
void AllianceHelpCtrl::SendAlRefReturnCommand(const std::string& uuid) {
    Command("al.ref.return")
        .PutUtfString("uuid", uuid)
        .Waiting()
        .Send({this, &AllianceHelpCtrl::SendAllianceRallyListCommand});
}

void AllianceHelpCtrl::ShowYuanJunDetailView() { YuanJunDetailView::Open(); }

void AllianceHelpCtrl::ShowAllianceResourceHelpView(const std::string& uid, int32_t mainLevel, int64_t pointId) {
    if (!Embassy()) return ToastOf(115075);  // "Build an Embassy first: trade with allies goes through it."
    AllianceResourceTrade::Open(uid, mainLevel, pointId);
}
