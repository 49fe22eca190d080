/*
 * Runs a levelled reward track with two rewards per level, the second of which needs a purchased
 * pack, and tasks that bring points. Two events share this code and differ in a SecretTrack, which
 * names their commands, texts and pictures. Nearly all replies end in ParseFrom, which merges what
 * they contain into the state, updates the red dot and tells the page. When that changes the
 * level, the whole panel is asked for again. Claims first mark what was taken, then merge the
 * reply, and book the rewards last.
 */
#include "activities/tasks/gentlesecret/ActivityGentleSecret.h"

#include "activities/common/stores/StoreGoods.h"
#include "activities/tasks/gentlesecret/ActivityGentleSecretView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Format.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace GentleSecret {

ACTIVITY_MAKER(ActivityGentleSecretActivity)
ACTIVITY_MAKER(ActivityGentleSecretActivityV2)

namespace {

// The code below reads commands, push, score type and pack from the track, so a difference between
// the two events belongs in these tables and not in a branch.
constexpr SecretTrack everybody{.InfoCommand = "gentle.secret.panel.info.get",
                                .RewardCommand = "get.rwd.gentle.secret",
                                .ScoreCommand = "pay.point.gentle.secret",
                                .RefreshCommand = "refresh.task.gentle.secret",
                                .Push = "push.gentle.secret.task.reward",
                                .UnlockPack = EnumIapType::GloryCode,
                                .Score = EnumRewardType::R_GentleSecretScore,
                                .Name = "164797",       // "Recruit's File"
                                .SuperName = "164799",  // "Secret File"
                                .Rules = "gentle_secret_tips",
                                .OfferText = "164813",    // "Opens the second reward of each level, also of..."
                                .NotYet = "164800",       // "Reach this level first."
                                .NotUnlocked = "164801",  // "This reward is for whoever has the secret pack."
                                .Picture = "GentleSecretBG",
                                .SuperPicture = "GentleSecretSuperBG",
                                .ShowsWhatThePackHolds = false};

// Apart from its names, this track differs in one switch: ShowsWhatThePackHolds is on.
constexpr SecretTrack returned{.InfoCommand = "back.flow.gentle.secret.panel",
                               .RewardCommand = "back.flow.get.rwd.gentle.secret",
                               .ScoreCommand = "back.flow.pay.point.gentle.secret",
                               .RefreshCommand = "back.flow.refresh.task.gentle.secret",
                               .Push = "push.back.flow.gentle.secret.task.reward",
                               .UnlockPack = EnumIapType::GloryCodeV2,
                               .Score = EnumRewardType::R_GentleSecretScoreV2,
                               .Name = "165717",       // "Traveller's File"
                               .SuperName = "165735",  // "Hero's File"
                               .Rules = "back_flow_gentle_tips",
                               .OfferText = "165739",    // "Opens the second reward of each level, also of..."
                               .NotYet = "165736",       // "Reach this level first."
                               .NotUnlocked = "165737",  // "This reward is for whoever has the comeback pack."
                               .Picture = "GentleSecretBGV2",
                               .SuperPicture = "GentleSecretSuperBGV2",
                               .ShowsWhatThePackHolds = true};

}  // namespace

ActivityGentleSecretActivity::ActivityGentleSecretActivity(const ActivityContext& context)
    : ActivityGentleSecretActivity(context, everybody) {}
ActivityGentleSecretActivity::ActivityGentleSecretActivity(const ActivityContext& context, const SecretTrack& track)
    : GameActivity(context), Track(track) {}
// Changes nothing but the track; requests, parsing and page are inherited.
ActivityGentleSecretActivityV2::ActivityGentleSecretActivityV2(const ActivityContext& context)
    : ActivityGentleSecretActivity(context, returned) {}

// ---- what the server tells ----

void ActivityGentleSecretModel::ParseFrom(const SFSObject& data) {
    const auto parse = [&](const char* key, Reward& reward) {
        const SFSObject record = data.GetSFSObject(key);
        // A level may come without one of its two records; that reward then keeps its defaults.
        // Both records carry the level's number, so either is enough to set Id.
        if (!record) return;
        record.Take("sta", reward.State).Take("lv", Id);
        if (const SFSObject item = record.GetSFSObject("r")) reward.Info = RewardItemFactory::CreateRewardItem(item);
    };
    parse("g", First);
    parse("h", Second);
}

