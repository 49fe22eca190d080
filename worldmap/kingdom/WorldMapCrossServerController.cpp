/*
 * Finds out by which way a player may move to another server's world, lets him choose and confirm
 * a place, sends the request and starts the login there. AutoDetectCrossServerType picks the way
 * from his state, his level and the open events. The short MoveCityToOtherBattleField uses it and
 * opens a popup, while the long one takes the way as given and splits into moves for a while,
 * moves for good and event battlefields. A Move value carries the choice from step to step.
 * Successful replies all end in OnResponseCrossServer, which points the connection at the new
 * server before logging in again.
 */
#include "worldmap/kingdom/WorldMapCrossServerController.h"

#include "activities/battles/arcade/ActivityArcadeGame.h"
#include "activities/battles/fourking/FourKingActivity.h"
#include "activities/battles/throne/ActivityThroneController.h"
#include "activities/battles/throne/ThroneActivities.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "engine/core/Slot.h"
#include "engine/text/Parse.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "net/line/NetTiming.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/CrossKingdomThreeHourTele.h"
#include "worldmap/kingdom/WorldMapCrossArenaController.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/tools/MoveCityRender.h"
#include "worldmap/tools/WorldMapMoveCityController.h"

namespace {

using enum EnumCrossServerType;  // in the controller, CrossKingdom alone is the key of its stored flag

bool IsThroneTarget(int32_t serverId) {
    return Systems().Activity()->GetActivityThroneController().IsActivityThroneTargetKingdom(serverId);
}

bool IsFirstEnterOfArena() {  // which is free
    // While the event isn't there the answer is false, so the move then counts as one that costs
    // an item.
    const auto arcade = GetActivity<Arcade::ActivityArcadeGame>();
    return arcade && arcade->Info.FirstEnter;
}

// The empty result carries the type None, which is how callers learn that they must stop; the
// toast has already told the player why.
CrossServerInfo Refuse(const std::string& text) {
    UIManager::CreateToast(text);
    return {};
}

CrossServerInfo MoveOfNewPlayer() {
    // Time left and the item are both needed, and lacking either gives the same toast.
    const bool mayMove = CrossServerSpec::GetEndDurationInSec(NewPlayer) > 0 &&
                         Bag().GetItemCount(CrossServerSpec::ITEM_NEW_PLAYER_FREE_MOVE_CITY) > 0;
    return mayMove ? CrossServerInfo{NewPlayer} : Refuse(Lang::GetString("blog_activity_not_open"));
}

CrossServerInfo MoveToArena(const WorldMapCrossArenaController& arenas, int32_t target, RapidVector2Int place) {
    // "Your arena is number {0}."
    if (!arenas.IsSelfCrossArena(target)) return Refuse(Lang::GetString("165861", arenas.GetSelfCrossToServerID()));
    // "The arena's middle takes no cities."
    if (WorldMapMoveCityController::IsCityInBlackArea(place)) return Refuse(Lang::GetString("108862"));
    return {ArcadeGame};
}

// From an arena there is only the way back.
CrossServerInfo MoveFromArena(const WorldMapCrossArenaController& arenas, int32_t target) {
    // Home is tested before anything else, since it is the one target that succeeds. Another arena
    // server and an ordinary kingdom differ only in the text of the refusal.
    if (target == User().CrossServerSrcServerId) return {ArcadeGame, true};
    // "Your arena is number {0}.", "That can't be done away from your own kingdom."
    return Refuse(arenas.IsCrossArena(target) ? Lang::GetString("165861", arenas.GetSelfCrossToServerID())
                                              : Lang::GetString("165390"));
}

// False once a new player's time to settle elsewhere is over, which he is told.
bool CheckIsInTime(EnumCrossServerType type) {
    // Types other than NewPlayer have no time limit here and pass at once.
    if (type != NewPlayer || CrossServerSpec::GetEndDurationInSec(NewPlayer) >= 1) return true;
    ToastOf("item_vanished");
    return false;
}

// The battlefields of events, which ask for no place and no item. A new one needs an entry here.
struct BattleFieldAccess {
    EnumCrossServerType Type;
    const char* Command;
};
// EnterBattleField searches this table by type; a type without a row ends in the alert for
// unimplemented functions.
constexpr BattleFieldAccess battleFieldAccesses[] = {
    {AllianceBattle, "alliance.arena.access"}, {BigSmash, "big.smash.access"},
    {SinglePVP, "battle.royale.access"},       {BattleLeague, "battle.league.access"},
    {ToySoldierHq, "toy.soldier.hq.access"},   {MergeEvent, "merge.event.access"},
    {NationWar, "national.war.access"}};

}  // namespace

