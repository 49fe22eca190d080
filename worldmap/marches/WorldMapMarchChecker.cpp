/*
 * Decides whether troops, a scout or a rally may set out for a tile. Each list of checks is a row
 * of small functions that share one MarchCheckerContext and answer Pass, Fall or ConfirmPending.
 * Their order matters: an earlier refusal hides the messages of later checks, and some checks lean
 * on what an earlier one has ruled out. A check that asks a question hands StepConfirm to its
 * dialog and returns before the player answers. The check of the march queue can also be called
 * alone, without a context.
 */
#include "worldmap/marches/WorldMapMarchChecker.h"

#include "activities/battles/fourking/FourKingActivity.h"
#include "activities/battles/throne/ActivityThroneController.h"
#include "activities/framework/ActivitySystem.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemSystem.h"
#include "city/research/ScienceController.h"
#include "city/research/ScienceSystem.h"
#include "city/troops/TroopClass.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/formations/TroopController.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/core/TwoTextAlert.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/territory/TerritoryTiles.h"

// What the checks of one run share. Tile and March are counted references, so they stay alive
// while a dialog is open; World is a plain reference and must outlive the run.
class MarchCheckerContext : public AbsCheckerContext {
public:
    MarchCheckerContext(WorldMapSystem& system, Ref<BaseTileModel> tile, Ref<MarchContext> march, Callback<> confirm,
                        Callback<> cancel)
        : AbsCheckerContext(std::move(confirm), std::move(cancel)),
          World(system),
          Tile(std::move(tile)),
          March(std::move(march)) {}

    WorldMapSystem& World;
    const Ref<BaseTileModel> Tile;
    const Ref<MarchContext> March;  // none before its troops are chosen

    // The count turns into a bool, so one match is enough.
    bool GoesTo(std::initializer_list<EnumTileType> types) const { return std::ranges::count(types, Tile->TileType); }
    Ptr<CityTileModel> CityTile() const { return Cast<CityTileModel>(Tile); }
};

