#pragma once
// Registers entries of the main screen by EnumUIMainFragment, as hardly any of their classes has a header.

#include "engine/core/Ref.h"

class Node;
class UIMainItemCreater;

void RegisterMainEntries(UIMainItemCreater& creater);   // the bottom menu and the right-hand column
void RegisterMoreEntries(UIMainItemCreater& creater);   // More, and what its window lists
void RegisterQuestEntries(UIMainItemCreater& creater);  // the quest bar, and the buttons for quests

void OpenMoreMenu();

// Greys the icon of a button while it leads nowhere yet, and shows the template's lock on it.
void ShowLocked(Ptr<Node> icon, bool isLocked);
