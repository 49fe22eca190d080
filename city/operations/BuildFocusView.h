#pragma once
// A panel at the bottom of the screen, with its building in view above it. A tap above it closes it. Its template is a
// `holepanel`.

#include "ui/bars/UIActionBarBaseView.h"

class BuildingLogic;

class BuildFocusView : public UIActionBarBaseView {
public:
    BuildFocusView();

protected:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;  // overrides must call it
    void OnUnloaded() override;

    void FocusOn(Ptr<BuildingLogic> logic);         // the camera zooms back when the view closes
    void CloseAndOpen(const Callback<>& openNext);  // `openNext` opens another panel, which then restores the zoom
    // The list is as high as its rows, but leaves the building visible.
    static void FitList(Ptr<TableView> list, size_t rows, float rowHeight);

    Ref<StyledText> mName;

private:
    void Focus();

    Ref<Node> mHole;
    Ref<BuildingLogic> mFocused;
    Disposable mZoomRestorer;  // of the first panel of a row: CloseAndOpen passes it on
    SerialDisposable mFocusTimer;
};

// Closes a view when its building disappears, for example because it is packed.
void CloseWithBuilding(UIView& view, const Ref<BuildingLogic>& logic);

// One of several buildings to choose from.
class BuildBuildingItem : public UIItem {
public:
    Callback<> OnSelect;
    void ShowBuilding(const std::string& icon, int32_t level, int32_t count, bool locked, bool selected);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mCount, mLevel;
    Ref<Node> mSelectedMark, mLocked;
};
