/*
 * Answers questions about the tutorial from the guide system's current step and from one flag,
 * inNewer, and plays the beginner's battle on the client. BeginGuideInNewer raises the flag and
 * EndGuideInNewer lowers it; while it is up, GuideSystem may hold commands back. The battle gets
 * its map and its reward through CurrentBattle, in the form of a server's reply.
 */
#include "progression/tutorial/GuideProvider.h"

#include "app/KelSystemManager.h"
#include "assets/content/DownloadContentSystem.h"
#include "battle/ForTheTutorial.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/core/Slot.h"
#include "engine/object/Stage.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "heroes/core/HeroDefines.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/tutorial/views/GuideView.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "settings/SettingSystem.h"

namespace {
Slot<bool> inNewer;
}

bool GuideProvider::IsInTutorial() {
    Ptr<GuideSystem> guide = Systems().Guide();
    return guide != nullptr && guide->GetCurrentStepId() != 0;
}

bool GuideProvider::IsNewerBegin() {
    Ptr<SettingSystem> settings = Systems().Setting();
    return settings != nullptr && settings->IsFirstLoginGame;
}

// Without a player system the campaign counts as open. Otherwise the base must have reached the
// level: with 5 in RTSUnlockLevel, a base of level 4 gives false and one of level 5 true.
bool GuideProvider::IsRTSUnlockInPQ4Switch() {
    Ptr<PlayerSystem> player = Systems().Player();
    return !player || BaseLevel() >= player->DataConfig.Switch.ItemSwitch.RTSUnlockLevel;
}

bool GuideProvider::IsInNewer() { return *inNewer; }

void GuideProvider::BeginGuideInNewer() { *inNewer = true; }

void GuideProvider::EndGuideInNewer() {
    // Reported at each call, so also when StopTutorial ends the tutorial or when the battle can't
    // be entered.
    AnalyticsHelper::Instance().TriggerEventTutorialCompleted();
    *inNewer = false;
    if (Ptr<SettingSystem> settings = Systems().Setting(); settings != nullptr) settings->IsFirstLoginGame = false;
}

void GuideProvider::StopTutorial() {
    if (!IsInTutorial()) return;
    EndGuideInNewer();
    // IsInTutorial has found the guide system already, so it is used without another check.
    Systems().Guide()->GuideExecutive.Abandon();  // its step stays saved: the towers send him back to their lesson
}

void GuideProvider::HandleNewerEnd() {
    // Must come before the last line: HandleAllHookCommands returns at once while inNewer is still
    // up.
    EndGuideInNewer();
    if (Ptr<HomeLayer> home = LayerFinderProperty<HomeLayer>::TryFindLayer()) home->HomePatrol->StartPatrolling();
    if (CurrentBattle::Exists()) CurrentBattle::SilentDownloadRtsAsset_EndGuide();
    if (Ptr<DownloadContentSystem> downloads = Systems().DownloadContent()) downloads->StartSilentDownload();
    if (Ptr<GuideSystem> guide = Systems().Guide()) guide->HandleAllHookCommands();
}

// ---- the beginner's battle: no server is asked ----

bool GuideProvider::IsInPQ4Swich_RTSBattle() {
    Ptr<GuideSystem> guide = Systems().Guide();
    return guide && guide->IsInGuideProcess(Section_Index_Enum::Section_Newer_Maincity_Rtsbattle);
}

