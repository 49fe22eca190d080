#pragma once
// The player's own marches on the main screen, a row for each; beyond two they are folded.

#include "engine/core/OrderedMap.h"
#include "ui/main/IMainUIProperty.h"

class MarchQueueCell;
class MarchQueueEntry;

class MarchQueueList : public IMainUIProperty {
public:
    MarchQueueList();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowMarch(const Ref<MarchQueueEntry>& march);
    void RemoveMarch(const std::string& uuid);
    void ShowFolding();

    OrderedMap<std::string, Ref<MarchQueueCell>> mMarches;  // by uuid
    bool mIsOpen = false;
    Ref<Node> mRows, mMore, mUnfoldMark, mFoldMark;
    Ref<StyledText> mMoreText;
};
