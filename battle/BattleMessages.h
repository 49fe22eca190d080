#pragma once
// Messages from the scenes to the battles and their campaign map. Any view can listen to them.

#include <cstdint>
#include <string>

struct RTSBattleKeyBackMessage {};  // the back key was pressed
struct RTSBattleUiBackMessage {};   // the same, with nothing open over the battle's own view

// ---- to the views of the battle editor, and of the short campaign of the first days ("Plug") ----
enum class EnumEditorMessage { Map_Empty_Click = 0, Map_Unit_Click = 1, MainView_Click = 2 };
struct EditorRTSMessage {
    EnumEditorMessage Message{};
    int32_t ID = -1, EntityId = -1;  // of the unit's place in the map, and of the unit
    std::string Value, Value2;       // what is to be opened: names of an EnumEditorViewType and an RTS_UNIT_TYPE
};
struct RTSPlugMessage_AttackBubbleOpen {};  // the ground was tapped while a battle plays by itself
struct RTSPlugLoadAnimationOver {};         // such a battle begins
