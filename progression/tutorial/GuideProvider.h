#pragma once
// Whether the player is being taught: much of the game keeps still meanwhile. And the windows that teach him.

#include "progression/tutorial/GuideSystem.h"

class Node;

struct GuideOverMessages {};  // a section has been stopped, or the last of a chain has ended
struct RTSBattleOnEnter {};   // by the battle's view

namespace GuideProvider {

constexpr int32_t FIRST_STEP_ID = 3070700;
constexpr int32_t RTS_NEWER_ID = 101;  // level and position of the beginner's battle

bool IsInTutorial();  // a step is shown
void StopTutorial();  // if so: the player logs in again

// ---- the beginner's first minutes, which the client plays by itself ----
bool IsNewerBegin();  // the account's first login
bool IsInNewer();
void BeginGuideInNewer();
void EndGuideInNewer();         // with the first login
void HandleNewerEnd();          // and what has waited for that begins
bool IsRTSUnlockInPQ4Switch();  // the campaign is open
bool IsInPQ4Swich_RTSBattle();
void GotoRTSBattleInNewer();
void ShowRTSResultInNewer();

// ---- windows. The hand's are opened by GuideView ----
void ShowEmptyMask();
void CloseEmptyMask();  // or whichever GuideView is shown
void CloseCustomEvtStepView();

Ptr<Node> FindGameObject(std::string_view name);
Ptr<Node> FindChild(Ptr<Node> parent, std::string_view name);  // its own children first, then theirs

}  // namespace GuideProvider
