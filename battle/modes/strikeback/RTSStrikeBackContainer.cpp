/*
 * Holds the event's state for the windows and keeps it up to date from replies and pushes.
 * OnMainInfo replaces the levels, requests and heroes at once; the other replies and the push each
 * change a part. Data is changed first and a Subject fired after, since the subscribers redraw
 * from the fields. List entries may be replaced while a command is under way, so a reply handler
 * keeps the uid and looks its entry up again with RequestOf. The push handler lasts from
 * SetSuperset to ClearOnLeave.
 */
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"

#include "activities/battles/strikeback/RTSStrikeBackHardActivity.h"
#include "activities/common/stores/StoreGoods.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/hud/BSDetector.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "config/types/BuildingType.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

namespace {

Ptr<ActivityInfo> StrikeBackEvent() { return GetActivityInfoByType(EnumActivityEventType::kEventTypeRTS_StrikeBack); }

}  // namespace

Ptr<RTSStrikeBackContainer> StrikeBacks() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    return zone ? Ptr<RTSStrikeBackContainer>(zone->StrikeBackContainer) : nullptr;
}

void RTSStrikeBackContainer::SetSuperset(Ptr<ISupersetInterface> super) {
    ZoneContainer::SetSuperset(super);
    // Kept in mPushes so that ClearOnLeave can end it; otherwise a push could still reach this
    // container after the zone is left. Without a NetSystem nothing is subscribed.
    if (Ptr<NetSystem> net = Systems().Net())
        net->SFS()
            .AddPushCommandHandler("push.rts.war.game.assist", {this, &RTSStrikeBackContainer::OnHeroesLent})
            .AddTo(mPushes);
}

void RTSStrikeBackContainer::ClearOnLeave() {
    ZoneContainer::ClearOnLeave();
    mPushes.Clear();
    AttackContext = {};
}

// ---- what the server tells ----

void RTSStrikeBackContainer::ParseActivity(const SFSObject& activity) {
    activity.Read("floor", Floor);
    if (Ptr<ActivityInfo> event = StrikeBackEvent()) {
        event->DisplayGroup = EnumActivityDisplayGroup::RTS;
        event->ParseFrom(activity);
    }
    UnLockLv = Unlocks().GetNewUnlockLevel(EnumUnlockType::LHFJ);
}

void RTSStrikeBackContainer::OnMainInfo(const SFSObject& reply) {
    // Our server sends neither of the bulbs: what a push has told him stays new until he has looked.
    reply.Take("floor", Floor).Take("r_bulb", RequestTips).Read("a_bulb", HelpTips);
    reply.Read("red_flag", RedStoreFlag).Read("cur_sweep", CurSweepNums);
    // The server's time is in milliseconds and RefreshTime in seconds: 90000 becomes 90. A reply
    // without it leaves the old time.
    if (const SFSValue renews = reply.GetData("rt"))
        if (Ptr<ActivityInfo> event = StrikeBackEvent()) event->RefreshTime = renews.ToLong() / DateTime::Second;
    mLevels.clear();
    for (const SFSObject& each : reply.GetData("levels").Elements().Objects()) {
        const Ref<StrikeBackLevelData> level = Make<StrikeBackLevelData>();
        level->Parse(each);
        // Keyed by the level's own place, not by the order in the reply, and that place is known
        // only after Parse. Of two levels with one place the later stays.
        mLevels[level->GameLevelData->Pos] = level;
    }
    RequestDatas.clear();
    for (const SFSObject& each : reply.GetData("list").Elements().Objects())
        RequestDatas.emplace_back(Make<StrikeBackRequestData>())->Parse(each);
    TrialData.Parse(reply);
    ParseUpDatas(reply.GetData("up_hero").Elements());
    // Three cases: a secret part in the reply fills the model; without one and with a floor open,
    // the model is emptied; with Floor at -1 it stays as it is. Floor must have been read above by
    // now.
    const auto hard = GetActivity<StrikeBack::RTSStrikeBackHardActivity>();
    if (const SFSObject secret = reply.GetSFSObject("secret"); secret && hard)
        hard->Model.ParseFrom(secret);
    else if (hard && Floor != -1)
        hard->Model = {};  // it was the last round's, and would stand in place of the new floors
}

void RTSStrikeBackContainer::ParseUpDatas(const SFSArray& heroes) {
    UpHeroDatas.clear();
    for (const SFSObject& each : heroes.Objects()) {
        // The size before the push is the hero's place in both lists. UpHeroGoType has two
        // entries, so a third hero is dropped instead of writing past its end.
        const size_t index = UpHeroDatas.size();
        if (index == JOINT_UPHERO_NUMS) break;
        each.Take("go_type", UpHeroGoType[index]);
        UpHeroDatas.push_back(HeroCardInfo::Parse(each, EnumHeroDataSource::Others));
    }
}