// ---- where he is ----

bool WorldMapCrossServerController::IsInCrossServerState() const { return User().IsInAnyCrossServerState(); }

int32_t WorldMapCrossServerController::CrossServerEndDurationInSec() const {
    // An end that has passed gives 0 and not a negative time: with an end of 1000 and a present of
    // 1010, the result is 0.
    return std::max(0, User().CrossServerEndTimestampInSec - TimeHelper::GetWorldTimestampInSec());
}

bool& WorldMapCrossServerController::IsJustNowCrossedServer() {
    static Slot<bool> hasCrossed;
    return *hasCrossed;
}

bool WorldMapCrossServerController::IsCrossServerActivityOpen(EnumActivityEventType type) const {
    using enum EnumActivityEventType;
    // Two events are looked up by type in the data provider, the third through its own activity
    // object. Other types count as closed, whatever their real state.
    if (type == kEventTypeColosseoSub || type == KEventTypeFourKing)
        return Systems().Activity()->DataProvider().IsActivityStateOpen(type);
    const auto raid = GetActivity<Throne::ActivityCrossKillThrone>();
    return type == kEventTypeMoreKill && raid && raid->IsOpen();
}

void WorldMapCrossServerController::ParsePushInit(const SFSObject& data) {
    // Without the key the earlier value stays. The hours are widened before the multiplication, so
    // that the product is computed in 64 bits.
    if (data.ContainsKey("cross_vanish_hour"))
        CrossServerVanishTime =
            User().RegisterTimeInSec + int64_t{data.EnsureGetInt("cross_vanish_hour")} * TimeHelper::ONE_HOUR;
}

void WorldMapCrossServerController::ReceivePushUserCrossNotice(const SFSObject& push) {
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(push.EnsureGetLong("pointId"));
    UIManager::CreateAnnounceToast(Lang::GetString("push_user_cross_notice", AsTyped(push.EnsureGetUtfString("name")),
                                                   Format("{0}, {1}", place.x, place.y)));
}

void WorldMapCrossServerController::SendCrossCompleteCommand() {
    if (!Tuning().Switch.ItemSwitch.CrossLoadingSwitch) return;
    // The stored flag is set before a move is even confirmed, so it alone doesn't prove an
    // arrival; the state has to show that he is in another kingdom as well.
    if (User().CrossServerState != UserSession::EnumCrossServerState::CrossFight) return;
    if (!UserDefaultSecured::GetBoolForKeyWithUserId(CrossKingdom)) return;
    // The flag is cleared only in the reply. If none comes, it stays set and a later call reports
    // the arrival again.
    Command("cross.loading.complete.success").Send([](const SFSObject&) {
        UserDefaultSecured::SetBoolForKeyWithUserId(CrossKingdom, false);
        UserDefaultSecured::Flush();
    });
}

// ---- which way leads there ----

CrossServerInfo WorldMapCrossServerController::AutoDetectCrossServerTypeForServerLookAt(RapidVector2Int place) const {
    return AutoDetectCrossServerType(mParentSystem.NavigateController().CurrentLookAtBattleFieldId, place);
}

