#pragma once
// A sheet at the foot of the screen, with its building in view above it; a tap up there closes it. Its template is a
// `holepanel`.

#include "ui/bars/UIActionBarBaseView.h"

class BuildingLogic;

class BuildFocusView : public UIActionBarBaseView {
public:
    BuildFocusView();
    ~BuildFocusView() override;

protected:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;  // who overrides it calls it
    void OnUnloaded() override;

    void FocusOn(Ptr<BuildingLogic> logic);  // once the sheet is laid out; the camera zooms back when the view closes
    void CloseFor(const Callback<>& openNext);  // the sheet that this opens zooms back in its place
    // The list is as high as its rows, as far as the building leaves room.
    static void FitList(Ptr<TableView> list, size_t rows, float rowHeight);

    Ref<StyledText> mNameLabel;

private:
    void Focus();

    Ref<Node> mHole;
    Ref<BuildingLogic> mFocused;
    Disposable mWayBack;  // to the player's own zoom
    SerialDisposable mFocusTimer;
};

// Closes a view once its building is gone, as a packed one does.
void CloseWithBuilding(UIView& view, const Ref<BuildingLogic>& logic);

// A building among several, of which one is chosen.
class BuildBuildingItem : public UIItem {
public:
    BuildBuildingItem() { SetAsset("buildbuildingview"); }

    Callback<> OnSelect;
    void ShowBuilding(const std::string& icon, int32_t level, int32_t count, bool locked, bool selected);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mLblNum, mLblLevel;
    Ref<Node> mSelect, mLocked;
};