namespace {
namespace Checks {

using Run = MarchCheckerContext;
using enum EnumCheckState;

// For refusals that need no answer: the toast is shown and the check falls. AlertIf does the same
// with a dialog that the player has to close.
EnumCheckState ToastIf(bool isRefused, const char* key) {
    if (isRefused) ToastOf(key);
    return isRefused ? Fall : Pass;
}

EnumCheckState AlertIf(bool isRefused, const char* key) {
    if (isRefused) UIManager::CreateConfirmAlert(Lang::GetString(key));
    return isRefused ? Fall : Pass;
}

// ---- shields ----

EnumCheckState WarnOfShieldIf(bool endsIt, Run& run) {
    // Without a shield there is nothing to lose, so the question is skipped even for targets that
    // would end it.
    if (!endsIt || !run.World.DataRef().IsSelfInProtected()) return Pass;
    UIManager::CreateDestroyShieldTips(run.StepConfirm());
    return ConfirmPending;
}

// AllianceId is whose building it is, OwnerAllianceId whose troops hold it.
bool IsOfHisOwnSide(const HaveOwnerTileModel& building) {
    if (building.TileOwnerType != EnumTileOwnerType::PlayerAlliance)
        return building.TileOwnerType == EnumTileOwnerType::PlayerSelf;
    // A building counts as his own side's when its holders belong to the alliance that owns it, or
    // when it is his alliance's and nobody holds it. If his alliance A owns it but B's troops hold
    // it, marching there is an attack and the shield is at stake.
    return building.AllianceId == building.OwnerAllianceId ||
           (building.AllianceId == Me().AllianceId.Value() && building.OwnerAllianceId.empty());
}

EnumCheckState CheckSelfShield(Run& run) {
    using enum EnumTileType;
    // Null for tiles without an owner. The alliance buildings below then pass without a question.
    const auto owned = Cast<HaveOwnerTileModel>(run.Tile);
    if (run.GoesTo({AllianceArea, AllianceWeapon})) return WarnOfShieldIf(owned && !IsOfHisOwnSide(*owned), run);
    // These targets put the shield at stake whoever holds them, even a resource field that nobody
    // has taken. Types that are in neither list pass.
    return WarnOfShieldIf(
        run.GoesTo({City, Camp, Resource, Throne, Trebuchet, SmallThrone, FOUR_KINGDOMS_STRONGHOLD_NEW,
                    FOUR_KINGDOMS_MINE_NEW, ALLIANCE_ARENA_CENTER, ALLIANCE_ARENA_BASE}),
        run);
}

EnumCheckState CheckResourceWithOwnerAndSelfInProtect(Run& run) {
    const auto field = Cast<ResourceTileModel>(run.Tile);
    // Milder than CheckSelfShield: a free field can be gathered without any word about the shield,
    // and the question comes only when somebody holds it.
    return WarnOfShieldIf(field && field->HasOwner(), run);
}

EnumCheckState CheckResourceInProtected(Run& run) {
    const auto field = Cast<ResourceTileModel>(run.Tile);
    return ToastIf(field && field->IsInProtect(), "territory_in_protected");
}

// A shielded city is refused whoever owns it. A shielded alliance area is refused only if it isn't
// marked as the player's alliance's, so he can still send troops to his own.
EnumCheckState CheckTargetCityShield(Run& run) {
    const auto area = Cast<AllianceAreaTileModel>(run.Tile);
    return ToastIf((run.CityTile() && run.CityTile()->IsInProtect()) ||
                       (area && area->IsInProtect() && area->TileOwnerType != EnumTileOwnerType::PlayerAlliance),
                   "108623");  // "A shield protects this place."
}

// ---- the target's owner ----

EnumCheckState CheckBeginerTarget(Run& run) {
    if (!run.CityTile()) return Pass;
    const auto lord = run.World.PlayerController().GetPlayerByName(run.CityTile()->PlayerName);
    // A city whose lord can't be found by name is refused here without a message.
    if (!lord) return Fall;
    const AccountCfgModel& rule = Tuning().Account;
    // The question needs all three: the switch is on, the city is below the level and its lord is
    // within the hours. With limits of level 10 and 48 hours, a city of level 9 after 48 hours
    // asks; level 10 or 49 hours passes.
    if (!rule.cnt_forbidden_swith || run.CityTile()->Level >= rule.cnt_forbidden_level ||
        lord->RegisteredHours() > rule.cnt_forbidden_playingtime)
        return Pass;
    // "This commander has only just begun. Go on anyway?"
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString(108792), run.StepConfirm(), run.StepCancel());
    return ConfirmPending;
}

EnumCheckState CheckTargetTooStrong(Run& run) {
    const auto lord =
        run.CityTile() ? run.World.PlayerController().GetPlayerByName(run.CityTile()->PlayerName) : nullptr;
    // An unknown lord passes here, but in both lists that use this check CheckBeginerTarget runs
    // earlier and has already refused him.
    if (!lord || !lord->TargetTooStrong) return Pass;
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString(105152), run.StepConfirm())  // "This commander is far..."
        ->SetButtonStyle(ButtonStyleEnum::LargeButtonNormalRed, ButtonStyleEnum::LargeButtonNormalBlue);
    return ConfirmPending;
}

EnumCheckState CheckFriend(Run& run) {
    const auto owned = Cast<HaveOwnerTileModel>(run.Tile);
    // Tiles that have no owner model pass, since there is nobody to be friends with.
    return AlertIf(owned && owned->IsFriend(), "friend_alliance_world_tips1");  // "You can't march against a..."
}

// Gives the event only while it is open, so callers can treat null as "not running". The two
// checks below split on it: the first stands aside while the event is open, the second while it
// isn't. One march therefore never gets the same question from both.
Ref<FourKings::FourKingActivity> OpenFourKingdoms() {
    const auto event = GetActivity<FourKings::FourKingActivity>();
    return event && event->State() == EnumActivityState::Open ? event : nullptr;
}

EnumCheckState CheckTargetSameTeamWithSelfInActivityThrone(Run& run) {
    if (!run.CityTile() || OpenFourKingdoms() ||
        !Systems().Activity()->GetActivityThroneController().IsSameTeamWithSelfInActivityThrone(
            run.CityTile()->OldServerId))
        return Pass;
    UIManager::CreateConfirmAlert(Lang::GetString(164950), run.StepConfirm());  // "This commander fights on your..."
    return ConfirmPending;
}

