#include "alliance/core/AutoShowAllianceChecker.h"

#include "alliance/core/AllianceCommon.h"
#include "config/general/LanguageTables.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/tutorial/TowerLessons.h"
#include "towerdefence/TDSystem.h"
#include "ui/core/UIManager.h"

namespace {

constexpr const char *guideShownKey = "has_show_when_sign_in", *guideUnwantedKey = "no_guide_to_alliance2";
constexpr int32_t undisturbedStages = 19;  // of the tower defence

bool IsGuideMarked(const char* key) { return UserDefaultSecured::GetIntForKey(key + Me().Uid) >= 1; }

void MarkGuide(const char* key, bool value) {
    UserDefaultSecured::SetIntForKey(key + Me().Uid, value);
    UserDefaultSecured::Flush();
}

}  // namespace

// Only once, as this is also called after a short loss of the line. That is no new login: he may just have closed the
// guide.
void AutoShowAllianceChecker::ResetFlags() {
    if (mHasReset) return;
    mHasReset = true;
    MarkGuide(guideShownKey, false);
}

bool AutoShowAllianceChecker::IfUserSetDoNotShow() { return IsGuideMarked(guideUnwantedKey); }

void AutoShowAllianceChecker::MarkDoNotShowToPrefer(bool value) { MarkGuide(guideUnwantedKey, value); }

void AutoShowAllianceChecker::OnEnterHome() {
    mIsInHome = true;
    mHasAsked = false;
}

void AutoShowAllianceChecker::OnLoaded() {
    Me().AllianceId.Subscribe({this, &AutoShowAllianceChecker::OnUserAllianceChanged}).AddTo(Disposables());
}

void AutoShowAllianceChecker::OnUserAllianceChanged(const std::string& allianceId) {
    mTicks.Dispose();
    if (allianceId.empty()) mTicks = Timer::Every(CHECK_ALLIANCE_INTERVAL, {this, &AutoShowAllianceChecker::OnTick});
}

bool AutoShowAllianceChecker::CanSuggest() {
    return Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::LM) && !IfUserSetDoNotShow() &&
           !IsGuideMarked(guideShownKey) && !IsBeingTaught() && !UIManager::IsShowingPopupView() &&
           !Me().IsInAlliance() && !Alliances::IsCrossServer() &&
           Systems().TDSys()->BattleDataManager->MaxStage() > undisturbedStages;
}

// Asks once for each visit to the towers: often there is no alliance to suggest.
void AutoShowAllianceChecker::OnTick() {
    if (!mIsInHome || mHasAsked || !CanSuggest()) return;
    mHasAsked = true;
    const AllianceQuery query{.Type = AllianceQuery::Suggested, .IsLanguage = true, .System = 1};
    query.ToCommand().Send({this, &AutoShowAllianceChecker::OnGetSuggestAllianceData});
}

// Only asking is bound to the towers: a late reply suggests an alliance wherever he is by then.
void AutoShowAllianceChecker::OnGetSuggestAllianceData(const SFSObject& reply) {
    RefList<AllianceModel> alliances;
    reply.Take("list", alliances);
    Ref<AllianceModel> picked = TryFindAlliance(alliances, /*needsRoom=*/true);
    if (!picked) picked = TryFindAlliance(alliances, /*needsRoom=*/false);  // rather a full one than none
    if (!picked || !CanSuggest()) return;
    // Live servers may send "askMail" and "system", ours sends neither.
    if (reply.EnsureGetBool("askMail"))
        Command("al.invite.auto").PutUtfString("al", picked->LearderUid).Send();  // its leader invites him
    mParentSystem.ShowAllianceGuideView(picked, reply.EnsureGetInt("system") == 1);
    MarkGuide(guideShownKey, true);
}

Ref<AllianceModel> AutoShowAllianceChecker::TryFindAlliance(const RefList<AllianceModel>& alliances, bool needsRoom) {
    constexpr int64_t freePlaces = 5;
    const std::string language = LanguageConfig::GetLanguageIdByCurrentLanguage();
    Ref<AllianceModel> best;
    for (const Ref<AllianceModel>& each : alliances) {
        if (each->Recruit != 1 || each->Language != language) continue;
        if (needsRoom && each->CurMember > each->MaxMember - freePlaces) continue;
        if (!best || each->CurMember > best->CurMember) best = each;
    }
    return best;
}
