#pragma once
// Tells whether a tutorial is running, as many features pause meanwhile. Also opens the tutorial's windows.

#include "progression/tutorial/GuideSystem.h"

class Node;

struct GuideOverMessages {};  // a section has been stopped, or the last of a chain has ended
struct RTSBattleOnEnter {};   // by the battle's view

namespace GuideProvider {

constexpr int32_t FIRST_STEP_ID = 3070700;  // of the opening; saved at the first login, as if he had left there
constexpr int32_t RTS_NEWER_ID = 101;       // level and position of the beginner's battle

bool IsInTutorial();  // a step is shown
void StopTutorial();  // does nothing if none is running; called when the player logs in again

// ---- the beginner's first minutes, which the client plays by itself. Nobody begins them now: the tower defence
// teaches new players instead ----
bool IsNewerBegin();  // the account's first login
bool IsInNewer();
void BeginGuideInNewer();
void EndGuideInNewer();         // with the first login
void HandleNewerEnd();          // also starts what has waited for the end
bool IsRTSUnlockInPQ4Switch();  // the campaign is open
bool IsInPQ4Swich_RTSBattle();  // he learns to fight, in the lessons that begin in the city
void GotoRTSBattleInNewer();
void ShowRTSResultInNewer();

// ---- windows. The hand's are opened by GuideView ----
void ShowEmptyMask();
void CloseEmptyMask();  // or whichever GuideView is shown
void CloseCustomEvtStepView();

Ptr<Node> FindGameObject(std::string_view name);
Ptr<Node> FindChild(Ptr<Node> parent, std::string_view name);  // its own children first, then theirs

}  // namespace GuideProvider

namespace GuideStrikeBack {
bool Condition();  // the hand still points him to the strike-backs
}