EnumCheckState CheckTargetSameTeamWithSelfInFourKingActivity(Run& run) {
    const auto event = OpenFourKingdoms();
    // The camps have different types, so the player's enum is compared by its number with the
    // city's CampId.
    if (!run.CityTile() || !event || static_cast<int32_t>(event->PlayerCamp) != run.CityTile()->CampId.Value())
        return Pass;
    // "This commander fights on your side in an event's war. Go on anyway?"
    UIManager::CreateConfirmAlertWithCheckBox("ActivityFourKing_SameCamp", Lang::GetString(164950), run.StepConfirm());
    return ConfirmPending;
}

// ---- the target's place ----

EnumCheckState CheckEmptyFieldCanCamp(Run& run) {
    // Only an empty tile is a camping place; any other target passes without a look at the ground.
    if (!Cast<EmptyTileModel>(run.Tile)) return Pass;
    // If there is no map layer, or no terrain is known for the place, the march is refused rather
    // than let through on unknown ground.
    const Ptr<BigMapLayer> map = run.World.TargetLayer;
    const auto terrain = map ? map->GetTerrainConfigByLogicPosition(run.Tile->Location()) : nullptr;
    // "Nobody can camp on this ground."
    return ToastIf(!terrain || terrain->Type != EnumTileMapTerrainType::Space, "108733");
}

EnumCheckState CheckThroneWhenCrossServer(Run& run) {
    using enum EnumTileType;
    // The small throne is closed to him whenever he fights in another kingdom. The big throne and
    // its trebuchets are closed only while the BigThroneOptimization switch is off.
    const bool isClosed = run.GoesTo({SmallThrone}) ||
                          (run.GoesTo({Throne, Trebuchet}) && !Tuning().Switch.ItemSwitch.BigThroneOptimization);
    // "This works only in your own kingdom."
    return AlertIf(isClosed && User().CrossServerState == UserSession::EnumCrossServerState::CrossFight, "E17003");
}

EnumCheckState CheckSmallThroneCanMarch(Run& run) {
    const int64_t held = run.World.ThroneController().SmallThroneIndex;
    // Passes if he holds none, or if he marches to the one he holds: with 500 held, 500 passes and
    // 501 is refused.
    return ToastIf(run.GoesTo({EnumTileType::SmallThrone}) && held > 0 && held != run.Tile->LocationId,
                   "small_throne_only_one");
}

EnumCheckState CheckHasSelfMarchQueueOccupy(Run& run) {
    // Refuses a second march to a throne that his own troops already occupy. When no march is
    // given, as may happen before the troops are chosen, the check passes.
    return ToastIf(
        run.March && run.GoesTo({EnumTileType::Throne, EnumTileType::SmallThrone}) &&
            run.World.MarchController().GetMyMarchQueneEntry(run.Tile->LocationId, EnumMarchState::StateOccupy),
        "self_troop_exist");
}

// Live servers may give this privilege.
EnumCheckState CheckGotoResourceImmediate(Run& run) {
    const int32_t usesLeft = GameEffects().GetEffectLeftTime(GameEffect::MONTH_CARD_3_RES_MARCH_SPEED);
    if (usesLeft <= 0 || !run.GoesTo({EnumTileType::Resource, EnumTileType::SuperMine})) return Pass;
    // Both answers go on with the march and differ only in the flag they set, so declining the
    // privilege doesn't call the troops back.
    const auto answer = [&](bool usesIt) {
        // The inner lambda keeps its own copies of the march and the step, because it runs after
        // this function has returned and `run` may no longer be valid. Capturing by reference is
        // fine only for the outer one, which is called at once.
        return [usesIt, march = run.March, goOn = run.StepConfirm()] {
            march->UseGoToResourceImmediateBuff = usesIt;
            goOn();
        };
    };
    // "A privilege of your month card brings these troops to the field at..."
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString(162891), answer(/*usesIt=*/true), answer(/*usesIt=*/false),
                                           Lang::GetString(162892), Lang::GetString("airforce_select"))  // "At once"
        ->SetConfirmBtnRedTipValue(usesLeft);
    return ConfirmPending;
}

// ---- the troops ----

EnumCheckState CheckMarchQueue(Run& run) {
    // In the tutorial a full queue doesn't block the tile's buttons. Once a march exists, the
    // queue counts there too.
    return !run.March && GuideProvider::IsInTutorial() ? Pass : WorldMapMarchChecker::CheckMarchQueue(run.Tile);
}

