/*
 * Sorts a hero into dead, held by the player or captured by another, and sets the texts, buttons
 * and two countdowns to match. ShowHero keeps the capture data and the dead flag, because taps on
 * the place and on the help button read them later.
 */
#include "heroes/views/HeroCaptivityPanel.h"

#include "app/specs/GameHelpSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "heroes/core/CaptureHeroMgr.h"
#include "heroes/views/HeroCardLarge.h"
#include "login/session/SessionSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

bool IsAway() { return User().IsInAnyCrossServerState(); }

// `end` is world time in seconds. For 0 or a moment already past, the label is emptied and no
// countdown starts, which is how ShowHero blanks a label it doesn't need.
void CountDown(CountdownLabel& label, const std::string& pattern, int32_t end) {
    const Callback<> clear(&label, [&label] { label.SetText(""); });
    label.Pattern = pattern;
    if (end > TimeHelper::GetWorldTimestampInSec())
        label.Until(end, clear);
    else
        clear();
}

}  // namespace

void HeroCaptivityPanel::OnBind(Binder& node) {
    node("Texts/mPlayer", mPlayer)("Texts/mFirstTime", mFirstTime)("Texts/mSecondTime", mSecondTime);
    node("Texts/mCaptureDes", mWayOut)("Texts/mCoor", mPlace, &HeroCaptivityPanel::JumpThere);
    node("btnQuestion", mHelpButton, &HeroCaptivityPanel::Explain);
}

void HeroCaptivityPanel::ShowHero(const HeroCardInfo& hero) {
    mCapture = hero.CaptureData;
    mIsDead = hero.Status == EnumHeroStatus::Death;
    // Death is tested first and wins over the rest: a dead hero without a captor's name is still
    // shown as dead, not as held.
    const bool isHeld =
        !mIsDead && (hero.Status == EnumHeroStatus::Captured_Can_Death || mCapture->CaptureName.empty());
    const std::string captor =
        AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(mCapture->CaptureAlliance, mCapture->CaptureName));
    mPlace->SetActive(!isHeld);
    mHelpButton->SetActive(!isHeld);
    // The way out is only for a captured hero who is still alive; the place and the help button
    // also serve a dead one.
    mWayOut->SetActive(!isHeld && !mIsDead);
    mPlace->SetText(IsAway() ? Lang::GetString(160739)  // "In another kingdom"
                             : WorldMapSpec::GetFormattedLocation(int64_t{mCapture->CapturePos}, mCapture->CaptureSid,
                                                                  WorldMapSpec::EnumLocationFormat::Bracket));
    // Only the captured case has two countdowns, to freedom here and to death below. The others
    // pass 0, so no time is left over from the hero shown before.
    CountDown(*mSecondTime, Lang::GetString("capture_freedom_time"), mIsDead || isHeld ? 0 : mCapture->FreedomTime);
    if (mIsDead) {
        mPlayer->SetText(Lang::GetString("w10005", captor));  // "Executed by {0}"
        CountDown(*mFirstTime, Lang::GetString("countdown_text") + " {0}", mCapture->RebirthTime);
    } else if (isHeld) {
        mPlayer->SetText(Lang::GetString("captureHero_ownPlayerTitle", AsTyped(mCapture->CapturedName)));
        CountDown(*mFirstTime, Lang::GetString("captureHero_lockTime") + ": {0}", mCapture->FreedomTime);
    } else {
        mPlayer->SetText(Lang::GetString(251034, captor));  // "Captured by {0}"
        CountDown(*mFirstTime, Lang::GetString("capture_death_time"), mCapture->DeathTime);
    }
}

void HeroCaptivityPanel::JumpThere() {
    // There is no capture data before the first ShowHero, and from another kingdom the place is
    // only a text, not a target.
    if (!mCapture || IsAway()) return;
    // The jumper is built before the return to the main UI, which may close this panel; after that
    // only the local is used.
    const QuestJumper jumper = WorldMapJumper(mCapture->CapturePos, mCapture->CaptureSid);
    UIManager::BackToUIMain();
    jumper.Goto();
}

void HeroCaptivityPanel::Explain() {
    // Two texts are enough, since ShowHero hides the help button for a hero held by the player.
    if (!mIsDead) return GameHelpSpec::ShowHelpTips(Lang::GetString(251033));  // "Defeat the captor's city to..."
    const auto name = [](int32_t id) { return Bag().EnsureGetItemById(id)->Name(); };
    // "A fallen hero returns when his time is up, or..."
    GameHelpSpec::ShowHelpTips(
        Lang::GetString("w10009", name(HeroCardLarge::NORMAL_REBORN_GOODS), name(HeroCardLarge::ADVANCE_REBORN_GOODS)));
}
