/*
 * Applies the server's messages to the player's model and lets stamina grow between them.
 * OnPushInit lays down the first state, and the handlers registered by AddPushCommandHandler
 * change it later. Changes of army and trap power are measured against the last told numbers and
 * handed to PowerCtrl. The second controller polls on a frame timer and works on the same
 * WorldInfo that the pushes write, where a flag tells it that the server has sent a new stamina
 * time.
 */
#include "player/controllers/PlayerInfoDataHandler.h"

#include "app/localization/Lang.h"
#include "app/platform/PlatformHelper.h"
#include "city/resources/ResourceSystem.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/controllers/BattleOfficerDataProvider.h"
#include "player/controllers/PlayerLevelUpCtrl.h"
#include "player/models/LordInfo.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "player/power/PlayerPowerCtrl.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/tutorial/GuideSystem.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

void RefreshChats() {
    if (Ptr<ChatSystem> chat = Systems().Chat()) chat->Channel.NotifyAllChannelContext();
}

// By how much a power has changed since it was last told.
int64_t NoteTold(std::optional<int64_t>& lastTold, const PowerModel::Part& held, int64_t told) {
    // The first time, the model's own value is the base; afterwards it is the last told one, as
    // the model may still lag behind. If it holds 1000 and 1200 is told, the change is 200. If
    // 1500 follows while the model still has 1000, the change is 300 and not 500.
    const int64_t before = lastTold.value_or(held.Value());
    lastTold = told;
    return told - before;
}

}  // namespace

void PlayerInfoDataHandler::OnLoaded() {
    if (Ptr<IAPSystem> shop = mParentSystem.Manager().IAP())
        shop->PurchaseHandler.RegisterPurchaseHandler(this).AddTo(Disposables());
}

void PlayerInfoDataHandler::OnUnloaded() { mGoldWatch.Dispose(); }

bool PlayerInfoDataHandler::HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) {
    mParentSystem.PlayerInfo.ParseFrom(data);
    return true;
}

void PlayerInfoDataHandler::OnPushInit(const SFSObject& data) {
    CurrentPlayerModel& player = mParentSystem.PlayerInfo;
    if (SFSObject user = data.GetSFSObject("user")) {
        player.ParseFrom(user);
        if (Ptr<GuideSystem> guide = Systems().Guide()) guide->Controller.OnPushInit(user);
    }
    if (data.ContainsKey("playerInfo")) {
        mParentSystem.PowerCtrl.ForgetGains();  // these data count them already
        // The next push must start from the powers read below. An older told number would make
        // NoteTold report a change that these data already contain.
        mToldArmyPower = mToldTrapPower = std::nullopt;
        // The same object is read twice, once for the player and once for his powers.
        data.Take("playerInfo", player).Take("playerInfo", player.PowerModel);
    }
    if (SFSObject boss = data.GetSFSObject("alliance_boss")) player.ParseFromAllianceBoss(boss);
}

void PlayerInfoDataHandler::WatchGold() {
    CurrentPlayerModel& player = mParentSystem.PlayerInfo;
    const auto onGold = [&player](int64_t gold) {
        player.TryPlayUseGoldAudio(gold);
        // The sound is given the value as it came, before this correction. Setting the gold from
        // within its own watcher can't go round in circles, since 0 is not below 0.
        if (gold < 0) player.Gold.SetValue(0);
    };
    mGoldWatch = player.Gold.Subscribe({this, onGold});
}