void RTSStrikeBackContainer::OnHeroesLent(const SFSObject& push) {
    if (const SFSValue name = push.GetData("name")) ToastOf("rts_war_game_help", AsTyped(name.ToUtfString()));
    RequestTips = true;
    UpdateRequestHero(push);
    TipsChanged.OnNext();
    RequestsChanged.OnNext();
}

void RTSStrikeBackContainer::UpdateRequestHero(const SFSObject& request) {
    // Parses into the entry that is there, so a row that shares it sees the new values too.
    if (Ptr<StrikeBackRequestData> existing = RequestOf(request.EnsureGetUtfString("uid"))) existing->Parse(request);
}

// ---- questions ----

int32_t RTSStrikeBackContainer::ActivityTimeLeft() const {
    Ptr<ActivityInfo> event = StrikeBackEvent();
    // Negative once the event is over: an end at 1000 gives -60 at 1060. Without an event it is 0.
    return event ? static_cast<int32_t>(event->EndTime - TimeHelper::GetWorldTimestampInSec()) : 0;
}

Ptr<StrikeBackLevelData> RTSStrikeBackContainer::GetGameLevelData(int32_t pos) const {
    const auto found = mLevels.find(pos);
    return found == mLevels.end() ? nullptr : Ptr<StrikeBackLevelData>(found->second);
}

bool RTSStrikeBackContainer::IsShowBubble() const {
    Ptr<ActivityInfo> event = StrikeBackEvent();
    if (!event || Floor == -1 || RTSBubbleChecker::GetClickBubbleFlag(RtsBuildingBubbleType::Joint)) return false;
    const int32_t warRoom = City().GetMaxLvOfBuildByType(EnumBuildingType::RTS_CLIMB);
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // The test against 0 matters while UnLockLv still has its initial 0, when a level of 0 would
    // pass the second test. Both ends of the event's time count as inside.
    return warRoom > 0 && warRoom >= UnLockLv && event->StartTime <= now && now <= event->EndTime;
}

bool RTSStrikeBackContainer::IsUpHero(int32_t specId) const {
    return std::ranges::any_of(UpHeroDatas, [specId](const Ref<HeroCardInfo>& hero) {
        return hero->Id == specId || HeroDynamicConfig::IsRelatedHeroes(hero->Id, specId);
    });
}

Ptr<HeroCardInfo> RTSStrikeBackContainer::GetHeroCardInfoHelp(const std::string& uuid, bool needInHelpTime) const {
    // The first match wins, and members' loans are searched before trials. Without needInHelpTime,
    // a hero whose time has run out is found as well, as long as he is in a list.
    const auto in = [&](const HeroCards& heroes) -> Ptr<HeroCardInfo> {
        for (const Ref<HeroCardInfo>& hero : heroes)
            if (hero->UUID == uuid && (!needInHelpTime || hero->IsInHelpTime())) return hero;
        return nullptr;
    };
    for (const Ref<StrikeBackRequestData>& request : RequestDatas)
        if (Ptr<HeroCardInfo> hero = in(request->BorrowHero)) return hero;
    return in(TrialData.TrialHeroes);
}

HeroCards RTSStrikeBackContainer::GetAllHeroHelp() const {
    HeroCards heroes;
    const auto add = [&heroes](const HeroCards& more) {
        // Loans that are over stay in the lists until something removes them, so each hero's time
        // is checked here.
        std::ranges::copy_if(more, std::back_inserter(heroes), [](const auto& hero) { return hero->IsInHelpTime(); });
    };
    for (const Ref<StrikeBackRequestData>& request : RequestDatas) add(request->BorrowHero);
    add(TrialData.TrialHeroes);
    return heroes;
}

Ptr<StrikeBackRequestData> RTSStrikeBackContainer::RequestOf(const std::string& uid) const {
    const auto found = std::ranges::find(RequestDatas, uid, [](const auto& request) { return request->Uid; });
    // An empty uid would match an entry without one, so it counts as not found. Callers test for
    // null.
    return uid.empty() || found == RequestDatas.end() ? nullptr : Ptr<StrikeBackRequestData>(*found);
}