// Reads the march without a null test, as do the other checks of the troops below except
// CheckMarchQueue, so the march must be given.
EnumCheckState CheckSelectedTroop(Run& run) {
    if (!run.March->SelectedTroops.IsEmpty()) return Pass;
    // Takes the tile alone, not `run`, because the button may be pressed long after the check has
    // ended.
    const auto goTrain = [tile = run.Tile] {
        if (User().IsSinglePVP()) return;
        const auto classes = TroopClass::All();
        // Looks for the first class of troops that this target admits, so that the player is sent
        // to barracks whose troops he can use. If no class fits, the first of all classes is
        // taken.
        const auto wanted = std::ranges::find_if(classes, [&](const TroopClass& each) {
            return TroopController::CheckDistinationCanTroopArmyType(tile, each.Type);
        });
        UIManager::BackToUIMain();
        BuildJumper((wanted == classes.end() ? classes[0] : *wanted).Barracks, EnumQuestType2::TRAIN).Goto();
    };
    UIManager::CreateConfirmAlert(Lang::GetString("battle_choose_soldier_text"), goTrain,
                                  Lang::GetString("march_train_troops"));
    // The march ends here even though the dialog is still open: its button leads to training, not
    // back to the march.
    return Fall;
}

EnumCheckState CheckArmyInMarch(Run& run) {
    const int32_t maxKinds = Systems().Player()->WorldInfoDataProvider.MarchArmyMax;
    // Counts kinds of troops, not soldiers. With a limit of 4, any number of soldiers of 4 kinds
    // may go, but a fifth kind is refused.
    const auto chosenKinds = static_cast<int32_t>(run.March->SelectedTroops.Count());
    if (chosenKinds <= maxKinds) return Pass;
    // "At most {0} can go at a time.", "You have chosen {0} {0:kind|kinds} of troops."
    UIManager::CreateCustomConfirmAlert(
        Lang::GetString("E40037", maxKinds) + "\n\n" + Lang::GetString(161595, chosenKinds), nullptr, "",
        {ViewLayer::Notice});
    return Fall;
}

// CheckSelectedTroop comes first and refuses the same marches, so players see only its message.
EnumCheckState CheckArmy(Run& run) {
    const Ptr<IFormationContext> formation = run.March->FormationCtx;
    if (!formation) return Pass;
    // A formation that has troops but no soldiers among them gets just a toast. One without any
    // troops goes on to the dialog that offers training.
    if (formation->TroopsCount() > 0) return ToastIf(formation->TotalSoldierCount() == 0, "battle_choose_soldier_text");
    const auto goTrain = [] {
        BuildJumper(TroopClass::Of(ArmyType::ARM_CAVALRY)->Barracks, EnumQuestType2::TRAIN).Goto();
    };
    // "You have no troops for this march. Train some first."
    UIManager::CreateConfirmAlert(Lang::GetString(165234), goTrain, Lang::GetString(Lang::GoToWork));
    return Fall;
}

EnumCheckState CheckNoMarchHero(Run& run) {
    // Heroes are required unless the switch that hides them is on, since he couldn't choose any
    // then.
    return AlertIf(run.March->SelectedHeroIds.empty() && !Tuning().Switch.ItemSwitch.TowerDefence_HideHeroSwitch,
                   "battle_choose_hero_text");
}

EnumCheckState CheckStamina(Run& run) {
    // Having exactly the price is enough. The chosen heroes are passed along because their skill
    // can halve the price, so a change of heroes can change the outcome. A target without a price
    // costs 0.
    if (run.World.DataRef().CurrentPlayerWorldInfo()->Stamina.Value() >=
        WorldMapConfigStaminaSpec::CalcUseStaminaForTileMarch(run.World, run.Tile, run.March->SelectedHeroIds))
        return Pass;
    ToastOf("E100047");  // "You don't have enough stamina."
    Systems().Item()->ShowUsePowerToolView();
    return Fall;
}

// ---- rallies ----

EnumCheckState CheckMassMarchSelfInAlliance(Run& run) {
    return ToastIf(!run.World.DataRef().IsSelfInAlliance(), "115218");  // "Join an alliance to start a rally."
}