void PlayerInfoDataHandler::AddPushCommandHandler() {
    using Handler = PlayerInfoDataHandler;
    using Officers = BattleOfficerDataProvider;
    // The stamina handler below keeps this reference, so the parent system's world info must
    // outlive the registrations.
    CurPlayerWorldInfo& world = mParentSystem.WorldInfoDataProvider.WorldInfo;
    const std::pair<const char*, Callback<SFSObject>> pushes[] = {
        {"push.user.update", {this, &Handler::OnUserUpdate}},
        {"player.info", {this, &Handler::OnPlayerInfo}},
        {"push.user.play.points", {&mParentSystem.PlayerInfo, &CurrentPlayerModel::UpdateToyPoint}},
        {"push.kingdom.officer.add", {&mParentSystem.BattleOfficer, &Officers::OnSomeoneAssignedBattleOfficer}},
        {"push.kingdom.officer.cls", {&mParentSystem.BattleOfficer, &Officers::OnSomeoneRemovedBattleOfficier}},
        {"push.stamina.rollback", {this, [&world](const SFSObject& data) { world.ReceivePushStaminaRollback(data); }}},
        // Live servers send these two when a moderator ends his session or renames him; ours doesn't.
        {"push.user.gm.off", {this, &Handler::OnSwitchedOff}},
        {"push.user.new.nickname", {this, &Handler::OnNewNickName}},
        {"push.picVer.update", {this, &Handler::OnPicReviewed}},
    };
    // Each registration is tied to this controller's Disposables, so the handlers go when those
    // are disposed of.
    for (const auto& [name, handler] : pushes)
        Systems().Net()->SFS().AddPushCommandHandler(name, handler).AddTo(Disposables());
}

void PlayerInfoDataHandler::OnUserUpdate(const SFSObject& data) {
    CurrentPlayerModel& player = mParentSystem.PlayerInfo;
    // Without a level above 0 the push leaves level and experience alone; stamina and resources
    // are still read below.
    if (const int32_t level = data.EnsureGetInt("level"); level > 0) {
        // This has to be asked before the next line overwrites the level.
        const bool hadLevel = player.Level.Value() > 0;  // else the login asks for unclaimed levels itself
        data.Read("maxExp", player.MaxExp).Read("level", player.Level).Read("exp", player.Exp);
        // LevelUp is the last level whose reward was claimed, so a push that repeats a claimed
        // level opens no window.
        if (hadLevel && mParentSystem.LordInfo.LevelUp < level)
            mParentSystem.LevelUpCtrl.ReceiveLevelUp(data, /*isDecreasePower=*/false);
    }
    data.Take("stamina", mParentSystem.WorldInfoDataProvider.WorldInfo.Stamina);
    if (Ptr<ResourceSystem> resources = Systems().Resource(); resources && data.ContainsKey("cityResource"))
        resources->DataHandler().UpdateResourceBySfs(data.GetSFSObject("cityResource"));
}

void PlayerInfoDataHandler::OnPlayerInfo(const SFSObject& data) {
    PowerModel& power = mParentSystem.PlayerInfo.PowerModel;
    mParentSystem.PlayerInfo.ParseFrom(data);
    power.ShowFightToast(data);
    // A power that the push leaves out is skipped, and its last told number stays as the base for
    // the next time.
    if (SFSValue army = data.GetData("armyPower3d"))
        mParentSystem.PowerCtrl.HandleArmyPowerAdd(NoteTold(mToldArmyPower, power.ArmyPower, army.ToLong()));
    if (SFSValue traps = data.GetData("fortPower3d"))
        mParentSystem.PowerCtrl.HandleFortPowerAdd(NoteTold(mToldTrapPower, power.FortPower, traps.ToLong()));
    // This comes after the differences are taken, because the first one is measured against the
    // power that the model still holds.
    power.ParseFromPush(data);
}

void PlayerInfoDataHandler::OnSwitchedOff() {
    // "You can't play here now: this account is signed in on another..."
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("E100083"), &PlatformHelper::Quit);
}

void PlayerInfoDataHandler::OnNewNickName(const SFSObject& data) {
    if (!data.ContainsKey("name")) return;
    // A lord's two names are the same.
    data.Take("name", mParentSystem.PlayerInfo.Name).Take("name", mParentSystem.PlayerInfo.NickName);
    RefreshChats();
}