void RTSStrikeBackContainer::SaveContext(int32_t clickPos) {
    AttackContext.ClickPos = clickPos;
    // Copied values: a later reply that changes Floor or the levels leaves this record alone.
    // Place 4 goes to index 3, and a place without level data keeps what its index held.
    AttackContext.Floor = Floor;
    for (int32_t pos = 1; pos <= RTS_JOINT_LEVELS; ++pos)
        if (Ptr<StrikeBackLevelData> level = GetGameLevelData(pos))
            AttackContext.Levels[pos - 1] = level->GameLevelData->Level;
}

void RTSStrikeBackContainer::DeleteAllRequestHeros(const std::string& uid) {
    // Fires no RequestsChanged: the row that calls this redraws itself.
    if (Ptr<StrikeBackRequestData> request = RequestOf(uid)) request->BorrowHero.clear();
}

// ---- requests ----

void RTSStrikeBackContainer::SendGetMainInfoCmd(Callback<> onArrived) {
    const auto onReply = [this, onArrived](const SFSObject& reply) {
        OnMainInfo(reply);
        onArrived();
    };
    Command("rts.war.game.request.info").Loading().Send({this, onReply});
}

void RTSStrikeBackContainer::SendTrialHeroCmd(int32_t specId) {
    const auto onReply = [this](const SFSObject& reply) {
        // The whole list is replaced. No Subject is fired, as the buttons of RTSJointUpHeroView
        // read it each second.
        TrialData.TrialHeroes = ParseStrangeHeroes(reply.GetData("heroes").Elements());
        ToastOf("trial_hero_success");
    };
    Command("rts.war.game.trial.hero").PutUtfString("spec_id", std::to_string(specId)).Waiting().Send({this, onReply});
}

void RTSStrikeBackContainer::SendRequestHero(const std::string& uid, const std::string& msg) {
    const auto onReply = [this, uid] {
        if (Ptr<StrikeBackRequestData> request = RequestOf(uid)) request->Status = StrikeBackRequestData::Asked;
        RequestsChanged.OnNext();
    };
    Command("rts.war.game.request.hero")
        .PutUtfString("uid", uid)
        .PutUtfString("msg", msg)
        .Waiting()
        .Send({this, onReply});
}

// Once all heroes of a member are returned, that member can be asked again.
void RTSStrikeBackContainer::SendDeleteHelpHero(const std::string& uid, const std::string& uuid) {
    if (uid.empty() || uuid.empty()) return;
    const auto onReply = [this, uid, uuid] {
        if (Ptr<StrikeBackRequestData> request = RequestOf(uid)) {
            std::erase_if(request->BorrowHero, [&](const auto& hero) { return hero->UUID == uuid; });
            // With two heroes lent, giving back the first leaves the status; giving back the
            // second makes it NotAsked and the button works again.
            if (request->BorrowHero.empty()) request->Status = StrikeBackRequestData::NotAsked;
        }
        RequestsChanged.OnNext();
    };
    Command("rts.war.game.remove.hero")
        .PutUtfString("uid", uid)
        .PutUtfString("uuid", uuid)
        .Waiting()
        .Send({this, onReply});
}

void RTSStrikeBackContainer::SendGetStoreInfoCmd() {
    const auto onReply = [this](const SFSObject& reply) {
        StoreData.Parse(reply);
        StoreChanged.OnNext();
    };
    Command("rts.war.game.store.info").Loading().Send({this, onReply});
}

void RTSStrikeBackContainer::SendStoreBuyCmd(const std::string& itemId, int32_t num, Callback<bool> onBought) {
    const auto onReply = [this, onBought](const SFSObject& reply) {
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetData("rewards").Elements(),
                                                                     EnumRewardAlertType::None);
        // Only the coins are taken from this reply. The rest of the store comes with
        // SendGetStoreInfoCmd below, which fires StoreChanged a second time.
        StoreData.Coin = reply.EnsureGetLong("point");
        StoreChanged.OnNext();  // he may buy again before the next reply tells what is left
        onBought(true);
        SendGetStoreInfoCmd();
    };
    Command("rts.war.game.store.buy")
        .PutUtfString("item_id", itemId)
        .PutInt("num", num)
        .Waiting()
        .OnError(StoreGoods::NotBought(onBought))
        .Send({this, onReply});
}

void RTSStrikeBackContainer::RequestRanks(Callback<SFSObject> onRanks) {
    // The raw reply goes to the caller and nothing is kept here, so each call asks the server
    // again.
    Command("rts.war.game.rank").Loading().Send(std::move(onRanks));
}

void RTSStrikeBackContainer::RequestPlayerRanks(int32_t page, Callback<SFSObject> onPage, Callback<> onEnd) {
    Command("rts.war.game.player.rank").PutInt("p", page).Loading().Finally(std::move(onEnd)).Send(std::move(onPage));
}