// All tasks, or the one that follows a claimed one.
void ActivityGentleSecretActivity::ParseTasks(const SFSObject& data) {
    const auto add = [this](const SFSObject& task) {
        // Each task is given the track's score type, as the two events pay in different points.
        Tasks.push_back(Make<ActivityGentleSecretRwdModel>(Track.Score));
        Tasks.back()->ParseFrom(task);
    };
    if (const SFSValue all = data.GetData("t")) {
        // "t" is the full list and replaces the old one, while "ta" is a single task and is added
        // at the end. Without the clearing, each refresh would double the tasks.
        Tasks.clear();
        for (const SFSObject& task : all.Elements().Objects()) add(task);
    }
    if (const SFSObject next = data.GetSFSObject("ta")) add(next);
}

void ActivityGentleSecretActivity::ParseFrom(const SFSObject& data) {
    // Remembered before anything is parsed, to notice at the end whether this reply changed the
    // level.
    const int32_t lastLevel = Lv;
    CurrentPlayerModel& player = Me();
    ParseTasks(data);
    if (const SFSArray offer = data.GetSFSArray("e_rwd")) OfferRewards = RewardItemFactory::Parse2RewardList(offer);
    // The flag is touched only if the reply has it, so a reply without it doesn't lock the second
    // rewards again.
    if (data.ContainsKey("is_unlock")) Unlock = data.EnsureGetInt("is_unlock") > 0;
    data.TakeFlag("p_t", BuyScoreByPoint).Take("m_n", MaxTaskNum).Take("is_m", IsMaxTask);
    data.Take("mlv", MaxLv).Take("lv", Lv).Take("p", CurScore);
    data.Take("lv_p", NeedScore).Take("re_n", UpdateNum).Take("re_a", UpdateCount).Take("re_h", BoughtUpdateCount);
    data.Take("re_g", GoldNum).Take("po_go", ScorePrice).Take("e_id", Iap).Take("h_c", CurTask);
    if (data.EnsureGetLong("point") >= 0) data.Take("point", player.ToyPoints);  // below 0: unchanged
    data.Take("gold", player.Gold);
    // IsMaxTask keeps its value between replies. Asking for the key as well shows the message for
    // a reply that reports the limit, not for each one that follows.
    if (data.ContainsKey("is_m") && IsMaxTask) ToastOf(164831);  // "You have reached the limit."
    // Comes after the tasks are parsed and before the page is told, so the dot fits what the page
    // is about to draw.
    BoolNotify().SetValue(HasLevelReward() || HasTaskReward());
    Refresh.OnNext();
    // Say a claim lifts the level from 4 to 5: the panel is requested again to bring the new
    // states of the level rewards. The panel's own reply doesn't lead back here, because it stores
    // its level before calling ParseFrom.
    if (Lv != lastLevel) SendGetInfoCmd();  // updates what the new level unlocks
}

bool ActivityGentleSecretActivity::HasLevelReward() const {
    // Either reward of a level is enough to light the dot.
    return std::ranges::any_of(
        Levels, [](const auto& level) { return level->First.CanReceive() || level->Second.CanReceive(); });
}

bool ActivityGentleSecretActivity::HasTaskReward() const {
    return std::ranges::any_of(Tasks, &ActivityGentleSecretRwdModel::CanReceive);
}

// A refresh makes sense while at least one task is unfinished; if all are claimable or claimed,
// there is nothing to exchange.
bool ActivityGentleSecretActivity::CanRefresh() const {
    return std::ranges::any_of(
        Tasks, [](const auto& task) { return task->State == ActivityGentleSecretRwdModel::CantReceive; });
}

void ActivityGentleSecretActivity::OnAddPushCommandHandler() { AddNewsHandler(Track.Push); }

void ActivityGentleSecretActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    // Two kinds of purchase change the panel: the pack that unlocks the second rewards, known by
    // its type, and the one whose id the server named in "e_id".
    if (pack.Type == Track.UnlockPack || pack.Id == Iap) SendGetInfoCmd();
}

// ---- requests ----

