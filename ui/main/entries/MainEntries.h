#pragma once
// Registers entries of the main screen by EnumUIMainFragment, as hardly any of their classes has a header.

class UIMainItemCreater;

void RegisterMainEntries(UIMainItemCreater& creater);   // the bottom menu and the right-hand column
void RegisterMoreEntries(UIMainItemCreater& creater);   // More, and what its window lists
void RegisterQuestEntries(UIMainItemCreater& creater);  // the quest bar, and the buttons for quests

void OpenMoreMenu();
