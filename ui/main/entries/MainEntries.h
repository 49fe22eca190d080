#pragma once
// Pieces without a header of their own: their hosts create them by their fragments.

class UIMainItemCreater;

void RegisterMainEntries(UIMainItemCreater& creater);   // the bottom menu and the right-hand column
void RegisterMoreEntries(UIMainItemCreater& creater);   // More, and what its window lists
void RegisterQuestEntries(UIMainItemCreater& creater);  // the quest bar, and the buttons for quests

void OpenMoreMenu();
