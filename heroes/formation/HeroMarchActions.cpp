// What the buttons of the march screen do.

#include "activities/alliances/smileytreasure/SmileyTreasureActivity.h"
#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/battles/peakbattle/PeakBattleActivity.h"
#include "activities/battles/singlepvp/ActivitySinglePVP.h"
#include "activities/battles/worldarena/ActivityWorldArena.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/GameActivity.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "city/buildings/BuildingSystem.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/FormationSources.h"
#include "config/combat/HeroTables.h"
#include "engine/text/Join.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/formation/HeroMarchViewV2.h"
#include "net/NetworkHelper.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "worldmap/marches/WorldMapMarchChecker.h"
#include "worldmap/seasonal/AlienDefendTiles.h"

namespace {

// For the operators: how he changed the formation before he marched or saved a team, and what was left in a resource
// field.
void SendMarchRecord(const FormationContext& formation) {
    // The snapshots go into the JSON array as they are, without quotes, so each must itself be a
    // valid JSON value. Without a target tile the "target" key is left out altogether.
    const std::string steps = Join(formation.Snapshots(), ",", &FormationUserOpSnap::SnapshotString);
    const MarchParams& param = *formation.MarchParam;
    const std::string target = param.DstTileModel ? Format("\"target\":{0},", param.DstTileModel->LocationId) : "";
    NetworkHelper::HTTP_SendSimpleLog(
        "March", "{" + target + Format("\"rc\":{0},\"s\":[{1}]", param.LeftResouceNumber, steps) + "}");
}

// The two wordings split their numbers differently: the Japanese one needs the levels in its first
// sentence and the ratio in its second, the other needs both in the second. The Japanese one
// requires both the channel and the language.
std::string ProtectionWarning(int32_t levelsAhead, int32_t ratio) {
    // "This city is {0} {0:level|levels} behind yours.", "..."
    if (PublishHelper::IsJapanChannel() && LocalizationService::Instance().IsJapanese())
        return Lang::GetString("JapanProctectConfirm1", levelsAhead) + Lang::GetString("JapanProctectConfirm2", ratio);
    // "This city is far weaker than yours.", "..."
    return Lang::GetString("MarchConfrimDesc1") + Lang::GetString("MarchConfrimDesc2", levelsAhead, ratio);
}

// Why the formation can't be saved; empty if it can.
std::string FaultOfFormation(const MarchContext& team, bool isEventTeam) {
    // Counts kinds, not soldiers: 500 of one kind and 20 of another make 2.
    const int32_t kinds = static_cast<int32_t>(team.SelectedTroops.Count());
    const int32_t maxKinds = Systems().Player()->WorldInfoDataProvider.MarchArmyMax;
    // "At most {0} can go at a time.", "You have chosen {0} {0:kind|kinds} of troops."
    if (kinds > maxKinds) return Lang::GetString("E40037", maxKinds) + "\n\n" + Lang::GetString(161595, kinds);
    // An ordinary formation may lack heroes or soldiers. Only an event team needs at least one of
    // each, and the hero is waived while heroes are hidden, since he could not choose any.
    if (!isEventTeam) return "";
    if (team.SelectedHeroIds.empty() && !Formations::HidesHeroes()) return Lang::GetString("battle_choose_hero_text");
    return kinds == 0 ? Lang::GetString("battle_choose_soldier_text") : "";
}

void ToastTeamsSaved() { ToastOf("worldarena_teamvalid_desc3"); }  // "Your line-up is saved."

}  // namespace

// Replaces the current choice with a saved formation. If none is saved at all, it only explains
// where to make one and leaves the choice as it is.
void HeroMarchViewV2::OnFormation(int32_t index) {
    // "Nothing is saved there yet. Formations are made at the Drill Ground."
    if (!Formations::Troop().IsHaveFormation()) return void(UIManager::CreateConfirmAlert(Lang::GetString(103685)));
    mFormationContext->TryUseSavedFormation(index);
    mMoreFormations->SetActive(false);
}