EnumCheckState CheckMassMarchNeedBuilding(Run&) {
    // STABLE is the Embassy. "Build an Embassy first: rallies need one."
    return ToastIf(!City().IsBuildingUnlock(EnumBuildingType::STABLE), "115127");
}

// Cities of that very level are still spared.
EnumCheckState CheckTargetCityCanMassMarch(Run& run) {
    // With a minimum of 10, level 10 is refused and level 11 passes. Targets that aren't cities
    // aren't held to this.
    return ToastIf(run.CityTile() && run.CityTile()->Level <= Tuning().WorldAlliancewar.World_alliance_war_min_level,
                   "unable_to_gather");
}

// The server decides what a research does, and may tell it only from level 1 on.
bool MayGiveAMarch(const ScienceModel& science) {
    const std::string march = std::to_string(static_cast<int32_t>(GameEffect::WORLD_MARCH_NUM));
    // An empty Para1 means the effect isn't known yet, so the research is still offered. Otherwise
    // whole pieces are compared: if the effect's number were 7, "3|7" would match and "17|70"
    // wouldn't.
    return science.Para1.empty() || std::ranges::count(Split(science.Para1, '|'), march) > 0;
}

// False when he has all the research that gives another march.
bool OfferResearchOfAMarch(int32_t maxMarches) {
    // Tried in this order, and the first that fits is offered, so the order decides which research
    // the player is sent to.
    constexpr int32_t marchResearches[] = {731000, 731600, 733200};
    const Ptr<ScienceSystem> research = Systems().Science();
    for (const int32_t id : marchResearches) {
        const auto science = research->Controller().GetScienceModelByID(id);
        // A research that he has at level 1 or higher is skipped, as is one without a model.
        if (!science || !MayGiveAMarch(*science) || research->GetScienceLevel(id) > 0) continue;
        const Ref<TwoTextAlert> alert = OpenAlert<TwoTextAlert>();
        // "All your marches are out ({0}). Research {1} to send one more."
        alert->Text1->SetText(Lang::GetString(108863, maxMarches, research->GetScienceName(id)));
        alert->Text2->SetActive(false);
        alert->LeftButton->SetActive(false);
        alert->Refuse->SetActive(true);
        alert->RightButton->SetButtonText(Lang::GetString(Lang::Research));
        // The id is copied, because the click comes after the loop is over.
        alert->OnClickRightButton = [id] { Systems().WorldMap()->RefOperator().ShowScienceListView(id); };
        // True also means that an alert is now open, so the caller must not show another. Call
        // this only when the march is about to be refused.
        return true;
    }
    return false;
}

}  // namespace Checks
}  // namespace

// clang-format off
const WorldMapMarchChecker WorldMapMarchChecker::sPreGatherResourceConditionChecker{
    Checks::CheckResourceInProtected, Checks::CheckResourceWithOwnerAndSelfInProtect, Checks::CheckMarchQueue};

// The last word before the troops leave. It holds every check that reads the march without a null
// test, and no other list has one of those. CheckSelectedTroop must stay ahead of CheckArmy, which
// would show a different message for the same empty march.
const WorldMapMarchChecker WorldMapMarchChecker::sMarchingConditionChecker{
    Checks::CheckResourceWithOwnerAndSelfInProtect, Checks::CheckSelectedTroop, Checks::CheckMarchQueue,
    Checks::CheckArmyInMarch, Checks::CheckArmy, Checks::CheckStamina, Checks::CheckEmptyFieldCanCamp,
    Checks::CheckSmallThroneCanMarch, Checks::CheckThroneWhenCrossServer, Checks::CheckNoMarchHero,
    Checks::CheckGotoResourceImmediate, Checks::CheckHasSelfMarchQueueOccupy,
    Checks::CheckTargetSameTeamWithSelfInActivityThrone, Checks::CheckFriend};

// Follows the order of sPvpPreMarchConditionChecker, but without CheckSelfShield, the check of
// camps in the four kingdoms and CheckFriend.
const WorldMapMarchChecker WorldMapMarchChecker::sMarchingConditionChecker_NoAgeisCheck{
    Checks::CheckEmptyFieldCanCamp, Checks::CheckMarchQueue, Checks::CheckTargetCityShield, Checks::CheckBeginerTarget,
    Checks::CheckTargetTooStrong, Checks::CheckThroneWhenCrossServer, Checks::CheckHasSelfMarchQueueOccupy,
    Checks::CheckTargetSameTeamWithSelfInActivityThrone};

