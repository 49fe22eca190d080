/*
 * Declares two views that hold what is on the screen, while the favorites themselves belong to
 * WorldMapFavoriteController. Changes go out through it as requests, and the list redraws when it
 * signals that they are done.
 */
#pragma once
// The list of the player's noted places, and the window that names one.

#include "engine/math/RapidVector2Int.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class FavoriteListItem;
struct FavoModel;

class FavoriteListView : public UIActionBarBaseView {
public:
    static void Open();

    void OnClickedMore() override;
    void OnUnloaded() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    // Closes all open rows, then shows the list; ShowList alone leaves them as they are.
    void ShowTab();
    void ShowList();
    void SetEditMode(bool isEditing);
    void BindRow(FavoriteListItem& row, const Ref<FavoModel>& favorite);
    void ToggleSelected(const Ref<FavoModel>& favorite);
    void ToggleOpen(const Ref<FavoModel>& favorite);
    void GoTo(const FavoModel& favorite);
    void OnClickSelectAll();
    void AskToDelete(const RefList<FavoModel>& favorites);

    Ref<StyledTabView> mTabs;
    Ref<TableView> mFavorites;
    Ref<Node> mEditBar, mNothingNotedText;
    Ref<AdvancedImage> mSelectAllBox;
    // mShown matches the table's rows by index. mSelected can also hold places from other tabs.
    RefList<FavoModel> mShown, mSelected;
    bool mIsEditing = false, mAreAllSelected = false;
};

class AddFavoriteView : public UIAlertBody {
public:
    static void Open(RapidVector2Int place, const std::string& title);  // on the battle field that is looked at
    static void Open(const FavoModel& favorite);                        // to change it

private:
    void OnBind(Binder& node) override;
    void ShowPlace(int64_t point, int32_t server, const std::string& title, int32_t type);
    void Choose(int32_t type);
    void OnClickOk();

    Ref<StyledText> mPlaceText;
    Ref<InputField> mNameField;
    RefList<Node> mTypeIcons;
    Ref<Node> mSelectionFrame;
    // A location id, not a cell; together with mServerId it identifies the favorite.
    int64_t mPlace = 0;
    int32_t mServerId = 0, mType = 0;
};