// In the World Arena leaving must be confirmed, so the base class handles the key only after he
// agrees. Returning true meanwhile reports the key as handled.
bool HeroMarchViewV2::OnKeyBack() {
    if (!Param().IsWorldArenaBattle) return UIActionBarBaseView::OnKeyBack();
    UIManager::CreateConfirmAlert(Lang::GetString("worldarena_back_desc"),
                                  {this, [this] { UIActionBarBaseView::OnKeyBack(); }});
    return true;
}

// Gathers the choice for both marching and saving. It also sends the record when that switch is
// on, so call it once for each press and pass the result along.
Ref<MarchContext> HeroMarchViewV2::BuildMarchContext() {
    const MarchParams& param = Param();
    const Ref<MarchContext> march = mFormationContext->BuildContext(param.MarchMethod);
    // The cost of a single attack times the attacks of this march: 10 stamina and 3 attacks make
    // 30.
    march->StamineUsing = mFormationContext->CurrentStamina.Value() * mAttacksOfOneMarch;
    if (param.MarchMethod == EnumMarchMethodType::MethodUnion) march->TeamID = param.TeamID;
    if (param.MarchMethod == EnumMarchMethodType::MethodRally) march->RallyTimeIndex = param.RallyTimeIndex;
    march->FormationId = param.FormationIndex;
    march->FormationStatus = static_cast<int32_t>(mFormationContext->FormationArmyStatus);
    if (Tuning().Switch.ClientSwitches.MarchRecord) SendMarchRecord(*mFormationContext);
    return march;
}

// ---- marching ----

void HeroMarchViewV2::OnMarch() {
    const Ref<BaseTileModel> target = Param().DstTileModel;
    if (!target) return;
    // The cap can fall after the soldiers were chosen. Nothing is sent then: agreeing only lets
    // the context correct the numbers, and he has to press the button again.
    if (!mFormationContext->IsSoldierTotalCountValid()) {
        const auto refill = [this] {
            mFormationContext->HandleUserModify(EnumFormationModifiedBehavior::MarchArmyCountBuffInvalid);
        };
        // "More soldiers are chosen than one march can take. They will be..."
        return void(UIManager::CreateConfirmAlert(Lang::GetString(103684), {this, refill}));
    }

    // Built once and handed through all the dialogs that follow, so that what is sent is what was
    // chosen at the press.
    const Ref<MarchContext> march = BuildMarchContext();
    HeroMarchLocalFormation::SaveFormationRecord(*target, march->SelectedHeroIds);
    mFormationContext->MaxSoldierCountBuffDebugLog();

    // Settled before the dialogs, using the owner the tile had when the screen opened, and carried
    // along to CloseAndSend, which picks the request by it.
    const bool asksServerFirst = Formations::Marches().GetMarchPolicyForTile(target, mOwnerAtOpening) ==
                                 WorldMapMarchController::EnumMarchPolicy::PreCheckThenMatch;
    const AlienDefendWallTileModel* wall = target->As<AlienDefendWallTileModel>();
    // HurtRate is a percentage: 1000 soldiers at 15 lose 150. The product is taken in 64 bits,
    // because 300000 * 15000 would already overflow 32. Division rounds down, so 6 soldiers at 15
    // lose 0 and no warning appears.
    const int64_t loss = wall ? int64_t{mFormationContext->TotalSoldierCount()} * wall->HurtRate / 100 : 0;
    if (loss <= 0) return CheckAndSend(march, asksServerFirst);
    UIManager::CreateConfirmAlert(Lang::GetString(165308, loss),  // "The wall's traps will cost you {0:N0}..."
                                  {this, [this, march, asksServerFirst] { CheckAndSend(march, asksServerFirst); }});
}

// The steps run as a chain of callbacks: the checker, then the warning about a weak city, then the
// sending. Each goes on only if the one before lets it.
void HeroMarchViewV2::CheckAndSend(const Ref<MarchContext>& march, bool asksServerFirst) {
    const Callback<> send{this, [this, march, asksServerFirst] { CloseAndSend(march, asksServerFirst); }};
    const auto warnOrSend = [this, send] {
        // A true result means that the dialog now holds the callback and will run it when he
        // agrees. Sending here as well would send the march twice.
        if (!WarnOfWeakCity(send)) send();
    };
    WorldMapMarchChecker::sMarchingConditionChecker.Check(*Systems().WorldMap(), Param().DstTileModel, march,
                                                          {this, warnOrSend}, nullptr);
}

