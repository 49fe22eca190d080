/*
 * Shows the noted places as rows under tabs, and lets the player visit, edit or delete them. The
 * controller owns the list: ShowList fetches the favorites of the selected tab, BindRow joins each
 * row to its favorite, and a row's taps come back to the view through callbacks. Deletions go to
 * the controller as requests, and its Changed signal then leads to ShowList again. Whether a row
 * is open or new is kept in the shared FavoModel, not in the row that draws it.
 */
#include "worldmap/tools/favorites/FavoriteViews.h"

#include <algorithm>

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/anim/Tween.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/TickBox.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/tools/favorites/WorldMapFavoriteController.h"

namespace {

constexpr Vector2 openRowOffset{-310, 0};  // uncovers the buttons below the row
constexpr double slideSeconds = 0.4;

WorldMapFavoriteController& Favorites() { return Systems().WorldMap()->FavoriteController(); }

}  // namespace

// ---- a row ----

class FavoriteListItem : public UIItem {
public:
    Callback<> OnOpen, OnSelect, OnDelete, OnGo;

    void Binding(const Ref<FavoModel>& favorite) {
        // In the order of FavoModel::Type, which is the index. The check below keeps a type beyond
        // these three from reading past the end.
        static constexpr const char* icons[] = {"world_favo_3", "world_friend_icon", "world_enemy_icon"};
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(favorite->Point);
        mFavorite = favorite;
        mNameText->SetText(AsTyped(favorite->Name));
        // "Kingdom {0}  {1}:{2}"
        mPlaceText->SetText(Lang::GetString(108763, ServerSpec::Label(favorite->Server), place.x, place.y));
        if (favorite->Type >= 0 && favorite->Type < std::ssize(icons))
            mIconImage->SetSprite(SpriteCollectionManager::GetSprite(icons[favorite->Type]));
        mNewMark->SetActive(favorite->IsNew);
        // A slide that still runs from an earlier binding would pull the part away from the
        // position set next.
        Tween::KillAll(mSlidingPart);
        mSlidingPart->SetAnchoredPosition(OffsetOf(*favorite));
    }
    void SetSelection(bool isEditing, bool isSelected) {
        mSelectPanel->SetActive(isEditing);
        ShowTick(mSelectBox, isSelected);
    }
    // Moves to where IsOpen says the part belongs, so the flag has to change before this is
    // called.
    void Slide() { Tween::MoveAnchored(mSlidingPart, OffsetOf(*mFavorite), slideSeconds); }

private:
    static Vector2 OffsetOf(const FavoModel& favorite) { return favorite.IsOpen ? openRowOffset : Vector2(); }
    void OnBind(Binder& node) override {
        node("EditImage", [this] { AddFavoriteView::Open(*mFavorite); });
        node("DeleteImage", [this] { OnDelete(); });
        node("MoveRect", mSlidingPart, [this] { OnGo(); });
        node("MoveRect/IconImage", mIconImage);
        node("MoveRect/Texts/NameText", mNameText);
        node("MoveRect/Texts/DesText", mPlaceText);
        node("MoveRect/EditButtonImage", [this] { OnOpen(); });
        node("MoveRect/mNodeSelect", mSelectPanel, [this] { OnSelect(); });
        node("MoveRect/mNodeSelect/mSprSelect", mSelectBox);
        node("MoveRect/NewImage", mNewMark);
    }

    Ref<FavoModel> mFavorite;
    Ref<Node> mSlidingPart, mSelectPanel, mNewMark;
    Ref<AdvancedImage> mIconImage, mSelectBox;
    Ref<StyledText> mNameText, mPlaceText;
};

// ---- the list ----

void FavoriteListView::Open() {
    UIManager::CreateActionBarView<FavoriteListView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void FavoriteListView::OnCreateProvider() {
    SetActionBar(
        mIsEditing ? EProviderType::TITLE_BACK_RETURN_NORMALBG_MUTEX : EProviderType::TITLE_BACK_MORE_NORMALBG_MUTEX,
        Lang::GetString(108521));  // "Saved places"
}

void FavoriteListView::OnBind(Binder& node) {
    node("TypeTab", mTabs);
    node("TableView", mFavorites);
    node("m_des", mNothingNotedText);
    node("mNodeEdit", mEditBar);
    node("mNodeEdit/mBtnSelectAll", mSelectAllBox, &FavoriteListView::OnClickSelectAll);
    node("mNodeEdit/mBtnDelete", [this] { AskToDelete(mSelected); });
}

void FavoriteListView::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString("favorites_all"), Lang::GetString("favorites_places"),
                     Lang::GetString("favorites_friends"), Lang::GetString("favorites_enemies")});
    // Hidden until the list is there, so that the player isn't told it is empty while the reply is
    // awaited.
    mNothingNotedText->SetActive(false);
    mEditBar->SetActive(false);
    mTabs->onTabChanged.AddListener({this, &FavoriteListView::ShowTab});
    Favorites().Changed.Subscribe({this, &FavoriteListView::ShowList}).AddTo(Disposables());
    // Changed doesn't fire here when the list is known already, so this call is what fills the
    // view then.
    Favorites().WhenListed({this, &FavoriteListView::ShowTab});
}