CrossServerInfo WorldMapCrossServerController::AutoDetectCrossServerType(int32_t target, RapidVector2Int place) const {
    using enum EnumActivityEventType;
    const WorldMapCrossArenaController& arenas = mParentSystem.CrossArenaController();
    // The order of these tests is the rule. Whoever is in the arena is dealt with first, because
    // from there no event or level matters, only the way home.
    if (User().IsCrossingArena()) return MoveFromArena(arenas, target);
    const bool isFighting = User().CrossServerState == UserSession::EnumCrossServerState::CrossFight;
    // He can go back only while he is away: with source server 12, a target of 12 is a way back in
    // the state CrossFight, but not while he is at home.
    const bool isBack = isFighting && target == User().CrossServerSrcServerId;
    // Below the level limit the new player's move is the only one, whatever the target and the
    // open events. Someone already away skips this test, or he might be kept from going on or
    // home.
    if (!isFighting && !mParentSystem.DataRef().IsSelfPassCrossServerLevelLimit()) return MoveOfNewPlayer();
    // The arena is entered from home only. If its event is closed, its servers are judged like
    // other kingdoms by the lines below.
    if (!isFighting && arenas.IsCrossArena(target) && IsCrossServerActivityOpen(kEventTypeColosseoSub))
        return MoveToArena(arenas, target, place);
    // This event wins over the throne raid when both are open. The target isn't checked here; the
    // short MoveCityToOtherBattleField asks CanJump about it before the popup opens.
    if (IsCrossServerActivityOpen(KEventTypeFourKing)) return {FourKing, isBack};
    if (!IsCrossServerActivityOpen(kEventTypeMoreKill)) return Refuse(Lang::GetString("blog_activity_not_open"));
    // His own kingdom need not be a target of the raid for him to return to it.
    if (isBack || IsThroneTarget(target)) return {EnumCrossServerType::CrossKingdom, isBack};
    return Refuse(Lang::GetString("165312"));  // "This kingdom doesn't take part in the war."
}

// ---- a move begins ----

void WorldMapCrossServerController::MoveCityToOtherBattleField(int32_t serverId, RapidVector2Int place) {
    const auto [type, isBack] = AutoDetectCrossServerType(serverId, place);
    const auto ask = [=] { CrossKingdomThreeHourTele::Open(type, serverId, place); };
    if (type == None) return;
    // The way out of the arena needs no place, so it skips the popup and has a question of its
    // own.
    if (type == ArcadeGame && isBack) return LeaveCsa();
    const auto fourKings = GetActivity<FourKings::FourKingActivity>();
    // Only the outward move of this event has to wait for the matrix, which tells whether the
    // target can be reached. The other ways, and the way back, ask at once.
    if (type != FourKing || isBack || !fourKings) return ask();
    const auto onMatrix = [=] {
        // The activity is fetched again because the answer comes later, when the event may have
        // gone; in that case he is told that he can't go.
        const auto event = GetActivity<FourKings::FourKingActivity>();
        if (!event || !event->CanJump(serverId)) return ToastOf("164920");  // "You can't go to this kingdom now."
        ask();
    };
    fourKings->GetMatrixInfo({this, onMatrix}, /*isForAMove=*/true);
}

void WorldMapCrossServerController::MoveCityToOtherBattleField(int32_t serverId, RapidVector2Int place,
                                                               EnumCrossServerType type, int32_t itemId,
                                                               int32_t itemCount, Callback<> onRefused) {
    const Move move{type, serverId, place, itemId};
    // The last parameters matter only to some ways: `itemCount` to the moves for good, `onRefused`
    // to the event battlefields. The default branch takes types without a case here, and
    // EnterBattleField sorts out those it doesn't know.
    switch (type) {
        case EnumCrossServerType::CrossKingdom:
            // It is read only in another kingdom, so it doesn't matter if he stays after all.
            UserDefaultSecured::SetBoolForKeyWithUserId(CrossKingdom, true);
            // Written out at once, since the move ends in a new login and the flag is read after
            // it.
            UserDefaultSecured::Flush();
            return ChoosePlace(move);
        case ArcadeGame:
        case FourKing: return ChoosePlace(move);
        case NewPlayer:
        case FreeMigration: return ChooseNewHome(move, itemCount);
        default: return EnterBattleField(type, onRefused);
    }
}

