/*
 * Lets the player choose how long a rally gathers, then leads on to choosing the troops. Setting
 * the target decides how many waiting times are offered and whether a strong rally can be chosen.
 * A click goes one of two ways: a raindrop's rally is sent at once, any other opens the hero march
 * view, after a question if the target would leave too early.
 */
#include "worldmap/march_views/wars/AllianceMassTeamView.h"

#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/MarchParamFactory.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "heroes/formation/HeroMarchViewV2.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"
#include "worldmap/weather/WeatherTiles.h"

namespace {

// SetTarget reads a time for each button, hidden ones included, so every list of rally times in
// the config needs at least this many entries.
constexpr int32_t waitingTimes = 4;

// How many waiting times he can choose from, beginning with the shortest.
int32_t WaitingTimesFor(const BaseTileModel& target) {
    // This comes first, so in the battle league even a raindrop offers one time only.
    if (User().IsBattleLeague()) return 1;
    return target.TileType == EnumTileType::WEATHER_RAINDROP ? 2 : waitingTimes;
}

}  // namespace

void AllianceMassTeamView::Open(const Ref<BaseTileModel>& targetTile) {
    OpenAlert<AllianceMassTeamView>()->SetTarget(targetTile);
}

void AllianceMassTeamView::OnBind(Binder& node) {
    node("Frame/Content/Times/m_btn{0}", mWaitingTimeButtons, waitingTimes, &AllianceMassTeamView::OnClickWaitingTime);
    node("Frame/Content/mStrongMassPanel", mStrongRallyPanel);
    node("Frame/Content/mStrongMassPanel/mTxtScineceAssembleDesc", mNeedsResearchText);
    node("Frame/Content/mStrongMassPanel/StrongRallyRoot", mStrongRallyChoice);
    node("Frame/Content/mStrongMassPanel/StrongRallyRoot/StrongRallyNumberText", mStrongRalliesLeftText);
    node("Frame/Content/mStrongMassPanel/StrongRallyRoot/mToggleCheck", mStrongToggle);
}

void AllianceMassTeamView::SetTarget(const Ref<BaseTileModel>& targetTile) {
    // Must be set before the rest, as GetRallyTimeByOrder and ShowStrongRally both read it.
    mTargetTile = targetTile;
    const int32_t choices = WaitingTimesFor(*targetTile);
    for (int32_t order = 1; order <= std::ssize(mWaitingTimeButtons); ++order) {
        StyledButton& button = *mWaitingTimeButtons[order - 1];
        // For a raindrop outside the battle league, buttons 1 and 2 are shown and 3 and 4 hidden.
        button.SetActive(order <= choices);
        button.SetButtonText(Format("{0} {1}", GetRallyTimeByOrder(order), Lang::GetString(Lang::Minutes)));
    }
    ShowStrongRally();
}

void AllianceMassTeamView::ShowStrongRally() {
    const GameEffectGeneralProvider& effects = GameEffects();
    const bool fits = WorldMapMassMarchController::CanStrongMassMarchOn(mTargetTile);
    const bool isUnlocked = effects.GetEffectValue(GameEffect::ASSEMBLY_LEADER_SHARE).FloatValue() != 0;
    const int32_t ralliesLeft = mTargetTile->ParentSystem.AllianceWarViewController().AssembleNum;
    mStrongRallyPanel->SetActive(fits);
    mNeedsResearchText->SetActive(!isUnlocked);
    mStrongRallyChoice->SetActive(isUnlocked);
    mStrongRalliesLeftText->SetText(Lang::GetString("scinece_assemble_overage", ralliesLeft));
    // He can switch it on with none left: the game server then makes it a common rally.
    mStrongToggle->SetIsOn(fits && isUnlocked && ralliesLeft > 0);
}

// `order` counts from 1: with times of 5, 15, 30 and 60, order 2 gives 15 minutes. An order
// outside the list makes at() throw.
int32_t AllianceMassTeamView::GetRallyTimeByOrder(int32_t order) const {
    using enum EnumTileType;
    const EnumTileType type = mTargetTile->TileType;
    const bool isMonster = type == LargeMonster || type == NEWYEAR_WISH_MONSTER || type == WEATHER_RAINDROP;
    const DataConfigModel& config = Tuning();
    return (isMonster ? config.WorldRally : config.PVPWorldRally).K.at(static_cast<size_t>(order - 1));
}

void AllianceMassTeamView::OnClickWaitingTime(int index) {
    const int32_t order = index + 1, minutes = GetRallyTimeByOrder(order);
    if (mTargetTile->TileType == EnumTileType::WEATHER_RAINDROP) return RallyAtARaindrop(order);

    // This alert may be gone when he has answered.
    const auto start = [alert = Weak<AllianceMassTeamView>(Ref(this)), tile = mTargetTile, order, minutes,
                        isStrong = mStrongToggle->isOn()] {
        // The march view opens whether or not the alert is still there. The tile, time and toggle
        // were copied at the click, so later changes do not matter.
        if (const Ref<AllianceMassTeamView> view = alert.Lock()) view->CloseAlert();
        HeroMarchViewV2::Open(MarchParamFactory::CreateMassMarchParam(tile, order, minutes, isStrong));
    };
    // Asks only about a large monster with a known time of leaving; a timestamp of 0 means none.
    // If it leaves in 600,000 ms, 15 minutes (900,000 ms) lead to the question, but 5 minutes
    // (300,000 ms) do not.
    const bool leavesFirst = mTargetTile->TileType == EnumTileType::LargeMonster &&
                             mTargetTile->RefreshTimestampInMilliSec > 0 &&
                             mTargetTile->LeftRefreshTimeInMilliSec() < int64_t{minutes} * 60'000;
    if (!leavesFirst) return start();
    // The answer is tied to the world, not to this alert, so it still counts if the alert has
    // closed meanwhile.
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("assemble_time_tips"), {&mTargetTile->ParentSystem, start});
}

// Such a rally needs no troops.
void AllianceMassTeamView::RallyAtARaindrop(int32_t order) {
    const Ref<RaindropTileModel> raindrop = Cast<RaindropTileModel>(mTargetTile);
    if (!raindrop) return;
    const Ref<MarchContext> rally = Make<FormationContext>()->BuildContext(EnumMarchMethodType::MethodRally);
    // The march carries the place of the chosen time in the list, not its minutes.
    rally->RallyTimeIndex = order;
    rally->StamineUsing = raindrop->Stamina;
    // The local reference keeps the tile at hand for the sending, which no longer touches the
    // alert's members.
    CloseAlert();
    raindrop->ParentSystem.MarchController().SendMarch(raindrop, rally);
}
