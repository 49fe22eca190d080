/*
 * Each of the three dialogs keeps the activity and shows what that holds; tasks, records and
 * counts aren't stored here. Only the offer dialog has state of its own, the material chosen in
 * each of its two rows.
 */
#pragma once
// What the dice board's page opens: his tasks, his records, and the dialog that offers a swap.

#include "ui/alerts/UIAlertBody.h"

class ActivityTaskList;
class ItemCardWithNumber;

namespace GhostRichman {

class ActivityGhostRichman;

class ActivityGhostRichmanTaskView : public UIAlertBody {
public:
    ActivityGhostRichmanTaskView();
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ActivityGhostRichman> mActivity;
    Ref<ActivityTaskList> mEntries;
};

class ActivityGhostRichmanRecordView : public UIAlertBody {
public:
    ActivityGhostRichmanRecordView();
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ActivityGhostRichman> mActivity;
    Ref<TableView> mEntries;
    Ref<Node> mEmpty;
};

// Has no Open of its own: the board opens it, after checking that he is in an alliance. The dialog
// doesn't repeat that check.
class ActivityGhostRichmanGroundingView : public UIAlertBody {
public:
    ActivityGhostRichmanGroundingView();

private:
    // One side of the swap. Cards[id - 1] belongs to the material with that id, so the cards must
    // keep the order of the material list.
    struct Row {
        Ref<Node> Content;
        std::vector<Ref<ItemCardWithNumber>> Cards;  // of the materials 1, 2, ...
        int32_t Chosen = 0;                          // a material; 0: none yet
    };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowMaterials(Row& row, bool isToGet);
    void Choose(Row& row, int32_t material);
    void OnClickExchange();

    const Ref<ActivityGhostRichman> mActivity;
    Row mFrom, mTo;
    Ref<StyledButton> mExchangeButton;
};

}  // namespace GhostRichman