// During the warriors' event a far weaker city loses less: this warns him. Returns whether it did.
bool HeroMarchViewV2::WarnOfWeakCity(const Callback<>& then) {
    using enum EnumMarchMethodType;
    const EnumMarchMethodType method = Param().MarchMethod;
    // Single PVP, rallies, joining a team and helping others never bring up this warning.
    if (User().IsSinglePVP() || method == MethodRally || method == MethodUnion || method == MethodYuanSolider)
        return false;
    // The cast gives null for a tile that is not a city, and a city without a player's name is
    // passed over too.
    const Ptr<CityTileModel> city = Cast<CityTileModel>(Param().DstTileModel);
    if (!city || city->PlayerName.empty()) return false;
    if (!Systems().Activity()->DataProvider().TryGetGameActivity(EnumActivityEventType::kEventWarrior)) return false;
    // The user's id is part of the key, so that accounts on one device keep separate answers. The
    // alert below gets the same key for its check box, and a stored value other than 0 skips the
    // warning from then on.
    const std::string key = "March.Confirm.Dialog.SaveKey" + Me().Uid;
    if (UserDefaultSecured::GetIntForKey(key) != 0) return false;

    // An expanded level of 20 against a city of level 12 gives 8, which a row from 6 to 10
    // matches; both ends count. A stronger city makes the number negative. If no row holds it,
    // there is no ratio to show and the march goes on unwarned.
    const int32_t ahead = WorldMapSpec::GetExpandBuildingLv(BaseLevel()) - city->Level;
    const std::vector<PVPProtectRatio>& rows = Systems().Player()->PVPProtectRatioInfo.ListInfos;
    const auto row =
        std::ranges::find_if(rows, [&](const auto& each) { return each.Min <= ahead && ahead <= each.Max; });
    if (row == rows.end()) return false;

    if (const Ref<UIYesNoAlert> alert = UIManager::CreateConfirmAlertWithCheckBox(
            key, ProtectionWarning(ahead, row->Ratio), then, Lang::GetString(Lang::Go))) {
        alert->SetButtonEnable(UIYesNoAlert::AlertButton::Nagetive, true);
        alert->SetButtonText(UIYesNoAlert::AlertButton::Nagetive, Lang::GetString("cancel_btn_label"));
        alert->SetButtonStyle(ButtonStyleEnum::LargeButtonNormalRed, ButtonStyleEnum::LargeButtonNormalBlue);
    }
    return true;
}

void HeroMarchViewV2::CloseAndSend(const Ref<MarchContext>& march, bool asksServerFirst) {
    WorldMapMarchController& marches = Formations::Marches();
    // All that is needed from the view is copied before Close(), so that nothing below depends on
    // its parameters any more. The controller does not belong to the view.
    const Ref<BaseTileModel> target = Param().DstTileModel;
    const bool isToy = User().IsToySoldierHq(), isStrongRally = Param().IsStrongRally;
    Close();
    WorldMapJumper().Goto();  // before the request: the way there would close its waiting screen
    // The check with the server takes precedence over the toy soldiers' march, and only the plain
    // march passes on the strong rally flag.
    if (asksServerFirst)
        marches.SendMarchOnOwnableTileWithCheck(target, march);
    else if (isToy)
        marches.SendToySoldierMarch(target, march);
    else
        marches.SendMarch(target, march, isStrongRally);
}

// ---- saving ----

void HeroMarchViewV2::OnSave() {
    const MarchParams& param = Param();
    const Ref<MarchContext> team = BuildMarchContext();
    // The screen stays open under the alert, so that he can correct the team and save again.
    if (const std::string fault = FaultOfFormation(*team, param.IsEventTeam()); !fault.empty())
        return void(UIManager::CreateConfirmAlert(fault, nullptr, "", {ViewLayer::Notice}));

    // The first flag that is set decides where the team goes. An ordinary formation is saved only
    // if none of them is, and a screen opened merely as a World Arena view saves nothing.
    if (param.IsLadderMarch)
        SaveLadderTeam(*team);
    else if (param.IsPeakBattle)
        SavePeakBattleTeam(*team);
    else if (param.IsWorldArenaBattle)
        SaveWorldArenaTeam(*team);
    else if (param.IsSmileBattle)
        SaveSmileTeam(*team);
    else if (param.IsSinglePVP)
        SaveSinglePVPTeam(*team);
    else if (!param.IsWorldArenaView)
        mFormationContext->SaveFormation(/*isOnlySaveHero=*/false);
}