void PlayerInfoDataHandler::OnPicReviewed(const SFSObject& data) {
    if (!data.ContainsKey("picVer")) return;
    CurrentPlayerModel& player = mParentSystem.PlayerInfo;
    // The model is changed first, because the upload view and the chats are refreshed right after
    // it.
    data.Read("recordPicVer", player.RecordPicVer).Read("state", player.PicVerState).Read("picVer", player.PicVer);
    mParentSystem.UpdateUploadView();
    RefreshChats();
    if (player.PicVerState == CurrentPlayerModel::PicRefused) ToastOf(4100005);  // "Your picture was not accepted."
}

// ---- stamina ----

void PlayerPropertyUpdateController::AllSystemsInitialized() {
    constexpr uint32_t framesBetween = 10;  // that is often enough
    const auto onFrame = [this, frames = 0u]() mutable {
        // The counter lives in the callback itself, so stamina is looked at in frames 10, 20, 30
        // and so on.
        ++frames;
        if (frames % framesBetween == 0) RecoverStamina();
    };
    mTick = Timer::EveryFrame({this, onFrame});
}

float PlayerPropertyUpdateController::GetStatmineIntervalTime() const {
    // The configured interval is the base to which the buff system applies its effects.
    return mParentSystem.Manager().BuffComputation()->GetAttributeValue(
        AttributeType::StaminaRecoverIntervalTime, static_cast<float>(mParentSystem.DataConfig.StamineIntervalTime));
}

float PlayerPropertyUpdateController::GetStatmineIntervalNum() const {
    return static_cast<float>(mParentSystem.DataConfig.StamineIntervalNum) *
           static_cast<float>(mParentSystem.WorldInfoDataProvider.StaminaUnit());
}

double PlayerPropertyUpdateController::MillisecondsPerPoint() const {
    const double points = GetStatmineIntervalNum();
    // Seconds per point times 100, rounded, are whole hundredths of a second, and times 10 they
    // are milliseconds. 300 seconds for 7 points give 42.857, then 4286, then 42860 ms. The check
    // also keeps a missing number of points from dividing by 0.
    return points > 0 ? std::nearbyint(GetStatmineIntervalTime() / points * 100) * 10 : 0;
}

// Fractions of a point are lost at each step, and a step lasts a minute at most. So points that take longer than a
// minute come back only when the server sends its time.
void PlayerPropertyUpdateController::RecoverStamina() {
    constexpr double longestStepMs = 60'000;
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    // The first run only starts the clock, so time before it counts just when the server has told
    // its own.
    if (mLastStaminaTime < 0) mLastStaminaTime = now;
    CurPlayerWorldInfo& world = mParentSystem.WorldInfoDataProvider.WorldInfo;
    // INT64_MAX marks that no time is known. In that case the flag stays set and the local clock
    // is used.
    const bool isToldAnew = world.ServerStamina && world.LastStaminaTime != INT64_MAX;
    // The server's time serves for one step. Were the flag left on, the same stretch would be
    // granted again at the next step.
    if (isToldAnew) world.ServerStamina = false;
    const auto elapsedMs = static_cast<double>(now - (isToldAnew ? world.LastStaminaTime : mLastStaminaTime));

    const double msPerPoint = MillisecondsPerPoint();
    // A step is due after one point's time or after a minute, whichever is shorter: at 20000 ms
    // per point after 20 seconds, at 90000 after 60. A clock that went backwards gives a negative
    // stretch and ends here too.
    if (msPerPoint <= 0 || elapsedMs < std::min(msPerPoint, longestStepMs)) return;
    // The clock moves on even if stamina is full, so time spent at the maximum isn't saved up for
    // later.
    mLastStaminaTime = now;
    const int32_t most = mParentSystem.WorldInfoDataProvider.GetStaminaMax();
    // Stamina above the maximum is left as it is; the cap holds only for what is added here. With
    // 10 points and 50000 ms at 20000 per point, 12.5 is cut to 12.
    if (world.Stamina.Value() < most)
        world.Stamina.SetValue(std::min(Truncate32(world.Stamina.Value() + elapsedMs / msPerPoint), most));
}