void WorldMapCrossServerController::EnterBattleField(EnumCrossServerType type, const Callback<>& onRefused) {
    const auto access = std::ranges::find(battleFieldAccesses, type, &BattleFieldAccess::Type);
    if (access == std::end(battleFieldAccesses))
        return UIManager::CreateUnimplementedFunctionAlert(
            Format("MoveCityToOtherBattleField:{0}", static_cast<int32_t>(type)));
    // The type is handed on because OnResponseCrossServer chooses the kind of login by it. The
    // clouds are cleared first, before that login begins.
    const auto onReply = [this, type](const SFSObject& reply) {
        if (type == SinglePVP) mParentSystem.SinglePVPCloudController().Clear();
        OnResponseCrossServer(reply, nullptr, type);
    };
    // Whoever is there goes home with the same request, so a second press mustn't send it: he waits for long.
    Command(access->Command)
        .LeadsOn()
        .TimeoutIn(60)
        .OnError(&ToastError)
        .OnRefused(onRefused)
        .OnNoReply(onRefused)
        .Send({this, onReply});
}

// ---- for a while ----

void WorldMapCrossServerController::ChoosePlace(Move move) {
    // This has to be settled before the lambdas below copy `move`, as SendMove later relies on the
    // same IsFree to decide whether an item is sent and used up.
    move.IsFree = move.Type == ArcadeGame && IsFirstEnterOfArena();
    const Ref<ItemInfo> item = move.IsFree ? nullptr : Bag().EnsureGetItemById(move.ItemId);
    // A paid move whose item is unknown ends here without a message. A free one has no item to
    // look up and goes on.
    if (!move.IsFree && (!item || item->IsUnknow())) return;
    const bool canPay = move.IsFree || Bag().GetItemCount(move.ItemId) > 0;
    const auto cross = [=, this](RapidVector2Int chosen) { AskToCross(move.To(chosen)); };
    // Buying comes after the choice of the place and before the usual question. If the purchase
    // doesn't happen the move ends, and the chosen cell is kept only for this one attempt.
    const auto buyAndCross = [=, this](RapidVector2Int chosen) {
        const auto onBought = [=](bool isBought) {
            if (isBought) cross(chosen);
        };
        Systems().Item()->ShowBuyItemAndUse(item, 1, /*isHotShop=*/false, {this, onBought});
    };
    // The branch is fixed now by the count in the bag: with one item or more the choice leads
    // straight to the question, with none it leads to the purchase first.
    const Callback<RapidVector2Int> onChosen =
        canPay ? Callback<RapidVector2Int>(this, cross) : Callback<RapidVector2Int>(this, buyAndCross);
    const Ptr<MoveCityRender> render =
        mParentSystem.MoveCityController().ShowMoveCityRender(move.Place, onChosen, move.IsFree);
    // A free move shows no cost, so its button is left as the render made it. The render or its
    // hud may be missing, which costs only the label and not the move.
    if (move.IsFree || !render || !render->CityHud()) return;
    const std::string label = Lang::GetString("108719");  // "Move city"
    // One item is shown as the cost if he has it, otherwise the price in gold. An item without a
    // sale entry leaves the button unchanged.
    if (canPay)
        render->CityHud()->SetConfirmContentAsItem(move.ItemId, label, 1);
    else if (const auto price = item->SaleConfig())
        render->CityHud()->SetConfirmContentAsGold(label, price->OriginPrice, price->DiscountPrice());
}

void WorldMapCrossServerController::AskToCross(const Move& move) {
    const auto send = [=, this] { SendMove(move); };
    // "Move your city there?"
    const auto ask = [=, this] { UIManager::CreateConfirmAlert(Lang::GetString("108761"), {this, send}); };
    // With protection he first gets the tips about the shield, and their callback leads on to the
    // usual question. On the way to his source server these tips are left out.
    if (mParentSystem.DataRef().IsSelfInProtected() && move.ServerId != User().CrossServerSrcServerId)
        UIManager::CreateDestroyShieldTips({this, ask});
    else
        ask();
}

