#pragma once
// The packed buildings. This only lists them: they are placed from an empty seat.

#include "city/operations/details/DetailHandlers.h"
#include "ui/bars/UIActionBarBaseView.h"

class BuildingStorageView : public UIActionBarBaseView {
public:
    void ShowStorageViewInfo(const std::vector<StorageBuildingCellData>& groups);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void ShowStorageBuildingDetail(const Ref<BuildingModel>& model);

    Ref<StyledText> mLevel, mBuildingName, mDescription;
    Ref<UIHotImage> mPicture;
    Ref<TableView> mBuildings, mEffects;
    Ref<BuildingModel> mSelected;
};
