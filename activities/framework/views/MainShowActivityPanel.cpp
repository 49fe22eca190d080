/*
 * Fills the main screen's icon columns with cells for the shortcuts of the ActivitySystem, and
 * sets up the sale badge. FollowShortcuts takes the panel's groups from the system and listens to
 * their counts. Each change of count leads to ShowShortcuts, which matches cells to shortcuts,
 * sorts them and hands over to ShowFolded, the one place where the panel decides which cells and
 * whether the arrow can be seen. The fold flags are changed by the arrow, KeepFolded and
 * FoldForRoom, and the derived panels only add their groups, a limit and the rule for the second
 * cell onwards.
 */
#include "activities/framework/views/MainShowActivityPanel.h"

#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ShortcutManager.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/core/Sort.h"
#include "ui/ViewParts.h"

// One icon of a column. SetData runs once, on a new cell: CellFor reuses a cell only for the
// shortcut it already has, so the subscriptions made there stay valid for the cell's whole life.
class ActivityEntranceCell : public UIItem {
public:
    // Also the key by which CellFor finds a cell to use again.
    Ref<CommonShortcut> Shortcut;
    bool IsStill = false;   // it stays when its panel is folded
    bool NeedHide = false;  // its time is over for good: the next sale has an icon of its own

    void SetData(const Ref<CommonShortcut>& shortcut, bool hasBackground) {
        Shortcut = shortcut;
        IsStill = Cast<ActivityMainEntryShortcut>(shortcut) != nullptr;
        mName->SetText(shortcut->DisplayName);
        mName->SetActive(!shortcut->DisplayName.empty());
        mIcon->SetHotImageId(shortcut->DisplayIcon);
        mIcon->GetNode()->SetLocalScale({shortcut->Scale, shortcut->Scale, 1});
        mBackground->SetActive(hasBackground);
        mBackground->SetSprite(SpriteCollectionManager::GetSprite(IsStill ? "ui_activity_entrance_still_bg"
                                                                          : "ui_activity_entrance_active_bg"));
        shortcut->BoolNotify().Subscribe({this, [this](bool on) { mRedDot->SetActive(on); }}).AddTo(Disposables());
        if (auto countdown = Cast<CountDownShortcut>(shortcut))
            countdown->LeftTimeSeconds.Subscribe({this, &ActivityEntranceCell::OnCountDown}).AddTo(Disposables());
    }

private:
    void OnBind(Binder& node) override {
        // Reads Shortcut at the press, not while binding, when it is still null: CellFor calls
        // SetData only after the cell has been added.
        node("", [this] { Shortcut->OnClick(); });
        node("Face/mBackground", mBackground);
        node("Face/mIcon", mIcon);
        node("Face/mRedDot", mRedDot);
        node("mLblName", mName);
        node("mTime", mTime);
        node("mTime/mLblTime", mTimeLeft);
    }

    // At 0 or below the time disappears. What happens to the icon depends on EndBehavior: with
    // Hide it goes too, otherwise it stays without a time.
    void OnCountDown(int64_t seconds) {
        mTime->SetActive(seconds > 0);
        if (seconds > 0) return mTimeLeft->SetText(TimeHelper::GetFullTimeStringBySeconds(seconds));
        // The cast can't give null, because SetData subscribes this method only for a
        // CountDownShortcut.
        if (Cast<CountDownShortcut>(Shortcut)->EndBehavior != CountDownEndBehavior::Hide) return;
        NeedHide = true;
        Hide();
    }

    Ref<AdvancedImage> mBackground;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mTimeLeft;
    Ref<Node> mRedDot, mTime;
};

// ---- the panels ----

ActivityEntrancePanel::ActivityEntrancePanel(std::vector<EnumShortcutGroup> groups, size_t cellsWithoutArrow)
    : mCellsWithoutArrow(cellsWithoutArrow), mGroups(std::move(groups)) {
    SetAsset("activity/prefab/activityentrancepanel.assetbundle");
}

void ActivityEntrancePanel::OnBind(Binder& node) {
    node("Body", mBody);
    node("Body/mList", mList);
    node("Body/mBtnArrow", mArrowButton, &ActivityEntrancePanel::OnClickArrow);
    node("Body/mBtnArrow/mArrow", mArrow);
}

void ActivityEntrancePanel::OnInitializeComponent() {
    // The listener serves later starts of the system; the direct call after it serves a system
    // that is already there.
    Systems().ObserveSystemStatus<ActivitySystem>().AddListener({this, &ActivityEntrancePanel::OnSystemStatusChanged});
    FollowShortcuts();
}

// The main screen outlives a move to another server; the events don't.
void ActivityEntrancePanel::OnSystemStatusChanged(SystemStatus status) {
    if (status == SystemStatus::OnInitialized) FollowShortcuts();
}

// Starts again from the present system. The old listeners go first, so that the former system's
// groups can't call ShowShortcuts any more. Without a system no group is left, and ShowShortcuts
// then removes the cells and hides the body.
void ActivityEntrancePanel::FollowShortcuts() {
    mGroupListeners.Clear();
    mIsUnfolded = true;
    mShownGroups.clear();
    if (Ptr<ActivitySystem> system = Systems().Activity())
        for (EnumShortcutGroup group : mGroups) {
            mShownGroups.push_back(system->GetShortcutManager().EnsureGetShortcutsByGroup(group));
            mShownGroups.back()
                .ObserveCountChanged()
                .Subscribe({this, &ActivityEntrancePanel::ShowShortcuts})
                .AddTo(mGroupListeners);
        }
    ShowShortcuts();
}

