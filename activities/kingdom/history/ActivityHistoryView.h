/*
 * Declares the history page, which is opened through Open with an event's type and then fetches
 * and shows the rounds by itself.
 */
#pragma once
// The best players and alliances of an event's past rounds.

#include "activities/kingdom/history/ActivityHistoryController.h"
#include "ui/bars/UIActionBarBaseView.h"

class ActivityHistoryView : public UIActionBarBaseView {
public:
    static void Open(EnumActivityHistoryType type);
    static std::string NameOf(const HistoryListModel::RankListModel& row);  // 7#(ABC)Bob

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void InitActivityHistoryView(EnumActivityHistoryType type);
    void RefreshView(EnumActivityHistoryType type, const std::vector<HistoryModel>& entries);

    Ref<TableView> mRows;
    Ref<Node> mEmptyHint;
    // Starts as 0, which is no type's number, so no event's result matches before the view is
    // initialized.
    EnumActivityHistoryType mType{};
};