const WorldMapMarchChecker WorldMapMarchChecker::sPvpPreScoutConditionChecker{
    Checks::CheckMarchQueue, Checks::CheckSelfShield, Checks::CheckTargetCityShield, Checks::CheckBeginerTarget,
    Checks::CheckThroneWhenCrossServer, Checks::CheckFriend};

// The same as the list above except for CheckSelfShield, so the question about the shield isn't
// put again when the scout leaves.
const WorldMapMarchChecker WorldMapMarchChecker::sPvpPreScoutConditionChecker_2{
    Checks::CheckMarchQueue, Checks::CheckTargetCityShield, Checks::CheckBeginerTarget,
    Checks::CheckThroneWhenCrossServer, Checks::CheckFriend};

// The queue is checked before any question is asked, so a player with no march to spare doesn't
// answer dialogs for nothing.
const WorldMapMarchChecker WorldMapMarchChecker::sPvpPreMarchConditionChecker{
    Checks::CheckEmptyFieldCanCamp, Checks::CheckMarchQueue, Checks::CheckSelfShield, Checks::CheckTargetCityShield,
    Checks::CheckBeginerTarget, Checks::CheckTargetTooStrong, Checks::CheckThroneWhenCrossServer,
    Checks::CheckHasSelfMarchQueueOccupy, Checks::CheckTargetSameTeamWithSelfInActivityThrone,
    Checks::CheckTargetSameTeamWithSelfInFourKingActivity, Checks::CheckFriend};

// Here the queue comes late: a missing alliance, a missing building or too small a city is
// reported first, since a free march wouldn't help with those.
const WorldMapMarchChecker WorldMapMarchChecker::sPvpPreMassMarchConditionChecker{
    Checks::CheckBeginerTarget, Checks::CheckSelfShield, Checks::CheckTargetCityShield,
    Checks::CheckMassMarchSelfInAlliance, Checks::CheckThroneWhenCrossServer, Checks::CheckMassMarchNeedBuilding,
    Checks::CheckTargetCityCanMassMarch, Checks::CheckMarchQueue, Checks::CheckFriend};
// clang-format on

EnumCheckState WorldMapMarchChecker::Check(WorldMapSystem& system, const Ref<BaseTileModel>& targetTile,
                                           Ptr<MarchContext> marchContext, Callback<> confirm,
                                           Callback<> cancel) const {
    // ConfirmPending is not a refusal: Check returns while a question is open, and the outcome
    // depends on the answer.
    return CheckInternal(
        Make<MarchCheckerContext>(system, targetTile, marchContext, std::move(confirm), std::move(cancel)));
}

EnumCheckState WorldMapMarchChecker::CheckMarchQueue(const Ref<BaseTileModel>& targetTile) {
    const UserSession& session = User();
    const WorldMapMarchController& marches = Systems().WorldMap()->MarchController();
    // The limit depends on the target, so the same marches can fill the queue for one tile and
    // leave room for another. With a limit of 5, the fifth march may leave and the sixth is
    // refused.
    const int32_t maxMarches = marches.GetMarchMaxQueueCount(targetTile);
    // Toy soldiers who are out already are sent on, so they need no other march.
    if (session.IsToySoldierHq() || marches.GetMyRunningMarchCount() < maxMarches) return EnumCheckState::Pass;

    const bool hasOwnLimit = targetTile && targetTile->As<ITileModelQueueComponent>();  // no research raises that
    // In the league only its own limit is explained; research isn't offered.
    if (session.IsBattleLeague())
        UIManager::CreateConfirmAlert(Lang::GetString("season_pvp_51", maxMarches));  // "In the league you can..."
    // "You can't send any more marches here.", "All your marches are out ({0}). Wait until one..."
    else if (hasOwnLimit || !Checks::OfferResearchOfAMarch(maxMarches))
        UIManager::CreateConfirmAlert(Lang::GetString(session.IsBigSmash() ? "pve_event_32" : "108867", maxMarches));
    // Reached with one message open. The order of the conditions above sees to that:
    // OfferResearchOfAMarch isn't called for a tile with its own limit, and the plain alert stays
    // away when the offer was shown.
    return EnumCheckState::Fall;
}