namespace {

// 305 are the places of his troops; the other kinds defend. The parameter is a defender's level; for places it means
// nothing.
std::string BeginnersBattleMap() {
    constexpr struct {
        // Entries with three numbers get the parameter 1, so the first becomes
        // "ID":1,"CID":1102,"X":24,"Y":17,"P1":1.
        int32_t kind, x, y, parameter = 1;
    } objects[] = {{1102, 24, 17}, {305, 45, 18, 1000}, {305, 45, 28, 1000}, {305, 45, 8, 1000}, {1300, 34, 18},
                   {1202, 27, 22}, {1201, 8, 3},        {1201, 11, 2},       {1202, 11, 8},      {1202, 12, 6},
                   {1202, 14, 1},  {1202, 15, 4},       {1202, 14, 6}};
    std::string list;
    int32_t id = 1;
    for (const auto& each : objects) {
        if (id > 1) list += ",";
        // The object's own braces are added outside the format string, in which braces mark the
        // arguments.
        list +=
            "{" +
            Format(R"("ID":{0},"CID":{1},"X":{2},"Y":{3},"P1":{4})", id, each.kind, each.x, each.y, each.parameter) +
            "}";
        ++id;
    }
    return "[" + list + "]";
}

}  // namespace

void GuideProvider::GotoRTSBattleInNewer() {
    Ptr<HeroSystem> heroes = Systems().Hero();
    // With no battle or no heroes he can't fight, so the beginner's phase and the section both end
    // here instead of waiting for a battle that won't come.
    if (!CurrentBattle::Exists() || !heroes) {
        EndGuideInNewer();
        return Systems().Guide()->GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true);
    }
    SFSObject reply;
    reply.PutUtfString("data", BeginnersBattleMap());
    CurrentBattle::OnResponseClimbAttack(reply, RTS_NEWER_ID, RTS_NEWER_ID);
    const HeroCards& owned = heroes->HeroListManager.GetHeroesOfKind(HeroIds::AdjutantMia);
    // Without this hero the attacker is set to null, and the map is prepared all the same.
    CurrentBattle::SetOnlyAttacker(owned.empty() ? nullptr : owned.front());
    CurrentBattle::PrepareMap();
}

void GuideProvider::ShowRTSResultInNewer() {
    // As the server would answer: a card with experience for heroes (R_HEROBOX).
    SFSObject goods, reward, params;
    goods.PutUtfString("i", "9002");
    goods.PutUtfString("c", "1");
    reward.PutUtfString("type", "23");
    // The goods lie in the reward's "value", and the reward in the array that the victory view
    // receives.
    reward.PutSFSObject("value", goods);
    SFSArray rewards;
    rewards.AddSFSObject(reward);
    params.PutSFSArray("reward_array", rewards);
    CurrentBattle::LaunchVictoryView(params);
    CurrentBattle::SendClimbTowerResult(RTS_NEWER_ID, RTS_NEWER_ID, /*win=*/true);
}

// ---- windows ----

void GuideProvider::ShowEmptyMask() { GuideView::Open(); }

void GuideProvider::CloseEmptyMask() {
    // The field is emptied before the view closes, so code that runs during Close finds no view
    // there, while the local reference keeps it alive until then.
    if (Ptr<GuideSystem> guide = Systems().Guide())
        if (const Ref<GuideView> view = std::exchange(guide->GuideView, nullptr)) view->Close();
}

void GuideProvider::CloseCustomEvtStepView() {
    if (Ptr<GuideSystem> guide = Systems().Guide())
        if (const Ref<UIView> view = std::exchange(guide->CustomEvtStepView, nullptr)) view->Close();
}

Ptr<Node> GuideProvider::FindGameObject(std::string_view name) {
    // The roots themselves are not compared with the name, only what lies below them. The first
    // root with a match wins.
    for (const Ref<Node>& root : Stage::Roots())
        if (Ptr<Node> found = FindChild(root, name)) return found;
    return nullptr;
}

Ptr<Node> GuideProvider::FindChild(Ptr<Node> parent, std::string_view name) {
    if (!parent) return nullptr;
    for (const Ref<Node>& child : parent->Children())
        if (child->Name() == name) return child;
    // From here on the search goes branch by branch: with children A and B, a match at A/C/X is
    // returned before one at B/X.
    for (const Ref<Node>& child : parent->Children())
        if (Ptr<Node> found = FindChild(child, name)) return found;
    return nullptr;
}
