#pragma once
// The pieces that nobody names: their hosts make them by their fragments.

class UIMainItemCreater;

void RegisterMainEntries(UIMainItemCreater& creater);   // the bottom menu and the right-hand column
void RegisterMoreEntries(UIMainItemCreater& creater);   // More, and what its window lists
void RegisterQuestEntries(UIMainItemCreater& creater);  // the quest bar, and the buttons for quests

void OpenMoreMenu();