void WorldMapCrossServerController::SendMove(const Move& move) {
    const int64_t point = WorldMapSpec::LogicPositionToLocationId(move.Place);
    // Counted anew, since an item may have been bought after ChoosePlace looked. A free move sends
    // an empty uuid even if he owns the item.
    const bool hasItem = !move.IsFree && Bag().GetItemCount(move.ItemId) > 0;
    const std::string uuid = hasItem ? Bag().GetItemUUID(move.ItemId) : "";
    // The arena has a command of its own that is sent without a server number; the other moves for
    // a while share one and must name the target.
    Command command(move.Type == ArcadeGame ? "ckf.access" : "cks.move.city", EnumTimeoutBehavior::Alert);
    if (move.Type != ArcadeGame) command.PutInt("server", move.ServerId);
    const auto onError = [](const std::string& code) {
        // 108746 has no text of its own. "You can't go to this kingdom now."
        ToastError(code == "108746" ? "164920" : code);
    };
    const auto onReply = [=, this](const SFSObject& reply) {
        // The item is taken from the bag only once the server has agreed, so an error costs
        // nothing. It happens before the response is handled, because that starts the new login.
        if (!move.IsFree) Bag().ConsumeOneItem(move.ItemId);
        OnResponseCrossServer(reply);
    };
    command.PutLong("point", point).PutUtfString("itemUUid", uuid);
    command.Waiting().OnError({this, onError}).Send({this, onReply});
}

void WorldMapCrossServerController::LeaveCsa() {
    // The item is looked up only for its name in the question. Nothing is used up, and if it is
    // unknown the name is left blank.
    const int32_t itemId = CrossServerSpec::GetRequiredToolId(ArcadeGame);
    const Ref<ItemInfo> item = Bag().EnsureGetItemById(itemId);
    // "Leave the arena? You need no {0} for the way home."
    UIManager::CreateConfirmAlert(Lang::GetString("138091", item ? item->Name() : ""),
                                  {this, &WorldMapCrossServerController::SendCsaLeaveCommand});
}

void WorldMapCrossServerController::SendCsaLeaveCommand() {
    // The reply goes the same way as that of a move out: it names the server to log in to, here
    // without a type or a callback.
    Command("ckf.leave", EnumTimeoutBehavior::Alert).Waiting().Send({this, [this](const SFSObject& reply) {
                                                                         OnResponseCrossServer(reply);
                                                                     }});
}

// ---- for good ----

void WorldMapCrossServerController::ChooseNewHome(const Move& move, int32_t itemCount) {
    // Unlike ChoosePlace, this neither checks the bag nor offers a purchase; `itemCount` only goes
    // into the label of the button.
    const auto migrate = [=, this](RapidVector2Int chosen) { AskToMigrate(move.To(chosen)); };
    const Ptr<MoveCityRender> render =
        mParentSystem.MoveCityController().ShowMoveCityRender(move.Place, {this, migrate}, /*isFree=*/false);
    // "Move city"
    const std::string label = Lang::GetString(move.Type == FreeMigration ? "free_migration_move" : "108719");
    if (render && render->CityHud()) render->CityHud()->SetConfirmContentAsItem(move.ItemId, label, itemCount);
}

void WorldMapCrossServerController::AskToMigrate(const Move& move) {
    // The forbidden area binds new players alone. It is tested on the cell he chose, not on the
    // one where the render first appeared.
    if (move.Type == NewPlayer &&
        WorldMapMoveCityController::IsCityInFresherForbiddenArea(move.Place, /*isInServerFight=*/false))
        // "You can't move there from another kingdom.", "New cities can't stand so near to the throne."
        return ToastOf(IsInCrossServerState() ? "108878" : "104948");
    if (!CheckIsInTime(move.Type)) return;
    // The time is checked again on confirming, because the question may stay open for long. With 5
    // seconds left when it appears and 10 spent on it, he gets the toast and nothing is sent.
    const auto send = [=, this] {
        if (CheckIsInTime(move.Type)) SendMigration(move);
    };
    UIManager::CreateConfirmAlert(Lang::GetString("108761"), {this, send});  // "Move your city there?"
}

