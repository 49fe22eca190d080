/*
 * Holds the player's side of the war for its pages and for the rest of the game: his camp, his
 * score, the effects he has bought, and the matrix of servers. These come in through the event's
 * info, a push for the score, and the replies to requests. The matrix is filled by GetMatrixInfo,
 * and IsAtFront and CanJump judge by it, so it has to be asked for before they can tell much. A
 * purchase updates score and effects first and then tells the listeners.
 */
#include "activities/battles/fourking/FourKingActivity.h"

#include "activities/battles/fourking/ActivityFourKingView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/localization/Lang.h"
#include "app/specs/GameHelpSpec.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/WoundedController.h"
#include "config/general/EventTables.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"

namespace FourKings {

// No view is named here, because ShowInActivityFrame picks one of two by the time.
ACTIVITY_MAKER(FourKingActivity)
Ref<FourKingActivity> War() { return GetActivity<FourKingActivity>(); }

// ---- its life ----

void FourKingActivity::OnCreate() {
    GameActivity::OnCreate();
    ProvideEffects(SystemEffectType::FourKingEffect, Ref(this));
}

void FourKingActivity::OnPurge() {
    GameActivity::OnPurge();
    // The timer calls back into this object, so it must not outlive the purge.
    mTimer.Dispose();
}

void FourKingActivity::OnParseActivityInfoData(const SFSObject& data) {
    constexpr float firstSecond = 5, lastSecond = 60;  // not all players ask in the same second
    GameActivity::OnParseActivityInfoData(data);
    TakeOwn(data);
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Only between the two times is there a start to wait for. If it is 600 seconds away, the
    // request goes out after 605 to 660 seconds. When the info is parsed again in that span, the
    // new timer replaces the old one, so there is a single request.
    if (Info.ReadyTime < now && now < Info.StartTime)
        mTimer = Timer::After(static_cast<double>(Info.StartTime - now) + Random::Range(firstSecond, lastSecond),
                              {this, &FourKingActivity::GetInitData});
}

void FourKingActivity::OnAddPushCommandHandler() {
    AddPushHandler("four.kingdom.score.push",
                   {this, [this](const SFSObject& push) { push.Take("score", Info.FourKingScore); }});
}

// Unlike other events, it is also listed before it begins.
bool FourKingActivity::CanShow() {
    return !Info.IsOffline && (State() == EnumActivityState::PendingStart || State() == EnumActivityState::Open);
}

Ref<UIItem> FourKingActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // The start belongs to the war and the end does not: at EndTime itself the other page is
    // already given.
    if (now >= Info.StartTime && now < Info.EndTime) return container.AddSubitemToNode<ActivityFourKingView>(parent);
    return container.AddSubitemToNode<ActivityFourKingReadyView>(parent);
}

void FourKingActivity::ShowTips() const {
    std::vector<std::string> points(5);  // as many as a text may quote; ours quotes four
    // Each rule keeps its own place. With four rules, places 0 to 3 are filled and 4 stays empty;
    // an entry without a row leaves its place empty and doesn't shift those after it.
    for (size_t i = 0; i < std::min(points.size(), Info.ScoreConfig.size()); ++i)
        if (const auto rule = ScoreConfig::GetDataById(NumberOrZero(Info.ScoreConfig[i])))
            points[i] = std::to_string(rule->Points);
    // "Each kingdom belongs to a camp. Fight the other..."
    GameHelpSpec::ShowHelpTips(
        Lang::GetString("Qunxiongzhengba_2", points[0], points[1], points[2], points[3], points[4]));
}

// ---- requests ----

void FourKingActivity::GetInitData() {
    Request("four.kingdoms.login.info").Send({this, &FourKingActivity::OnInitData});
}

void FourKingActivity::OnInitData(const SFSObject& reply) {
    TakeOwn(reply);
    if (reply.ContainsKey("hospital")) Info.ParseHospital(reply);
    const SFSArray wounded = reply.GetSFSArray("hospital_virtual");
    // Without this list in the reply, the virtual wounded known so far are kept.
    if (!wounded) return;
    WoundedController& wards = Systems().Troops()->Wounded();
    // Cleared before the update, so that nothing of the old list can remain.
    wards.VirtualWoundedData.Clear();
    wards.UpdateWoundedData(wounded, /*isVirtual=*/true);
}

void FourKingActivity::TakeOwn(const SFSObject& data) {
    data.Take("camp", PlayerCamp).Take("score", Info.FourKingScore);
    // Data without "effect" leaves the bought effects as they are; this method also runs on
    // partial news such as a renewal of the event's info.
    if (data.ContainsKey("effect")) UpdateBuffs(data, "effect");
}

