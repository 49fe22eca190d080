#pragma once
// The main screen's two columns of icons. Each hangs from the top of the node that it is added to, is 112 wide and as
// high as its icons, and updates itself:
//
//   AddSubitemToNode<MainShowActivityPanel>(mActivityNode);

#include "activities/framework/Shortcuts.h"
#include "engine/reactive/ReactiveCollection.h"
#include "ui/core/UIObject.h"

class ActivityEntranceCell;
enum class SystemStatus;

class ActivityEntrancePanel : public UIItem {
public:
    void KeepFolded(bool isKept);    // while something else takes its room: then it has no arrow
    void FoldForRoom(bool isShort);  // unless he has chosen by the arrow
    size_t CountRunning() const;     // also those that are folded away

protected:
    ActivityEntrancePanel(std::vector<EnumShortcutGroup> groups, size_t cellsWithoutArrow);
    virtual bool HasBackgrounds() const = 0;
    virtual bool IsCellShown(const ActivityEntranceCell& cell, size_t index) const = 0;  // from the second on
    bool IsUnfolded() const { return mIsUnfolded && !mIsKeptFolded; }

    const size_t mCellsWithoutArrow;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnSystemStatusChanged(SystemStatus status);
    void FollowShortcuts();
    void ShowShortcuts();
    // Takes it out of `spare`, if one there shows the shortcut already.
    Ref<ActivityEntranceCell> CellFor(const Ref<CommonShortcut>& shortcut, RefList<ActivityEntranceCell>& spare);
    void OnClickArrow();
    void ShowFolded();

    const std::vector<EnumShortcutGroup> mGroups;
    std::vector<ReactiveCollection<Ref<CommonShortcut>>> mShownGroups;  // those groups of the present system
    Ref<Node> mBody, mList, mArrowButton, mArrow;
    RefList<ActivityEntranceCell> mCells;
    DisposableGroup mGroupListeners;
    bool mIsUnfolded = true, mIsKeptFolded = false, mHasChosen = false;
};

// The way to the events, and the offers.
class MainShowActivityPanel : public ActivityEntrancePanel {
public:
    MainShowActivityPanel() : ActivityEntrancePanel({EnumShortcutGroup::Permanent}, 1) {}

private:
    bool HasBackgrounds() const override { return true; }
    bool IsCellShown(const ActivityEntranceCell& cell, size_t index) const override;
};

// Icons of single events.
class MainShowHotActivityPanel : public ActivityEntrancePanel {
public:
    MainShowHotActivityPanel() : ActivityEntrancePanel({EnumShortcutGroup::Special, EnumShortcutGroup::Hot}, 2) {}

private:
    bool HasBackgrounds() const override { return false; }
    bool IsCellShown(const ActivityEntranceCell& cell, size_t index) const override;
};

// The badge of a sale, on what takes part in it.
class DiscountIcon : public UIItem {
public:
    enum class DiscountIconType { enNone = 0, enIap = 1, enActivity = 2 };  // nobody uses the first yet

    void SetType(DiscountIconType type, EnumActivityEventType subType = {}, const std::string& iconName = "");

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<UIHotImage> mIcon;
};