void WorldMapCrossServerController::SendMigration(const Move& move) {
    const bool isNew = move.Type == NewPlayer;
    // The two commands differ in their name and in the key of the item's uuid, and otherwise carry
    // the same fields. The place is copied into the error handler, because `move` is a reference
    // that may no longer be valid when the reply arrives.
    Command(isNew ? "cross.world.mv" : "free.migration.move")
        .PutLong("point", WorldMapSpec::LogicPositionToLocationId(move.Place))
        .PutUtfString(isNew ? "itemUUid" : "uuid", Bag().GetItemUUID(move.ItemId))
        .PutInt("serverId", move.ServerId)
        .Waiting()
        .OnErrorDetail({this, [this, place = move.Place](const SFSObject& reply) { OnMigrationRefused(reply, place); }})
        .Send({this, [this](const SFSObject& reply) { OnResponseCrossServer(reply); }});
}

void WorldMapCrossServerController::OnMigrationRefused(const SFSObject& reply, RapidVector2Int place) {
    const std::string code = reply.EnsureGetUtfString("errorCode");
    if (code == "137439") {
        UIManager::CreateConfirmAlert(Lang::GetString("165379"));  // "All your troops must be at home first."
    } else if (code == "165147" && reply.ContainsKey("sid")) {     // "The place is taken. Look for another one in..."
        // The reply names the server to look at, and that number fills the text too. Once he
        // confirms, the map opens there at the cell he had chosen, so that he can look for a free
        // one nearby.
        const int32_t server = reply.EnsureGetInt("sid");
        UIManager::CreateConfirmAlert(
            Lang::GetString(code, server),
            {this, [=, this] { mParentSystem.EnterWorldWithCheck(server, place.x, place.y); }});
    } else if (!code.empty()) {
        // Other codes get the general message, including 165147 when it comes without a server. An
        // empty code shows nothing.
        SFSCommand::HanlePopDuplicateMsg(code);
    }
}

// ---- the login there ----

void WorldMapCrossServerController::OnResponseCrossServer(const SFSObject& data, Callback<> callback,
                                                          EnumCrossServerType type) {
    const SFSObject server = data.GetSFSObject("serverInfo");
    // Without a server to go to, nothing changes: no login starts and the callback is dropped.
    if (!server) return;
    LoadingEvent::Trace("Recv.CrossServer");
    NetTiming::Start(EnumNetTimingType::CrossServerTotal);
    // The address must be in place before Relogin below, or the login would go to the old server.
    NetSystem::GameServer()->SetServerEndPoint(server.EnsureGetUtfString("pub_ip"), server.EnsureGetUtfString("ip"),
                                               server.EnsureGetUtfString("zone"));
    // The quick way needs its switch and is ruled out on both sides of SinglePVP: when he is
    // entering it and when he is in it now.
    const bool isQuick =
        type != SinglePVP && !User().IsSinglePVP() && Tuning().Switch.ClientSwitches.QuickCrossingServer;
    if (isQuick) mParentSystem.ThroneController().ForgetKingdom();  // the systems stay, and with them what they know
    // From here on IsFirstEnterOfArena says no, so the next move to the arena asks for an item.
    if (const auto arcade = GetActivity<Arcade::ActivityArcadeGame>()) arcade->Info.FirstEnter = false;
    const std::string when =
        TimeHelper::GetGameSampleDefaultTime(static_cast<double>(TimeHelper::GetWorldTimestampInMilliSec()));
    LoginSystem::Relogin(isQuick ? ReloadServerConfig | QuickCrossingServer : ReloadServerConfig,
                         EnumLoginJumpTarget::WorldMap, "WorldMapCrossServer.OnRecv." + when);
    // Assigned even when empty, which also removes a callback left by an earlier crossing.
    LoginSystem::AfterLoginJumpCallBack() = std::move(callback);
    UIManager::ShowEnterTransactionSnapshotView();
    LoadingEvent::Trace("End.OnResponseCrossServer");
}
