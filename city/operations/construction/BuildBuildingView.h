#pragma once
// The buildings for an empty seat: new ones and, on a second tab, stored ones.

#include "city/operations/BuildFocusView.h"
#include "city/operations/construction/ConstructionHandlers.h"

struct Guide_Step_Line;

class BuildBuildingView : public BuildFocusView {
public:
    using Entries = std::vector<BuildBuildingItemData>;

    void ShowBuildingView(Ptr<BuildingLogic> seat, Entries newBuildings, Entries storedBuildings,
                          EnumBuildingType selectedType);

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;

    const Entries& Shown() const { return mShowsStored ? mStoredBuildings : mNewBuildings; }
    void ShowTab(int32_t tab);
    int IndexOf(EnumBuildingType type) const;  // one past the end if it isn't listed
    int FirstSelection() const;
    void Select(int index);
    void ShowDescription();
    void OnGuideStep(Ptr<const Guide_Step_Line> step);
    void OnBuild();

    Ref<StyledTabView> mTabs;
    Ref<TableView> mBuildings;
    Ref<StyledText> mDescription, mLockText, mCountText;
    Ref<StyledButton> mBuildButton;

    Ref<BuildingLogic> mTargetLogic;
    Entries mNewBuildings, mStoredBuildings;
    EnumBuildingType mInitSelectedType{};
    bool mShowsStored = false;
    int mHighlightedIndex = 0;
    size_t mDescribedIndex = 0;  // the entry whose description is shown, even while none is highlighted
};