void ActivityEntrancePanel::ShowShortcuts() {
    // All present cells become spare, and CellFor takes back those whose shortcut is still listed.
    // What remains in `spare` afterwards belongs to shortcuts that are gone, and is destroyed.
    RefList<ActivityEntranceCell> spare = std::exchange(mCells, {});
    for (const auto& group : mShownGroups)
        for (const Ref<CommonShortcut>& shortcut : group) mCells.push_back(CellFor(shortcut, spare));
    for (const Ref<ActivityEntranceCell>& cell : spare) DestoryItem(cell);

    // The highest SortValue comes first. The sorting must precede ShowFolded, which goes by a
    // cell's index.
    SortBy(mCells, [](const auto& a, const auto& b) { return a->Shortcut->SortValue > b->Shortcut->SortValue; });
    for (const Ref<ActivityEntranceCell>& cell : mCells) cell->SetAsTopUI();  // puts the nodes in this order
    mBody->SetActive(!mCells.empty());
    ShowFolded();
}

Ref<ActivityEntranceCell> ActivityEntrancePanel::CellFor(const Ref<CommonShortcut>& shortcut,
                                                         RefList<ActivityEntranceCell>& spare) {
    if (const auto reusable = std::ranges::find(spare, shortcut, &ActivityEntranceCell::Shortcut);
        reusable != spare.end()) {
        // Copied before the erase, which makes the iterator invalid.
        const Ref<ActivityEntranceCell> cell = *reusable;
        spare.erase(reusable);
        return cell;
    }
    const auto cell = AddSubitemToNode<ActivityEntranceCell>(mList);
    cell->SetData(shortcut, HasBackgrounds());
    return cell;
}

// Nothing resets mHasChosen, so after the first press FoldForRoom has no effect on this panel any
// more.
void ActivityEntrancePanel::OnClickArrow() {
    mIsUnfolded = !mIsUnfolded;
    mHasChosen = true;
    ShowFolded();
}

// Leaves mIsUnfolded alone, so the column returns to its former state when it is no longer kept
// folded.
void ActivityEntrancePanel::KeepFolded(bool isKept) {
    mIsKeptFolded = isKept;
    ShowFolded();
}

// Stores the new state and compares it with the old one in a single step, to redraw only on a
// change. With an unfolded column and isShort true, mIsUnfolded becomes false and the old true
// differs from it, so ShowFolded runs; a second such call finds false already and returns. After a
// press of the arrow the exchange isn't even reached.
void ActivityEntrancePanel::FoldForRoom(bool isShort) {
    if (mHasChosen || std::exchange(mIsUnfolded, !isShort) == !isShort) return;
    ShowFolded();
}

size_t ActivityEntrancePanel::CountRunning() const {
    return std::ranges::count(mCells, false, &ActivityEntranceCell::NeedHide);
}

// The arrow needs more cells than mCellsWithoutArrow: with a limit of 2 it appears from the third
// cell on. The first cell ignores folding and goes only when its NeedHide is set; the others are
// up to IsCellShown.
void ActivityEntrancePanel::ShowFolded() {
    mArrowButton->SetActive(mCells.size() > mCellsWithoutArrow && !mIsKeptFolded);
    for (size_t i = 0; i < mCells.size(); ++i) {
        ActivityEntranceCell& cell = *mCells[i];
        cell.SetActive(i == 0 ? !cell.NeedHide : IsCellShown(cell, i));
    }
    // Goes by mIsUnfolded alone, since the arrow is hidden anyway while the column is kept folded.
    mArrow->SetLocalRotation(Quaternion::Euler({0, 0, mIsUnfolded ? 0.f : 180.f}));
}

// Folded, the column keeps its first cell, which ShowFolded handles itself, and the cells of an
// ActivityMainEntryShortcut.
bool MainShowActivityPanel::IsCellShown(const ActivityEntranceCell& cell, size_t index) const {
    return IsUnfolded() || cell.IsStill;
}

// With a limit of 2 and five running cells, folding leaves those at index 0 and 1.
bool MainShowHotActivityPanel::IsCellShown(const ActivityEntranceCell& cell, size_t index) const {
    return !cell.NeedHide && (IsUnfolded() || index < mCellsWithoutArrow);
}

// ---- the badge ----

void DiscountIcon::OnBind(Binder& node) { node("mIcon", mIcon); }

void DiscountIcon::OnInitializeComponent() {
    const std::string& icon = Systems().Activity()->GetActivitySkinController().DiscountIapIconName;
    mIcon->SetHotImageId(icon.empty() ? "black_friday_discount_icon" : icon);
}

void DiscountIcon::SetType(DiscountIconType type, EnumActivityEventType subType, const std::string& iconName) {
    const ActivitySkinController& sale = Systems().Activity()->GetActivitySkinController();
    if (!iconName.empty()) mIcon->SetHotImageId(iconName);
    if (type == DiscountIconType::enNone) return;
    mIcon->SetActive(type == DiscountIconType::enIap ? sale.Gift : sale.IsInActivityList(subType));
}