void FourKingActivity::GetMatrixInfo(Callback<> onInfo, bool isForAMove) {
    const auto onMatrix = [this, onInfo](const SFSObject& reply) {
        reply.Read("kingdom", PlayerCamp).Read("c_sid", PlayerServer);
        reply.ReadMap("matrix", CampDict, [](const SFSObject& place) { return place.EnsureGetInt("id"); });
        // Has to follow both reads above, as it compares the new places with the new camp. If he
        // is in camp 2 and the places belong to 1, 1 and 3, he is homeless; an empty matrix gives
        // the same.
        IsHomeless =
            std::ranges::none_of(CampDict.Values(), [this](const auto& place) { return place->CampId == PlayerCamp; });
        if (reply.ContainsKey("effect")) UpdateBuffs(reply, "effect");
        // Comes last, so that the caller finds the camp, the matrix and the effects up to date.
        onInfo();
    };
    Command request = Request("four.kingdoms.matrix");
    (isForAMove ? request.LeadsOn() : request.Loading()).Send({this, onMatrix});
}

void FourKingActivity::RequestLastWinners(Callback<SFSObject> onWinners) {
    // The reply goes straight to the caller and nothing of it is kept here; the next two requests
    // work the same way.
    Request("four.kingdoms.history.rank.info").Loading().Send(std::move(onWinners));
}

void FourKingActivity::RequestBuildings(Callback<SFSObject> onBuildings) {
    Request("four.kingdoms.all.build").Loading().Send(std::move(onBuildings));
}

void FourKingActivity::RequestRanks(Callback<SFSObject> onRanks) {
    Request("four.kingdoms.rank.info").Loading().Send(std::move(onRanks));
}

// The server tells "e_id" as a number, but wants it back as a text.
void FourKingActivity::UpgradeBuff(GameEffect effect) {
    const auto onUpgraded = [this](const SFSObject& reply) {
        reply.Read("score", Info.FourKingScore);
        UpdateBuffs(reply, "buff");
        // The listeners read score and effects from here, so they are told only after both have
        // been updated.
        BuffListener.OnNext();
    };
    Request("four.kingdoms.buff.upgrade")
        .PutUtfString("e_id", std::to_string(static_cast<int32_t>(effect)))
        .Waiting()
        .Send({this, onUpgraded});
}

void FourKingActivity::UpdateBuffs(const SFSObject& data, const char* key) {
    data.Read(key, Buffs);
    // Keeps each effect at the same place in the row, whatever order the server sends them in.
    std::ranges::sort(Buffs, {}, &FourKingBuffModel::EffectId);
}

// ---- what others ask ----

bool FourKingActivity::IsAtFront(const FourKingCampModel& place) const {
    // If he is in camp 1 and a place of camp 2 has the neighbours 7 and 9, it is at the front as
    // soon as camp 1 holds either. A neighbour may be missing from the matrix, hence the null
    // default. Places of his own camp are never at the front.
    return place.CampId != PlayerCamp && std::ranges::any_of(place.AroundIdx, [this](int32_t index) {
               const Ptr<FourKingCampModel> neighbour = CampDict.Get(index, nullptr);
               return neighbour && neighbour->CampId == PlayerCamp;
           });
}

bool FourKingActivity::CanJump(int32_t serverId) const {
    // His home server is allowed even before the matrix is known. Others must be on the matrix and
    // either belong to his camp or lie at its front.
    return serverId == User().SelfServerId ||
           std::ranges::any_of(CampDict.Values(), [&](const Ref<FourKingCampModel>& place) {
               return place->ServerId == serverId && (place->CampId == PlayerCamp || IsAtFront(*place));
           });
}

// Unlike GetEffectValue, it needn't check that the event runs: the hospital only asks while it does.
int32_t FourKingActivity::GetWoundedAutoCureReduce() const {
    const auto found =
        std::ranges::find(Buffs, GameEffect::VIRTUAL_HOSPTIAL_AUTOCURE_REDUCE, &FourKingBuffModel::EffectId);
    return found == Buffs.end() ? 0 : (*found)->GetCurEffectValue();
}

// "War of the Camps"
std::string FourKingActivity::Name() const { return Lang::GetString("Qunxiongzhengba_1"); }

EffectValue FourKingActivity::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    const auto found = std::ranges::find(Buffs, effect, &FourKingBuffModel::EffectId);
    // The list isn't emptied when the event ends, so CanShow keeps old purchases from counting. It
    // is also true before the start, so the effects already count then.
    return found == Buffs.end() || !CanShow() ? EffectValue() : EffectValue((*found)->GetCurEffectValue());
}

}  // namespace FourKings