void FavoriteListView::OnUnloaded() {
    UIActionBarBaseView::OnUnloaded();
    // The map system may be gone by the time the view unloads.
    if (Systems().WorldMap()) Favorites().SetAllIsNewFalse();
}

// Rows that he opened in another tab, or the last time, are closed. What he chose there stays chosen.
void FavoriteListView::ShowTab() {
    // 0 asks for the favorites of all tabs, not just the one about to be shown.
    for (const Ref<FavoModel>& each : Favorites().GetFavoritesByType(0)) each->IsOpen = false;
    ShowList();
}

// Changed calls this directly and not ShowTab, so an open row stays open when another place is
// added or deleted.
void FavoriteListView::ShowList() {
    mShown = Favorites().GetFavoritesByType(mTabs->SelectedIndex());
    mNothingNotedText->SetActive(mShown.empty());
    ShowRows<FavoriteListItem>(
        mFavorites, mShown, [this](FavoriteListItem& row, const Ref<FavoModel>& favorite) { BindRow(row, favorite); });
}

void FavoriteListView::BindRow(FavoriteListItem& row, const Ref<FavoModel>& favorite) {
    row.Binding(favorite);
    row.SetSelection(mIsEditing, std::ranges::count(mSelected, favorite) > 0);
    // Each callback holds its own reference to the favorite and doesn't depend on the row's
    // position.
    row.OnOpen = {this, [this, favorite] { ToggleOpen(favorite); }};
    row.OnSelect = {this, [this, favorite] { ToggleSelected(favorite); }};
    row.OnDelete = {this, [this, favorite] { AskToDelete({favorite}); }};
    row.OnGo = {this, [this, favorite] { GoTo(*favorite); }};
}

void FavoriteListView::GoTo(const FavoModel& favorite) {
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(favorite.Point);
    WorldMapSystem& world = *Systems().WorldMap();
    // On a battlefield that he has left. "Only those who take part can go to this battlefield."
    if (!world.NavigateController().CheckPosValid(favorite.Server)) return ToastOf("guildbattle_57");
    world.EnterWorldWithCheck(favorite.Server, place.x, place.y, /*autoClick=*/true);
    Close();
}

// One row at a time shows its buttons, and none while several are chosen.
void FavoriteListView::ToggleOpen(const Ref<FavoModel>& favorite) {
    if (mIsEditing) SetEditMode(false);
    for (int i = 0; i < std::ssize(mShown); ++i) {
        // With A open, a tap on C closes A and opens C; a second tap on C makes this false for
        // every row, so all are closed.
        const bool isOpen = mShown[i] == favorite && !favorite->IsOpen;
        if (mShown[i]->IsOpen == isOpen) continue;
        mShown[i]->IsOpen = isOpen;
        // A favorite without a row at present needs no slide: Binding will place its row by the
        // flag.
        if (const Ptr<FavoriteListItem> row = RowAt<FavoriteListItem>(mFavorites, i)) row->Slide();
    }
}

// ---- choosing several ----

void FavoriteListView::OnClickedMore() { SetEditMode(!mIsEditing); }

// Also called with true while editing, to clear the choice after a deletion. Each call starts with
// nothing chosen.
void FavoriteListView::SetEditMode(bool isEditing) {
    mIsEditing = isEditing;
    mAreAllSelected = false;
    mSelected.clear();
    if (isEditing)
        for (const Ref<FavoModel>& each : mShown) each->IsOpen = false;
    mEditBar->SetActive(isEditing);
    ShowTick(mSelectAllBox, /*isTicked=*/false);
    // The bar's type depends on mIsEditing, so it is set up again.
    OnCreateProvider();
    mFavorites->RefreshDisplay();
}

void FavoriteListView::ToggleSelected(const Ref<FavoModel>& favorite) {
    // erase returns how many it removed: 0 means that the favorite wasn't chosen yet, so it is
    // added.
    if (!std::erase(mSelected, favorite)) mSelected.push_back(favorite);
    mFavorites->RefreshDisplay();
}

void FavoriteListView::OnClickSelectAll() {
    mAreAllSelected = !mAreAllSelected;
    // Takes the rows of the current tab and drops what was chosen in others.
    mSelected = mAreAllSelected ? mShown : RefList<FavoModel>();
    ShowTick(mSelectAllBox, mAreAllSelected);
    mFavorites->RefreshDisplay();
}

void FavoriteListView::AskToDelete(const RefList<FavoModel>& favorites) {
    if (favorites.empty()) return;
    // The list is copied, as the caller's may be a temporary, or mSelected, which SetEditMode
    // clears.
    const auto deleteThem = [this, favorites] {
        Favorites().SendWorldDelFavoriteCommond(favorites);
        if (mIsEditing) SetEditMode(true);  // none is chosen any more, even if the server refuses
    };
    // "Delete {0:N0} {0:place|places}?"
    UIManager::CreateConfirmAlert(Lang::GetString(108526, favorites.size()), {this, deleteThem});
}
