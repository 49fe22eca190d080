#pragma once
// What the scenes tell the battles and their campaign map, whichever view of theirs listens.

struct RTSBattleKeyBackMessage {};  // the back key was pressed
struct RTSBattleUiBackMessage {};   // the same, with nothing open over the battle's own view
