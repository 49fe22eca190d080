// The jumps of QuestJumpers.h that lead to the alliance.

#include "alliance/core/AllianceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

// The alliance system is fetched when the jump is carried out, not when it is built. A method
// without parameters can be passed as show, since std::function calls it on the system it is
// given. Membership isn't checked here.
QuestJumper ToAlliance(SceneType scene, std::function<void(AllianceSystem&)> show) {
    return {scene, [show] { show(*Systems().Alliance()); }};
}

// Whether he is in the kingdom of his alliance. If he isn't, a notice says so.
bool IsAllianceAtHandOrTells() {
    // Being away on a visit takes precedence if both conditions hold, and it also decides which
    // notice is shown.
    const bool isAway = User().IsInAnyCrossServerState();
    if (!isAway && !Me().IsInForeverMigrationAlliance()) return true;
    ToastOf(isAway ? "E17003" : "cross_alliance_error");  // "This works only in your own kingdom."
    return false;
}

// For pages that need a member on the spot. Both checks run when the jump is carried out, so
// joining or travelling after it was built is taken into account.
QuestJumper ForMembers(SceneType scene, void (AllianceSystem::*show)(), int32_t timesAsked) {
    return ToAlliance(scene, [=](AllianceSystem& alliance) {
        // Comes before the question of membership: someone abroad without an alliance is told
        // about the kingdom and isn't asked to join.
        if (!IsAllianceAtHandOrTells()) return;
        if (!Me().IsInAlliance()) return AskToJoinAlliance(timesAsked);
        (alliance.*show)();
    });
}

}  // namespace

// A visit counts until its time to return, the arcade game's battlefield in any case.
bool IsCrossKingArea() {
    // The comparison is strict: with an end of 1000 he counts as away at 999, but at 1000 only if
    // the battlefield says so.
    return TimeHelper::GetWorldTimestampInSec() < User().CrossServerEndTimestampInSec ||
           Systems().WorldMap()->DataRef().IsCrossArena();
}

// Shows the alert the given number of times, each one's callback opening the next. With 2 it
// counts 2, 1, 0, and at 0 the page for joining follows; 0 or less goes there at once.
void AskToJoinAlliance(int32_t times) {
    if (times < 1) return JoinAllianceJumper().Goto();
    // "Join an alliance first."
    UIManager::CreateConfirmAlert(Lang::GetString("E100057"), [times] { AskToJoinAlliance(times - 1); });
}

QuestJumper JoinAllianceJumper(bool backToUIMainAndJump) {
    return ToAlliance(SceneType::Home, [=](AllianceSystem& alliance) {
        const UnlockDataProvider& unlocks = Unlocks();
        // The locks are tested before the kingdom, and the first test that fails decides the
        // message.
        if (!unlocks.IsNewUnlockLevelUnlocked(EnumUnlockType::LT))
            return void(UIManager::CreateConfirmAlert(Lang::GetString("qn_unlock_text2")));  // "You can't join an..."
        if (!unlocks.IsNewUnlockLevelUnlocked(EnumUnlockType::LM))
            return ToastOf("alliance_unlock_tip", unlocks.GetNewUnlockLevel(EnumUnlockType::LM));
        if (IsCrossKingArea()) return ToastOf("E17003");  // "This works only in your own kingdom."
        // Done only after every check has passed, so a refusal leaves his windows open. It must
        // precede the search view, which it would otherwise close.
        if (backToUIMainAndJump) UIManager::BackToUIMain();
        alliance.ShowAllianceSearchView();
    });
}

QuestJumper AllianceHelpeJumper() { return ForMembers(SceneType::None, &AllianceSystem::ShowAllianceHelpView, 2); }
QuestJumper AllianceStoreJumper() { return ForMembers(SceneType::Home, &AllianceSystem::ShowAllianceShopView, 1); }
// Unlike the two above, this and the next two check neither membership nor kingdom, so the caller
// must, as DoJump does with InAlliance.
QuestJumper AllianceGiftJumper() { return ToAlliance(SceneType::Home, &AllianceSystem::ShowAllianceGiftView); }
QuestJumper AllianceTaskJumper() { return ToAlliance(SceneType::Home, &AllianceSystem::ShowAllianceTaskView); }
QuestJumper AttackBossJumper() { return ToAlliance(SceneType::Home, &AllianceSystem::ShowALlianceBossView); }

// Members sign in with a greeting in the chat.
QuestJumper AllianceSignInJumper() {
    const auto show = [] {
        // Only the kingdom is checked; someone without an alliance still gets to the chat's
        // alliance tab.
        if (IsAllianceAtHandOrTells()) Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance);
    };
    return {SceneType::Home, show};
}

QuestJumper AllianceMemberJumper() {
    // The id is read when the jump is carried out, so it is that of his alliance at that moment.
    return ToAlliance(SceneType::None,
                      [](AllianceSystem& alliance) { alliance.ShowAllianceMemberListView(Me().AllianceId.Value()); });
}

QuestJumper AllianceTreasureJumper(E_TreasureBoxType tab) {
    return ToAlliance(SceneType::None, [tab](AllianceSystem& alliance) {
        const int32_t needed = AllianceTreasureChestCtrl::AllianceTreasureBoxUnlockLV();
        // The needed level itself is enough: if it is 10, level 10 opens the list and level 9 gets
        // the alert naming 10.
        if (BaseLevel() >= needed) return alliance.ShowAllianceTreasureList(tab);
        UIManager::CreateConfirmAlert(Lang::GetString("castle_level_unlock_text", needed));
    });
}