void HeroMarchViewV2::SaveEventTeam(const char* command, const MarchContext& team, const Callback<>& noteTroops) {
    const Callback<> tell{this, &HeroMarchViewV2::OnTeamSaved};
    // The reply comes after this call has returned, so the lambda holds copies of both callbacks.
    // The event is marked as having a team first, and only then does the screen report success and
    // close.
    Formations::Troop().SaveEventTeam(command, team, mFormationContext->CurrentPower.Value(), [noteTroops, tell] {
        noteTroops();
        tell();
    });
}

void HeroMarchViewV2::OnTeamSaved() {
    ToastOf("ladder_saveFormat_success");
    Close();
}

void HeroMarchViewV2::SaveLadderTeam(const MarchContext& team) {
    if (!GetActivity<Ladder::LadderCompetitionActivity>()) return;
    // Once saved, the ladder formation is requested again, so that the copy held here matches the
    // server's. The event is looked up anew because it may have ended while the request was under
    // way.
    SaveEventTeam("ladder.allocate.army", team, [] {
        Formations::Troop().RequestLadderFormation(nullptr);
        if (const auto event = GetActivity<Ladder::LadderCompetitionActivity>()) event->Model->HasTroop = true;
    });
}

void HeroMarchViewV2::SavePeakBattleTeam(const MarchContext& team) {
    if (!IsActivityOpen(EnumActivityEventType::kEventTypePeakBattle)) return;
    SaveEventTeam("new.ladder.set.troops", team, [] {
        // Looked up again for the same reason; if the event is gone, there is nothing to mark.
        if (const auto event = GetActivity<PeakBattle::PeakBattleActivity>()) event->Info.mHasTroop = true;
    });
}

void HeroMarchViewV2::SaveSinglePVPTeam(const MarchContext& team) {
    if (IsActivityOpen(EnumActivityEventType::kEventTypeSinglePVP))
        SaveEventTeam("battle.royale.set.troop", team, &SinglePvp::ActivitySinglePVP::OnTeamSaved);
}

// The server takes only all teams together: until then each is kept here.
void HeroMarchViewV2::SaveWorldArenaTeam(const MarchContext& team) {
    // Without the event there is nowhere to keep the team, so the screen stays open and nothing
    // changes.
    const Ref<WorldArena::ActivityWorldArena> arena = GetActivity<WorldArena::ActivityWorldArena>();
    if (!arena) return;
    arena->KeepTeam(team, mFormationContext->CurrentPower.Value());
    Close();
    // He is asked to send only when the team just kept completes the set. The view is closed by
    // now, so the lambda captures the event and not the view, and its reference keeps the event
    // alive until he answers.
    if (arena->ArenaModel->IsTeamValid())
        UIManager::CreateConfirmAlert(Lang::GetString("worldarena_teamvalid_desc2"),  // "Your line-up is complete..."
                                      [arena] { arena->SendSaveTeamCommand([] { ToastTeamsSaved(); }); });
}

void HeroMarchViewV2::SaveSmileTeam(const MarchContext& team) {
    // The team belongs to the caller and may be gone when he answers, so its contents are first
    // taken into an object that the lambda shares.
    const auto chosen = Make<SavedMarchFormationInfo>();
    chosen->TakeTeam(team, mFormationContext->CurrentPower.Value());
    // Runs only after the server has taken the team, unlike in the World Arena, where the screen
    // closes before the question. If he declines, he is still on the screen with his choice.
    const auto close = [this] {
        ToastTeamsSaved();
        Close();
    };
    const Callback<> onSaved{this, close};
    // "Your line-up is complete. Send it in?"
    UIManager::CreateConfirmAlert(Lang::GetString("worldarena_teamvalid_desc2"), [chosen, onSaved] {
        if (const auto event = GetActivity<SmileyTreasure::SmileyTreasureActivity>())
            event->SendSaveTeamCommand(chosen, onSaved);
    });
}