void ActivityGentleSecretActivity::SendGetInfoCmd() {
    const auto onPanel = [this](const SFSObject& reply) {
        // Lv has to be taken before ParseFrom. Otherwise ParseFrom would see a new level, ask for
        // the panel again and fetch the same data twice.
        reply.Take("rwd", Levels).Take("lv", Lv);  // these rewards are of this level: no need to ask again
        ParseFrom(reply);
    };
    Request(Track.InfoCommand).Loading().Send({this, onPanel});
}

void ActivityGentleSecretActivity::SendGetRwdCmd(RewardKind kind, int32_t level, const std::string& taskId) {
    // The kind and the task's id are captured by value, since the reply arrives after this method
    // has returned.
    const auto onClaimed = [this, kind, taskId](const SFSObject& reply) { OnClaimed(kind, taskId, reply); };
    Request(Track.RewardCommand)
        .PutUtfString("task_id", taskId)
        .PutInt("lv", level)
        .PutInt("fg", kind)
        .Waiting()
        .Send({this, onClaimed});
}

// One claim includes all levels up to the one in the reply. A claimed task is replaced by the next one; at the end of
// the track there is none, and it stays.
void ActivityGentleSecretActivity::OnClaimed(RewardKind kind, const std::string& taskId, const SFSObject& reply) {
    using enum ActivityGentleSecretRwdModel::SecretState;
    if (kind != TaskReward && reply.ContainsKey("lv"))
        for (const Ref<ActivityGentleSecretModel>& level : Levels) {
            // With 5 in the reply, levels 1 to 5 are marked and 6 stays as it was. Second rewards
            // are marked only if the pack is unlocked, so a later purchase can still open them.
            if (level->Id > reply.EnsureGetInt("lv")) continue;
            level->First.State = Received;
            if (Unlock) level->Second.State = Received;
        }
    // The search must come before ParseFrom, which may clear or extend Tasks and so make the
    // iterator invalid.
    const auto claimed = std::ranges::find(Tasks, taskId, &ActivityGentleSecretRwdModel::Id);
    if (kind == TaskReward && claimed != Tasks.end()) {
        (*claimed)->State = Received;
        // The old task leaves only when its successor is in the reply, which ParseFrom then
        // appends. Without one it stays in the list as received.
        if (reply.ContainsKey("ta")) Tasks.erase(claimed);
    }
    // Run after the states are marked, so that the dot is worked out without the rewards just
    // claimed.
    ParseFrom(reply);
    // The rewards are booked last, as the reply's gold needn't include them yet.
    Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("rwd"),
                                                                 EnumRewardAlertType::FlyAnimation);
}

void ActivityGentleSecretActivity::SendGetScoreCmd(int32_t count, Callback<bool> onDone) {
    const CurrentPlayerModel& player = Me();
    // Either toy points or gold pays, as the server has decided. At a price of 10, 30 points need
    // 300 of that currency; with 299 no request is sent and the caller hears false at once.
    if ((BuyScoreByPoint ? player.ToyPoints : player.Gold).Value() < int64_t{count} * ScorePrice)
        return onDone(false);  // the panel then offers him more
    const auto onBought = [this, count, onDone](const SFSObject& reply) {
        // The reply is merged before onDone, so the caller already finds the new score and
        // balance.
        ParseFrom(reply);
        UIManager::CreateToast(Format("{0} +{1}", Lang::GetString(164814), count));  // "Secret Points"
        onDone(true);
    };
    // The server takes the price, not the number of points.
    Request(Track.ScoreCommand)
        .PutInt("go_n", count * ScorePrice)
        .Waiting()
        .OnError(StoreGoods::NotBought(onDone))
        .Send({this, onBought});
}

void ActivityGentleSecretActivity::RefreshTaskCmd() {
    // The reply goes straight to ParseFrom: a full task list in it replaces the old one, and the
    // refresh counters and balances are updated in the same pass.
    Request(Track.RefreshCommand).Waiting().Send({this, &ActivityGentleSecretActivity::ParseFrom});
}

// ---- its page ----

std::string ActivityGentleSecretActivity::GetTipStr() { return Lang::GetString(Track.Rules, MaxTaskNum); }

Ref<UIItem> ActivityGentleSecretActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    // The page gets this activity, and with it the track that decides its texts and pictures.
    const auto page = Make<ActivityGentleSecretView>(this);
    container.AddSubItemInstanceToNode(page, parent);
    return page;
}

}  // namespace GentleSecret
