#pragma once
// The page of main quests: the recommended one, and below it the first two of each kind.

#include <map>

#include "progression/quests/QuestModel.h"
#include "ui/core/UIObject.h"

class QuestCellTask;

class QuestView : public UIItem {
    using Groups = std::map<QuestType, RefList<QuestModel>>;

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowView();
    void ShowAfterClaim();
    void ShowRecommended();
    Groups GroupQuests() const;
    void ShowGroups();

    Ref<Node> mRecommendedPart, mEmptyHint;
    Ref<QuestCellTask> mRecommendedRow;
    Ref<TableView> mList;
    Ref<QuestModel> mRecommended;
    Groups mGroups;
    size_t mClaimRows = 0;  // how many quests could be claimed when the list was last built anew
};
